import { useSyncExternalStore } from 'react'

import { useSessionValue } from '#/core/session/useAppSession'
import { serverNow } from '#/core/session/snapshot/serverClock'
import { beijingDay, nextBeijingMidnight } from '#/core/time/beijing'
import type { Timer } from '#/platform/clock'
import { device } from '#/platform/device'

/** The business day, which turns at midnight in Beijing while the page is open. */
export const useBeijingDay = () => {
  const clock = useSessionValue(session => session.serverClock)
  const subscribe = (listener: () => void) => {
    let timer: Timer
    const arm = () => {
      const now = serverNow(clock, device.clock)
      timer = device.clock.setTimeout(turn, nextBeijingMidnight(now) - now)
    }
    const turn = () => {
      listener()
      arm()
    }
    arm()
    // Timers rest while the app is in the background.
    const unsubscribe = device.appState.subscribe(listener)
    return () => {
      device.clock.clear(timer)
      unsubscribe()
    }
  }
  const today = () => beijingDay(serverNow(clock, device.clock))
  return useSyncExternalStore(subscribe, today, today)
}
