import { parseInstant } from '#/core/time/instant'
import type { Clock } from '#/platform/clock'

import type { BootstrapSnapshot, ServerClock } from '../types'

/** The server's time that has just come, with what the phone's clocks show now. */
export const startServerClock = (serverTime: string, clock: Clock): ServerClock => ({
  serverTime,
  receivedAt: clock.now(),
  monotonicAt: clock.monotonic(),
})

/**
 * The monotonic clock rests with the phone: after a pause of the app only the other one tells how long that was. It may have
 * been set meanwhile, but at least what the monotonic clock counted has passed.
 */
export const resumeServerClock = (known: ServerClock, clock: Clock): ServerClock => ({
  ...known,
  monotonicAt: Math.min(known.monotonicAt, clock.monotonic() - (clock.now() - known.receivedAt)),
})

/** The server's time, as well as the phone knows it; the user may set the phone's own at any time. */
export const serverNow = (known: ServerClock | null | undefined, clock: Clock): number => {
  const at = parseInstant(known?.serverTime, '+08:00')
  if (!known || !Number.isFinite(at)) return clock.now()
  return at + Math.max(0, clock.monotonic() - known.monotonicAt)
}

/**
 * What the server told after up to `wayMs` on its way may be an old time by now: what was known stands where that explains
 * the difference.
 */
export const betterServerClock = (known: ServerClock | null, told: ServerClock, clock: Clock, wayMs: number) => {
  const ahead = serverNow(known, clock) - serverNow(told, clock)
  return known && ahead >= 0 && ahead <= wayMs ? known : told
}

/** The newer form of a snapshot tells the time in its home. */
export const serverTimeOf = ({ home, serverTime }: BootstrapSnapshot): string | undefined => {
  if (!home) return serverTime
  return typeof home.serverTime === 'string' ? home.serverTime : undefined
}
