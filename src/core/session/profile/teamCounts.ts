import { isRecord, isWhole } from '#/core/read/fields'

import type { TeamCounts } from '../types'

export const readTeamCounts = (raw: unknown): TeamCounts | null => {
  if (!isRecord(raw)) return null
  const { teamTotal, directTotal, indirectTotal, revision } = raw
  if (!isWhole(teamTotal) || !isWhole(directTotal) || !isWhole(indirectTotal)) return null
  if (typeof revision !== 'string' || !/^[0-9]+$/.test(revision) || teamTotal < directTotal + indirectTotal) return null
  return { teamTotal, directTotal, indirectTotal, revision: String(BigInt(revision)) }
}

/** The counts to hold: never an older revision, and the very same record when nothing changed. */
export const mergeTeamCounts = (current: TeamCounts | null, raw: unknown): TeamCounts | null => {
  const incoming = readTeamCounts(raw)
  if (!incoming || !current) return incoming ?? current
  if (BigInt(incoming.revision) < BigInt(current.revision)) return current
  const isSame = (Object.keys(incoming) as (keyof TeamCounts)[]).every(field => incoming[field] === current[field])
  return isSame ? current : incoming
}
