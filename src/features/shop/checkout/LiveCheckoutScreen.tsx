import { useState, useSyncExternalStore } from 'react'

import { useOpenShopOperations } from '#/core/commerce/openOperations'
import { isQueryBusy, useLifestyleApi, useLiveQuery } from '#/core/session/lifestyle'
import { useSessionValue } from '#/core/session/useAppSession'
import { device } from '#/platform/device'
import type { AppPath } from '#/ui/appPaths'
import { PendingCommerce } from '#/ui/commerce/PendingCommerce'

import type { OfferIds } from '../flashOffer'
import { loadBuyer, loadOffer } from './checkoutPage'
import { CheckoutScreen } from './CheckoutScreen'
import { PurchaseController } from './PurchaseController'

const POLL_MS = 15_000

export interface LiveCheckoutScreenProps extends OfferIds {
  onNavigate: (path: AppPath) => void
  onBack: () => void
}

export const LiveCheckoutScreen = ({ onNavigate, onBack, ...offer }: LiveCheckoutScreenProps) => {
  const { productId = '', itemId = '', activityId = '' } = offer
  const api = useLifestyleApi()
  const refreshLifestyle = useSessionValue(session => session.refreshLifestyle)
  const [purchase] = useState(() => new PurchaseController())
  const { isReceiptLost } = useSyncExternalStore(purchase.subscribe, purchase.getSnapshot, purchase.getSnapshot)
  const { pending, pendingError, refreshPending } = useOpenShopOperations('commerce:buy')
  const goods = useLiveQuery(
    () => loadOffer(api.request, offer, device.clock),
    ['commerce-checkout', productId, itemId, activityId],
    { pollMs: POLL_MS },
  )
  const buyer = useLiveQuery(() => loadBuyer(api.request), ['commerce-checkout-buyer'], { pollMs: POLL_MS })
  const error = goods.error || buyer.error
  const page = { data: goods.data, error, refresh: goods.refresh }
  const services = { api, offer, page, clock: device.clock, refreshLifestyle, refreshPending, onNavigate }
  const refresh = () => {
    void refreshPending()
    void goods.refresh()
    void buyer.refresh()
  }

  return (
    <CheckoutScreen
      key={[api.sessionKey, productId, itemId, activityId].join(':')}
      product={goods.data?.product}
      kind={itemId ? 'FLASH' : 'NORMAL'}
      balances={buyer.data?.wallet}
      addresses={buyer.data?.addresses}
      onBack={onBack}
      onAddresses={() => onNavigate('/addresses')}
      onNavigate={onNavigate}
      purchaseOpen={isReceiptLost || pending.length > 0}
      ready={api.ready}
      serviceError={error || pendingError}
      refreshing={isQueryBusy(goods) || isQueryBusy(buyer)}
      onRefresh={refresh}
      onBuy={(quantity, addressId) => purchase.buy(quantity, addressId, services)}
    >
      <PendingCommerce onNavigate={onNavigate} />
    </CheckoutScreen>
  )
}
