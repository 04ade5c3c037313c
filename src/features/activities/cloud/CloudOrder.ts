import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { decimalText, decimalUnits } from '#/core/backend/strictDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import type { RecordId } from '#/core/commerce/values'
import { failureText } from '#/core/journal/codedError'
import { isTradePasswordCancelled } from '#/core/session/tradePasswordPayments'

import type { CloudActivity, CloudProduct } from './cloudActivity'
import { cloudJoinQuantity, cloudMaximumInput } from './cloudJoin'
import { canJoinCloudProduct, type CloudPhase } from './cloudPurchaseRules'

export type Join = (itemId: RecordId, amount?: AmountText) => Promise<void>

export interface CloudOrderState {
  /** A product in the round in which the user opened it. */
  selected?: { readonly itemId: RecordId; readonly roundId?: RecordId }
  busy: boolean
  error: string
  /** Candy, as typed. */
  input: string
}

/** None once the round has moved on. */
export const selectedProduct = (activity: CloudActivity | undefined, { selected }: CloudOrderState) =>
  selected && activity?.products.find(({ id, round }) => id === selected.itemId && round?.id === selected.roundId)

/** What the typed candy buys, or why it buys nothing; neither where there is nothing to type. */
export const readInput = (product: CloudProduct, input: string): { shares?: number; error?: string } => {
  const { amounts, maxJoinAmount } = product
  if (!amounts || maxJoinAmount === undefined || !canJoinCloudProduct(product)) return {}
  try {
    return { shares: cloudJoinQuantity(input.trim(), amounts.unitPrice, maxJoinAmount) }
  } catch (failure) {
    return { error: failureText(failure, '请检查投入糖果数量。') }
  }
}

export const mayPay = (product: CloudProduct, phase: CloudPhase, { input }: CloudOrderState) =>
  phase === 'open' && canJoinCloudProduct(product) && !readInput(product, input).error

/** One more share or one less, within what can be bought. */
const stepped = ({ unitPrice, most }: { unitPrice: AmountText; most: AmountText }, input: string, shares: 1 | -1) => {
  try {
    const share = decimalUnits(unitPrice)
    const wanted = decimalUnits(input.trim()) + BigInt(shares) * share
    const limit = decimalUnits(most)
    return decimalText(wanted < share ? share : wanted > limit ? limit : wanted)
  } catch {
    // What was typed is no amount: begin again with one share.
    return unitPrice
  }
}

/** The product that the user looks at, and the candy they are about to put in. */
export class CloudOrder extends Store<CloudOrderState> {
  private readonly runs = new Runs()

  constructor() {
    super({ busy: false, error: '', input: '' })
  }

  /** The page has gone. */
  leave = () => this.runs.cancel()

  open = ({ id, round, amounts }: CloudProduct) => {
    // The second of two quick presses on the pay button meets what was under the sheet.
    if (this.state.busy) return
    this.set({ selected: { itemId: id, roundId: round?.id }, error: '', input: amounts?.unitPrice ?? '' })
  }

  close = () => {
    if (!this.state.busy) this.set({ selected: undefined, error: '' })
  }

  type = (input: string) => this.set({ input, error: '' })

  step = ({ amounts, maxJoinAmount }: CloudProduct, shares: 1 | -1) => {
    if (!amounts || maxJoinAmount === undefined) return
    const { unitPrice } = amounts
    this.type(stepped({ unitPrice, most: cloudMaximumInput(unitPrice, maxJoinAmount) }, this.state.input, shares))
  }

  fillUp = ({ amounts, maxJoinAmount }: CloudProduct) => {
    if (amounts && maxJoinAmount !== undefined) this.type(cloudMaximumInput(amounts.unitPrice, maxJoinAmount))
  }

  pay = async (product: CloudProduct, phase: CloudPhase, join: Join) => {
    const { selected, busy, input } = this.state
    if (busy || !mayPay(product, phase, this.state)) return
    const run = this.runs.start()
    // The sheet makes room for the trade password, and comes back when something went wrong.
    this.set({ busy: true, error: '', selected: undefined })
    try {
      await join(product.id, product.amounts && input.trim())
    } catch (failure) {
      if (run.stale || isTradePasswordCancelled(failure)) return
      const message = failure instanceof Error ? failure.message : ''
      this.set({
        selected,
        error: message || '参与结果暂未确认，请先查看云购记录。',
      })
    } finally {
      this.set({ busy: false })
    }
  }
}
