import { Store } from '#/core/async/Store'
import { isOfferChanged } from '#/core/commerce/offerChanged'
import { failureText } from '#/core/journal/codedError'
import { isUncertainResult } from '#/core/session/lifestyle'
import { isTradePasswordCancelled } from '#/core/session/tradePasswordPayments'

import type { CheckoutChoice, CheckoutQuote } from './checkoutQuote'

interface PurchaseFailure {
  readonly text: string
  /**
   * "refused" goes with the next choice; after "goodsChanged" the user looks at the goods before buying them; "open"
   * counts for as long as the purchase is open.
   */
  readonly kind: 'refused' | 'goodsChanged' | 'open'
}

export interface CheckoutFormState extends CheckoutChoice {
  readonly pickerVisible: boolean
  /** Why the last purchase failed. */
  readonly failure: PurchaseFailure | null
  readonly submitting: boolean
}

export type Buy = (quantity: number, addressId: string) => Promise<unknown>

const failureKind = (failure: unknown) => {
  if (isUncertainResult(failure)) return 'open'
  return isOfferChanged(failure) ? 'goodsChanged' : 'refused'
}

/** What the user chose on the checkout, and the one purchase that may run. */
export class CheckoutForm extends Store<CheckoutFormState> {
  constructor() {
    super({ quantityText: '1', chosenAddressId: '', pickerVisible: false, failure: null, submitting: false })
  }

  /** The goods are read anew. */
  forgetFailure = () => this.set({ failure: null })
  changeQuantity = (quantityText: string) => this.choose({ quantityText })
  openPicker = () => this.set({ pickerVisible: true })
  closePicker = () => this.set({ pickerVisible: false })
  chooseAddress = (chosenAddressId: string) => this.choose({ chosenAddressId, pickerVisible: false })

  private choose(change: Partial<CheckoutFormState>) {
    this.set({ ...change, ...(this.state.failure?.kind === 'refused' && { failure: null }) })
  }

  submit = async (quote: CheckoutQuote, buy: Buy) => {
    // The state changes at once, so a second press in the same moment ends here.
    if (this.state.submitting || !mayBuy(quote)) return
    this.set({ submitting: true, failure: null })
    try {
      await buy(quote.quantity, quote.deliveryAddress.id)
    } catch (failure) {
      if (isTradePasswordCancelled(failure)) return
      const text = failureText(failure, '购买结果暂未确认，请查看订单后再操作。')
      this.set({ failure: { text, kind: failureKind(failure) } })
    } finally {
      this.set({ submitting: false })
    }
  }
}

type BuyableQuote = CheckoutQuote & Required<Pick<CheckoutQuote, 'deliveryAddress' | 'totalText'>>

export const mayBuy = (quote: CheckoutQuote): quote is BuyableQuote =>
  quote.deliveryAddress !== undefined && quote.totalText !== undefined && !quote.balanceShort
