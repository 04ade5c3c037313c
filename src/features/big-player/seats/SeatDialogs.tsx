import { StyleSheet, Text, View } from 'react-native'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import { AssetText } from '#/ui/amount/AssetText'
import { DialogCard } from '#/ui/dialog/DialogCard'
import { Alert } from '#/ui/feedback/Alert'
import { TextField } from '#/ui/form/TextField'
import { GoldButton } from '#/ui/press/GoldButton'
import { glaze, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import { addedBidAmount, isWholeCandy } from '../bidding'
import type { BigPlayerOverview, BigPlayerSlot } from '../protocol'

const AmountRow = ({ label, value }: { label: string; value?: string | null }) => (
  <View style={styles.row}>
    <Text style={styles.label}>{label}</Text>
    <AssetAmount selectable asset="candy" value={value ?? undefined} size={18} style={styles.amount} />
  </View>
)

const addedAmount = (data: BigPlayerOverview, seat: BigPlayerSlot, amount: string) => {
  try {
    return addedBidAmount(data, seat, amount)
  } catch {
    // Still being typed; the confirmation says what is wrong.
    return undefined
  }
}

interface BodyProps {
  data: BigPlayerOverview
  seat: BigPlayerSlot
}

const BidBody = ({
  data,
  seat,
  amount,
  onAmount,
  editable,
}: BodyProps & { amount: string; onAmount: (amount: string) => void; editable: boolean }) => (
  <>
    <TextField
      label="出价后的总押金"
      value={amount}
      onChangeText={onAmount}
      editable={editable}
      keyboardType="number-pad"
      inputMode="numeric"
      maxLength={15}
      placeholder="请输入整数糖果数量"
    />
    <View>
      <AmountRow label="当前可用糖果" value={data.mine.availableCandy} />
      <AmountRow label="当前该位置押金" value={seat.amount} />
      <AmountRow label="最低总出价" value={seat.nextMinimumBid} />
      <AmountRow label="确认后的总押金" value={isWholeCandy(amount) ? amount : undefined} />
      <AmountRow label="本次新增冻结" value={addedAmount(data, seat, amount)} />
    </View>
    <Text style={styles.note}>确认后冻结本次所需糖果。被其他用户顶替时，当前押金立即全额退回。</Text>
  </>
)

const RefundBody = ({ data: { rules }, seat }: BodyProps) => (
  <>
    <Text style={styles.place}>第 {seat.slotId} 号位置</Text>
    <AmountRow label="申请退回的全部押金" value={seat.amount} />
    <AssetText style={styles.text}>
      {`主动退款门槛为 ${rules.refundThreshold} 糖果。申请满 ${rules.refundWaitDays} 天后由人工审核，不会自动到账。`}
    </AssetText>
    <Text style={styles.note}>
      审核期间保留位置和押金，不能追加；如被其他用户顶替，押金立即全额退回，申请自动关闭。
    </Text>
  </>
)

export interface SeatDialogCardProps extends BodyProps {
  kind: 'bid' | 'refund'
  amount: string
  onAmount: (amount: string) => void
  error: string
  isChanged: boolean
  isBusy: boolean
  isLocked: boolean
  canConfirm: boolean
  onConfirm: () => void
  onClose: () => void
}

/** Shows what a bid or a refund application means before the user agrees to it. */
export const SeatDialogCard = ({
  kind,
  amount,
  onAmount,
  error,
  isChanged,
  isBusy,
  isLocked,
  canConfirm,
  onConfirm,
  onClose,
  ...body
}: SeatDialogCardProps) => {
  const { slotId } = body.seat
  const isOwn = body.data.mine.slot?.slotId === slotId
  const confirmLabel = kind === 'refund' ? '确认申请退款' : isOwn ? '确认追加' : '确认出价'
  const alert = error || (isChanged && !isBusy ? '位置已发生变化，请返回查看最新状态，再重新确认。' : '')
  return (
    <DialogCard
      visible
      title={kind === 'bid' ? `第 ${slotId} 号位置竞拍` : '申请退回押金'}
      busy={isBusy}
      scrimCloses={false}
      onClose={onClose}
      footer={
        isChanged && !isBusy ? (
          <GoldButton compact flat label="返回查看最新位置" onPress={onClose} />
        ) : (
          <GoldButton compact flat label={confirmLabel} busy={isBusy} disabled={!canConfirm} onPress={onConfirm} />
        )
      }
    >
      <View style={styles.body}>
        {kind === 'bid' ? (
          <BidBody {...body} amount={amount} onAmount={onAmount} editable={!isLocked && !isChanged} />
        ) : (
          <RefundBody {...body} />
        )}
        {alert ? <Alert>{alert}</Alert> : null}
      </View>
    </DialogCard>
  )
}

const styles = StyleSheet.create({
  body: { gap: 12 },
  row: { minHeight: 32, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  label: { ...homeTextStyle, fontSize: 14, lineHeight: 21, color: glaze.plumMuted },
  amount: { flexShrink: 1 },
  place: { ...homeTitleStyle, fontSize: 16, lineHeight: 23, color: glaze.plum },
  text: { ...homeTextStyle, fontSize: 14, lineHeight: 22, color: glaze.indigo },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
})
