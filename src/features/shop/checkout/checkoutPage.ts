import { CODES } from '#/core/backend/commands/codes'
import type { FlashActivity } from '#/core/commerce/flashActivity'
import { canBuyFlashProduct, getFlashSalePhase } from '#/core/commerce/flashSaleRules'
import { items, rowOf } from '#/core/commerce/values'
import { codedError } from '#/core/journal/codedError'
import type { LifestyleApi } from '#/core/session/lifestyle'
import type { Clock } from '#/platform/clock'

import {
  address,
  balances,
  product,
  type ShippingAddress,
  type ShopProduct,
  type SpendableBalances,
} from '../commerceReaders'
import { atFlashPrice, isWholeOffer, type OfferIds, readFlashOffer } from '../flashOffer'

export interface CheckoutPage {
  readonly product: ShopProduct
  readonly wallet: SpendableBalances
  readonly addresses: readonly ShippingAddress[]
  readonly sale?: FlashActivity
  /** When the reply came, by the monotonic clock. */
  readonly receivedAt: number
}

export const loadCheckout = async (
  request: LifestyleApi['request'],
  offer: OfferIds,
  clock: Pick<Clock, 'monotonic'>,
): Promise<CheckoutPage> => {
  const { productId, activityId } = offer
  if (!productId || !isWholeOffer(offer)) throw new Error('商品信息不完整，请返回商城重新选择。')
  const [productReply, walletReply, addressReply, saleReply] = await Promise.all([
    request(CODES.product, { id: productId }),
    request(CODES.spendableBalances),
    request(CODES.addresses),
    activityId ? request(CODES.activity, { id: activityId }) : undefined,
  ])
  const { status } = rowOf(productReply)
  const read = product(productReply)
  if (read.id !== productId || (status !== undefined && status !== 'ACTIVE')) {
    throw codedError('NOT_FOUND', '商品已下架，请返回重新选择。')
  }

  const offered = () => {
    if (!activityId) return { product: read }
    const { sale, item } = readFlashOffer(saleReply, offer)
    if (getFlashSalePhase(sale) !== 'active' || !canBuyFlashProduct(item)) {
      throw new Error(item.unavailableReason ?? '秒杀活动或库存已变化，请返回秒杀页面重新选择。')
    }
    return { product: atFlashPrice(read, item), sale }
  }
  return {
    ...offered(),
    wallet: balances(walletReply),
    addresses: items(addressReply).map(address),
    receivedAt: clock.monotonic(),
  }
}
