import { Store } from '#/core/async/Store'
import { decimalText, decimalUnits, paymentCurrency } from '#/core/backend/strictDecimals'
import { isOfferChanged } from '#/core/commerce/offerChanged'
import { id, rowOf } from '#/core/commerce/values'
import { codedError, failureText } from '#/core/journal/codedError'
import { isUncertainResult, type LifestyleApi, type LiveQueryResult } from '#/core/session/lifestyle'
import type { Clock } from '#/platform/clock'

import { isSaleOn, type OfferIds } from '../flashOffer'
import type { CheckoutPage } from './checkoutPage'

/** What the newest render of the checkout knows. */
export interface PurchaseServices {
  api: Pick<LifestyleApi, 'mutate' | 'ready'>
  offer: OfferIds
  page: Pick<LiveQueryResult<CheckoutPage>, 'data' | 'error' | 'loading' | 'refresh'>
  clock: Pick<Clock, 'monotonic'>
  /** Tells all screens that what they show may have changed. */
  refreshLifestyle: () => void
  onNavigate: (path: string) => void
}

/** Turns a checkout into an order. Lives as long as the route, over every product and session shown on it. */
export class PurchaseController extends Store<{ catalogueNotice: string }> {
  /** An order was made whose number could not be read; another purchase might pay for it twice. */
  private isReceiptLost = false
  private isNoticeSeen = false

  constructor() {
    super({ catalogueNotice: '' })
  }

  /** The user asks for the goods as they are now, which answers the notice once they have come. */
  refresh = (page: PurchaseServices['page']) => {
    this.isNoticeSeen = true
    return page.refresh()
  }

  /** A read of the page succeeded. */
  pageArrived = () => {
    if (this.isNoticeSeen) this.set({ catalogueNotice: '' })
  }

  buy = async (quantity: number, addressId: string, services: PurchaseServices) => {
    const { api, offer, refreshLifestyle, page, onNavigate } = services
    const { product } = this.checkedPage(quantity, services)
    this.set({ catalogueNotice: '' })
    const total = decimalText(decimalUnits(product.price) * BigInt(quantity))
    const summary = `${product.name} × ${quantity}\n本次消耗 ${total} ${paymentCurrency[product.priceAsset].label}`
    const order = {
      productId: offer.productId,
      ...(offer.itemId && { itemId: offer.itemId }),
      quantity,
      addressId,
    }
    let reply: unknown
    try {
      reply = await api.mutate('220105', order, 'commerce:buy', summary)
    } catch (failure) {
      if (isOfferChanged(failure)) {
        this.isNoticeSeen = false
        this.set({
          catalogueNotice: failureText(failure, '商品或库存已变化，请重新选择。'),
        })
        refreshLifestyle()
        await page.refresh()
      }
      // The balance may have moved, and the open operation must show.
      if (isUncertainResult(failure)) refreshLifestyle()
      throw failure
    }
    onNavigate(`/order?id=${this.readReceipt(reply)}`)
  }

  private checkedPage(quantity: number, { api, offer, page, clock }: PurchaseServices): CheckoutPage {
    if (this.isReceiptLost) {
      throw codedError('RESULT_UNKNOWN', '购买请求已受理，请先查看订单确认结果，不要重复支付。')
    }
    if (offer.itemId && quantity !== 1) throw new Error('每款秒杀商品限购 1 件，请重新确认订单。')
    if (!page.data || page.error) throw new Error('商品信息尚未更新，请刷新后再购买。')
    if (!api.ready || page.loading) throw new Error('商品信息正在更新，请稍后再试。')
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
      this.isReceiptLost = true
      throw codedError('RESULT_UNKNOWN', '购买请求已受理，但暂时无法读取订单回执，请查看订单确认结果，不要重复支付。')
    }
  }
}
