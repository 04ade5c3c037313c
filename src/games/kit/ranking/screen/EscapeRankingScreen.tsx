import type { ReactNode } from 'react'
import { ActivityIndicator, Pressable, ScrollView, StyleSheet, Text, View } from 'react-native'

import { formatGameCurrency } from '#/core/backend/walletAmounts'
import { PullRefresh } from '#/ui/page/PullRefresh'
import { Picture } from '#/ui/picture/Picture'
import { FitText } from '#/ui/text/FitText'

import { CanvasPress } from '../../canvas/CanvasPress'
import { DESIGN_HEIGHT, DESIGN_WIDTH } from '../../canvas/canvasFit'
import { useVodCanvasScale } from '../../canvas/canvasScale'
import { formatAmount } from '../../gameAssets'
import { style2UiImages } from '../../pictures/style2UiImages'
import { VodAssetIcon } from '../../widgets/VodAssetIcon'
import type { GameRankingRow } from '../rankingRows'
import { candyRewardPresentation, rankingCandyAmount, rankingDateRange } from '../rankingTexts'
import type { GameWeeklyRanking } from '../weeklyRanking'
import { PodiumEntry, type PodiumPlace } from './PodiumEntry'
import { rankingPictures, vodRankingBackground } from './rankingPictures'
import { type GameAssetIcon, RankingRow, UnrankedRow } from './RankingRow'
import { RankingText, rankingStyles } from './RankingText'

export type RankingTab = 'current' | 'previous'

export interface RankingBalance {
  code: string
  label: string
  icon: ReactNode
  value: string | null
}

export interface EscapeRankingScreenProps {
  /** The reply for the shown week, and its rows as `mapVodRanking` gives them. */
  rankingData: GameWeeklyRanking | null
  rankings: readonly GameRankingRow[]
  myRanking: GameRankingRow | null
  period: RankingTab
  loading: boolean
  error: string | null
  gameName?: string
  balances?: readonly RankingBalance[]
  assetIcon?: GameAssetIcon
  onPeriodChange: (period: RankingTab) => void
  onRetry: () => void
  onBack: () => void
}

const TOUCH_DP = 44
const RANKS = 10
const PODIUM: readonly PodiumPlace[] = [2, 1, 3]
const TABS = [
  { tab: 'current', label: '本期排名，本周' },
  { tab: 'previous', label: '上期排名，上周' },
] as const

const BalancePill = ({ code, label, icon, value }: RankingBalance) => {
  const shown = value === null ? null : formatGameCurrency(value, code, amount => formatAmount(amount))
  return (
    <View style={styles.pill} accessible accessibilityLabel={`${label}余额 ${shown ?? '暂无法获取'}`}>
      <Picture source={style2UiImages.balancePanel} contentFit="fill" style={StyleSheet.absoluteFill} />
      {icon}
      <View style={styles.pillTexts}>
        <Text style={[rankingStyles.text, styles.pillLabel]}>{label}</Text>
        <FitText minimumFontScale={0.65} style={[rankingStyles.text, styles.pillValue]}>
          {shown ?? '—'}
        </FitText>
      </View>
    </View>
  )
}

const LightButton = ({
  label,
  spoken,
  width = 0,
  height = 0,
  ...press
}: {
  label: string
  spoken?: string
  /** At least. */
  width?: number
  height?: number
  disabled?: boolean
  onPress: () => void
}) => {
  const touch = TOUCH_DP / useVodCanvasScale()
  const size = { minWidth: Math.max(width, touch), minHeight: Math.max(height, touch) }
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={spoken ?? label}
      accessibilityState={{ disabled: press.disabled ?? false }}
      {...press}
      style={({ pressed }) => [styles.lightButton, size, pressed && styles.pressed]}
    >
      <Text style={[rankingStyles.text, rankingStyles.shadowed, styles.lightLabel]}>{label}</Text>
    </Pressable>
  )
}

/** What stands in the list while it has no rows. */
const listNote = (isClosed: boolean, week: string) => (isClosed ? '本游戏排行榜暂未开放' : `${week}暂无已结算参与`)

const ownNote = (hasData: boolean, loading: boolean, error: string | null, isClosed: boolean, week: string) => {
  if (!hasData && loading) return '正在加载…'
  if (!hasData && error) return '暂无法获取排名'
  return isClosed ? '暂未开放' : `${week}未上榜`
}

