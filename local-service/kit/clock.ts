import { dayOf, isoTime } from './time'

/** The one clock of the service. It can be moved and stopped, and shows due work its own time. */
export class Clock {
  private offset = 0
  private stoppedAt: number | undefined
  private workingAt: number | undefined

  /** Beijing's calendar day. */
  get today() {
    return dayOf(this.now())
  }

  get isFrozen() {
    return this.stoppedAt !== undefined
  }

  now() {
    return this.workingAt ?? this.stoppedAt ?? Date.now() + this.offset
  }

  iso() {
    return isoTime(this.now())
  }

  /** What this clock shows at a real moment. */
  showing(real: number) {
    return this.stoppedAt === undefined ? real + this.offset : this.stoppedAt + real - Date.now()
  }

  set(at: number) {
    this.offset = at - Date.now()
    if (this.isFrozen) this.stoppedAt = at
  }

  freeze(frozen: boolean) {
    const now = this.now()
    this.stoppedAt = frozen ? now : undefined
    this.offset = now - Date.now()
  }

  /** Does work as if it were that time. */
  during<T>(at: number, work: () => T): T {
    const before = this.workingAt
    this.workingAt = at
    try {
      return work()
    } finally {
      this.workingAt = before
    }
  }
}
