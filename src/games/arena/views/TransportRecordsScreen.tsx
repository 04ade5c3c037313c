import { type ReactNode, useState } from 'react'
import { ActivityIndicator, FlatList, Pressable, StyleSheet, View } from 'react-native'

import { CanvasPress } from '#/games/kit/canvas/CanvasPress'
import { ink } from '#/games/kit/records/ink'
import { PaperButton } from '#/games/kit/records/PaperButton'
import { RecordCard } from '#/games/kit/records/RecordCard'
import { SummaryMetric } from '#/games/kit/records/SummaryMetric'
import { ReadableText } from '#/games/kit/widgets/ReadableText'
import { SceneText } from '#/games/kit/widgets/SceneText'
import { alertProps } from '#/ui/feedback/Alert'
import { Picture } from '#/ui/picture/Picture'

import type { RecordsState } from '../controller/ArenaRecords'
import type { TransportRecentResult, TransportRecord } from '../model/results'
import { otherShip, type RecordAsset, shipNames, ships, transportAssetNames, type TransportShip } from '../model/sides'
import { portraits } from '../pictures/combatImages'
import { formatRecordDate, totalsOf } from './recordTotals'

const paper = require('@assets/game/ri-ded-aziri/doomsday/ui/records/records-paper.png')
const roomStat = require('@assets/game/ri-ded-aziri/doomsday/ui/records/room-stat.png')
const summaryBox = require('@assets/game/ri-ded-aziri/doomsday/ui/records/summary-box.png')

const HOLY = '#2766A3'
const RANGES = [20, 100] as const
type Range = (typeof RANGES)[number]
const RECENT = 10

const RangeTabs = ({ range, onChange }: { range: Range; onChange: (range: Range) => void }) => (
  <View accessibilityRole="tablist" style={styles.tabs}>
    {RANGES.map((count, place) => {
      const isSelected = count === range
      return (
        <CanvasPress
          key={count}
          left={184 + 372 * place}
          top={0}
          width={340}
          height={100}
          accessibilityRole="tab"
          accessibilityLabel={`查看近${count}期格斗结果`}
          aria-selected={isSelected}
          onPress={() => onChange(count)}
        >
          <View style={[styles.tab, isSelected && styles.selectedTab]}>
            <SceneText size={38} style={isSelected ? undefined : styles.text}>
              近{count}期
            </SceneText>
          </View>
        </CanvasPress>
      )
    })}
  </View>
)

/** How often a side has won; null while that is not known. */
const FighterSummary = ({
  side,
  results,
}: {
  side: TransportShip
  results: readonly TransportRecentResult[] | null
}) => {
  const losses = results?.filter(({ attackedShip }) => attackedShip === side).length ?? null
  const wins = results && losses !== null ? results.length - losses : null
  const name = shipNames[side]
  return (
    <View
      accessible
      accessibilityLabel={`${name}，${wins === null ? '暂无法获取统计' : `${wins}胜，${losses}败`}`}
      style={styles.fighter}
    >
      <Picture source={roomStat} contentFit="fill" style={StyleSheet.absoluteFill} />
      <View style={styles.row}>
        <Picture source={portraits[side]} contentFit="contain" style={styles.portrait} />
        <SceneText size={44} style={side === 'holy' ? styles.holy : styles.text}>
          {name}
        </SceneText>
      </View>
      <View style={styles.row}>
        <SceneText size={38} style={styles.gain}>
          {wins ?? '—'} 胜
        </SceneText>
        <SceneText size={38} style={styles.loss}>
          {losses ?? '—'} 败
        </SceneText>
      </View>
    </View>
  )
}

const RecentWinners = ({ results }: { results: readonly TransportRecentResult[] | null }) => (
  <View style={styles.recent}>
    {results?.slice(0, RECENT).map(({ period, attackedShip }, place) => {
      const winner = otherShip(attackedShip)
      return (
        <View
          key={`${place}:${period}`}
          accessible
          accessibilityLabel={`${period && `${period}期，`}${shipNames[winner]}获胜`}
          style={[styles.chip, winner === 'holy' && styles.holyChip]}
        >
          <SceneText size={32} style={winner === 'holy' ? styles.holy : styles.loss}>
            {shipNames[winner]}
          </SceneText>
        </View>
      )
    })}
    {results?.length ? null : (
      <SceneText size={32} style={[styles.muted, styles.noRecent]}>
        {results ? '暂无格斗记录' : '—'}
      </SceneText>
    )}
  </View>
)

const FightCard = ({ record }: { record: TransportRecord }) => {
  const { period, createdAt, assetCode, stake, payoutAmount, status, won } = record
  const isSettled = status === 'SETTLED'
  return (
    <RecordCard
      period={period}
      outcome={!isSettled ? '待结算' : won ? '格斗获胜' : '格斗落败'}
      color={won ? ink.gain : ink.loss}
      time={formatRecordDate(createdAt)}
      assetCode={assetCode}
      isSettled={isSettled}
      stake={stake}
      payout={payoutAmount}
    />
  )
}

const Nothing = ({ text, children }: { text: string; children?: ReactNode }) => (
  <View style={styles.nothing}>
    <ReadableText size={34} style={[styles.muted, styles.centred]}>
      {text}
    </ReadableText>
    {children}
  </View>
)

export interface TransportRecordsScreenProps extends Omit<RecordsState, 'isLoaded'> {
  onBack: () => void
  onRetry: () => void
  onLoadMore: () => void
}

