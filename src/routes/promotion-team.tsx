import { useLocalSearchParams } from 'expo-router'
import { LivePromotionTeam } from '#/features/promotion/team/LivePromotionTeam'
import { goBackOr, openPath } from '#/shell/navigation/paths'

export default function PromotionTeamRoute() {
  const { depth } = useLocalSearchParams()
  return (
    <LivePromotionTeam
      initialDepth={depth === '2' ? 2 : 1}
      onNavigate={openPath}
      onBack={() => goBackOr('/promotion')}
    />
  )
}
