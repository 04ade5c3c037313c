import { createHash } from 'node:crypto'
import { refuse, type World } from '../../kit'

export interface ActivationCode {
  readonly id: bigint
  readonly code: string
  readonly createdAt: number
  ownerId: number
  /** For the owner's own activation only; every other code is stock. */
  personal?: boolean
  usedBy?: number
  usedAt?: number
}

/** Each code activates one partner, whoever types it. */
export class ActivationCodes {
  readonly all: ActivationCode[] = []

  constructor(private readonly world: World) {}

  make(ownerId: number) {
    const id = this.world.newId()
    // The same codes at every start, so that they can be written down.
    const code = createHash('sha256').update(`activation ${id}`).digest('hex').slice(0, 32).toUpperCase()
    const made: ActivationCode = { id, code, createdAt: this.world.clock.now(), ownerId }
    this.all.push(made)
    return made
  }

  unusedOf = (ownerId: number) => this.all.filter(code => code.ownerId === ownerId && code.usedBy === undefined)

  unused(text: string) {
    const code = this.all.find(({ code }) => code === text) ?? refuse('NOT_FOUND', '激活码不存在')
    if (code.usedBy !== undefined) refuse('CONFLICT', '激活码已被使用')
    return code
  }

  use(code: ActivationCode, userId: number) {
    Object.assign(code, { usedBy: userId, usedAt: this.world.clock.now() })
  }
}
