import { rankingReply, rankingRow } from './testing/rankingReply'
import {
  candyRewardPresentation,
  rankingCandyAmount,
  rankingDateRange,
  rankingDateTime,
  rankingNickname,
} from './rankingTexts'
import { gameWeekStart, nextGameWeek } from './week'
import {
  type GameWeeklyRanking,
  latestRankingPool,
  matchesRankingRequest,
  normalizeRankingNumbers,
  rankingNumber,
  weeklyRewardBusinessNo,
} from './weeklyRanking'

const MONDAY = 1_717_948_800_000

test('a game week begins on Monday at midnight in Beijing', () => {
  expect([MONDAY, MONDAY - 1, 0].map(gameWeekStart)).toEqual([MONDAY, 1_717_344_000_000, -288_000_000])
  expect(nextGameWeek(1_718_553_599_999)).toBe(1_718_553_600_000)
})

test('positions come as numbers or digits, and nothing else', () => {
  expect([12, '12'].map(rankingNumber)).toEqual([12, 12])
  for (const value of ['012', '0', '1e3', '9999999999999999', 0, -1, 2.5, null])
    expect(() => rankingNumber(value)).toThrow('Invalid ranking position')
  const reply = rankingReply()
  expect(normalizeRankingNumbers(reply)).toBe(reply)
  expect(normalizeRankingNumbers(rankingReply({ myRanking: rankingRow(37, { rankNo: '37' }) }))).toMatchObject({
    myRanking: { rankNo: 37 },
  })
})

const config = (rates: string[], disabled?: number) =>
  Array.from({ length: 10 }, (_, at) => ({
    rankNo: at + 1,
    assetCode: 'CANDY',
    rewardAmount: '1',
    enabled: at !== disabled,
    ratePercent: rates[at] ?? '0',
  }))

test.each<[string, Record<string, unknown>, boolean]>([
  ['a whole pool', {}, true],
  ['no reward model, whatever the pool says', { rewardModel: undefined, poolAmount: -1 }, true],
  ['an empty reward model', { rewardModel: null }, false],
  ['another game', { gameCode: 'VOD' }, false],
  ['the type as text', { type: '1' }, false],
  ['rates of 100 in all', { rewardConfig: config(['60', '40']) }, true],
  ['rates of a little more', { rewardConfig: config(['60', '40.000000000000000001']) }, false],
  ['a rate of a rank without a reward', { rewardConfig: config(['60', '40', '50'], 2) }, true],
  ['nine ranks', { rewardConfig: config([]).slice(1) }, false],
  ['a rank twice', { rewardConfig: [...config([]).slice(1), config([])[1]] }, false],
  ['eleven rows', { ranking: Array.from({ length: 11 }, (_, at) => rankingRow(at + 1)) }, false],
  ['a row without its rate', { ranking: [rankingRow(1, { ratePercent: undefined })] }, false],
  ['the largest pool version', { poolVersion: '9223372036854775807' }, true],
  ['a larger one', { poolVersion: '9223372036854775808' }, false],
  ['a pool time with a zone', { poolUpdatedAt: '2026-03-02T11:59:00Z' }, false],
  ['an unknown reward state', { myReward: { status: 'LATE', assetCode: 'CANDY', rewardAmount: '1' } }, false],
  ['no server time', { serverTime: undefined }, false],
])('a reply with %s is accepted or not', (_, change, accepted) =>
  expect(matchesRankingRequest(rankingReply(change), 'VAV', 1)).toBe(accepted),
)

test('the newest pool wins, the later of two equal ones', () => {
  const pool = (poolVersion: string, poolAmount = '1') => ({ rewardModel: 'LEGACY' as const, poolVersion, poolAmount })
  const replies = [
    pool('9007199254740993'),
    null,
    pool('9007199254740993', '2'),
    pool('8'),
    { poolVersion: '99999999999999999' },
  ]
  expect(latestRankingPool(replies)).toBe(replies[2])
  expect(latestRankingPool([undefined])).toBeUndefined()
})

test('only the user’s own weekly candy reward has a business number', () => {
  const push = { assetCode: 'CANDY', changeType: 'WEEKLY_RANK_REWARD', userIdText: '7', userId: 8, businessNo: 'w1' }
  expect(weeklyRewardBusinessNo(push, 7)).toBe('w1')
  for (const change of [{ userIdText: '8' }, { assetCode: 'GOLD' }, { businessNo: '' }, { changeType: 'GAME_BET' }])
    expect(weeklyRewardBusinessNo({ ...push, ...change }, 7)).toBeNull()
})

test('names, dates and amounts as the ranking shows them', () => {
  expect([' 张三 ', '𠮷野', ' ', null].map(rankingNickname)).toEqual(['张***', '𠮷***', '玩家', '玩家'])
  expect(rankingDateRange(MONDAY, '2024-06-17T00:00:00+08:00')).toBe('06.10 — 06.17')
  expect(rankingDateRange(null, 'soon')).toBe('— — —')
  expect(['2024-06-17T00:00:00', '2024-06-16T16:00:00Z', ''].map(rankingDateTime)).toEqual([
    '2024-06-17 00:00',
    '2024-06-17 00:00',
    '—',
  ])
  expect(['12.349', '5', '-1', 5].map(rankingCandyAmount)).toEqual(['12.34', '5.00', '—', '—'])
})

test.each([
  [{ status: 'ESTIMATED' }, '预计奖励', '12.50 糖果', '计划发奖 2026-03-09 00:00'],
  [{ status: 'PENDING' }, '结算中', '—', '结算完成后自动到账，稍后将更新'],
  [{ status: 'CREDITED', creditedAt: '2026-03-09T00:05:00+08:00' }, '已到账', '12.50 糖果', '2026-03-09 00:05'],
  [{ status: 'NOT_STARTED' }, '本期未开启奖励', '—', '奖励从 2026-01-05 起计算'],
])('the reward %j in words', (change, label, amount, detail) => {
  const reply = rankingReply({ myReward: { rewardAmount: '12.5', ...change } }) as unknown as GameWeeklyRanking
  expect(candyRewardPresentation(reply)).toEqual({ label, amount, detail })
})
