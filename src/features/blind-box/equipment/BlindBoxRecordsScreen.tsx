/*
 * Lists the candy that equipment has paid out, either over all equipment or for a single piece.
 * `summary` makes the difference: with it the page has totals on top and each payout leads to its
 * equipment, and without it both are left out. The totals and the list have their own loading
 * state, error and retry, so one can fail while the other is shown. Page steps and retries go out
 * through callbacks, as the screen holds no state.
 */
import { StyleSheet, Text, View } from 'react-native'

import { DetailRow } from '#/ui/list/DetailRow'
import { TextButton } from '#/ui/press/Buttons'
import { ReadFeedback } from '#/ui/state/ReadFeedback'
import { displayDate } from '#/ui/text/displayDate'
import { glaze, homeTextStyle, homeTitleStyle } from '#/ui/theme'

import { CandyAmount } from '../CandyAmount'
import type { BlindBoxHome, BlindBoxPage, BlindBoxPayout } from '../protocol'
import { EquipmentPage, type EquipmentPageProps, Fact, PageFoot, SectionHeading } from './EquipmentPage'

/**
 * The due date and the day of payment are separate facts, since a delayed payout is made up for
 * later. Without `onDetail` the button and the space around it are gone.
 */
const Payout = ({ payout, onDetail }: { payout: BlindBoxPayout; onDetail?: () => void }) => (
  <View style={styles.payout}>
    <View style={styles.heading}>
      <Text style={styles.name}>{payout.name}</Text>
      <Text style={styles.note}>第 {payout.dayNo} 期</Text>
    </View>
    <DetailRow asset="candy" label="本期到账" value={payout.amount} />
    <Fact label="应发日期" value={payout.dueDate} />
    <Fact label="实际到账" value={displayDate(payout.paidAt)} />
    <DetailRow asset="candy" label="到账后余额" value={payout.balanceAfter} />
    {onDetail ? (
      <View style={styles.action}>
        <TextButton label="查看装备" onPress={onDetail} />
      </View>
    ) : null}
  </View>
)

/**
 * The totals are part of the home data and are read apart from the list, hence a loading state, an
 * error and a retry of their own.
 */
interface PayoutSummary {
  totals?: BlindBoxHome['summary']
  loading: boolean
  error?: string
  onRetry: () => void
}

/**
 * Both rows are drawn even before the totals are there, with undefined amounts. `hasData` is
 * therefore fixed to true, and the feedback joins in only when there is an error.
 */
const Totals = ({ totals, loading, error, onRetry }: PayoutSummary) => (
  <View style={styles.totals}>
    <View style={styles.total}>
      <Text style={styles.label}>今日到账</Text>
      <CandyAmount value={totals?.todayReward} />
    </View>
    <View style={styles.total}>
      <Text style={styles.label}>累计到账</Text>
      <CandyAmount value={totals?.totalPaid} />
    </View>
    {error ? <ReadFeedback hasData loading={loading} error={error} onRetry={onRetry} /> : null}
  </View>
)

export interface BlindBoxRecordsScreenProps extends Omit<EquipmentPageProps, 'title' | 'action' | 'children'> {
  /**
   * Stays absent until a read succeeds, and the foot with its text for an empty list waits for it.
   */
  page?: BlindBoxPage<BlindBoxPayout>
  error?: string
  onRetry: () => void
  /**
   * Receives the row offset where the wanted page begins.
   */
  onPage: (offset: number) => void
  onDetail: (equipmentId: string) => void
  /** Over all equipment; absent on the records of one piece. */
  summary?: PayoutSummary
}

/**
 * The page counts as loading while either read runs, but the list's own feedback and foot follow
 * `frame.loading` alone, so slow totals do not block paging. `summary && ...` hands Payout
 * undefined on the records of one piece, where a link to the equipment would lead back to where
 * the user came from.
 */
export const BlindBoxRecordsScreen = ({
  page,
  error,
  onRetry,
  onPage,
  onDetail,
  summary,
  ...frame
}: BlindBoxRecordsScreenProps) => (
  <EquipmentPage
    {...frame}
    title={summary ? '到账记录' : '装备到账记录'}
    loading={frame.loading || summary?.loading === true}
  >
    {summary ? (
      <>
        <Totals {...summary} />
        <SectionHeading title="到账明细" />
      </>
    ) : null}
    <ReadFeedback loading={frame.loading} error={error} onRetry={onRetry} hasData={page !== undefined} />
    {page?.rows.map(payout => (
      <Payout key={payout.id} payout={payout} onDetail={summary && (() => onDetail(payout.equipmentId))} />
    ))}
    {page ? <PageFoot page={page} empty="暂无到账记录" loading={frame.loading} onPage={onPage} /> : null}
  </EquipmentPage>
)

/**
 * `total` may wrap, so a large amount drops below its label and is not squeezed beside it.
 */
const styles = StyleSheet.create({
  payout: { paddingVertical: 12, borderBottomWidth: 1, borderBottomColor: glaze.lilacLine },
  heading: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between', gap: 8 },
  name: { ...homeTitleStyle, flexShrink: 1, fontSize: 16, lineHeight: 23, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 19, color: glaze.plumMuted },
  action: { alignItems: 'flex-end', marginRight: -12 },
  totals: { gap: 4, paddingHorizontal: 14, paddingVertical: 10, borderRadius: 16, backgroundColor: glaze.lilacPale },
  total: {
    minHeight: 40,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignContent: 'center',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: 12,
  },
  label: { ...homeTextStyle, fontSize: 14, lineHeight: 21, color: glaze.plumMuted },
})
