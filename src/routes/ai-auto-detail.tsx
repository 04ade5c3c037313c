import { useLocalSearchParams } from 'expo-router'
import { LiveAutoDetailScreen } from '#/features/activities/auto/detail/LiveAutoDetailScreen'
import { PageColumn } from '#/shell/navigation/PageColumn'
import { firstParam } from '#/shell/navigation/params'
import { goBackOr, openPath } from '#/shell/navigation/paths'

export default function AiAutoDetailPage() {
  const { productId } = useLocalSearchParams()
  return (
    <PageColumn>
      <LiveAutoDetailScreen
        productId={firstParam(productId) ?? ''}
        onNavigate={openPath}
        onBack={() => goBackOr('/ai-purchase')}
      />
    </PageColumn>
  )
}
