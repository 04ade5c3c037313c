import type { ReactNode } from 'react'
import { StyleSheet, useWindowDimensions, View } from 'react-native'

import { AssetText } from '../amount/AssetText'
import { SecondaryButton } from '../press/Buttons'
import { GoldButton } from '../press/GoldButton'
import { glaze, homeTextStyle } from '../theme'
import { DialogCard } from './DialogCard'

const LETTER = 16
/** What a label may lose of its size before it is better off on a line of its own. */
const SMALLEST_LABEL = 0.85
/** The card's greatest width with its margins, and everything in that width but the two labels. */
const WIDEST = 480
const AROUND_LABELS = 152

const useLabelsFit = (...labels: string[]) => {
  const { width, fontScale } = useWindowDimensions()
  const room = (Math.min(width, WIDEST) - AROUND_LABELS) / 2
  return labels.every(({ length }) => length * LETTER * fontScale * SMALLEST_LABEL <= room)
}

export interface ConfirmDialogProps {
  visible: boolean
  title: string
  /** Names of things and people go in through `asName`. */
  message: string
  onConfirm: () => void
  onCancel: () => void
  confirmLabel?: string
  cancelLabel?: string
  /** The confirmed act is running: neither button works and the dialog stays. */
  busy?: boolean
  /** It can't be confirmed now. */
  disabled?: boolean
  /** What is confirmed cannot be undone. */
  danger?: boolean
  children?: ReactNode
}

export const ConfirmDialog = ({
  visible,
  title,
  message,
  onConfirm,
  onCancel,
  confirmLabel = '确定',
  cancelLabel = '取消',
  busy = false,
  disabled = false,
  danger = false,
  children,
}: ConfirmDialogProps) => {
  const isBeside = useLabelsFit(cancelLabel, confirmLabel)
  const choice = isBeside && styles.half
  return (
    <DialogCard
      visible={visible}
      title={title}
      onClose={onCancel}
      busy={busy}
      footer={
        <View style={[styles.choices, isBeside && styles.beside]}>
          <View style={choice}>
            <SecondaryButton label={cancelLabel} onPress={onCancel} disabled={busy} />
          </View>
          <View style={choice}>
            {danger ? (
              <SecondaryButton label={confirmLabel} onPress={onConfirm} busy={busy} disabled={disabled} danger />
            ) : (
              <GoldButton label={confirmLabel} onPress={onConfirm} busy={busy} disabled={disabled} compact flat />
            )}
          </View>
        </View>
      }
    >
      <AssetText style={styles.message}>{message}</AssetText>
      {children}
    </DialogCard>
  )
}

const styles = StyleSheet.create({
  // One above the other, what the dialog asks for comes first.
  choices: { flexDirection: 'column-reverse', gap: 12 },
  beside: { flexDirection: 'row' },
  half: { flex: 1 },
  message: { ...homeTextStyle, fontSize: 15, lineHeight: 24, color: glaze.indigo },
})
