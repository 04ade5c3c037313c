import { isRecord } from '#/core/read/fields'

import { type BetAsset, betAsset, type LooseRecord } from './looseValues'

/** Whether a push holds a whole page of a game. */
export const isGamePage = (value: unknown, gameCode: string, gameId: number): value is LooseRecord =>
  isRecord(value) &&
  value.gameCode === gameCode &&
  value.gameId === gameId &&
  typeof value.periodsNum === 'string' &&
  (value.status === 1 || value.status === 2 || value.status === 3)

/** How long before a round's end the app stops sending stakes. */
export const LAST_BET_MS = 2000

interface RoundTime {
  /** 1 waits for players, 2 takes stakes until the end time, 3 is over. */
  status: number
  endTime: number
}

/** How long stakes are still taken, by the server's clock. */
export const remainingBettingMs = (page: RoundTime | null, serverNow: number): number =>
  page?.status === 2 && page.endTime > 0 ? Math.max(0, page.endTime - serverNow) : 0

/** Whether a stake that is sent now arrives in time; while players are awaited, no time runs. */
export const takesStakes = (page: RoundTime | null, serverNow: number) =>
  page?.status === 1 || remainingBettingMs(page, serverNow) > LAST_BET_MS

/** The result or the next round should be told any moment. */
export const isRoundOver = (page: RoundTime | null, serverNow: number) =>
  page?.status === 3 || (page?.status === 2 && remainingBettingMs(page, serverNow) === 0)

/** The moment as a countdown in whole seconds shows it: what hangs on it is drawn anew only when they change. */
export const secondStep = (page: RoundTime | null, serverNow: number): number => {
  const end = page?.endTime ?? 0
  return end - 1000 * Math.ceil((end - serverNow) / 1000)
}

/** Null when the page doesn't tell. */
export const readAllowedAssets = (value: unknown): BetAsset[] | null =>
  Array.isArray(value) ? value.map(betAsset).filter(asset => asset !== null) : null
