import { useEffect, useEffectEvent, useState } from 'react'

import { device } from '#/platform/device'

const TICK_MS = 1000

/** A time of the server, and when the page first knew it by the phone's own clock. */
export interface ServerClock {
  readonly serverTime: number
  readonly at: number
}

export const useServerClock = (serverTime: number): ServerClock => {
  const [clock, setClock] = useState(() => ({ serverTime, at: device.clock.monotonic() }))
  if (!Object.is(clock.serverTime, serverTime)) setClock({ serverTime, at: device.clock.monotonic() })
  return clock
}

/**
 * The server's time as it goes on. Its reader is drawn again only when `shown`, which tells what it makes of the time,
 * gives another text, and never again once that gives none.
 */
export const useServerTime = (clock: ServerClock, shown: (now: number) => string | undefined) => {
  const [tick, setTick] = useState(clock.at)
  const timeAt = (monotonic: number) => clock.serverTime + Math.max(0, monotonic - clock.at)
  const now = timeAt(tick)

  const text = shown(now)
  const isRunning = text !== undefined
  const look = useEffectEvent(() => {
    const monotonic = device.clock.monotonic()
    if (shown(timeAt(monotonic)) !== text) setTick(monotonic)
  })
  useEffect(() => {
    if (!isRunning) return
    const timer = device.clock.setInterval(look, TICK_MS)
    return () => device.clock.clear(timer)
  }, [isRunning, clock])
  return now
}
