import { LiveBigPlayerRecordsScreen } from '#/features/big-player/records/LiveBigPlayerRecordsScreen'
import { PageColumn } from '#/shell/navigation/PageColumn'
import { goBackOr } from '#/shell/navigation/paths'

export default function BigPlayerRecordsPage() {
  return (
    <PageColumn>
      <LiveBigPlayerRecordsScreen onBack={() => goBackOr('/big-player')} />
    </PageColumn>
  )
}
