export type Timer = ReturnType<typeof setTimeout>

/** Time as the device knows it. Everything that waits takes one, so that tests can turn the hands. */
export interface Clock {
  /** Milliseconds since 1970; jumps when the user sets the clock. */
  now(): number
  /** Milliseconds since an unknown start; never goes back, so durations are measured with it. */
  monotonic(): number
  setTimeout(run: () => void, delayMs: number): Timer
  setInterval(run: () => void, everyMs: number): Timer
  /** Ends a timeout or an interval; none and a finished one are fine. */
  clear(timer: Timer | null | undefined): void
}

export const deviceClock: Clock = {
  now: () => Date.now(),
  monotonic: () => performance.now(),
  setTimeout: (run, delayMs) => setTimeout(run, delayMs),
  setInterval: (run, everyMs) => setInterval(run, everyMs),
  // Timeouts and intervals share one table of handles.
  clear: timer => clearTimeout(timer ?? undefined),
}

export const wait = (clock: Clock, delayMs: number) =>
  new Promise<void>(resolve => void clock.setTimeout(resolve, delayMs))
