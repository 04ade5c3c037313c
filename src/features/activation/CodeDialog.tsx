import { StyleSheet, Text, View } from 'react-native'

import { ConfirmDialog } from '#/ui/dialog/ConfirmDialog'
import { DialogCard } from '#/ui/dialog/DialogCard'
import { GoldButton } from '#/ui/press/GoldButton'
import { glaze, homeTextStyle } from '#/ui/theme'

import type { ActivationState } from './ActivationController'
import { codeDeliveryLabel } from './activationCodes'

const Lines = ({ lines }: { lines: string[] }) => (
  <View style={styles.lines}>
    {lines.map(line => (
      <Text key={line} style={styles.line}>
        {line}
      </Text>
    ))}
  </View>
)

export interface CodeDialogProps extends Pick<ActivationState, 'action' | 'receipt' | 'busy'> {
  ready: boolean
  onConfirm: () => void
  onClose: () => void
}

/** Asks before a code is used or given away, and shows what came of it. */
export const CodeDialog = ({ action, receipt, busy, ready, onConfirm, onClose }: CodeDialogProps) => {
  if (receipt) {
    const { nickname, userNo, deliveryType, quantity, stockCount } = receipt
    return (
      <DialogCard
        visible
        title="转出成功"
        onClose={onClose}
        footer={<GoldButton compact flat label="完成" onPress={onClose} />}
      >
        <Lines
          lines={[
            `${nickname || '用户'} · ${userNo}`,
            `${codeDeliveryLabel(deliveryType)} ${quantity} 个`,
            `本次转出后库存 ${stockCount} 个`,
          ]}
        />
      </DialogCard>
    )
  }
  if (!action) return null
  const dialog = { visible: true, busy, disabled: !ready, onCancel: onClose, onConfirm }
  if (action.kind === 'activate') {
    return (
      <ConfirmDialog
        {...dialog}
        title="激活运动伙伴"
        message="将使用这个激活码激活本人运动伙伴。"
        confirmLabel="确认本人激活"
      />
    )
  }
  const { userNo, quantity, deliveryType } = action.transfer
  const use = deliveryType === 'PERSONAL' ? '对方仅可本人使用，不能继续转出。' : '对方可自用或继续转出。'
  return (
    <ConfirmDialog
      {...dialog}
      title="确认激活码转出"
      message={`接收方 ${userNo}\n数量 ${quantity} 个\n方式 ${codeDeliveryLabel(deliveryType)}`}
      confirmLabel="确认转出"
    >
      <Text style={styles.note}>{`${use}成功后不能自行撤回，不收取糖果或股权。`}</Text>
    </ConfirmDialog>
  )
}

const styles = StyleSheet.create({
  lines: { gap: 4, padding: 12, borderRadius: 12, backgroundColor: glaze.lilacPale },
  line: { ...homeTextStyle, fontSize: 15, lineHeight: 23, color: glaze.plum },
  note: { ...homeTextStyle, marginTop: 12, fontSize: 14, lineHeight: 21, color: glaze.plumMuted },
})
