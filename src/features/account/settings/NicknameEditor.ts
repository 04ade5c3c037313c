/*
 * Carries a nickname from the text field through checking, saving and, if need be, reading back.
 * save validates before it turns busy, then sorts a failure: one that leaves the outcome open sets
 * unconfirmed, which blocks further saves until read has fetched the server's name. Services come
 * as arguments, so the editor keeps no callbacks.
 */
import { Keyboard } from 'react-native'

import { Store } from '#/core/async/Store'
import { NotSentError } from '#/core/backend/errors'
import { errorCode } from '#/core/journal/codedError'
import { validateAccountNickname } from '#/core/session/profile/nickname'

interface NicknameEditorState {
  text: string
  error: string
  busy: boolean
  /** Nobody knows which name the server holds, so it is read before another one is saved. */
  unconfirmed: boolean
}

export interface NicknameServices {
  onSave: (nickname: string) => Promise<void>
  /** Answers with the server's nickname. */
  onRefresh: () => Promise<string>
  onClose: () => void
  showToast: (message: string) => void
}

/**
 * Codes after which the server may or may not have stored the name.
 */
const UNANSWERED = ['RESULT_UNKNOWN', 'TIMEOUT', 'NETWORK_ERROR', 'CONNECTION_CLOSED']

const saveFaults: Record<string, string | undefined> = {
  INVALID_ARGUMENT: '昵称格式不符合要求，请修改后保存。',
  NICKNAME_NOT_CONFIRMED: '已读取最新资料，本次昵称未确认保存，请检查后重新保存。',
}

export class NicknameEditor extends Store<NicknameEditorState> {
  constructor(nickname: string) {
    super({ text: nickname, error: '', busy: false, unconfirmed: false })
  }

  type = (text: string) => this.set({ text, error: '' })

  save = async ({ onSave, onClose, showToast }: NicknameServices) => {
    if (this.state.busy || this.state.unconfirmed) return
    let nickname: string
    try {
      // The name that the check returns is saved, not the raw text.
      nickname = validateAccountNickname(this.state.text)
    } catch (fault) {
      return this.set({ error: (fault instanceof Error && fault.message) || '请检查昵称' })
    }
    this.begin()
    try {
      await onSave(nickname)
      showToast('昵称已保存')
      onClose()
    } catch (failure) {
      // An unsent request cannot have changed the name, so it can be saved again at once, whatever
      // its code.
      const unconfirmed = !(failure instanceof NotSentError) && UNANSWERED.includes(errorCode(failure))
      const error = unconfirmed
        ? '保存结果待确认，请先读取最新昵称。'
        : failure instanceof NotSentError
          ? failure.message
          : (saveFaults[errorCode(failure)] ?? '昵称未保存，请稍后重试。')
      this.set({ unconfirmed, error })
    } finally {
      this.set({ busy: false })
    }
  }

  read = async ({ onRefresh, showToast }: NicknameServices) => {
    if (this.state.busy) return
    this.begin()
    try {
      // Text and unconfirmed change together after the reply; if onRefresh fails, neither does,
      // and read remains the way on.
      this.set({ text: await onRefresh(), unconfirmed: false })
      showToast('已读取最新昵称')
    } catch {
      // Whatever went wrong, the name is still unknown.
      this.set({ error: '暂时无法读取昵称，请检查连接后重试。' })
    } finally {
      this.set({ busy: false })
    }
  }

  private begin() {
    Keyboard.dismiss()
    this.set({ busy: true, error: '' })
  }
}
