import { StyleSheet, Text, View } from 'react-native'
import Svg, { Line, Path } from 'react-native-svg'

import { formatCandyAmount } from '#/core/backend/walletAmounts'
import { AssetAmount } from '#/ui/amount/AssetAmount'
import { SecondaryButton } from '#/ui/press/Buttons'
import { displayDate } from '#/ui/text/displayDate'
import { glaze, homeLabelStyle, homeTextStyle, homeTitleStyle, lifestylePanelStyle } from '#/ui/theme'

import type { BigPlayerOverview, BigPlayerSlot } from '../protocol'
import { refundStatusText } from '../refundStatus'
import { PlayerAvatar, PlayerName, PlayerNumber, SocialContact } from './PlayerIdentity'
import type { SeatActionKind } from './SeatActions'

/** Longer ones take the card's whole width. */
const LONGEST_BESIDE = 11

const isLong = (amount: string) => formatCandyAmount(amount).length > LONGEST_BESIDE

const Deposit = ({ value }: { value: string }) => (
  <AssetAmount selectable asset="candy" value={value} size={20} textStyle={styles.figure} />
)

const Ornament = () => (
  <View style={styles.ornament} aria-hidden>
    <Svg width="100%" height={10}>
      <Line x1={0} y1={5} x2="100%" y2={5} stroke={glaze.lilacLine} strokeWidth={1} strokeDasharray="4 4" />
    </Svg>
    <View style={styles.star}>
      <Svg width={10} height={10} viewBox="0 0 10 10">
        <Path d="M5 0Q5.6 4.4 10 5Q5.6 5.6 5 10Q4.4 5.6 0 5Q4.4 4.4 5 0Z" fill="#F2C54B" />
      </Svg>
    </View>
  </View>
)

const EmptySeat = ({ slotId, minimumBid }: { slotId: number; minimumBid: string }) => (
  <View style={styles.row}>
    <PlayerAvatar empty />
    <View style={styles.words}>
      <Text style={styles.emptyTitle}>第 {slotId} 号席位</Text>
      <Text style={styles.caption}>虚位以待</Text>
    </View>
    <View style={isLong(minimumBid) ? styles.whole : styles.end}>
      <Deposit value={minimumBid} />
      <Text style={styles.caption}>最低出价</Text>
    </View>
  </View>
)

const Holder = ({ seat }: { seat: BigPlayerSlot }) => (
  <>
    <View style={styles.player}>
      <PlayerAvatar uri={seat.avatarUrl} />
      <View style={styles.words}>
        <View style={styles.nameRow}>
          <PlayerName>{seat.nickname?.trim() || seat.displayName?.trim() || '名称未填写'}</PlayerName>
          <Text style={[styles.tag, styles.badge]}>大玩家</Text>
        </View>
        <PlayerNumber value={seat.userNo} />
      </View>
    </View>
    <Ornament />
    <View style={styles.contacts}>
      <SocialContact type="wechat" value={seat.wechat} />
      <SocialContact type="qq" value={seat.qq} />
    </View>
  </>
)

const HeldDeposit = ({ seat, isOwn }: { seat: BigPlayerSlot; isOwn: boolean }) => (
  <View style={[styles.deposit, isLong(seat.amount) && styles.whole]}>
    <View style={styles.place}>
      <Text style={styles.seatNumber}>第 {seat.slotId} 号席位</Text>
      {isOwn ? <Text style={[styles.tag, styles.own]}>我的席位</Text> : null}
      {seat.status === 'REFUND_PENDING' ? <Text style={[styles.tag, styles.waiting]}>退款审核中</Text> : null}
    </View>
    <View style={styles.place}>
      <Text style={styles.caption}>当前押金</Text>
      <Deposit value={seat.amount} />
    </View>
  </View>
)

/** What the holder alone should know about the seat. */
const OwnNotes = ({ mine }: Pick<BigPlayerOverview, 'mine'>) => {
  const refund = mine.pendingRefund
  if (!mine.groupAdminEligible && !refund) return null
  return (
    <View style={styles.notes}>
      {mine.groupAdminEligible ? <Text style={styles.notice}>群管理资格已达标</Text> : null}
      {refund ? <Text style={styles.notice}>{refundStatusText(refund)}</Text> : null}
      {refund?.status === 'PENDING' ? (
        <Text style={styles.caption}>{displayDate(refund.eligibleAt)} 起可人工审核</Text>
      ) : null}
      {refund?.status === 'REJECTED' && refund.reviewReason ? (
        <Text style={styles.caption}>{refund.reviewReason}</Text>
      ) : null}
    </View>
  )
}

