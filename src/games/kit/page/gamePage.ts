import { isRecord } from '#/core/read/fields'

import { type BetAsset, betAsset, type LooseRecord } from './looseValues'

/** Whether a push holds a whole page of a game. */
export const isGamePage = (value: unknown, gameCode: string, gameId: number): value is LooseRecord =>
  isRecord(value) &&
  value.gameCode === gameCode &&
  value.gameId === gameId &&
  typeof value.periodsNum === 'string' &&
  (value.status === 1 || value.status === 2 || value.status === 3)

/** Null when the page doesn't tell. */
export const readAllowedAssets = (value: unknown): BetAsset[] | null =>
  Array.isArray(value) ? value.map(betAsset).filter(asset => asset !== null) : null
