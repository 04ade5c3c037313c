import { Store } from '#/core/async/Store'
import { CODES } from '#/core/backend/commands/codes'
import { decimalText, decimalUnits } from '#/core/backend/strictDecimals'
import { isOfferChanged } from '#/core/commerce/offerChanged'
import { id, rowOf } from '#/core/commerce/values'
import { codedError } from '#/core/journal/codedError'
import { isUncertainResult, type LifestyleApi, type LiveQueryResult } from '#/core/session/lifestyle'
import type { Clock } from '#/platform/clock'
import type { AppPath } from '#/ui/appPaths'

import { isSaleOn, type OfferIds } from '../flashOffer'
import { paymentCurrency } from '../paymentCurrency'
import { type CheckoutOffer, loadOffer } from './checkoutPage'

/** What the newest render of the checkout knows. */
export interface PurchaseServices {
  api: Pick<LifestyleApi, 'request' | 'mutate' | 'ready'>
  offer: OfferIds
  page: Pick<LiveQueryResult<CheckoutOffer>, 'data' | 'error' | 'refresh'>
  clock: Pick<Clock, 'monotonic'>
  /** Tells all screens that what they show may have changed. */
  refreshLifestyle: () => void
  /** Looks which purchase the journal holds. */
  refreshPending: () => Promise<void>
  onNavigate: (path: AppPath) => void
}

/** Turns a checkout into an order. Lives as long as the route, over every product and session shown on it. */
export class PurchaseController extends Store<{ isReceiptLost: boolean }> {
  constructor() {
    // An order was made whose number could not be read; another purchase might pay for it twice.
    super({ isReceiptLost: false })
  }

  buy = async (quantity: number, addressId: string, services: PurchaseServices) => {
    const { api, offer, clock, refreshLifestyle, refreshPending, page, onNavigate } = services
    const { product } = this.checkedPage(quantity, services)
    const total = decimalText(decimalUnits(product.price) * BigInt(quantity))
    const summary = `${product.name} × ${quantity}\n本次消耗 ${total} ${paymentCurrency[product.priceAsset].label}`
    const order = {
      productId: offer.productId,
      ...(offer.itemId && { itemId: offer.itemId }),
      quantity,
      addressId,
    }
    // The order names no price, so the one that the user confirms is compared at the last moment.
    const assertPrice = async () => {
      const { product: fresh } = await loadOffer(api.request, offer, clock)
      if (decimalUnits(fresh.price) !== decimalUnits(product.price)) {
        throw codedError('CONFLICT', '商品价格已变化，请重新查看并确认。')
      }
    }
    let reply: unknown
    try {
      reply = await api.mutate(CODES.buyProduct, order, 'commerce:buy', summary, assertPrice)
    } catch (failure) {
      // Until this is known, the page could offer the purchase again.
      await refreshPending()
      // The goods or the balance may have moved, and an open operation must show.
      if (isOfferChanged(failure) || isUncertainResult(failure)) refreshLifestyle()
      if (isOfferChanged(failure)) await page.refresh()
      throw failure
    }
    onNavigate(`/order?id=${this.readReceipt(reply)}`)
  }

  private checkedPage(quantity: number, { api, offer, page, clock }: PurchaseServices): CheckoutOffer {
    if (this.state.isReceiptLost) {
      throw codedError('RESULT_UNKNOWN', '购买请求已受理，请先查看订单确认结果，不要重复支付。')
    }
    if (offer.itemId && quantity !== 1) throw new Error('每款秒杀商品限购 1 件，请重新确认订单。')
    if (!page.data || page.error) throw new Error('商品信息尚未更新，请刷新后再购买。')
    if (!api.ready) throw new Error('商品信息正在更新，请稍后再试。')
    const { sale, receivedAt } = page.data
    if (sale && !isSaleOn(sale, receivedAt, clock)) {
      void page.refresh()
      throw new Error('秒杀活动已变化，请刷新后再购买。')
    }
    return page.data
  }

  private readReceipt(reply: unknown) {
    try {
      return id(rowOf(reply).id)
    } catch {
      this.set({ isReceiptLost: true })
      throw codedError('RESULT_UNKNOWN', '购买请求已受理，但暂时无法读取订单回执，请查看订单确认结果，不要重复支付。')
    }
  }
}
