import type { SessionCore } from '../life/SessionCore'
import { mergeTeamCounts } from './teamCounts'

/** Takes team counts from any reply of the present epoch; they never go back to an older revision. */
export const applyTeamCounts = (core: SessionCore, raw: unknown, epoch: number) => {
  if (core.disposed || epoch !== core.epoch || !core.held || core.userId === null) return
  const current = core.published.teamCounts
  const teamCounts = mergeTeamCounts(current, raw)
  if (!teamCounts) return
  core.held = { ...core.held, teamCounts }
  if (teamCounts === current) return
  core.publish({ teamCounts })
  if (String(core.snapshot?.user.id) === core.userId) core.updateSnapshot(snapshot => ({ ...snapshot, teamCounts }))
}
