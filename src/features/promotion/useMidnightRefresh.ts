import { useEffect } from 'react'

import { device } from '#/platform/device'

import { type BusinessClock, businessDayLeft } from './filters'

const AFTER_MIDNIGHT_MS = 1000

/** Reads once more when the business day of the last reply is over, since "today" is another day then. */
export const useMidnightRefresh = (clock: BusinessClock | undefined, refetch: () => Promise<void>) => {
  useEffect(() => {
    if (!clock) return
    const delay = Math.max(0, businessDayLeft(clock)) + AFTER_MIDNIGHT_MS
    const timer = device.clock.setTimeout(() => void refetch(), delay)
    return () => device.clock.clear(timer)
  }, [clock, refetch])
}
