import { useEffect, useRef } from 'react'

import { device } from '#/platform/device'

import { type BusinessClock, businessDayLeft } from './filters'

const AFTER_MIDNIGHT_MS = 1000

/** Reads once more when the business day of the last reply is over, since "today" is another day then. */
export const useMidnightRefresh = (clock: BusinessClock | undefined, refetch: () => Promise<void>) => {
  /** The day that was over and still named when it was read again. */
  const lateDate = useRef('')
  useEffect(() => {
    // A server that is late with its new day is left to the usual polls.
    if (!clock || clock.businessDate === lateDate.current) return
    const left = businessDayLeft(clock)
    const again = () => {
      if (left <= 0) lateDate.current = clock.businessDate
      void refetch()
    }
    const timer = device.clock.setTimeout(again, Math.max(0, left) + AFTER_MIDNIGHT_MS)
    return () => device.clock.clear(timer)
  }, [clock, refetch])
}
