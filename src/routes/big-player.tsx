import { router } from 'expo-router'
import { LiveBigPlayerScreen } from '#/features/big-player/seats/LiveBigPlayerScreen'
import { PageColumn } from '#/shell/navigation/PageColumn'
import { goBackOr } from '#/shell/navigation/paths'

export default function BigPlayerPage() {
  return (
    <PageColumn>
      <LiveBigPlayerScreen
        onBack={() => goBackOr('/?tab=sport')}
        onRecords={() => router.push('/big-player-records')}
      />
    </PageColumn>
  )
}
