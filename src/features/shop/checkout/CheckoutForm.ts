import { Store } from '#/core/async/Store'
import { failureText } from '#/core/journal/codedError'
import { isUncertainResult } from '#/core/session/lifestyle'
import { isTradePasswordCancelled } from '#/core/session/tradePasswordPayments'

import type { CheckoutChoice, CheckoutQuote } from './checkoutQuote'

export interface CheckoutFormState extends CheckoutChoice {
  readonly pickerVisible: boolean
  /** Why the last purchase failed. */
  readonly purchaseMessage: string
  readonly submitting: boolean
  /** Nobody knows whether the last purchase was made, so this form makes no other. */
  readonly resultPending: boolean
}

export type Buy = (quantity: number, addressId: string) => Promise<unknown>

/** What the user chose on the checkout, and the one purchase that may run. */
export class CheckoutForm extends Store<CheckoutFormState> {
  constructor() {
    super({
      quantityText: '1',
      chosenAddressId: '',
      pickerVisible: false,
      purchaseMessage: '',
      submitting: false,
      resultPending: false,
    })
  }

  /** The goods are read anew. */
  forgetMessage = () => this.choose({})
  changeQuantity = (quantityText: string) => this.choose({ quantityText })
  openPicker = () => this.set({ pickerVisible: true })
  closePicker = () => this.set({ pickerVisible: false })
  chooseAddress = (chosenAddressId: string) => this.choose({ chosenAddressId, pickerVisible: false })

  /** A message about another choice is out of date, unless money may be on its way. */
  private choose(change: Partial<CheckoutFormState>) {
    this.set({ ...change, ...(!this.state.resultPending && { purchaseMessage: '' }) })
  }

  submit = async (quote: CheckoutQuote, buy: Buy) => {
    // The state changes at once, so a second press in the same moment ends here.
    if (this.state.submitting || !mayBuy(quote, this.state)) return
    this.set({ submitting: true, purchaseMessage: '' })
    try {
      await buy(quote.quantity, quote.deliveryAddress.id)
    } catch (failure) {
      if (isTradePasswordCancelled(failure)) return
      this.set({
        resultPending: isUncertainResult(failure),
        purchaseMessage: failureText(failure, '购买结果暂未确认，请查看订单后再操作。'),
      })
    } finally {
      this.set({ submitting: false })
    }
  }
}

type BuyableQuote = CheckoutQuote & Required<Pick<CheckoutQuote, 'deliveryAddress' | 'totalText'>>

export const mayBuy = (
  quote: CheckoutQuote,
  { resultPending }: Pick<CheckoutFormState, 'resultPending'>,
): quote is BuyableQuote =>
  !resultPending && quote.deliveryAddress !== undefined && quote.totalText !== undefined && !quote.balanceShort
