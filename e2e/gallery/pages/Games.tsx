/*
 * Shows the ranking screen and some small game widgets on the design canvas that the games draw
 * on. Fixed names and totals are joined by position into ranking rows, wrapped as a service reply
 * and passed through mapVodRanking, so the screen gets its rows by way of that mapping. The
 * exported rankings differ only in the reply and the flags: full, settling, failed and loading.
 */
import { StyleSheet, View } from 'react-native'

import { DesignCanvas } from '#/games/kit/canvas/DesignCanvas'
import { CandyJackpot } from '#/games/kit/widgets/CandyJackpot'
import { GameRoomTotalValue } from '#/games/kit/widgets/GameRoomTotalValue'
import { VodAssetIcon } from '#/games/kit/widgets/VodAssetIcon'
import { riDedAziriImages } from '#/games/kit/pictures/riDedAziriImages'
import { mapVodRanking } from '#/games/kit/ranking/rankingRows'
import { EscapeRankingScreen } from '#/games/kit/ranking/screen/EscapeRankingScreen'
import { vodRankingBackground } from '#/games/kit/ranking/screen/rankingPictures'
import { rankingReply, rankingRow } from '#/games/kit/ranking/testing/rankingReply'
import type { GameWeeklyRanking } from '#/games/kit/ranking/weeklyRanking'

/**
 * Chosen for awkward text: a name too long for its column, a full-width letter, and a character
 * that takes two UTF-16 units and would break if cut by length.
 */
const names = [
  '晨跑的小鹿',
  '山间清风',
  '名字特别特别长的用户',
  'Ａlice',
  '安静的湖',
  '橙子',
  '𠮷野',
  '阿木',
  '听雨',
  '小鱼',
]
/**
 * One total for each name at the same position, largest first to agree with the ranks given below.
 * The first has 20 digits and stays text to keep them all.
 */
const totals = ['12345678901234567890.123', '86000.5', '4200', '980.25', '640', '500', '420', '300.1', '88', '5']
/**
 * Ranks start at 1 while positions start at 0. Rewards fall by 110 a rank, from 1200.456 for the
 * first to 1200 - 9 × 110 = 210.456 for the tenth. Position 3, rank 4, is the user's own row.
 */
const rows = names.map((nickname, at) =>
  rankingRow(at + 1, { nickname, totalBet: totals[at], isMe: at === 3, rewardAmount: `${1200 - at * 110}.456` }),
)
/**
 * The null value shows a balance that is not known.
 */
const balances = [
  { code: 'CANDY', label: '糖果', value: '12345678.9', icon: <VodAssetIcon assetCode="CANDY" size={68} /> },
  { code: 'GOLD', label: '金币', value: null, icon: <VodAssetIcon assetCode="GOLD" size={68} /> },
]

const Ranking = ({ reply, ...screen }: { reply: object | null; loading?: boolean; error?: string; last?: boolean }) => {
  // The cast checks nothing, so a reply of the wrong shape would show only when drawn. Null passes
  // through as the case of having no data.
  const data = reply as GameWeeklyRanking | null
  const { ranking, myRanking } = mapVodRanking(data)
  return (
    <DesignCanvas bleedBackground={vodRankingBackground}>
      <EscapeRankingScreen
        rankingData={data}
        rankings={ranking}
        myRanking={myRanking}
        balances={balances}
        period={screen.last ? 'previous' : 'current'}
        loading={screen.loading ?? false}
        error={screen.error ?? null}
        onBack={() => undefined}
        onRetry={() => undefined}
        onPeriodChange={() => undefined}
      />
    </DesignCanvas>
  )
}

/**
 * The user's own row is the same object as in the list, so both places agree.
 */
export const FullRanking = () => <Ranking reply={rankingReply({ ranking: rows, myRanking: rows[3] })} />
/**
 * The user's rank, 37, lies outside the two rows listed, so it can come only from myRanking. Rows
 * and an error are given together, with the reward still pending.
 */
export const SettlingRanking = () => (
  <Ranking
    last
    error="排行榜正在更新，稍后自动重试"
    reply={rankingReply({
      ranking: rows.slice(0, 2),
      myRanking: rankingRow(37, { isMe: true, nickname: '我' }),
      myReward: { status: 'PENDING', assetCode: 'CANDY', rewardAmount: '0' },
    })}
  />
)
export const FailedRanking = () => <Ranking reply={null} error="网络尚未连接，恢复后将自动更新排行榜" />
export const LoadingRanking = () => <Ranking reply={null} loading />

/**
 * The undefined amount shows the jackpot before a value is there.
 */
export const GameWidgets = () => (
  <DesignCanvas bleedBackground={riDedAziriImages.expandedBackground} dimLetterbox>
    <View style={styles.widgets}>
      {['8888.8', '12345678.90', undefined].map(amount => (
        <CandyJackpot key={amount ?? ''} amount={amount} width={540} />
      ))}
      <View style={styles.row}>
        {['CANDY', 'GOLD', 'GEM'].map(code => (
          <VodAssetIcon key={code} assetCode={code} size={120} />
        ))}
      </View>
      <GameRoomTotalValue amount="1280" formatAmount={amount => `${amount}.00`} style={styles.total} />
    </View>
  </DesignCanvas>
)

const styles = StyleSheet.create({
  widgets: { padding: 60, gap: 40 },
  row: { flexDirection: 'row', gap: 40 },
  total: { color: '#FFFFFF', fontSize: 60 },
})
