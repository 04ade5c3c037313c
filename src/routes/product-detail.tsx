import { useLocalSearchParams } from 'expo-router'
import { LiveProductDetailScreen } from '#/features/shop/product/LiveProductDetailScreen'
import { PageColumn } from '#/shell/navigation/PageColumn'
import { firstParam } from '#/shell/navigation/params'
import { goBackOr, openPath } from '#/shell/navigation/paths'

export default function ProductDetailPage() {
  const { productId, itemId, activityId } = useLocalSearchParams()
  return (
    <PageColumn>
      <LiveProductDetailScreen
        productId={firstParam(productId)}
        itemId={firstParam(itemId)}
        activityId={firstParam(activityId)}
        onNavigate={openPath}
        onBack={() => goBackOr(firstParam(itemId) ? '/flash-sale' : '/?tab=shop')}
      />
    </PageColumn>
  )
}
