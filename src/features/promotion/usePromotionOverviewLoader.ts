import { CODES } from '#/core/backend/commands/codes'
import { useLifestyleApi } from '#/core/session/lifestyle'
import { useSessionValue } from '#/core/session/useAppSession'

import { readPromotionOverview } from './protocol'

/** Reads the overview; its team counts reach every screen that shows the team's size. */
export const usePromotionOverviewLoader = () => {
  const { request } = useLifestyleApi()
  const applyTeamCounts = useSessionValue(session => session.applyTeamCountsSnapshot)
  const epoch = useSessionValue(session => session.sessionEpoch)
  return async () => {
    const overview = readPromotionOverview(await request(CODES.promotion))
    applyTeamCounts(overview.teamCounts, epoch)
    return overview
  }
}
