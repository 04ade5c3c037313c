import { fireEvent, render, screen } from '@testing-library/react-native'

import { mapVodRanking } from '../rankingRows'
import { rankingReply, rankingRow } from '../testing/rankingReply'
import type { GameWeeklyRanking } from '../weeklyRanking'
import { EscapeRankingScreen, type EscapeRankingScreenProps } from './EscapeRankingScreen'
import { podiumFontSize } from './PodiumEntry'
import { rewardFontSize } from './RewardColumn'

const actions = { onBack: jest.fn(), onRetry: jest.fn(), onPeriodChange: jest.fn() }

const show = (change: Record<string, unknown> | null, screenChange: Partial<EscapeRankingScreenProps> = {}) => {
  const rankingData = change && (rankingReply(change) as unknown as GameWeeklyRanking)
  const { ranking, myRanking } = mapVodRanking(rankingData)
  const rows = { rankingData, rankings: ranking, myRanking }
  render(<EscapeRankingScreen {...rows} {...actions} period="current" loading={false} error={null} {...screenChange} />)
}
/** Outlined texts are drawn more than once. */
const sees = (text: string) => screen.queryAllByText(text).length > 0

test('lists the first ten, and the user’s own place below', () => {
  show({
    ranking: [rankingRow(0, { nickname: '零' }), rankingRow(1, { nickname: '甲' }), rankingRow(11, { nickname: '乙' })],
    myRanking: rankingRow(37, { nickname: '丙', isMe: true }),
  })
  expect(['甲***', '丙***（我）', '37', '预计瓜分', '12.50 糖果'].map(sees)).toEqual([true, true, true, true, true])
  expect(['零***', '乙***'].map(sees)).toEqual([false, false])
})

test.each<[string, Record<string, unknown> | null, Partial<EscapeRankingScreenProps>, string[]]>([
  ['a first load', null, { loading: true }, ['正在加载排行…', '正在加载…', '更新中']],
  [
    'a failed one',
    null,
    { error: '排行榜暂时无法更新，请重试' },
    ['排行榜暂时无法更新，请重试', '重新加载', '暂无法获取排名'],
  ],
  ['a closed ranking', { enabled: false }, {}, ['本游戏排行榜暂未开放', '暂未开放']],
  ['an empty week', { ranking: [], myRanking: null }, { period: 'previous' }, ['上周暂无已结算参与', '上周未上榜']],
  ['a failed reload', {}, { error: '排行榜正在更新，稍后自动重试' }, ['排行榜正在更新，稍后自动重试', '玩***']],
  [
    'a week that is being settled',
    { myReward: { status: 'PENDING', assetCode: 'CANDY', rewardAmount: '0' } },
    { period: 'previous' },
    ['结算中', '已发奖励 / 糖果'],
  ],
])('tells of %s', (_, change, screenChange, texts) => {
  show(change, screenChange)
  expect(texts.filter(text => !sees(text))).toEqual([])
})

test('a press on the other week asks for it, one on the shown week does nothing', () => {
  show({})
  fireEvent.press(screen.getByLabelText('本期排名，本周'))
  expect(actions.onPeriodChange).not.toHaveBeenCalled()
  fireEvent.press(screen.getByLabelText('上期排名，上周'))
  expect(actions.onPeriodChange).toHaveBeenCalledWith('previous')
})

test('long amounts get smaller letters', () => {
  expect(rewardFontSize('12.34 糖果')).toBeCloseTo(180 / 5.9)
  expect([podiumFontSize('100'), podiumFontSize('12345.67')]).toEqual([36, 142 / 5.2])
})
