import { Store } from '#/core/async/Store'
import { decimalText, decimalUnits } from '#/core/backend/strictDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { errorCode, failureText } from '#/core/journal/codedError'
import { isTradePasswordCancelled } from '#/core/session/tradePasswordPayments'
import { haptics } from '#/platform/haptics'

import type { IncentiveData } from './dividend/dividend'

/** What the incentive tab does for its view; each operation fails with an error whose message the user reads. */
export interface IncentiveActions {
  onContribute?: (amount: AmountText) => Promise<unknown>
  onRefresh?: () => Promise<unknown>
}

export interface IncentiveScreenState {
  dialog: 'rules' | 'settlement' | 'contribution' | null
  /** The contribution dialog tells of its success; stays while the dialog fades out. */
  succeeded: boolean
  amount: string
  /** The second step: the amount stands, and the user confirms it. */
  confirming: boolean
  error: string
  /** A contribution or the refresh of its result; also the lock that keeps a second one out. */
  busy: boolean
  /** Nobody knows whether the last contribution was booked. */
  unconfirmed: boolean
}

const firstStep = { amount: '', confirming: false, error: '', unconfirmed: false, succeeded: false }

/** The dialogs of the incentive tab, and the permanent contribution in its two steps. */
export class IncentiveController extends Store<IncentiveScreenState> {
  private expectedPosition: bigint | null = null
  /** The next opening begins afresh. Clearing at once would show while the dialog fades out. */
  private isFinished = false

  constructor(
    private data: IncentiveData,
    private actions: IncentiveActions,
  ) {
    super({ ...firstStep, dialog: null, busy: false })
  }

  /** Takes what the newest render knows. */
  update = (data: IncentiveData, actions: IncentiveActions) => {
    this.data = data
    this.actions = actions
    this.settle()
  }

  openRules = () => this.set({ dialog: 'rules' })
  openSettlement = () => this.set({ dialog: 'settlement' })

  openContribution = () => {
    this.set({ ...(this.isFinished && firstStep), dialog: 'contribution' })
    this.isFinished = false
  }

  /** An unconfirmed result outlives its dialog, and its refresh keeps nobody from the records. */
  close = () => {
    if (this.state.busy && !this.state.unconfirmed) return
    if (this.state.dialog === 'contribution') this.isFinished = !this.state.unconfirmed
    this.set({ dialog: null })
  }

  enterAmount = (amount: string) => this.set({ amount, error: '' })
  changeAmount = () => this.set({ confirming: false, error: '' })

  /** The first step checks the amount, the second one sends it. */
  contribute = async () => {
    const { onContribute } = this.actions
    const { busy, unconfirmed, confirming } = this.state
    if (busy || unconfirmed || !onContribute) return
    this.set({ error: '' })
    let units: bigint
    try {
      units = this.checkedUnits()
    } catch (failure) {
      this.set({ error: failureText(failure, '') })
      return
    }
    const amount = decimalText(units)
    if (!confirming) {
      this.set({ amount, confirming: true })
      return
    }
    this.expectedPosition = decimalUnits(this.data.myEquity) + units
    // The trade-password panel has the screen from here on.
    this.set({ busy: true, dialog: null })
    try {
      await onContribute(amount)
      haptics.success()
      this.set({ amount, succeeded: true, dialog: 'contribution' })
    } catch (failure) {
      if (isTradePasswordCancelled(failure)) return
      this.set({
        dialog: 'contribution',
        error: failureText(failure, '暂时无法确认投入结果，请返回查看余额和投入记录'),
        unconfirmed: errorCode(failure) === 'RESULT_UNKNOWN',
      })
      this.settle()
    } finally {
      this.set({ busy: false })
    }
  }

  refreshPosition = async () => {
    const { onRefresh } = this.actions
    if (!onRefresh || this.state.busy) return
    this.set({ busy: true })
    try {
      await onRefresh()
    } catch (failure) {
      this.set({ error: failureText(failure, '暂时无法确认投入结果，请稍后再刷新') })
    } finally {
      this.set({ busy: false })
    }
  }

  private checkedUnits() {
    const units = decimalUnits(this.state.amount.trim())
    if (units <= 0n) throw new Error('投入数量必须大于 0')
    if (units > decimalUnits(this.data.availableEquity)) throw new Error('可用股权不足，请调整投入数量')
    return units
  }

  /** The booked position is the proof; the server may write it with other zeros. */
  private settle() {
    const { unconfirmed, dialog } = this.state
    if (!unconfirmed || decimalUnits(this.data.myEquity) !== this.expectedPosition) return
    this.expectedPosition = null
    this.isFinished = true
    this.set({ unconfirmed: false, error: '', dialog: dialog === 'contribution' ? null : dialog })
  }
}
