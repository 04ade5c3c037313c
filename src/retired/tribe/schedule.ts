import { beijingDay, beijingMidnight, nextBeijingMidnight } from '#/core/time/beijing'
import { parseInstant } from '#/core/time/instant'

import type { TribePage } from './pages'

export const TRIBE_SETTLEMENT_RETRY_MS = [2000, 5000, 10_000, 20_000, 30_000] as const
const EARLY_MORNING_MS = 2 * 3_600_000

const after = (now: number, text: string | undefined) => {
  const at = parseInstant(text)
  return at > now ? at : undefined
}

/** When a page's figures change next: at midnight, with the early morning's production, or when a claim expires. */
export const nextTribeBoundary = (now: number, nextProductionAt?: string, claimExpiresAt?: string) => {
  const today = beijingMidnight(beijingDay(now)) + EARLY_MORNING_MS
  const midnight = nextBeijingMidnight(now)
  const earlyMorning = today > now ? today : midnight + EARLY_MORNING_MS
  return Math.min(midnight, after(now, nextProductionAt) ?? earlyMorning, after(now, claimExpiresAt) ?? Infinity)
}

export const isSettling = (page: TribePage) =>
  page.dailySettlementPending === true || ('productionPending' in page && page.productionPending)

/** How long to wait before a shown page is read again, and whether that is one more look at an open settlement. */
export const nextTribeRead = (page: TribePage, now: number, retries: number) => {
  const retryMs = isSettling(page) ? TRIBE_SETTLEMENT_RETRY_MS[retries] : undefined
  if (retryMs !== undefined) return { delayMs: retryMs, isRetry: true }
  const workshop = 'nextProductionAt' in page ? page : undefined
  const cards = 'cards' in page ? page.cards : []
  const expiries = cards.map(({ expiresAt }) => after(now, expiresAt) ?? Infinity)
  const at = Math.min(nextTribeBoundary(now, workshop?.nextProductionAt, workshop?.claimExpiresAt), ...expiries)
  const margin = workshop?.claimExpiresAt === undefined ? 1000 : 0
  return { delayMs: Math.max(1, at - now + margin), isRetry: false }
}
