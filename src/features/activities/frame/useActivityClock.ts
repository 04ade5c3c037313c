import { useEffect, useState } from 'react'

import { device } from '#/platform/device'

const TICK_MS = 1000

/** The server's time as it went on since the page first knew `serverTime`; renewed every second while that matters. */
export const useActivityClock = (serverTime: number, mayChange: (now: number) => boolean) => {
  const [anchor, setAnchor] = useState(() => ({ serverTime, at: device.clock.monotonic() }))
  const [tick, setTick] = useState(anchor.at)
  if (!Object.is(anchor.serverTime, serverTime)) setAnchor({ serverTime, at: device.clock.monotonic() })
  const now = serverTime + Math.max(0, tick - anchor.at)

  const isRunning = mayChange(now)
  useEffect(() => {
    if (!isRunning) return
    const timer = device.clock.setInterval(() => setTick(device.clock.monotonic()), TICK_MS)
    return () => device.clock.clear(timer)
  }, [isRunning, anchor])
  return now
}
