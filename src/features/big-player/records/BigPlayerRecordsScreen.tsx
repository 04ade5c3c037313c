import { StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { AssetAmount } from '#/ui/amount/AssetAmount'
import { OffsetPager } from '#/ui/list/Paging'
import { TabBar } from '#/ui/list/TabBar'
import { LifestylePage } from '#/ui/page/LifestylePage'
import { IconButton } from '#/ui/press/Buttons'
import { EmptyState } from '#/ui/state/PageStates'
import { ReadFeedback } from '#/ui/state/ReadFeedback'
import { displayDate } from '#/ui/text/displayDate'
import { glaze, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import type { BigPlayerBid, BigPlayerRecordKind, BigPlayerRecordPage, BigPlayerRefund } from '../protocol'

const tabs = [
  { value: 'bids', label: '竞拍' },
  { value: 'refunds', label: '退款' },
] as const

const emptyTexts = { bids: '暂无竞拍记录', refunds: '暂无退款申请' }

const refundLabels = { REFUNDED: '已退款', SUPERSEDED: '被顶替已退回', REJECTED: '申请未通过' }

const refundLabel = ({ status, canReviewRefund }: BigPlayerRefund) =>
  status === 'PENDING' ? (canReviewRefund ? '等待人工审核' : '等待审核') : refundLabels[status]

const Head = ({ slotId, label }: { slotId: number; label: string }) => (
  <View style={styles.line}>
    <Text style={styles.place}>第 {slotId} 号位置</Text>
    <Text style={styles.label}>{label}</Text>
  </View>
)

const Amount = ({ label, value, small = false }: { label: string; value: string; small?: boolean }) => (
  <View style={styles.line}>
    <Text style={styles.note}>{label}</Text>
    <AssetAmount
      selectable
      asset="candy"
      value={value}
      size={small ? 16 : 20}
      style={styles.amount}
      textStyle={small ? styles.small : styles.large}
    />
  </View>
)

const Bid = ({ bid }: { bid: BigPlayerBid }) => (
  <View style={styles.row}>
    <Head slotId={bid.slotId} label={bid.isRaise ? '原位追加' : '竞拍成功'} />
    <Amount label="该次总押金" value={bid.amount} />
    <Amount small label="本次新增冻结" value={bid.addedAmount} />
    <Text style={styles.note}>{displayDate(bid.createdAt)}</Text>
  </View>
)

const Refund = ({ refund }: { refund: BigPlayerRefund }) => (
  <View style={styles.row}>
    <Head slotId={refund.slotId} label={refundLabel(refund)} />
    <Amount label="申请退回" value={refund.amount} />
    <Text style={styles.note}>申请 · {displayDate(refund.appliedAt)}</Text>
    {refund.status === 'PENDING' ? (
      <Text style={styles.note}>可人工审核 · {displayDate(refund.eligibleAt)}</Text>
    ) : null}
    {refund.refundedAt ? <Text style={styles.note}>到账 · {displayDate(refund.refundedAt)}</Text> : null}
    {refund.status === 'REJECTED' && refund.reviewReason ? (
      <Text style={styles.reason}>{refund.reviewReason}</Text>
    ) : null}
  </View>
)

export interface BigPlayerRecordsScreenProps {
  kind: BigPlayerRecordKind
  onKindChange: (kind: BigPlayerRecordKind) => void
  page?: BigPlayerRecordPage
  onPage: (offset: number) => void
  loading: boolean
  error?: string
  onRetry: () => void
  onBack: () => void
}

export const BigPlayerRecordsScreen = ({
  kind,
  onKindChange,
  page,
  onPage,
  loading,
  error,
  onRetry,
  onBack,
}: BigPlayerRecordsScreenProps) => {
  const insets = useSafeAreaInsets()
  return (
    <LifestylePage
      title="大玩家记录"
      bottomInset={insets.bottom + 12}
      action={<IconButton icon="arrow-back" label="返回大玩家" onPress={onBack} />}
    >
      <TabBar tabs={tabs} selected={kind} onSelect={onKindChange} />
      <ReadFeedback
        loading={loading}
        error={error}
        onRetry={onRetry}
        hasData={page !== undefined}
        waiting="正在读取记录…"
      />
      {page && kind === 'refunds' ? (
        <Text style={styles.intro}>这里展示主动退款申请。未申请时被顶替，押金立即退回，可在大玩家页查看最新余额。</Text>
      ) : null}
      {page?.rows.map(row =>
        'isRaise' in row ? <Bid key={row.id} bid={row} /> : <Refund key={row.id} refund={row} />,
      )}
      {page?.rows.length === 0 ? <EmptyState title={emptyTexts[kind]} /> : null}
      {page ? (
        <View style={styles.foot}>
          <OffsetPager page={page} busy={loading} onChange={onPage} />
        </View>
      ) : null}
      {!page && !loading && !error ? <EmptyState title="暂无记录资料" /> : null}
    </LifestylePage>
  )
}

const styles = StyleSheet.create({
  intro: { ...homeTextStyle, marginTop: 10, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  row: { gap: 3, paddingVertical: 12, borderBottomWidth: 1, borderBottomColor: glaze.lilacLine },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  place: { ...homeTitleStyle, fontSize: 15, lineHeight: 22, color: glaze.plum },
  label: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.action },
  note: { ...homeTextStyle, fontSize: 12, lineHeight: 18, color: glaze.plumMuted },
  reason: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.danger },
  amount: { flexShrink: 1 },
  large: { fontSize: 17, color: glaze.plum },
  small: { fontSize: 14, color: glaze.plumMuted },
  foot: { marginTop: 10 },
})
