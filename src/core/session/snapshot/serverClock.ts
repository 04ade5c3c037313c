import type { Clock } from '#/platform/clock'

import type { BootstrapSnapshot, ServerClock } from '../types'

/** The server's time that has just come, with what the phone's clocks show now. */
export const startServerClock = (serverTime: string, clock: Clock): ServerClock => ({
  serverTime,
  receivedAt: clock.now(),
  monotonicAt: clock.monotonic(),
})

/** The newer form of a snapshot tells the time in its home. */
export const serverTimeOf = ({ home, serverTime }: BootstrapSnapshot): string | undefined => {
  if (!home) return serverTime
  return typeof home.serverTime === 'string' ? home.serverTime : undefined
}
