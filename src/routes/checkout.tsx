import { useLocalSearchParams } from 'expo-router'
import { LiveCheckoutScreen } from '#/features/shop/checkout/LiveCheckoutScreen'
import { PageColumn } from '#/shell/navigation/PageColumn'
import { firstParam } from '#/shell/navigation/params'
import { goBackOr, openPath } from '#/shell/navigation/paths'

export default function CheckoutPage() {
  const { productId, itemId, activityId } = useLocalSearchParams()
  return (
    <PageColumn>
      <LiveCheckoutScreen
        productId={firstParam(productId)}
        itemId={firstParam(itemId)}
        activityId={firstParam(activityId)}
        onNavigate={openPath}
        onBack={() => goBackOr('/?tab=shop')}
      />
    </PageColumn>
  )
}
