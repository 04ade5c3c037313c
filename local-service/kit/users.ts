import type { Clock } from './clock'
import { refuse } from './refusal'

export interface User {
  readonly id: number
  readonly userNo: string
  readonly phone: string
  readonly inviteCode: string
  /** Who invited this user. */
  inviterId: number | null
  readonly registeredAt: number
  nickname: string
  avatarUrl: string
  updatedAt: number
  /** May not send candy, gold or codes to others. */
  transferDisabled: boolean
  /** Fills the games when a person plays alone; never counts in rankings. */
  readonly simulated: boolean
  /** Rises when someone below registers. */
  teamRevision: number
}

type NewUser = Pick<User, 'phone' | 'nickname'> & Partial<User>

export class Users {
  private readonly byId = new Map<number, User>()
  private readonly invitees = new Map<number, User[]>()
  private lastId = 100_100

  constructor(private readonly clock: Clock) {}

  get all(): Iterable<User> {
    return this.byId.values()
  }

  add(given: NewUser): User {
    const id = given.id ?? ++this.lastId
    const userNo = given.userNo ?? String(900_000 + id)
    const now = this.clock.now()
    const user: User = {
      id,
      userNo,
      inviteCode: `PW${userNo}`,
      inviterId: null,
      registeredAt: now,
      avatarUrl: '',
      updatedAt: now,
      transferDisabled: false,
      simulated: false,
      teamRevision: 1,
      ...given,
    }
    this.byId.set(id, user)
    if (user.inviterId !== null) this.joinTeam(user, user.inviterId)
    return user
  }

  get(id: number): User | undefined {
    return this.byId.get(id)
  }

  /** For ids that are known to exist. */
  must(id: number): User {
    const user = this.byId.get(id)
    if (!user) throw new Error(`No user ${id}`)
    return user
  }

  find(matches: (user: User) => boolean): User | undefined {
    return Array.from(this.byId.values()).find(matches)
  }

  byNo(userNo: string) {
    return this.find(user => user.userNo === userNo)
  }

  byPhone(phone: string) {
    return this.find(user => user.phone === phone)
  }

  /** The user that a test switch names by id, number or phone. */
  named(name: unknown): User {
    const text = String(name)
    return (
      this.find(({ id, userNo, phone }) => text === String(id) || text === userNo || text === phone) ??
      refuse('NOT_FOUND', `No user ${text}`)
    )
  }

  /** Those whom the user invited. */
  friends(id: number): readonly User[] {
    return this.invitees.get(id) ?? []
  }

  /** The inviter, the inviter's inviter, and so on, nearest first. */
  above(user: User): User[] {
    const line: User[] = []
    for (let next = user.inviterId; next !== null;) {
      const inviter = this.must(next)
      line.push(inviter)
      next = inviter.inviterId
    }
    return line
  }

  /** Returns everyone whose team has grown. */
  joinTeam(user: User, inviterId: number): User[] {
    user.inviterId = inviterId
    this.invitees.set(inviterId, [...this.friends(inviterId), user])
    const grown = this.above(user).slice(0, 2)
    for (const each of grown) each.teamRevision++
    return grown
  }

  teamCounts(id: number) {
    const direct = this.friends(id)
    const indirectTotal = direct.reduce((sum, friend) => sum + this.friends(friend.id).length, 0)
    return {
      teamTotal: direct.length + indirectTotal,
      directTotal: direct.length,
      indirectTotal,
      revision: String(this.must(id).teamRevision),
    }
  }
}

/** A user as ledger rows and transfer records show one. */
export const personOf = ({ id, userNo, nickname, avatarUrl }: User) => ({ userId: id, userNo, nickname, avatarUrl })
