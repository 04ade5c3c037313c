import { isRecord } from '#/core/read/fields'
import type { ServerRecord } from '#/core/session/types'

const GAME = 'WDFS'

/** The card race's records in a push, or null when the push is another game's. Even an empty list is the race's. */
export const wdfsPushEntries = (condition: string | undefined, data: unknown): ServerRecord[] | null => {
  if (condition !== GAME && !(isRecord(data) && data.gameCode === GAME)) return null
  const entries: unknown[] = Array.isArray(data) ? data : [data]
  return entries.filter(isRecord).filter(({ gameCode }) => gameCode === undefined || gameCode === GAME)
}
