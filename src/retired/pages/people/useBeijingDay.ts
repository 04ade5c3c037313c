import { useSyncExternalStore } from 'react'

import { useSessionValue } from '#/core/session/useAppSession'
import type { ServerClock } from '#/core/session/types'
import { beijingDay, nextBeijingMidnight } from '#/core/time/beijing'
import { parseInstant } from '#/core/time/instant'
import type { Timer } from '#/platform/clock'
import { device } from '#/platform/device'

/** The server's time as the phone can tell it. */
const serverNow = (clock: ServerClock | null) => {
  const now = device.clock.now()
  const ahead = clock ? parseInstant(clock.serverTime, '+08:00') - clock.receivedAt : NaN
  return Number.isFinite(ahead) ? now + ahead : now
}

/** The business day, which turns at midnight in Beijing while the page is open. */
export const useBeijingDay = () => {
  const clock = useSessionValue(session => session.serverClock)
  const subscribe = (listener: () => void) => {
    let timer: Timer
    const arm = () => {
      const now = serverNow(clock)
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
  const today = () => beijingDay(serverNow(clock))
  return useSyncExternalStore(subscribe, today, today)
}
