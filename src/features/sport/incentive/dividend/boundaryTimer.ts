import type { Device } from '#/platform/device'

import { dividendBoundaryDelay, type MovementDividend } from './dividend'

const SHORTEST_MS = 250

/**
 * Calls back when the state that has just arrived can change. In the background no timer runs; on return it gets what
 * remains. Returns the function that ends it.
 */
export const atDividendBoundary = (
  dividend: MovementDividend,
  { clock, appState }: Pick<Device, 'clock' | 'appState'>,
  onBoundary: () => void,
) => {
  const due = clock.now() + dividendBoundaryDelay(dividend)
  let timer: ReturnType<typeof clock.setTimeout> | null = null
  const stop = () => {
    clock.clear(timer)
    timer = null
  }
  const schedule = () => {
    stop()
    if (appState.current === 'active') timer = clock.setTimeout(onBoundary, Math.max(SHORTEST_MS, due - clock.now()))
  }
  schedule()
  const stopWatching = appState.subscribe(schedule)
  return () => {
    stopWatching()
    stop()
  }
}
