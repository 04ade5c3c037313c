import { LiveAutoScreen } from '#/features/activities/auto/catalogue/LiveAutoScreen'
import { PageColumn } from '#/shell/navigation/PageColumn'
import { goBackOr, openPath } from '#/shell/navigation/paths'

export default function AiPurchasePage() {
  return (
    <PageColumn>
      <LiveAutoScreen onNavigate={openPath} onBack={() => goBackOr('/?tab=shop')} />
    </PageColumn>
  )
}
