/*
 * Shows one of two dialogs from the controller's state: the receipt of a finished transfer, or the
 * question before one is sent. The question has a second wording for a transfer whose outcome is
 * open, where the same button checks the earlier transfer instead of starting a new one. The
 * component keeps no state; its buttons call back to the controller, which opens and closes it.
 */
import { StyleSheet, Text, View } from 'react-native'

import { AssetText } from '#/ui/amount/AssetText'
import { DialogCard } from '#/ui/dialog/DialogCard'
import { Alert } from '#/ui/feedback/Alert'
import { SecondaryButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { glaze, homeLabelStyle, homeTextStyle } from '#/ui/theme'

import { transferAssets } from './transferAssets'
import type { AssetTransferState } from './AssetTransferController'

export interface TransferDialogProps extends AssetTransferState {
  /**
   * False while the account or journal is not ready; it disables the confirm button but not the
   * way back.
   */
  canSubmit: boolean
  onSubmit: () => void
  onClose: () => void
}

/**
 * Takes a single string, which is why the callers build each line as one template literal; text
 * mixed with expressions in JSX would arrive as several children.
 */
const Fact = ({ children }: { children: string }) => (
  <AssetText selectable adjustsFontSizeToFit style={styles.text}>
    {children}
  </AssetText>
)

/** Asks before a transfer goes out, and tells when it has arrived. */
export const TransferDialog = ({ canSubmit, onSubmit, onClose, ...transfer }: TransferDialogProps) => {
  const { receipt, hasPending, isDialogOpen, busy, message, receiver, amount, asset } = transfer
  // The receipt goes before the form fields because a successful send empties them, and its own
  // amount and receiver are shown. It also outlasts the closing, so the dialog does not switch to
  // the empty question while it fades out.
  if (receipt) {
    return (
      <DialogCard
        visible={isDialogOpen}
        title="转赠成功"
        onClose={onClose}
        footer={<GoldButton flat label="完成" onPress={onClose} />}
      >
        <Fact>{`收款人用户编号：${receipt.receiverUserNo}`}</Fact>
        <Fact>{`转赠：${receipt.amount} ${transferAssets[receipt.assetCode].label}`}</Fact>
      </DialogCard>
    )
  }
  const { label } = transferAssets[asset]
  // Submit closes this dialog before the request goes out, and success opens it again with the
  // receipt. After a failure it stays closed, and the page below shows the message.
  return (
    <DialogCard
      visible={isDialogOpen}
      title={hasPending ? '转赠结果待确认' : `确认${label}转赠`}
      onClose={onClose}
      busy={busy}
      footer={
        <View style={styles.buttons}>
          <GoldButton
            flat
            label={hasPending ? '核对原转赠结果' : `确认转赠 ${amount} ${label}`}
            busy={busy}
            disabled={!canSubmit}
            onPress={onSubmit}
          />
          <SecondaryButton label={hasPending ? '暂不核对' : '继续修改'} disabled={busy} onPress={onClose} />
        </View>
      }
    >
      <View style={styles.content}>
        <View>
          <Fact>{`收款人用户编号：${receiver.trim()}`}</Fact>
          <Fact>{`转赠：${amount} ${label}`}</Fact>
          <Fact>{`手续费：0 ${label}`}</Fact>
        </View>
        <Text style={styles.note}>
          {hasPending
            ? '若上次未成功，核对时会完成这笔转赠。请先核对收发记录，未确认前不要发起新的转赠。'
            : '请核对用户编号，成功转赠后不能自行撤回。'}
        </Text>
        {message ? <Alert>{message}</Alert> : null}
      </View>
    </DialogCard>
  )
}

const styles = StyleSheet.create({
  content: { gap: 10 },
  text: { ...homeLabelStyle, fontSize: 16, lineHeight: 28, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  buttons: { gap: 10 },
})
