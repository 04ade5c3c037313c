import { StyleSheet, Text, View } from 'react-native'

import type { AmountText } from '#/core/backend/walletAmounts'
import { DialogCard } from '#/ui/dialog/DialogCard'
import { Alert } from '#/ui/feedback/Alert'
import { DetailRow } from '#/ui/list/DetailRow'
import { GoldButton } from '#/ui/press/GoldButton'
import { glaze, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import type { RentalProduct } from './products'

/** The last share is only worth a line when it differs from the others. */
export const hasOwnLastShare = ({ dailyReward, lastDayReward }: RentalProduct) =>
  amountKey(dailyReward) !== amountKey(lastDayReward)

const amountKey = (amount: AmountText) => (amount.includes('.') ? amount.replace(/\.?0+$/, '') : amount)

export const isRentable = ({ stock, status }: RentalProduct) => stock > 0 && status === 'ACTIVE'

/** How the last rent went. */
export interface RentState {
  busy: boolean
  mutationError?: string
  /** Its result is not confirmed. */
  uncertain: boolean
  settled: boolean
}

export interface RentConfirmationProps extends RentState {
  /** The latest price and stock, as the user is asked to accept them. */
  offer: RentalProduct
  balance?: AmountText
  canPay: boolean
  onRent: () => void
  onOpenMine?: () => void
  onClose: () => void
}

export const RentConfirmation = ({
  offer,
  balance,
  canPay,
  onRent,
  onOpenMine,
  onClose,
  busy,
  mutationError,
  uncertain,
  settled,
}: RentConfirmationProps) => {
  const button = settled
    ? { label: '查看我的租机', disabled: !onOpenMine, onPress: () => onOpenMine?.() }
    : uncertain
      ? { label: '确认上次租用结果', onPress: onRent }
      : { label: `确认支付 ${offer.price} 糖果`, disabled: !canPay || !isRentable(offer), onPress: onRent }
  return (
    <DialogCard
      visible
      glazed
      title="确认租用"
      closeLabel="关闭租用确认"
      busy={busy}
      scrimCloses={false}
      onClose={onClose}
      footer={<GoldButton compact flat busy={busy} {...button} />}
    >
      <Text style={styles.name}>{offer.name} · 1 台</Text>
      <Text style={styles.note}>{offer.project_name}</Text>
      <DetailRow lined asset="candy" accent label="本次支付" value={offer.price} />
      <DetailRow lined asset="candy" label="可用糖果" value={balance} />
      <DetailRow lined label="周期" value={`${offer.duration_days} 天`} />
      <DetailRow lined asset="candy" label="预计每日领取" value={offer.dailyReward} />
      {hasOwnLastShare(offer) ? (
        <DetailRow lined asset="candy" label="末期预计领取" value={offer.lastDayReward} />
      ) : null}
      <DetailRow lined asset="candy" label="预计总领取（含本金）" value={offer.total_reward} />
      <View style={styles.notes}>
        <Text style={[styles.note, styles.warning]}>
          次日起每日手动领取，漏领失效。总领取含本金，不另退租金；确认后不可退租。
        </Text>
        {mutationError ? <Alert>{mutationError}</Alert> : null}
      </View>
    </DialogCard>
  )
}

const styles = StyleSheet.create({
  name: { ...homeTitleStyle, fontSize: 17, lineHeight: 25, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  notes: { gap: 8, marginTop: 12 },
  warning: { color: '#97623D' },
})
