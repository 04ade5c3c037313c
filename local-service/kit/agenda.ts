import type { Clock } from './clock'
import { addDays, dayOf, momentOf, SECOND } from './time'

interface Entry {
  at: number
  order: number
  work: () => void
}

const LONGEST_TIMER = 1_000_000 * SECOND

/** Work that falls due by the service's clock. After a jump it is made up in order, each item at its own time. */
export class Agenda {
  private entries: Entry[] = []
  private added = 0
  private timer: ReturnType<typeof setTimeout> | undefined

  constructor(
    private readonly clock: Clock,
    private readonly afterWork: () => void,
  ) {}

  /** Returns a function that calls the work off. */
  at(moment: number, work: () => void) {
    const entry = { at: moment, order: this.added++, work }
    const later = this.entries.findIndex(other => other.at > moment)
    this.entries.splice(later < 0 ? this.entries.length : later, 0, entry)
    if (this.timer) this.arm()
    return () => {
      this.entries = this.entries.filter(other => other !== entry)
    }
  }

  after(ms: number, work: () => void) {
    return this.at(this.clock.now() + ms, work)
  }

  /** Each Beijing day at "HH:MM". */
  daily(time: string, work: () => void) {
    const now = this.clock.now()
    const today = momentOf(dayOf(now), time)
    const run = (moment: number) => {
      const next = momentOf(addDays(dayOf(moment), 1), time)
      this.at(next, () => run(next))
      work()
    }
    const first = today > now ? today : momentOf(addDays(dayOf(now), 1), time)
    this.at(first, () => run(first))
  }

  private catchUp() {
    const until = this.clock.now()
    for (let next = this.entries[0]; next && next.at <= until; next = this.entries[0]) {
      this.entries.shift()
      this.clock.during(next.at, next.work)
    }
  }

  /** Does what is due now, and from then on everything when its time comes. Call it again after moving the clock. */
  start() {
    this.catchUp()
    this.arm()
  }

  stop() {
    clearTimeout(this.timer)
    this.timer = undefined
  }

  private arm() {
    clearTimeout(this.timer)
    const wait = this.clock.isFrozen ? LONGEST_TIMER : (this.entries[0]?.at ?? Infinity) - this.clock.now()
    this.timer = setTimeout(
      () => {
        try {
          if (!this.clock.isFrozen) this.catchUp()
        } catch (error) {
          console.error('Due work failed:', error)
        }
        this.arm()
        this.afterWork()
      },
      Math.min(Math.max(wait, 0), LONGEST_TIMER),
    )
  }
}