const RecordsList = (props: TransportRecordsScreenProps) => {
  const { history, loading, error, hasMore, loadingMore, onRetry, onLoadMore } = props
  if (loading) {
    return (
      <Nothing text="正在加载记录…">
        <ActivityIndicator size="large" color={ink.text} />
      </Nothing>
    )
  }
  if (!history.length) {
    return (
      <Nothing text={error ?? '暂无参与记录'}>
        {error ? <PaperButton label="重新加载" onPress={onRetry} /> : null}
      </Nothing>
    )
  }
  return (
    <FlatList
      accessibilityLabel="我的格斗参与记录列表"
      contentContainerStyle={styles.cards}
      overScrollMode="never"
      data={history}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => <FightCard record={item} />}
      ListFooterComponent={
        <View style={styles.nothing}>
          {error ? (
            <ReadableText {...alertProps} size={30} style={[styles.loss, styles.centred]}>
              {error}
            </ReadableText>
          ) : null}
          {hasMore || error ? (
            <PaperButton
              label={loadingMore ? '正在加载…' : error ? '重试加载' : '加载更多'}
              busy={loadingMore}
              onPress={error ? onRetry : onLoadMore}
            />
          ) : null}
        </View>
      }
    />
  )
}

/** How the sides and the user have fared, on paper over the ring. */
export const TransportRecordsScreen = (props: TransportRecordsScreenProps) => {
  const { history, recent20, recent100, loading, error, onBack } = props
  const [range, setRange] = useState<Range>(20)
  const isUnknown = loading || Boolean(error)
  const hasGems = history.some(({ assetCode }) => assetCode === 'GEM')
  const assets: RecordAsset[] = hasGems ? ['CANDY', 'GOLD', 'GEM'] : ['CANDY', 'GOLD']
  const results = range === 20 ? recent20 : recent100
  return (
    <View style={[StyleSheet.absoluteFill, styles.ground]}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="关闭记录，返回vivo"
        onPress={onBack}
        style={StyleSheet.absoluteFill}
      />
      <Pressable accessible={false} tabIndex={-1} style={styles.paper}>
        <Picture
          source={paper}
          contentFit="fill"
          accessible
          accessibilityRole="header"
          accessibilityLabel="记录"
          style={StyleSheet.absoluteFill}
        />
      </Pressable>
      <SceneText size={44} style={[styles.text, styles.title]}>
        格斗胜负统计
      </SceneText>
      <RangeTabs range={range} onChange={setRange} />
      <View style={styles.fighters}>
        {ships.map(side => (
          <FighterSummary key={side} side={side} results={isUnknown ? null : results} />
        ))}
      </View>
      <View style={styles.summary}>
        {assets.map(asset => (
          <SummaryMetric
            key={asset}
            assetCode={asset}
            title={`已加载结算 · ${transportAssetNames[asset]}`}
            iconSize={38}
            picture={summaryBox}
            {...(isUnknown ? { stake: null, payout: null } : totalsOf(history, asset))}
          />
        ))}
      </View>
      <SceneText size={36} accessibilityRole="header" style={[styles.text, styles.recentTitle]}>
        近10期获胜方
      </SceneText>
      <RecentWinners results={isUnknown ? null : recent20} />
      <SceneText size={36} accessibilityRole="header" style={[styles.text, styles.listTitle]}>
        我的参与记录
      </SceneText>
      <View style={styles.list}>
        <RecordsList {...props} />
      </View>
      <CanvasPress left={85} top={373} width={150} height={105} accessibilityLabel="返回vivo" onPress={onBack}>
        <View style={styles.back}>
          <SceneText size={42} style={styles.text}>
            返回
          </SceneText>
        </View>
      </CanvasPress>
      <View style={styles.hint}>
        <ReadableText size={34}>点击空白处退出</ReadableText>
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  ground: { backgroundColor: 'rgba(12,10,8,0.78)' },
  paper: { position: 'absolute', left: 10, top: 290, width: 1060, height: 1900 },
  text: { color: ink.text },
  muted: { color: ink.muted },
  holy: { color: HOLY },
  gain: { color: ink.gain },
  loss: { color: ink.loss },
  centred: { textAlign: 'center' },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 24 },
  title: { position: 'absolute', left: 0, right: 0, top: 525, textAlign: 'center' },
  tabs: { position: 'absolute', left: 0, top: 610, width: 1080, height: 100 },
  tab: { flex: 1, alignItems: 'center', justifyContent: 'center', borderRadius: 50, backgroundColor: '#EFE5D0' },
  selectedTab: { backgroundColor: '#6950E8' },
  fighters: {
    position: 'absolute',
    left: 95,
    top: 755,
    width: 890,
    height: 240,
    flexDirection: 'row',
    gap: 24,
    pointerEvents: 'none',
  },
  fighter: { flex: 1, justifyContent: 'center', gap: 14 },
  portrait: { width: 100, height: 100 },
  summary: {
    position: 'absolute',
    left: 95,
    right: 95,
    top: 1035,
    height: 165,
    flexDirection: 'row',
    gap: 24,
    pointerEvents: 'none',
  },
  recentTitle: { position: 'absolute', left: 0, right: 0, top: 1240, textAlign: 'center' },
  recent: {
    position: 'absolute',
    left: 95,
    top: 1305,
    width: 890,
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: 10,
    pointerEvents: 'none',
  },
  chip: {
    width: 170,
    height: 65,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 33,
    backgroundColor: '#FBE3D3',
  },
  holyChip: { backgroundColor: '#DCEBFA' },
  noRecent: { width: 890, marginTop: 40, textAlign: 'center' },
  listTitle: { position: 'absolute', left: 95, top: 1490 },
  list: { position: 'absolute', left: 95, right: 95, top: 1555, bottom: 290 },
  cards: { gap: 22 },
  nothing: { alignItems: 'center', justifyContent: 'center', gap: 20, paddingVertical: 20 },
  back: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  hint: { position: 'absolute', left: 0, right: 0, top: 2250, alignItems: 'center', pointerEvents: 'none' },
})