/** The weekly ranking of all the live games, on the design canvas. */
export const EscapeRankingScreen = ({
  rankingData,
  rankings,
  myRanking,
  period,
  loading,
  error,
  gameName = 'vov',
  balances = [],
  assetIcon = VodAssetIcon,
  onPeriodChange,
  onRetry,
  onBack,
}: EscapeRankingScreenProps) => {
  const controlHeight = Math.max(121, TOUCH_DP / useVodCanvasScale())
  const isCurrent = period === 'current'
  const week = isCurrent ? '本周' : '上周'
  const hasData = rankingData !== null
  const isClosed = isCurrent && rankingData?.enabled === false
  const top = isClosed ? [] : rankings.filter(({ rankNo }) => rankNo >= 1 && rankNo <= RANKS).slice(0, RANKS)
  const mine = !isClosed && myRanking && myRanking.rankNo >= 1 ? myRanking : null
  const status = rankingData?.myReward?.status
  const reward = candyRewardPresentation(rankingData)
  const myReward = status === 'ESTIMATED' ? { ...reward, label: '预计瓜分' } : reward
  const states = { PENDING: '结算中', NOT_STARTED: '本期未启用' } as Record<string, string | undefined>
  const rewardState = isCurrent || !status ? undefined : states[status]
  const showRate = rankingData?.rewardModel === 'POOL_PERCENT'
  const dates = rankingData ? ` ${rankingDateRange(rankingData.startAt, rankingData.endAt)}` : ''

  return (
    <View style={styles.root}>
      <Picture source={vodRankingBackground} contentFit="fill" style={StyleSheet.absoluteFill} accessible={false} />
      <Picture
        source={rankingPictures.title}
        style={styles.title}
        accessible
        accessibilityRole="header"
        accessibilityLabel="排行榜"
      />
      <View style={styles.balances}>
        {balances.map(balance => (
          <BalancePill key={balance.code} {...balance} />
        ))}
      </View>

      <View style={styles.week}>
        <View style={styles.weekTexts}>
          <Text numberOfLines={1} style={[rankingStyles.text, rankingStyles.shadowed, styles.weekLine]}>
            {`${gameName} · ${week}${dates}`}
          </Text>
          {hasData && (loading || error) ? (
            <Text
              numberOfLines={1}
              accessibilityLiveRegion="polite"
              style={[rankingStyles.text, rankingStyles.shadowed, styles.status]}
            >
              {loading ? '正在更新…' : error}
            </Text>
          ) : null}
        </View>
        <LightButton label={loading ? '更新中' : '刷新'} spoken="刷新排行榜" disabled={loading} onPress={onRetry} />
      </View>

      {PODIUM.map(place => (
        <PodiumEntry
          key={place}
          place={place}
          entry={top.find(({ rankNo }) => rankNo === place)}
          assetIcon={assetIcon}
        />
      ))}

      {rankingData?.rewardModel ? (
        <View style={styles.pool}>
          <FitText
            selectable
            minimumFontScale={0.5}
            accessibilityLabel={`当前奖池 ${rankingData.poolAmount} 糖果`}
            style={[rankingStyles.text, rankingStyles.shadowed, styles.poolLine]}
          >
            {`当前奖池 · ${rankingCandyAmount(rankingData.poolAmount)} 糖果`}
          </FitText>
        </View>
      ) : null}

      <View style={styles.columns}>
        <RankingText style={styles.column} box={styles.rankColumn}>
          排名
        </RankingText>
        <RankingText style={styles.column} box={styles.playerColumn}>
          {rankingData?.rewardModel ? '玩家 / 累计糖果' : '玩家 / 累计投入'}
        </RankingText>
        <RankingText style={[styles.column, styles.rewardHeading]} box={styles.rewardColumn}>
          {isCurrent ? '预计瓜分 / 糖果' : '已发奖励 / 糖果'}
        </RankingText>
      </View>

      <View style={styles.list}>
        <ScrollView
          contentContainerStyle={styles.rows}
          overScrollMode="never"
          accessibilityLabel={`${gameName}${week}排行榜列表`}
          refreshControl={<PullRefresh refreshing={loading && hasData} onRefresh={onRetry} />}
        >
          {top.length === 0 ? (
            <View style={styles.state}>
              {!hasData && loading ? <ActivityIndicator size={96} color="#FFE27A" /> : null}
              <Text style={[rankingStyles.text, styles.stateText]}>
                {!hasData && loading ? '正在加载排行…' : ((hasData ? null : error) ?? listNote(isClosed, week))}
              </Text>
              {!hasData && error && !loading ? (
                <LightButton label="重新加载" width={310} height={120} onPress={onRetry} />
              ) : null}
            </View>
          ) : null}
          {top.map(entry => (
            <RankingRow
              key={entry.userId}
              entry={entry}
              assetIcon={assetIcon}
              showRate={showRate}
              rewardState={rewardState}
            />
          ))}
        </ScrollView>
      </View>

      <View style={styles.mine}>
        {mine ? (
          <RankingRow entry={mine} assetIcon={assetIcon} showRate={showRate} selfReward={myReward} />
        ) : (
          <UnrankedRow
            waiting={!hasData && (loading || error !== null)}
            note={ownNote(hasData, loading, error, isClosed, week)}
            reward={hasData ? myReward : undefined}
          />
        )}
      </View>

      <CanvasPress left={0} top={2231} width={143} height={119} accessibilityLabel={`返回${gameName}`} onPress={onBack}>
        <Picture source={style2UiImages.back} style={StyleSheet.absoluteFill} accessible={false} />
      </CanvasPress>
      <View accessibilityRole="tablist" style={[styles.tabs, { height: controlHeight, top: 2290 - controlHeight / 2 }]}>
        <Picture source={rankingPictures.tabs[period]} style={styles.tabPicture} accessible={false} />
        {TABS.map(({ tab, label }) => (
          <Pressable
            key={tab}
            accessibilityRole="tab"
            accessibilityLabel={label}
            aria-selected={tab === period}
            onPress={() => tab !== period && onPeriodChange(tab)}
            style={styles.tab}
          />
        ))}
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  root: { width: DESIGN_WIDTH, height: DESIGN_HEIGHT },
  title: { position: 'absolute', left: 0, top: 108, width: 402, height: 110 },
  balances: { position: 'absolute', left: 460, top: 133, flexDirection: 'row', gap: 25 },
  pill: {
    width: 264,
    height: 76,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingLeft: 8,
    paddingRight: 20,
  },
  pillTexts: { flex: 1, minWidth: 0 },
  pillLabel: { fontSize: 20, lineHeight: 24, color: '#D9CFFF' },
  pillValue: { fontSize: 38, lineHeight: 42 },
  week: {
    position: 'absolute',
    left: 40,
    right: 40,
    top: 215,
    height: 100,
    flexDirection: 'row',
    alignItems: 'center',
  },
  weekTexts: { flex: 1, minWidth: 0 },
  weekLine: { fontSize: 31, lineHeight: 42 },
  status: { fontSize: 26, lineHeight: 34, color: '#FFE27A' },
  lightButton: { alignItems: 'center', justifyContent: 'center', paddingHorizontal: 12 },
  lightLabel: { fontSize: 34, lineHeight: 44, textDecorationLine: 'underline' },
  pressed: { opacity: 0.6 },
  pool: {
    position: 'absolute',
    left: 48,
    right: 48,
    top: 744,
    height: 62,
    alignItems: 'center',
    justifyContent: 'center',
  },
  poolLine: { color: '#FFE9A8', fontSize: 36, lineHeight: 50, textAlign: 'center' },
  columns: {
    position: 'absolute',
    left: 33,
    right: 33,
    top: 816,
    height: 102,
    flexDirection: 'row',
    alignItems: 'center',
  },
  column: { fontSize: 37, lineHeight: 48, textAlign: 'center' },
  rewardHeading: { fontSize: 32 },
  rankColumn: { width: 171 },
  playerColumn: { flex: 1 },
  rewardColumn: { width: 260 },
  list: { position: 'absolute', left: 33, right: 33, top: 942, height: 1027 },
  rows: { gap: 15 },
  state: { minHeight: 480, alignItems: 'center', justifyContent: 'center', gap: 30 },
  stateText: { fontSize: 40, lineHeight: 58, textAlign: 'center', color: '#E9E2FF' },
  mine: { position: 'absolute', left: 33, right: 33, top: 1982 },
  tabs: { position: 'absolute', left: 533, width: 512, flexDirection: 'row', alignItems: 'center' },
  tabPicture: { position: 'absolute', width: 512, height: 121 },
  tab: { flex: 1, height: '100%' },
})
