import { LiveActivityScreen } from '#/features/activities/page/LiveActivityScreen'
import { PageColumn } from '#/shell/navigation/PageColumn'
import { goBackOr, openPath } from '#/shell/navigation/paths'

export default function FlashSalePage() {
  return (
    <PageColumn background="#E6F1FC">
      <LiveActivityScreen kind="FLASH" onNavigate={openPath} onBack={() => goBackOr('/?tab=shop')} />
    </PageColumn>
  )
}
