import { useEffect, useState } from 'react'

import { deviceClock } from '#/platform/clock'

/** The monotonic time, told anew whenever one of these moments has come. */
export const useNextMoment = (moments: readonly number[]): number => {
  const [now, setNow] = useState(() => deviceClock.monotonic())
  const next = Math.min(...moments.filter(moment => moment > now))
  useEffect(() => {
    if (next === Infinity) return
    const timer = deviceClock.setTimeout(
      () => setNow(deviceClock.monotonic()),
      Math.ceil(next - deviceClock.monotonic()) + 1,
    )
    return () => deviceClock.clear(timer)
  }, [next])
  return now
}
