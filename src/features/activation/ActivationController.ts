import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { CODES } from '#/core/backend/commands/codes'
import { failureText } from '#/core/journal/codedError'
import { isUncertainResult, type LifestyleApi, type PendingOperation } from '#/core/session/lifestyle'
import { isTradePasswordCancelled } from '#/core/session/tradePasswordPayments'

import {
  type ActivationPage,
  codeDeliveries,
  type CodeOwner,
  type CodeTransfer,
  type CodeTransferReceipt,
  type TransferForm,
  validateCodeTransfer,
} from './activationCodes'

const ACTIVATE = 'movement:activate'
const TRANSFER = 'activation:transfer'

type CodeAction = { kind: 'activate'; code: string } | { kind: 'transfer'; transfer: CodeTransfer }

export interface ActivationState extends TransferForm {
  /** Operations whose outcome is open. Nothing new goes out before they have been checked. */
  pending: readonly PendingOperation[]
  journal: 'reading' | 'read' | 'unreadable'
  /** What the user is asked to confirm. */
  action: CodeAction | null
  /** The transfer that has just succeeded, until the user has seen it. */
  receipt: CodeTransferReceipt | null
  busy: boolean
  error: string
}

const emptyForm: TransferForm = { receiver: '', quantity: '', delivery: '' }

const formOf = ({ data }: PendingOperation): TransferForm => ({
  receiver: String(data.userNo ?? ''),
  quantity: String(data.quantity ?? ''),
  delivery: codeDeliveries.find(delivery => delivery === data.deliveryType) ?? '',
})

/** Asks for the stock and the records that a transfer changed. Nothing here keeps the replies, so nobody waits. */
const rereadTransfers = ({ request }: LifestyleApi) =>
  void Promise.allSettled([
    request(CODES.activationStock, { offset: 0 }),
    request(CODES.activationTransfers, { direction: 'ALL', offset: 0 }),
  ])

export const isLocked = ({ busy, journal, pending }: ActivationState) =>
  busy || journal !== 'read' || pending.length > 0

/** Uses and gives away codes, one operation at a time. */
export class ActivationController extends Store<ActivationState> {
  private readonly reads = new Runs()
  private readonly scopes: readonly string[]

  constructor(page: ActivationPage) {
    super({ ...emptyForm, pending: [], journal: 'reading', action: null, receipt: null, busy: false, error: '' })
    this.scopes = page === 'activation-codes' ? [ACTIVATE, TRANSFER] : [TRANSFER]
  }

  readJournal = async (api: LifestyleApi) => {
    // An operation reads the journal itself when it ends.
    if (this.state.busy) return
    const before = this.state.pending
    await this.adoptJournal(api)
    // Settled elsewhere: left in the form, it would be one press away from being sent again.
    if (this.state.pending.length < before.length) this.set({ ...emptyForm, error: '' })
  }

  close = () => this.reads.cancel()

  edit = (change: Partial<TransferForm>) => {
    if (!isLocked(this.state)) this.set({ ...change, error: '' })
  }

  chooseCode = (code: string) => {
    if (!isLocked(this.state)) this.set({ action: { kind: 'activate', code }, error: '' })
  }

  /** Checks the form and asks the user to confirm it. Returns whether it did. */
  prepare = (owner: CodeOwner, stockCount: number) => {
    if (isLocked(this.state)) return false
    try {
      const transfer = validateCodeTransfer(this.state, owner, stockCount)
      this.set({ action: { kind: 'transfer', transfer }, error: '' })
      return true
    } catch (failure) {
      this.set({ error: failureText(failure, '请检查填写内容。') })
      return false
    }
  }

  closeDialog = () => {
    if (!this.state.busy) this.set({ action: null, receipt: null })
  }

  /** Carries out what the user confirmed, or checks an earlier operation. Tells whether the partner is awake now. */
  execute = async (api: LifestyleApi, entry?: PendingOperation): Promise<boolean> => {
    const { busy, action } = this.state
    if (busy || !(entry || action)) return false
    const activates = entry ? entry.code === CODES.redeemActivationCode : action?.kind === 'activate'
    this.reads.cancel()
    // The trade password is asked for in a dialog of its own.
    this.set({ busy: true, error: '', ...(!activates && { action: null }) })
    try {
      const reply = await this.send(api, entry ?? action)
      // The session has read it by `readCodeTransferReceipt`.
      if (!activates) {
        this.set({ ...emptyForm, receipt: reply as CodeTransferReceipt })
        rereadTransfers(api)
      }
      return activates
    } catch (failure) {
      if (isTradePasswordCancelled(failure)) return false
      // The journal's notice tells of an open outcome; only a check that brought nothing has more to say.
      const openText = entry ? '原操作暂未核对成功，请稍后重试。' : ''
      this.set({ error: isUncertainResult(failure) ? openText : failureText(failure, '操作未完成，请刷新后重试。') })
      return false
    } finally {
      await this.adoptJournal(api)
      this.set({ busy: false, action: null })
    }
  }

  private send = (api: LifestyleApi, operation: PendingOperation | CodeAction | null) => {
    if (!operation) throw new Error('Nothing to send')
    if ('scope' in operation) return api.retryPending(operation.scope)
    return operation.kind === 'activate'
      ? api.mutate(CODES.redeemActivationCode, { code: operation.code }, ACTIVATE)
      : api.mutate(CODES.transferActivationCodes, operation.transfer, TRANSFER)
  }

  private async adoptJournal(api: LifestyleApi) {
    const run = this.reads.start()
    try {
      const pending = (await api.getPending()).filter(({ scope }) => this.scopes.includes(scope))
      if (run.stale) return
      const transfer = this.transferOf(pending)
      this.set({ pending, journal: 'read', ...(transfer && formOf(transfer)) })
    } catch {
      if (!run.stale) this.set({ journal: 'unreadable' })
    }
  }

  private transferOf = (entries: readonly PendingOperation[]) => entries.find(({ scope }) => scope === TRANSFER)
}
