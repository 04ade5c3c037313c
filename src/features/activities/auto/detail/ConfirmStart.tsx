import { StyleSheet, Text, View } from 'react-native'

import { DialogCard } from '#/ui/dialog/DialogCard'
import { Alert } from '#/ui/feedback/Alert'
import { DetailRow } from '#/ui/list/DetailRow'
import { TextButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import type { AutoProduct } from '../protocol'
import { RewardComparison } from './RewardComparison'

export interface ConfirmStartProps {
  /** As it stood when the user asked; the dialog is open while there is one. */
  product?: AutoProduct
  errorText: string
  isOutdated: boolean
  busy: boolean
  disabled: boolean
  onConfirm: () => void
  onClose: () => void
}

/** What a start means, before the trade password is asked for. */
export const ConfirmStart = (props: ConfirmStartProps) => {
  const { product, errorText, isOutdated, busy, disabled, onConfirm, onClose } = props
  // Gone at once: the card must not fade without its words.
  if (!product) return null
  return (
    <DialogCard
      visible
      title="确认持续自动扣费"
      busy={busy}
      onClose={onClose}
      footer={
        <View style={styles.buttons}>
          <GoldButton
            compact
            flat
            label="确认持续自动扣费"
            busy={busy}
            disabled={disabled || isOutdated}
            onPress={onConfirm}
          />
          <TextButton label={isOutdated ? '返回查看新规则' : '暂不启动'} disabled={busy} onPress={onClose} />
        </View>
      }
    >
      <View style={styles.body}>
        <Text style={styles.name}>{product.name}</Text>
        <DetailRow asset="candy" label="每次支付" value={product.price} />
        <Text style={styles.text}>
          每款每天最多参与 15
          次。离开页面或关闭应用后仍会继续，当日次数用完后次日接着参与，直到你暂停，或因余额、规则等原因由系统暂停。
        </Text>
        <Text style={styles.text}>
          {`${product.firstWin ? '首次必中；之后' : '首次不保证中奖；'}每累计 ${product.winInterval} 次中奖一次，恢复不重置累计次数。`}
        </Text>
        <RewardComparison product={product} />
        <Text style={styles.text}>不抵扣购物券，不产生实物订单或分期。</Text>
        {isOutdated ? <Alert>规则已更新，请返回查看最新规则后重新确认。</Alert> : null}
        {errorText ? <Alert>{errorText}</Alert> : null}
      </View>
    </DialogCard>
  )
}

const styles = StyleSheet.create({
  buttons: { gap: 4 },
  body: { gap: 10 },
  name: { ...homeTitleStyle, fontSize: 16, lineHeight: 23, color: palette.ink },
  text: { ...homeTextStyle, fontSize: 14, lineHeight: 22, color: palette.ink },
})
