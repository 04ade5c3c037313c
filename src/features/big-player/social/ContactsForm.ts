import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { CODES } from '#/core/backend/commands/codes'
import { failureText } from '#/core/journal/codedError'
import { isUncertainResult, type PendingOperation } from '#/core/session/lifestyle'

import { type BigPlayerContacts, lengthOf, QQ_LENGTH, validateBigPlayerProfile } from '../contacts'

export type ContactField = keyof BigPlayerContacts

interface ContactsFormState extends BigPlayerContacts {
  /** The form has taken the saved contacts; later ones never overwrite what the user types. */
  isSeeded: boolean
  message: string
  /** The message is about an operation whose outcome is open. */
  isUncertain: boolean
  isRunning: boolean
}

/** "cancelled" also when the screen has gone: then there is nothing to say. */
export type Outcome = 'done' | 'failed' | 'cancelled'

/** The contacts that an open save sent. */
const contactsOf = ({ code, data: { wechat, qq } }: PendingOperation) =>
  code === CODES.saveSeatContact && typeof wechat === 'string' && typeof qq === 'string' ? { wechat, qq } : undefined

export class ContactsForm extends Store<ContactsFormState> {
  private readonly runs = new Runs()

  constructor() {
    super({ wechat: '', qq: '', isSeeded: false, message: '', isUncertain: false, isRunning: false })
  }

  /** The screen has gone: what still runs changes nothing any more. */
  leave = () => this.runs.cancel()

  seed = ({ wechat, qq }: BigPlayerContacts) => {
    if (!this.state.isSeeded) this.set({ wechat, qq, isSeeded: true })
  }

  edit = (change: Partial<BigPlayerContacts>) => this.set({ ...change, message: '' })

  /** What will be sent; or the field to correct, with the reason as message. */
  validate = (): BigPlayerContacts | ContactField => {
    try {
      return validateBigPlayerProfile(this.state)
    } catch (failure) {
      this.set({ message: failureText(failure, '请检查填写的资料。'), isUncertain: false })
      return lengthOf(this.state.qq.trim()) > QQ_LENGTH ? 'qq' : 'wechat'
    }
  }

  save = (contacts: BigPlayerContacts, send: (contacts: BigPlayerContacts) => Promise<void>) =>
    this.run(() => send(contacts), contacts, '社交信息未保存，请稍后重试。')

  /** Settles an earlier operation; the contacts that it saved go into the form. */
  check = (pending: PendingOperation, retry: () => Promise<void>) =>
    this.run(retry, contactsOf(pending), '原操作暂未核对成功，请稍后重试。')

  private async run(
    operation: () => Promise<void>,
    confirmed: BigPlayerContacts | undefined,
    refusedText: string,
  ): Promise<Outcome> {
    if (this.state.isRunning) return 'cancelled'
    const run = this.runs.start()
    this.set({ isRunning: true, message: '', isUncertain: false })
    try {
      await operation()
      if (run.stale) return 'cancelled'
      this.set({ ...confirmed, isRunning: false })
      return 'done'
    } catch (failure) {
      if (run.stale) return 'cancelled'
      const isUncertain = isUncertainResult(failure)
      this.set({
        isRunning: false,
        isUncertain,
        message: isUncertain ? '保存结果待确认，请先核对上次操作。' : refusedText,
      })
      return 'failed'
    }
  }
}
