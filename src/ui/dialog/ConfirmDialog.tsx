import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'

import { AssetText } from '../amount/AssetText'
import { SecondaryButton } from '../press/Buttons'
import { GoldButton } from '../press/GoldButton'
import { glaze, homeTextStyle } from '../theme'
import { DialogCard } from './DialogCard'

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
}: ConfirmDialogProps) => (
  <DialogCard
    visible={visible}
    title={title}
    onClose={onCancel}
    busy={busy}
    footer={
      <View style={styles.choices}>
        <View style={styles.choice}>
          <SecondaryButton label={cancelLabel} onPress={onCancel} disabled={busy} />
        </View>
        <View style={styles.choice}>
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

const styles = StyleSheet.create({
  choices: { flexDirection: 'row', gap: 12 },
  choice: { flex: 1 },
  message: { ...homeTextStyle, fontSize: 15, lineHeight: 24, color: glaze.indigo },
})
