import type { Timer } from '#/platform/clock'
import type { Device } from '#/platform/device'

/** Time that runs only while the app is in the foreground. */
export class ForegroundBudget {
  /** How often the app left the foreground: a step during which it did may have failed for that alone. */
  departures = 0
  private startedAt: number | null = null
  private deadline: Timer | null = null
  private wake: (() => void) | null = null
  private readonly unfollow: () => void

  constructor(
    private readonly device: Pick<Device, 'clock' | 'appState'>,
    private remainingMs: number,
    private readonly onSpent: () => void,
  ) {
    this.unfollow = device.appState.subscribe(this.follow)
    this.follow()
  }

  get isForeground() {
    return this.device.appState.current === 'active'
  }

  private follow = () => {
    const { clock } = this.device
    clock.clear(this.deadline)
    if (this.startedAt !== null) {
      this.remainingMs = Math.max(0, this.remainingMs - (clock.monotonic() - this.startedAt))
      this.startedAt = null
      if (!this.isForeground) this.departures++
    }
    if (!this.isForeground) return
    this.startedAt = clock.monotonic()
    this.deadline = clock.setTimeout(this.onSpent, this.remainingMs)
    this.wake?.()
  }

  /** Waits for the app to come back, if it is away. */
  foreground = () =>
    new Promise<void>(resolve => {
      if (this.isForeground) resolve()
      else this.wake = resolve
    })

  stop() {
    this.unfollow()
    this.device.clock.clear(this.deadline)
    this.wake?.()
  }
}
