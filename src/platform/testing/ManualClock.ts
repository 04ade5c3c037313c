import type { Clock, Timer } from '../clock'

interface Alarm {
  at: number
  run: () => void
  everyMs?: number
}

/** A clock that stands still until a test moves it. */
export class ManualClock implements Clock {
  private elapsed = 0
  private nextTimer = 1
  private readonly alarms = new Map<Timer, Alarm>()

  constructor(private start = Date.parse('2026-03-02T04:00:00Z')) {}

  now = () => this.start + this.elapsed
  monotonic = () => this.elapsed

  /** Only the time of day changes: the user has set it, or the phone has slept. */
  setForward = (ms: number) => void (this.start += ms)

  private add(alarm: Alarm) {
    const timer = this.nextTimer++ as unknown as Timer
    this.alarms.set(timer, alarm)
    return timer
  }

  setTimeout = (run: () => void, delayMs: number) => this.add({ at: this.elapsed + Math.max(0, delayMs), run })
  setInterval = (run: () => void, everyMs: number) => this.add({ at: this.elapsed + everyMs, run, everyMs })
  clear = (timer: Timer | null | undefined) => void (timer && this.alarms.delete(timer))

  get pendingTimers() {
    return this.alarms.size
  }

  /** Moves on, rings what falls due in its order, and lets promises settle after each ring. */
  async advance(ms: number) {
    const end = this.elapsed + ms
    await settle()
    for (;;) {
      const [next] = [...this.alarms].filter(([, { at }]) => at <= end).sort(([, a], [, b]) => a.at - b.at)
      if (!next) break
      const [timer, alarm] = next
      this.elapsed = Math.max(this.elapsed, alarm.at)
      if (alarm.everyMs) alarm.at += Math.max(1, alarm.everyMs)
      else this.alarms.delete(timer)
      alarm.run()
      await settle()
    }
    this.elapsed = end
  }
}

/** Lets every continuation run that needs no timer and no network. */
export const settle = async () => {
  for (let turn = 0; turn < 30; turn++) await Promise.resolve()
}
