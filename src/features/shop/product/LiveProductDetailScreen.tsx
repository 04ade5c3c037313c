import { isQueryBusy, useLifestyleApi, useLiveQuery } from '#/core/session/lifestyle'
import { device } from '#/platform/device'
import type { AppPath } from '#/ui/appPaths'

import { isSaleOn, offerPath, type OfferIds } from '../flashOffer'
import { ProductDetailScreen } from './ProductDetailScreen'
import { loadProductPage } from './productPage'

const POLL_MS = 15_000

export interface LiveProductDetailScreenProps extends OfferIds {
  onNavigate: (path: AppPath) => void
  onBack: () => void
}

export const LiveProductDetailScreen = ({ onNavigate, onBack, ...offer }: LiveProductDetailScreenProps) => {
  const { productId = '', itemId = '', activityId = '' } = offer
  const { request, ready } = useLifestyleApi()
  const page = useLiveQuery(
    () => loadProductPage(request, offer, device.clock),
    ['commerce-product-detail', productId, itemId, activityId],
    { cacheKey: 'commerce:product', pollMs: POLL_MS },
  )
  const { data, error, errorCode, refresh } = page
  const loading = isQueryBusy(page)
  const unavailable = errorCode === 'NOT_FOUND'
  const isOffered =
    ready && !loading && !error && !unavailable && data !== undefined && data.stock > 0 && data.saleAllowed

  const buy = () => {
    if (!data) return
    // The sale may have ended since the page was read.
    if (data.sale && !isSaleOn(data.sale, data.receivedAt, device.clock)) void refresh()
    else onNavigate(offerPath('/checkout', offer))
  }

  return (
    <ProductDetailScreen
      product={data}
      loading={loading}
      error={error}
      unavailable={unavailable}
      onBack={onBack}
      backLabel={itemId ? '返回秒杀' : '返回商城'}
      onRetry={() => void refresh()}
      onBuy={isOffered ? buy : undefined}
    />
  )
}
