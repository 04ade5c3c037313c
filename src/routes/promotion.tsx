import { LivePromotionOverview } from '#/features/promotion/overview/LivePromotionOverview'
import { goBackOr, openPath } from '#/shell/navigation/paths'

export default function PromotionRoute() {
  return <LivePromotionOverview onNavigate={openPath} onBack={() => goBackOr('/?tab=profile')} />
}
