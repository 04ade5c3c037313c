import { isRecord } from '#/core/read/fields'
import { id, rowOf, sameId, type RecordId, type Row } from './values'

/** The user's own participations in a round of a purchase activity. */
export const cloudPersonalRows = (round: unknown, userId?: RecordId): Row[] => {
  const { id: roundId, myEntries } = rowOf(round)
  const entries: unknown[] = Array.isArray(myEntries) ? myEntries : []
  return entries
    .filter(isRecord)
    .filter(entry => sameId(entry.group_id, roundId) && (userId === undefined || sameId(entry.user_id, userId)))
}

/** The first of them, or the one with the given id; a malformed id on the way ends the search. */
export const cloudOwnEntry = (round: unknown, entryId?: RecordId, userId?: RecordId): Row | undefined => {
  try {
    return cloudPersonalRows(round, userId).find(entry => {
      const own = id(entry.id)
      return entryId === undefined || own === entryId
    })
  } catch {
    // A list that can't be trusted in one place isn't searched any further.
    return undefined
  }
}
