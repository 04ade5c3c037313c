import { Keyboard } from 'react-native'

import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { failureText } from '#/core/journal/codedError'
import { isUncertainResult } from '#/core/session/lifestyle'

interface AccountAction {
  /** May return the text that reports the success. */
  readonly action?: () => Promise<string | void>
  /** A success closes the dialog and is told by a toast. */
  readonly quiet?: boolean
  /** The toast's text; "已保存" when left out. */
  readonly success?: string
  /** Follows a success, or the main button of a dialog without an action. */
  readonly after?: () => void
}

export interface AccountDialog extends AccountAction {
  readonly title: string
  /** Names of things and people go in through `asName`. */
  readonly message: string
  /** The text of the main button, which runs the action; "知道了" when left out. */
  readonly label?: string
  /** What is confirmed cannot be undone. */
  readonly danger?: boolean
}

export interface AccountActionsState {
  dialog: AccountDialog | null
  dialogError: string
  pageError: string
  busy: boolean
  /** An outcome is open that no journal holds, so this page acts no more until it is opened anew. */
  locked: boolean
}

/** Where a failure is told. On a long page the line for it may be out of sight, so a toast tells it too. */
type FailurePlace = 'dialog' | 'page' | 'longPage'

interface AccountActionsServices {
  showToast: (message: string) => void
  /** Says that an outcome is open and where to look. */
  unconfirmed: AccountDialog
  /** The journal holds what is open, and locks the page for as long as it does. */
  isJournalled: boolean
}

/** Runs what the user does on an account page, one action at a time, and tells how it ended. */
export class AccountActions extends Store<AccountActionsState> {
  private readonly runs = new Runs()

  constructor(private readonly services: AccountActionsServices) {
    super({ dialog: null, dialogError: '', pageError: '', busy: false, locked: false })
  }

  showDialog = (dialog: AccountDialog) => {
    Keyboard.dismiss()
    this.set({ dialog, dialogError: '' })
  }

  closeDialog = () => {
    if (!this.state.busy) this.set({ dialog: null, dialogError: '' })
  }

  showPageError = (pageError: string) => this.set({ pageError })

  /** The page has gone: what still runs moves and tells the user nothing. */
  close = () => this.runs.cancel()

  /** The main button of the open dialog. */
  confirm = () => {
    const { dialog, busy } = this.state
    if (!dialog || busy) return
    if (dialog.action) return void this.runAction(dialog)
    this.closeDialog()
    dialog.after?.()
  }

  runAction = async (
    { action, quiet, success = '已保存', after }: AccountAction,
    failurePlace: FailurePlace = 'dialog',
  ) => {
    if (!action || this.state.busy || this.state.locked) return
    Keyboard.dismiss()
    const run = this.runs.start()
    this.set({ busy: true, dialogError: '', pageError: '' })
    try {
      const message = (await action()) || '已更新当前记录。'
      this.set({ busy: false })
      if (run.stale) return
      if (!quiet) return this.showDialog({ title: '操作成功', message, label: '完成', after })
      this.closeDialog()
      this.services.showToast(success)
      after?.()
    } catch (failure) {
      this.set({ busy: false })
      if (isUncertainResult(failure)) {
        this.set({ locked: !this.services.isJournalled })
        return this.showDialog(this.services.unconfirmed)
      }
      const text = failureText(failure, '操作未完成，请稍后重试。')
      this.set(failurePlace === 'dialog' ? { dialogError: text } : { pageError: text })
      if (failurePlace === 'longPage' && !run.stale) this.services.showToast(text)
    }
  }
}
