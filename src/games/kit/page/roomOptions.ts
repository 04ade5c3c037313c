import { isRecord } from '#/core/read/fields'

interface RoomTotals {
  /** How many have bet on each room. */
  counts: readonly number[]
  /** What they have bet, as shown. */
  pools: readonly string[]
}

interface RoomOptions extends RoomTotals {
  /** The page's `betOptionsInfo`, whatever it holds. */
  value: unknown
  /** In the order of the lists. */
  roomKeys: readonly string[]
  formatAmount: (value: unknown, fallback: string) => string
}

/** Lays the server's totals over the held ones; `applied` tells whether it sent any that could be used. */
export const applyAuthoritativeRoomOptions = ({ value, counts, pools, roomKeys, formatAmount }: RoomOptions) => {
  const next = { applied: false, counts: [...counts], pools: [...pools] }
  if (!isRecord(value)) return next
  for (const [key, room] of Object.entries(value)) {
    const at = roomKeys.indexOf(key)
    if (at < 0 || !isRecord(room)) continue
    const { betAmount, betNumber } = room
    if (betAmount != null) {
      next.pools[at] = formatAmount(betAmount, next.pools[at] ?? '0')
      next.applied = true
    }
    const bettors = betNumber === undefined ? NaN : Number(betNumber)
    if (Number.isFinite(bettors) && bettors >= 0) {
      next.counts[at] = Math.trunc(bettors)
      next.applied = true
    }
  }
  return next
}