export interface SeatCardProps {
  seat: BigPlayerSlot
  data: BigPlayerOverview
  disabled: boolean
  onAction: (kind: SeatActionKind) => void
}

export const SeatCard = ({ seat, data: { mine, rules }, disabled, onAction }: SeatCardProps) => {
  const isOwn = mine.slot?.slotId === seat.slotId
  const isEmpty = seat.status === 'EMPTY'
  const canBid = seat.nextMinimumBid !== null && (isOwn ? mine.canRaise : mine.canAcquireSlot)
  const canRefund = isOwn && mine.canApplyRefund
  return (
    <View
      testID={`big-player-slot-${seat.slotId}`}
      style={[styles.card, isEmpty && styles.emptyCard, isOwn && styles.ownCard]}
    >
      {isEmpty ? <EmptySeat slotId={seat.slotId} minimumBid={rules.minimumBid} /> : <Holder seat={seat} />}
      {isOwn ? <OwnNotes mine={mine} /> : null}
      {isEmpty && !canBid ? null : (
        <View style={styles.foot}>
          {isEmpty ? null : <HeldDeposit seat={seat} isOwn={isOwn} />}
          <View style={styles.actions}>
            {canRefund ? (
              <SecondaryButton label="申请退款" disabled={disabled} onPress={() => onAction('refund')} />
            ) : null}
            {canBid ? (
              <SecondaryButton
                label={isOwn ? '追加押金' : '参与竞拍'}
                spoken={`${isOwn ? '追加押金' : '参与竞拍'}，第 ${seat.slotId} 号席位`}
                disabled={disabled}
                onPress={() => onAction('bid')}
              />
            ) : null}
          </View>
        </View>
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  card: { ...lifestylePanelStyle, gap: 10, padding: 14 },
  emptyCard: { backgroundColor: 'rgba(251, 249, 255, 0.82)' },
  ownCard: { padding: 12, borderWidth: 2, borderTopWidth: 2, borderColor: '#7CC9A4', borderTopColor: '#7CC9A4' },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 10 },
  player: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  words: { flex: 1, minWidth: 0, gap: 2 },
  nameRow: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  emptyTitle: { ...homeTitleStyle, fontSize: 15, lineHeight: 22, color: glaze.plum },
  caption: { ...homeTextStyle, fontSize: 12, lineHeight: 18, color: glaze.plumMuted },
  ornament: { height: 10, justifyContent: 'center' },
  star: { position: 'absolute', alignSelf: 'center', paddingHorizontal: 6, backgroundColor: glaze.porcelain },
  contacts: { flexDirection: 'row', gap: 8 },
  foot: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', justifyContent: 'space-between', gap: 10 },
  deposit: { flexShrink: 1 },
  whole: { width: '100%' },
  end: { alignItems: 'flex-end' },
  place: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8 },
  seatNumber: { ...homeLabelStyle, fontSize: 13, lineHeight: 20, color: glaze.plum },
  tag: {
    ...homeLabelStyle,
    flexShrink: 0,
    overflow: 'hidden',
    paddingHorizontal: 7,
    borderRadius: 9,
    fontSize: 11,
    lineHeight: 18,
  },
  badge: { color: '#7A4B0C', backgroundColor: '#FFE9A8' },
  own: { color: '#1F6B4B', backgroundColor: '#DDF3E7' },
  waiting: { color: '#8A5A14', backgroundColor: '#FFF1CC' },
  figure: { fontSize: 17, lineHeight: 24, color: glaze.plum },
  notes: { gap: 2, padding: 10, borderRadius: 12, backgroundColor: '#FFF7DC' },
  notice: { ...homeLabelStyle, fontSize: 13, lineHeight: 20, color: '#8A5A14' },
  actions: { flexDirection: 'row', marginLeft: 'auto', gap: 10 },
})
