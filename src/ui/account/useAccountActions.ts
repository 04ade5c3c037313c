import { useEffect, useState, useSyncExternalStore } from 'react'
import { Keyboard } from 'react-native'

import { useLifestyleApi, useStandingFailure } from '#/core/session/lifestyle'
import { onBackButton } from '#/platform/backButton'
import { useScreenFocused } from '#/platform/screenFocus'

import { useAppFeedback } from '../feedback/AppFeedbackProvider'
import { AccountActions, type AccountDialog } from './AccountActions'

/** Says that an outcome is open, and leads to where it will show. */
export const openOutcome = (showRecords: () => void): AccountDialog => ({
  title: '结果待确认',
  message: '暂未确认操作结果，请先查看最新记录。不要重新提交，以免重复操作。',
  label: '查看最新记录',
  after: showRecords,
})

interface AccountActionsOptions {
  /** Shown when an action got no answer. */
  unconfirmed: AccountDialog
  /** The journal holds what is open, and locks the page for as long as it does. */
  isJournalled?: boolean
  onBack: () => void
}

/** The actions of one account page; the page shows their `ActionDialog`, and is not left while one runs. */
export const useAccountActions = ({ unconfirmed, isJournalled = false, onBack }: AccountActionsOptions) => {
  const { showToast } = useAppFeedback()
  const [actions] = useState(() => new AccountActions({ showToast, unconfirmed, isJournalled }))
  const held = useSyncExternalStore(actions.subscribe, actions.getSnapshot)
  const api = useLifestyleApi()
  const state = {
    ...held,
    pageError: useStandingFailure(held.pageError, api),
    dialogError: useStandingFailure(held.dialogError, api),
  }
  useEffect(() => actions.close, [actions])
  const isHeld = useScreenFocused() && state.busy
  useEffect(() => (isHeld ? onBackButton(() => true) : undefined), [isHeld])
  const goBack = () => {
    if (state.busy) return
    Keyboard.dismiss()
    onBack()
  }
  return { actions, state, locked: state.busy || state.locked, goBack }
}
