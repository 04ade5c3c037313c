import { flashActivity, type FlashActivity, type FlashItem } from '#/core/commerce/flashActivity'
import { getFlashSalePhase } from '#/core/commerce/flashSaleRules'
import { rowOf } from '#/core/commerce/values'
import { codedError } from '#/core/journal/codedError'
import type { Clock } from '#/platform/clock'
import type { AppPath } from '#/ui/appPaths'

import type { ShopProduct } from './commerceReaders'

/** Which offer a page is about: a shop product, or the item of a flash sale that sells it. */
export interface OfferIds {
  productId?: string
  itemId?: string
  activityId?: string
}

/** The two ids of a flash offer come together or not at all. */
export const isWholeOffer = ({ itemId, activityId }: OfferIds) => !itemId === !activityId

export const readFlashOffer = (reply: unknown, { productId, itemId }: OfferIds) => {
  const sale = flashActivity(reply)
  const item = sale.products.find(each => each.id === itemId && each.productId === productId)
  if (rowOf(reply).kind !== 'FLASH' || !item) {
    throw codedError('NOT_FOUND', '秒杀商品已下架，请返回秒杀页面重新选择。')
  }
  return { sale, item }
}

/** The product as the flash sale sells it. */
export const atFlashPrice = <T extends ShopProduct>(product: T, { price, remainingQuantity }: FlashItem) => ({
  ...product,
  price,
  priceAsset: 'CANDY' as const,
  stock: Math.min(product.stock, remainingQuantity ?? 0),
})

/** Whether the sale is on at this moment, by the server's time as it went on since the reply. */
export const isSaleOn = (sale: FlashActivity, receivedAt: number, clock: Pick<Clock, 'monotonic'>) =>
  getFlashSalePhase(sale, sale.serverTime + Math.max(0, clock.monotonic() - receivedAt)) === 'active'

export const offerPath = (
  route: '/checkout' | '/product-detail',
  { productId, itemId, activityId }: OfferIds,
): AppPath => `${route}?productId=${productId}${itemId ? `&itemId=${itemId}&activityId=${activityId}` : ''}`
