import type { User, World } from '../../kit'

export const chance = (limit: number) => Math.floor(Math.random() * limit)
export const oneOf = <T>(list: readonly T[]): T | undefined => list[chance(list.length)]

/** Simulated players, who come by while somebody watches, so that nobody has to play alone. */
export class Crowd {
  private next: (() => void) | undefined
  private guests: User[] | undefined
  /** False: only those come who are called. */
  isFree = true

  constructor(
    private readonly world: World,
    private readonly isWatched: () => boolean,
    /** One of them does something. */
    private readonly act: () => void,
  ) {}

  /** Call it when somebody comes to watch. */
  wake() {
    if (this.next || !this.isFree) return
    this.next = this.world.soon(500 + chance(2200), () => {
      this.next = undefined
      if (!this.isWatched()) return
      this.act()
      this.wake()
    })
  }

  setFree(isFree: boolean) {
    this.isFree = isFree
    this.next?.()
    this.next = undefined
    if (isFree) this.wake()
  }

  /** Somebody who is not there yet. */
  newcomer(isThere: (userId: number) => boolean): User | undefined {
    this.guests ??= Array.from(this.world.users.all).filter(user => user.simulated)
    const start = chance(this.guests.length)
    return [...this.guests.slice(start, start + 50), ...this.guests.slice(0, 50)].find(user => !isThere(user.id))
  }
}
