/*
 * Lists the player's past bets as cards, under a row of mode filters and above a button for the
 * next page. It keeps no state: the filter and the page come from the parent, and choosing a
 * filter, asking for more or opening a race goes back up through callbacks.
 */
import { ScrollView, StyleSheet, Text, View } from 'react-native'

import { homeLabelStyle, homeTitleStyle } from '#/ui/theme'

import type { DfjcRecord, DfjcRecordsPage, RecordsMode } from '../protocol/history'
import { choiceLabel, modeLabel } from './labels'
import { Card, Money, Note, PanelButton, paper } from './paper'

/**
 * The order here is the order of the buttons.
 */
const filters = ['all', 'champion', 'size', 'parity', 'top3'] as const

const Record = ({ entry, onDetail }: { entry: DfjcRecord; onDetail: (roundId: string) => void }) => {
  const { mode, roundId, roundNumber, status, assetCode, bets, totalBet, refundAmount, payoutAmount } = entry
  // Every status other than this one is shown as settled, with the payout in place of the refund.
  const isCancelled = status === 'CANCELLED'
  // Choices with an empty label are dropped, so no stray separator is left in the joined text.
  // `map` also passes the index as a second argument to `choiceLabel`.
  const choices = bets.map(choiceLabel).filter(Boolean)
  return (
    <Card>
      <View style={styles.head}>
        <Text style={styles.title}>
          第 {roundNumber} 场 · {modeLabel(mode)}
        </Text>
        <Text style={styles.status}>{isCancelled ? '已取消' : '已结算'}</Text>
      </View>
      <View style={styles.amounts}>
        <Money label="投入" asset={assetCode} value={totalBet} />
        <Money
          label={isCancelled ? '退款' : '获得'}
          asset={assetCode}
          value={isCancelled ? refundAmount : payoutAmount}
        />
      </View>
      <View style={styles.foot}>
        <View style={styles.choices}>{bets.length ? <Note>{`所选\u3000${choices.join('、')}`}</Note> : null}</View>
        <PanelButton label="比赛详情" onPress={() => onDetail(roundId)} />
      </View>
    </Card>
  )
}

interface RecordsProps {
  filter: RecordsMode
  page: DfjcRecordsPage | null
  loading: boolean
  onFilter: (mode: RecordsMode) => void
  onMore: (cursor: string) => void
  onDetail: (roundId: string) => void
}

export const Records = ({ filter, page, loading, onFilter, onMore, onDetail }: RecordsProps) => {
  // After a change from `all` to `size`, the old page still says `all`. It is hidden, so neither
  // its entries, the empty note nor its cursor appears under the new filter.
  const shown = page?.mode === filter ? page : null
  // Without a cursor there is no further page and no button. The cursor belongs to this filter's
  // page, so it is safe to send only together with that filter.
  const cursor = shown?.nextCursor
  return (
    <>
      <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.filters}>
        {filters.map(mode => (
          <PanelButton key={mode} label={modeLabel(mode)} selected={mode === filter} onPress={() => onFilter(mode)} />
        ))}
      </ScrollView>
      {shown && !shown.entries.length ? <Note>暂无参与记录</Note> : null}
      {shown?.entries.map(entry => (
        <Record key={`${entry.roundId}:${entry.mode}`} entry={entry} onDetail={onDetail} />
      ))}
      {cursor ? <PanelButton label="加载更多" disabled={loading} onPress={() => onMore(cursor)} /> : null}
    </>
  )
}

const styles = StyleSheet.create({
  filters: { gap: 7 },
  head: { flexDirection: 'row', alignItems: 'baseline', gap: 8 },
  title: { ...homeTitleStyle, flex: 1, fontSize: 15, lineHeight: 21, color: paper.ink },
  status: { ...homeLabelStyle, fontSize: 13, lineHeight: 18, color: paper.muted },
  foot: { flexDirection: 'row', gap: 8 },
  choices: { flex: 1, justifyContent: 'center' },
  amounts: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 22, rowGap: 4 },
})
