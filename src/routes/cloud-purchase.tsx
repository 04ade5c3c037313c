import { LiveActivityScreen } from '#/features/activities/page/LiveActivityScreen'
import { PageColumn } from '#/shell/navigation/PageColumn'
import { goBackOr, openPath } from '#/shell/navigation/paths'

export default function CloudPurchasePage() {
  return (
    <PageColumn>
      <LiveActivityScreen kind="CLOUD" onNavigate={openPath} onBack={() => goBackOr('/?tab=shop')} />
    </PageColumn>
  )
}
