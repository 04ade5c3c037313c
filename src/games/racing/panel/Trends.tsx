/*
 * Draws the two trend views and the tabs that switch between them. `Trends` shows a grid of
 * winners, the shares of small and big and of odd and even, and a bar of wins for each car;
 * `RecentResults` shows a pressable card per race and a table of wins. Both are given data already
 * fetched and keep no state, and the chosen tab and the opened race are held by the parent. With
 * no races, either view shows the same short note.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native'

import { Picture } from '#/ui/picture/Picture'
import { FitText } from '#/ui/text/FitText'
import { homeLabelStyle, homeTitleStyle } from '#/ui/theme'

import type { DfjcRecent, DfjcTrend } from '../protocol/history'
import { racingCarById } from '../racingAssets'
import { orderText } from './labels'
import { Card, Heading, Note, paper } from './paper'

/**
 * The keys double as the tab type and as the parent's load keys, so a new tab needs a title here,
 * a place in `tabs` and a request in the parent.
 */
export const trendTitles = { trends: '近百场走势', recent: '近十场赛果' }
export type TrendTab = keyof typeof trendTitles
const tabs = ['trends', 'recent'] as const

/**
 * Three shades of one colour for each half. Small and odd take the first and big and even the
 * second; the bars of single cars use the first as well.
 */
const low = { tile: '#A86414', text: '#96570C', bar: '#D7982F' }
const high = { tile: '#347BB1', text: '#275F9A', bar: '#3D78BC' }

export const TrendTabs = ({ tab, onTab }: { tab: TrendTab; onTab: (tab: TrendTab) => void }) => (
  <View accessibilityRole="tablist" style={styles.tabs}>
    {tabs.map(shown => (
      <Pressable
        key={shown}
        accessibilityRole="tab"
        aria-selected={shown === tab}
        onPress={() => onTab(shown)}
        style={[styles.tab, shown === tab && styles.tabOn]}
      >
        <FitText style={styles.tabLabel}>{trendTitles[shown]}</FitText>
      </Pressable>
    ))}
  </View>
)

const NONE = '暂无已结算比赛'

interface Part {
  name: string
  count: number
}

/**
 * Draws two counts as one split bar. With 45 and 55 of 100 the parts are 45% and 55% wide; if the
 * counts fall short of `whole`, the bar's ground shows at the right end. `whole` must not be zero,
 * which `Trends` makes sure of.
 */
const Shares = ({ left, right, whole }: { left: Part; right: Part; whole: number }) => (
  <View style={styles.shares}>
    <View style={styles.between}>
      <Text style={[styles.count, { color: low.text }]}>
        {left.name} {left.count} 场
      </Text>
      <Text style={[styles.count, { color: high.text }]}>
        {right.name} {right.count} 场
      </Text>
    </View>
    <View style={styles.bar}>
      <View style={{ width: `${(100 * left.count) / whole}%`, backgroundColor: low.bar }} />
      <View style={{ width: `${(100 * right.count) / whole}%`, backgroundColor: high.bar }} />
    </View>
  </View>
)

export const Trends = ({ trend }: { trend: DfjcTrend }) => {
  // Entries are drawn in the order received, and the note above the grid says the newest is at the
  // top left, so they have to arrive newest first.
  const { sampleSize, entries, categories, championCounts } = trend
  // Returns before any width is worked out, as every percentage below divides by this number.
  if (!sampleSize) return <Note>{NONE}</Note>
  // Pairs a shown name with the count kept under its category, so the key is checked against the
  // data's type.
  const part = (name: string, category: keyof typeof categories) => ({ name, count: categories[category] })
  return (
    <>
      <Note>最近 {sampleSize} 场 · 最新一场在左上</Note>
      <View style={styles.legend}>
        <Text style={[styles.count, { color: low.text }]}>小 1—5</Text>
        <Text style={[styles.count, { color: high.text }]}>大 6—10</Text>
      </View>
      <View style={styles.grid}>
        {entries.map(({ roundId, roundNumber, championId, size }) => (
          <View
            key={roundId}
            accessible
            accessibilityLabel={`第 ${roundNumber} 场，冠军 ${championId} 号`}
            style={styles.cell}
          >
            <View style={[styles.tile, { backgroundColor: size === 'small' ? low.tile : high.tile }]}>
              <FitText allowFontScaling={false} style={styles.tileText}>
                {championId}
              </FitText>
            </View>
          </View>
        ))}
      </View>
      <Heading>分类统计</Heading>
      <Shares left={part('小', 'small')} right={part('大', 'big')} whole={sampleSize} />
      <Shares left={part('单', 'odd')} right={part('双', 'even')} whole={sampleSize} />
      <Heading>夺冠次数</Heading>
      {championCounts.map(({ runnerId, count }) => {
        // An unknown car still gets its row, with number, count and bar but no picture or name.
        // The bar is the share of all races sampled: 12 wins in 80 fill 15%.
        const car = racingCarById(runnerId)
        return (
          <View key={runnerId} style={styles.champion}>
            {car ? <Picture source={car.card} contentFit="cover" style={styles.carPicture} accessible={false} /> : null}
            <View style={styles.championText}>
              <View style={styles.between}>
                <Text style={styles.carName}>
                  {runnerId} 号 {car?.name}
                </Text>
                <Text style={styles.count}>{count} 次</Text>
              </View>
              <View style={styles.bar}>
                <View style={{ width: `${(100 * count) / sampleSize}%`, backgroundColor: low.bar }} />
              </View>
            </View>
          </View>
        )
      })}
    </>
  )
}

