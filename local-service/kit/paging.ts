import type { Clock } from './clock'

export const PAGE_SIZE = 50

/** One page as most lists answer it: {rows, total, offset, limit, serverTime}. */
export const pageOf = <T, R = T>(
  all: readonly T[],
  offset: number,
  clock: Clock,
  { limit = PAGE_SIZE, show = (row: T) => row as unknown as R }: { limit?: number; show?: (row: T) => R } = {},
) => ({
  rows: all.slice(offset, offset + limit).map(show),
  total: all.length,
  offset,
  limit,
  serverTime: clock.iso(),
})
