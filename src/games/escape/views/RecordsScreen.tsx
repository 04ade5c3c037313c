import { ActivityIndicator, FlatList, Pressable, StyleSheet, View } from 'react-native'

import { vodAssetNames } from '#/games/kit/gameAssets'
import { ink } from '#/games/kit/records/ink'
import { PaperButton } from '#/games/kit/records/PaperButton'
import { SummaryMetric } from '#/games/kit/records/SummaryMetric'
import { ReadableText } from '#/games/kit/widgets/ReadableText'
import { SceneText } from '#/games/kit/widgets/SceneText'
import { alertProps } from '#/ui/feedback/Alert'
import { Picture } from '#/ui/picture/Picture'

import type { RecordAsset, VodRecentGhostRoom, VodRoundRecord } from '../model/records'
import { roomNames } from '../model/rooms'
import { Paper, PaperGround, PaperSeal, PaperTitle } from './paper'
import { totalsOf } from './recordTotals'
import { ROOM_ORDER } from './roomOrder'
import { RoundCard } from './RoundCard'

const statHeading = require('@assets/game/ri-ded-aziri/style2/ui/records/stat-heading.png')
const roomStat = require('@assets/game/ri-ded-aziri/style2/ui/records/room-stat.png')
const summaryBox = require('@assets/game/ri-ded-aziri/style2/ui/records/summary-box.png')

export interface RecordsScreenProps {
  history: readonly VodRoundRecord[]
  killedCounts: readonly number[]
  recentRounds: readonly VodRecentGhostRoom[]
  loading: boolean
  error: string | null
  hasMore: boolean
  loadingMore: boolean
  loadMoreError: string | null
  onBack: () => void
  onRetry: () => void
  onLoadMore: () => void
}

const Statistics = ({ killedCounts }: { killedCounts: readonly number[] | null }) => (
  <>
    <Picture source={statHeading} contentFit="fill" style={styles.statStroke} aria-hidden accessible={false} />
    <SceneText size={40} accessibilityRole="header" style={[styles.text, styles.statTitle]}>
      近100期入侵统计
    </SceneText>
    <View style={styles.stats}>
      {ROOM_ORDER.map(room => (
        <View key={room} style={styles.stat}>
          <Picture source={roomStat} contentFit="fill" style={StyleSheet.absoluteFill} aria-hidden accessible={false} />
          <SceneText size={34} style={styles.muted}>
            {roomNames[room]}
          </SceneText>
          <SceneText size={54} fits style={styles.text}>
            {killedCounts?.[room] === undefined ? '—' : Math.trunc(killedCounts[room])}
          </SceneText>
        </View>
      ))}
    </View>
  </>
)

const RecentRooms = ({ rounds }: { rounds: readonly VodRecentGhostRoom[] | null }) => (
  <>
    <SceneText size={32} accessibilityRole="header" style={[styles.text, styles.recentTitle]}>
      近10期糖果杀手入侵房间
    </SceneText>
    <View style={styles.recent}>
      {rounds?.map(({ period, room }, place) => (
        <View
          key={`${place}:${period}`}
          accessible
          accessibilityLabel={`${period}期，${roomNames[room] ?? ''}`}
          style={styles.chip}
        >
          <SceneText size={28} style={styles.chipText}>
            {roomNames[room]}
          </SceneText>
        </View>
      ))}
      {rounds?.length ? null : (
        <SceneText size={30} style={[styles.muted, styles.noRecent]}>
          {rounds ? '暂无入侵记录' : '—'}
        </SceneText>
      )}
    </View>
  </>
)

type ListState = Pick<RecordsScreenProps, 'loading' | 'error' | 'onRetry'>

const NoRecords = ({ loading, error, onRetry }: ListState) => (
  <View style={styles.nothing}>
    {loading ? <ActivityIndicator size="large" color={ink.text} /> : null}
    <ReadableText size={34} style={[styles.muted, styles.centred]}>
      {loading ? '正在加载记录…' : (error ?? '暂无参与记录')}
    </ReadableText>
    {error && !loading ? <PaperButton label="重新加载" onPress={onRetry} /> : null}
  </View>
)

const Alert = ({ text }: { text: string }) => (
  <ReadableText {...alertProps} size={30} style={styles.alert}>
    {text}
  </ReadableText>
)