export const RecentResults = ({ recent, onDetail }: { recent: DfjcRecent; onDetail: (roundId: string) => void }) => {
  // The statistics have a sample size of their own, apart from the number of races listed, so
  // their section is shown or left out by that size.
  const { races, championStats } = recent
  // This also hides the win table, even if the statistics hold a sample.
  if (!races.length) return <Note>{NONE}</Note>
  return (
    <>
      {races.map(({ roundId, roundNumber, ranking }) => (
        <Pressable
          key={roundId}
          accessibilityRole="button"
          accessibilityLabel={`查看第 ${roundNumber} 场详情，完赛顺序 ${ranking.join('、')}`}
          onPress={() => onDetail(roundId)}
          style={({ pressed }) => pressed && styles.pressed}
        >
          <Card>
            <View style={styles.between}>
              <Text style={styles.carName}>第 {roundNumber} 场</Text>
              <Text style={styles.link}>查看详情 ›</Text>
            </View>
            <Note>{orderText(ranking)}</Note>
          </Card>
        </Pressable>
      ))}
      {championStats.sampleSize > 0 ? (
        <>
          <Heading>近 {championStats.sampleSize} 场夺冠次数</Heading>
          <View style={styles.counts}>
            {championStats.counts.map((count, at) => (
              <Text key={at} style={styles.countCell}>
                {at + 1} 号 · {count} 次
              </Text>
            ))}
          </View>
        </>
      ) : null}
    </>
  )
}

/**
 * The grid's side margins of -2 cancel the cells' padding of 2, so the outer tiles line up with
 * the content around them. A tab has a transparent border when not selected, so choosing it
 * doesn't shift its label. Cells of 33.3% put three win counts in a row, 99.9% in all.
 */
const styles = StyleSheet.create({
  tabs: { flexDirection: 'row', gap: 8 },
  tab: {
    flex: 1,
    minHeight: 44,
    paddingHorizontal: 8,
    borderRadius: 14,
    borderWidth: 1.5,
    borderColor: 'transparent',
    backgroundColor: '#DDD9D6',
    alignItems: 'center',
    justifyContent: 'center',
  },
  tabOn: { backgroundColor: '#FFE08C', borderColor: '#9D6914' },
  tabLabel: { ...homeTitleStyle, fontSize: 15, lineHeight: 21, color: paper.ink },
  legend: { flexDirection: 'row', gap: 18 },
  count: { ...homeTitleStyle, fontSize: 14, lineHeight: 20, color: paper.ink },
  grid: { flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: -2 },
  // Ten to a row: ten tenths come out a hair wider than the row on most phones.
  cell: { width: '9.99%', aspectRatio: 1, padding: 2 },
  tile: { flex: 1, borderRadius: 7, alignItems: 'center', justifyContent: 'center' },
  tileText: { ...homeTitleStyle, fontSize: 15, lineHeight: 20, color: '#FFFFFF', textAlign: 'center' },
  shares: { gap: 4 },
  between: { flexDirection: 'row', justifyContent: 'space-between', gap: 8 },
  bar: { height: 9, borderRadius: 5, overflow: 'hidden', flexDirection: 'row', backgroundColor: '#EADFCB' },
  champion: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  carPicture: { width: 104, height: 36, borderRadius: 9 },
  championText: { flex: 1, gap: 4 },
  carName: { ...homeTitleStyle, fontSize: 15, lineHeight: 21, color: paper.ink },
  link: { ...homeLabelStyle, fontSize: 13, lineHeight: 20, color: '#96570C' },
  counts: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 8 },
  countCell: { ...homeLabelStyle, width: '33.3%', fontSize: 14, lineHeight: 20, color: paper.ink },
  pressed: { opacity: 0.7 },
})
