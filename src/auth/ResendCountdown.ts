import type { Clock, Timer } from '#/platform/clock'

const RESEND_MS = 60_000

/** The seconds until another SMS code may be asked for. They run to a deadline, since timers stop in the background. */
export class ResendCountdown {
  private ticker: Timer | null = null
  private end = 0

  constructor(
    private readonly clock: Clock,
    private readonly show: (seconds: number) => void,
  ) {}

  start() {
    this.end = this.clock.monotonic() + RESEND_MS
    this.resume()
  }

  /** Shows on after a stop, during which the time has run on. */
  resume() {
    const { clock } = this
    if (!this.end) return
    const tick = () => {
      const seconds = Math.max(0, Math.ceil((this.end - clock.monotonic()) / 1000))
      if (seconds === 0) this.stop()
      this.show(seconds)
    }
    this.stop()
    this.ticker = clock.setInterval(tick, 1000)
    tick()
  }

  stop = () => this.clock.clear(this.ticker)
}