/** What the user has played and where the killer has been, on paper over the scene. */
export const RecordsScreen = (props: RecordsScreenProps) => {
  const { history, killedCounts, recentRounds, loading, error, hasMore, loadingMore, loadMoreError } = props
  const { onBack, onRetry, onLoadMore } = props
  const isBlank = !history.length && (loading || Boolean(error))
  const hasGems = history.some(({ assetCode }) => assetCode === 'GEM')
  const assets: RecordAsset[] = hasGems ? ['CANDY', 'GOLD', 'GEM'] : ['CANDY', 'GOLD']
  return (
    <View style={StyleSheet.absoluteFill}>
      <PaperGround />
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="关闭记录，返回vov"
        onPress={onBack}
        style={StyleSheet.absoluteFill}
      />
      <Pressable accessible={false} tabIndex={-1} style={styles.paperTouch} />
      <View style={[StyleSheet.absoluteFill, styles.content]}>
        <View style={[StyleSheet.absoluteFill, styles.untouched]}>
          <Paper />
          <PaperTitle title="记录" />
          <Statistics killedCounts={isBlank ? null : killedCounts} />
          <View style={styles.summary}>
            {assets.map(asset => {
              const { bet, payout } = isBlank ? { bet: null, payout: null } : totalsOf(history, asset)
              const name = vodAssetNames[asset]
              return (
                <SummaryMetric
                  key={asset}
                  assetCode={asset}
                  title={`记录内${name}`}
                  iconSize={46}
                  label={`已加载记录内${name}，投入${bet ?? '暂无数据'}，已结算获得${payout ?? '暂无数据'}`}
                  picture={summaryBox}
                  stake={bet}
                  payout={payout}
                />
              )
            })}
          </View>
          <RecentRooms rounds={isBlank ? null : recentRounds} />
          <SceneText size={34} accessibilityRole="header" style={[styles.text, styles.sectionTitle]}>
            我的参与记录
          </SceneText>
        </View>
        {history.length ? (
          <FlatList
            accessibilityLabel="我的参与记录列表"
            style={styles.list}
            contentContainerStyle={styles.cards}
            overScrollMode="never"
            data={history}
            keyExtractor={({ id }) => id}
            renderItem={({ item }) => <RoundCard item={item} />}
            ListHeaderComponent={
              error ? (
                <View style={styles.nothing}>
                  <Alert text={`${error}，已保留加载的记录`} />
                  <PaperButton label="重新加载" onPress={onRetry} />
                </View>
              ) : null
            }
            ListFooterComponent={
              <View style={styles.nothing}>
                {loadMoreError ? <Alert text={loadMoreError} /> : null}
                {hasMore ? (
                  <PaperButton
                    label={loadingMore ? '正在加载…' : loadMoreError ? '重试加载更多' : '加载更多'}
                    busy={loadingMore}
                    onPress={onLoadMore}
                  />
                ) : loadingMore ? null : (
                  <ReadableText size={28} style={styles.muted}>
                    已显示全部记录
                  </ReadableText>
                )}
              </View>
            }
          />
        ) : (
          <View style={styles.list}>
            <NoRecords loading={loading} error={error} onRetry={onRetry} />
          </View>
        )}
        <PaperSeal onPress={onBack} />
        <View style={styles.hint}>
          <ReadableText size={32}>点击空白处退出</ReadableText>
        </View>
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  content: { pointerEvents: 'box-none' },
  untouched: { pointerEvents: 'none' },
  paperTouch: { position: 'absolute', left: 20, top: 455, width: 1040, height: 1541 },
  text: { color: ink.text },
  muted: { color: ink.muted },
  centred: { textAlign: 'center' },
  statStroke: { position: 'absolute', left: 263, top: 620, width: 554, height: 83, opacity: 0.22 },
  statTitle: { position: 'absolute', left: 255, top: 632, width: 570, lineHeight: 56, textAlign: 'center' },
  stats: {
    position: 'absolute',
    left: 59,
    top: 738,
    width: 962,
    flexDirection: 'row',
    flexWrap: 'wrap',
    columnGap: 27,
    rowGap: 22,
  },
  stat: { width: 219, height: 200, alignItems: 'center', justifyContent: 'center', gap: 6 },
  summary: { position: 'absolute', left: 46, top: 1215, width: 988, height: 182, flexDirection: 'row', gap: 20 },
  recentTitle: { position: 'absolute', left: 65, top: 1417, width: 950, textAlign: 'center' },
  recent: {
    position: 'absolute',
    left: 65,
    top: 1465,
    width: 950,
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: 10,
  },
  chip: {
    width: 182,
    height: 49,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 25,
    backgroundColor: '#E9DFFB',
  },
  chipText: { color: '#4A34B5' },
  noRecent: { width: 950, marginTop: 20, textAlign: 'center' },
  sectionTitle: { position: 'absolute', left: 65, top: 1598, width: 950, textAlign: 'center' },
  list: { position: 'absolute', left: 65, top: 1650, width: 950, height: 300 },
  cards: { gap: 12 },
  nothing: { alignItems: 'center', justifyContent: 'center', gap: 16, paddingVertical: 16 },
  alert: { color: ink.loss, textAlign: 'center' },
  hint: { position: 'absolute', left: 0, right: 0, top: 2040, alignItems: 'center', pointerEvents: 'none' },
})
