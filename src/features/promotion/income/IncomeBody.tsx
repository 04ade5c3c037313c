import { StyleSheet, Text, View } from 'react-native'

import { PAST_THE_END } from '#/ui/list/Paging'
import { useListStart } from '#/ui/page/PageScroller'
import { EmptyState } from '#/ui/state/PageStates'
import { glaze, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import type { PromotionFilters } from '../filters'
import { Amounts } from '../frame/Amounts'
import { Feedback } from '../frame/Feedback'
import type { PromotionRewardPage } from '../protocol'
import { Pagination } from '../team/Pagination'
import { PromotionFilterControls } from './PromotionFilterControls'
import { RewardRow } from './RewardRow'

export interface IncomeBodyProps {
  page?: PromotionRewardPage
  loading: boolean
  error?: string
  filters: PromotionFilters
  onFilters: (filters: PromotionFilters) => void
  onPage: (offset: number) => void
  onFriend: (id: string) => void
  onRefresh: () => void
  compact?: boolean
  /** In the compact form: every reward comes from the same person. */
  hideSourceUser?: boolean
}

/** Rewards under their filters, with the sum of all that match. */
export const IncomeBody = ({
  page,
  loading,
  error,
  filters,
  onFilters,
  onPage,
  onFriend,
  onRefresh,
  compact = false,
  hideSourceUser = false,
}: IncomeBodyProps) => {
  const start = useListStart()
  return (
    <>
      <PromotionFilterControls filters={filters} onChange={onFilters} businessDate={page?.businessDate} />
      <Feedback loading={loading} error={error} onRefresh={onRefresh} hasData={!!page} />
      {page ? (
        <>
          <View ref={start} style={styles.totals}>
            <View style={styles.heading}>
              <Text style={styles.title}>筛选合计</Text>
              {compact ? <Text style={styles.note}>{`${page.total} 笔`}</Text> : null}
            </View>
            <Amounts compact={compact} rows={!compact} values={page.totals.assets} />
            {compact ? null : <Text style={styles.note}>{`共 ${page.total} 笔到账记录`}</Text>}
          </View>
          {page.rows.length === 0 ? (
            <EmptyState title={page.offset > 0 ? PAST_THE_END : '暂无符合条件的推广收益'} />
          ) : null}
          {page.rows.map(row => (
            <RewardRow key={row.id} row={row} onFriend={onFriend} compact={compact} hideSourceUser={hideSourceUser} />
          ))}
          <Pagination page={page} busy={loading} onPage={onPage} />
        </>
      ) : null}
    </>
  )
}

const styles = StyleSheet.create({
  totals: { gap: 8, marginTop: 8, padding: 12, borderRadius: 14, backgroundColor: glaze.lilacPale },
  heading: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: 12,
  },
  title: { ...homeTitleStyle, fontSize: 15, lineHeight: 22, color: palette.ink },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 18, color: glaze.plumMuted },
})
