import { CODES } from '#/core/backend/commands/codes'
import { readAddresses } from '#/core/commerce/addresses'
import type { FlashActivity } from '#/core/commerce/flashActivity'
import { canBuyFlashProduct, getFlashSalePhase } from '#/core/commerce/flashSaleRules'
import type { Request } from '#/core/commerce/pages'
import { rowOf } from '#/core/commerce/values'
import { codedError } from '#/core/journal/codedError'
import type { Clock } from '#/platform/clock'

import { balances, product, type ShopProduct } from '../commerceReaders'
import { atFlashPrice, isWholeOffer, type OfferIds, readFlashOffer } from '../flashOffer'

export interface CheckoutOffer {
  readonly product: ShopProduct
  readonly sale?: FlashActivity
  /** When the reply came, by the monotonic clock. */
  readonly receivedAt: number
}

/** The goods as they are offered now. */
export const loadOffer = async (
  request: Request,
  offer: OfferIds,
  clock: Pick<Clock, 'monotonic'>,
): Promise<CheckoutOffer> => {
  const { productId, activityId } = offer
  if (!productId || !isWholeOffer(offer)) throw new Error('商品信息不完整，请返回商城重新选择。')
  const [productReply, saleReply] = await Promise.all([
    request(CODES.product, { id: productId }),
    activityId ? request(CODES.activity, { id: activityId }) : undefined,
  ])
  const receivedAt = clock.monotonic()
  const { status } = rowOf(productReply)
  const read = product(productReply)
  if (read.id !== productId || (status !== undefined && status !== 'ACTIVE')) {
    throw codedError('NOT_FOUND', '商品已下架，请返回重新选择。')
  }
  if (!activityId) return { product: read, receivedAt }

  const { sale, item } = readFlashOffer(saleReply, offer)
  if (getFlashSalePhase(sale) !== 'active' || !canBuyFlashProduct(item)) {
    throw new Error(item.unavailableReason ?? '秒杀活动或库存已变化，请返回秒杀页面重新选择。')
  }
  return { product: atFlashPrice(read, item), sale, receivedAt }
}

/** What the user can pay with, and where the goods can go. It stays true of goods that can't be bought any more. */
export const loadBuyer = async (request: Request) => {
  const [wallet, addresses] = await Promise.all([request(CODES.spendableBalances), readAddresses(request)])
  return { wallet: balances(wallet), addresses }
}
