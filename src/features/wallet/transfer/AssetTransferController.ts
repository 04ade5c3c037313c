import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { CODES } from '#/core/backend/commands/codes'
import { failureText } from '#/core/journal/codedError'
import type { LifestyleApi, PendingOperation } from '#/core/session/lifestyle'
import { isTradePasswordCancelled } from '#/core/session/tradePasswordPayments'

import { type TransferAsset, transferAssets, transferRequestAsset } from './transferAssets'
import {
  type MovementTransfer,
  type TransferAccount,
  type TransferReceipt,
  validateMovementTransfer,
} from './movementTransfer'

const SCOPE = 'movement:transfer'

export interface AssetTransferState {
  receiver: string
  amount: string
  asset: TransferAsset
  /** The journal of unconfirmed operations: nothing may be sent unless it has been "read". */
  journal: 'reading' | 'read' | 'rereading' | 'unreadable'
  /** An earlier transfer whose outcome is open; the form then shows it. */
  hasPending: boolean
  /** The confirmation, or the receipt that followed it. */
  isDialogOpen: boolean
  busy: boolean
  message: string
  /** Tells of the transfer that has just succeeded; stays while the dialog fades out. */
  receipt: TransferReceipt | null
}

interface TransferServices {
  api: LifestyleApi
  /** None until it has been loaded. */
  account: TransferAccount | undefined
}

/** One transfer at a time: typed, confirmed, sent, and while its outcome is open the only one that can go out. */
export class AssetTransferController extends Store<AssetTransferState> {
  private readonly reads = new Runs()

  constructor() {
    super({
      receiver: '',
      amount: '',
      asset: 'CANDY',
      journal: 'reading',
      hasPending: false,
      isDialogOpen: false,
      busy: false,
      message: '',
      receipt: null,
    })
  }

  edit = (change: Partial<Pick<AssetTransferState, 'receiver' | 'amount' | 'asset'>>) => {
    if (!this.state.busy && !this.state.hasPending) this.set({ ...change, message: '' })
  }

  openJournal = async (api: LifestyleApi) => {
    // A send reads the journal itself when it ends.
    if (this.state.busy) return
    const run = this.reads.start()
    const { journal } = this.state
    if (journal === 'unreadable') this.set({ journal: 'reading', message: '' })
    else if (journal === 'read') this.set({ journal: 'rereading' })
    try {
      const entry = await this.findPending(api)
      if (run.stale) return
      // Settled elsewhere: left in the open form, it would be one press away from being paid again.
      if (!entry && this.state.hasPending) this.set({ message: '', receiver: '', amount: '' })
      this.adopt(entry)
    } catch {
      if (!run.stale) this.set({ journal: 'unreadable', message: '待确认转赠暂时无法读取，请重新读取后再操作。' })
    }
  }

  close = () => this.reads.cancel()

  /** Checks the form and asks the user to confirm it. Returns whether it did. */
  prepare = ({ account }: TransferServices) => {
    if (!account || !this.isOpen || this.state.hasPending) return false
    try {
      this.validated(account)
      this.set({ message: '', receipt: null, isDialogOpen: true })
      return true
    } catch (failure) {
      this.set({ message: failureText(failure, '请检查填写内容。') })
      return false
    }
  }

  confirmPending = () => {
    if (this.state.hasPending) this.set({ receipt: null, isDialogOpen: true })
  }

  closeDialog = () => {
    if (!this.state.busy) this.set({ isDialogOpen: false })
  }

  /** Sends the confirmed transfer, or the pending one again under its first request id. */
  submit = async ({ api, account }: TransferServices) => {
    if (!account || !this.isOpen || !api.ready) return
    const { hasPending } = this.state
    this.reads.cancel()
    this.set({ busy: true, message: '' })
    try {
      // The balance may have changed since the form was checked.
      const request = hasPending ? null : this.validated(account)
      this.set({ isDialogOpen: false })
      const reply = request
        ? await api.mutate(CODES.transferAsset, request, SCOPE, summaryOf(request))
        : await api.retryPending(SCOPE)
      // The session has read it by `readTransferReceipt`.
      const receipt = reply as TransferReceipt
      this.set({ receipt, isDialogOpen: true, receiver: '', amount: '', hasPending: false })
    } catch (failure) {
      if (!isTradePasswordCancelled(failure)) this.set({ message: failureText(failure, '暂未完成转赠，请稍后再试。') })
      await this.recover(api)
    } finally {
      this.set({ busy: false })
    }
  }

  private get isOpen() {
    return !this.state.busy && this.state.journal === 'read'
  }

  private validated(account: TransferAccount) {
    const { receiver, amount, asset } = this.state
    return validateMovementTransfer(receiver, amount, asset, account, account.balances[asset])
  }

  /** After a failure the journal tells whether the transfer may still have gone through. */
  private async recover(api: LifestyleApi) {
    try {
      this.adopt(await this.findPending(api))
    } catch {
      this.set({ journal: 'unreadable', message: '原转赠暂时无法读取，请重新读取后再操作。' })
    }
    this.set({ isDialogOpen: false })
  }

  private findPending = async (api: LifestyleApi) => (await api.getPending(SCOPE)).find(({ scope }) => scope === SCOPE)

  private adopt(entry: PendingOperation | undefined) {
    if (!entry) return this.set({ journal: 'read', hasPending: false })
    const { userNo, amount } = entry.data
    this.set({
      journal: 'read',
      hasPending: true,
      receiver: String(userNo ?? ''),
      amount: String(amount ?? ''),
      asset: transferRequestAsset(entry.data),
    })
  }
}

const summaryOf = ({ userNo, amount, assetCode }: MovementTransfer) =>
  `向用户 ${userNo} 转赠 ${amount} ${transferAssets[assetCode].label}`
