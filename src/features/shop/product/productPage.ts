import { CODES } from '#/core/backend/commands/codes'
import type { FlashActivity } from '#/core/commerce/flashActivity'
import { canBuyFlashProduct, getFlashSalePhase } from '#/core/commerce/flashSaleRules'
import { rowOf, type Picture } from '#/core/commerce/values'
import { codedError } from '#/core/journal/codedError'
import type { LifestyleApi } from '#/core/session/lifestyle'
import type { Clock } from '#/platform/clock'

import { product, productDetailImages, productImages, type ShopProduct } from '../commerceReaders'
import { atFlashPrice, isWholeOffer, type OfferIds, readFlashOffer } from '../flashOffer'
import { soldOf } from '../home/shopProducts'

export interface ProductPage extends ShopProduct {
  readonly images: readonly Picture[]
  readonly detailImages: readonly Picture[]
  readonly sold?: number
  readonly sale?: FlashActivity
  readonly saleAllowed: boolean
  /** When the reply came, by the monotonic clock. */
  readonly receivedAt: number
}

const picturesOf = (addresses: readonly string[]) => addresses.map(uri => ({ uri }))

export const loadProductPage = async (
  request: LifestyleApi['request'],
  offer: OfferIds,
  clock: Pick<Clock, 'monotonic'>,
): Promise<ProductPage> => {
  const { productId = '', activityId } = offer
  if (!/^[1-9]\d*$/.test(productId)) throw new Error('未找到这件商品，请返回商城重新选择。')
  if (!isWholeOffer(offer)) throw new Error('秒杀信息不完整，请返回秒杀页面重新选择。')
  const [productReply, saleReply] = await Promise.all([
    request(CODES.product, { id: productId }),
    activityId ? request(CODES.activity, { id: activityId }) : undefined,
  ])
  const row = rowOf(productReply)
  if (row.status !== undefined && row.status !== 'ACTIVE') throw codedError('NOT_FOUND', '商品已下架。')
  const read = product(row)
  if (read.id !== productId) throw new Error('商品信息暂不可用，请重新加载。')

  const page = {
    ...read,
    images: picturesOf(productImages(row)),
    detailImages: picturesOf(productDetailImages(row)),
    sold: soldOf(row),
    saleAllowed: true,
    receivedAt: clock.monotonic(),
  }
  if (!activityId) return page
  const { sale, item } = readFlashOffer(saleReply, offer)
  const saleAllowed = getFlashSalePhase(sale) === 'active' && canBuyFlashProduct(item)
  return { ...atFlashPrice(page, item), sale, saleAllowed }
}
