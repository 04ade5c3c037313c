import { isQueryBusy, useLiveQuery } from '#/core/session/lifestyle'
import { useSessionValue } from '#/core/session/useAppSession'
import type { AppPath } from '#/ui/appPaths'

import { useMidnightRefresh } from '../useMidnightRefresh'
import { usePromotionOverviewLoader } from '../usePromotionOverviewLoader'
import { PromotionOverviewScreen } from './PromotionOverviewScreen'

export interface LivePromotionProps {
  onBack: () => void
  onNavigate: (path: AppPath) => void
}

export const LivePromotionOverview = ({ onBack, onNavigate }: LivePromotionProps) => {
  const query = useLiveQuery(usePromotionOverviewLoader(), [], { cacheKey: 'promotion:overview' })
  // The session hears of a new friend before the next read does.
  const teamCounts = useSessionValue(session => session.teamCounts)
  const { data } = query
  useMidnightRefresh(data, query.revalidate)

  return (
    <PromotionOverviewScreen
      data={data && { ...data, teamCounts: { ...data.teamCounts, ...teamCounts } }}
      loading={isQueryBusy(query)}
      error={query.error}
      onRefresh={() => void query.refresh()}
      onBack={onBack}
      onTeam={depth => onNavigate(`/promotion-team?depth=${depth}`)}
      onIncome={source => onNavigate(source ? `/promotion-income?sourceType=${source}` : '/promotion-income')}
    />
  )
}
