import { useState } from 'react'
import { Text } from 'react-native'

import { ConfirmDialog } from '#/ui/dialog/ConfirmDialog'
import { RulesDialog } from '#/ui/dialog/RulesDialog'
import { glaze, homeTextStyle } from '#/ui/theme'

export interface Question {
  title: string
  message: string
  /** Without it there is nothing to decide, only something to read. */
  onConfirm?: () => void
  confirmLabel?: string
  cancelLabel?: string
  danger?: boolean
}

/** One dialog for all that a page asks; an answer may ask the next question. */
export const useQuestion = () => {
  const [question, ask] = useState<Question | null>(null)
  const close = () => ask(null)
  if (!question) return { ask, dialog: null }
  const { onConfirm, title, message, ...look } = question
  const dialog = onConfirm ? (
    <ConfirmDialog
      visible
      title={title}
      message={message}
      {...look}
      onCancel={close}
      onConfirm={() => {
        close()
        onConfirm()
      }}
    />
  ) : (
    <RulesDialog visible title={title} onClose={close}>
      <Text style={{ ...homeTextStyle, fontSize: 15, lineHeight: 24, color: glaze.indigo }}>{message}</Text>
    </RulesDialog>
  )
  return { ask, dialog }
}
