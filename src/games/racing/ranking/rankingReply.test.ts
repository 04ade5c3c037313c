import { rankingReply, rankingRow } from '#/games/kit/ranking/testing/rankingReply'

import { parseDfjcWeeklyRanking } from './rankingReply'

const reply = (change: Record<string, unknown> = {}) =>
  rankingReply({
    gameCode: 'ZAV',
    weekStart: '2026-03-02',
    scoreType: 'TOTAL_BET',
    scoreLabel: '累计投入',
    weekBasis: 'SETTLED_AT',
    rewardsEnabled: true,
    rewardConfirmed: false,
    myReward: {
      weekStart: '2026-03-02',
      assetCode: 'CANDY',
      rankNo: 2,
      rewardAmount: '12.5',
      status: 'ESTIMATED',
      creditedAt: null,
    },
    ...change,
  })

const me = rankingRow(2, { isMe: true })
const lastWeek = {
  type: 2,
  weekStart: '2026-02-23',
  startAt: Date.parse('2026-02-23T00:00:00+08:00'),
  endAt: Date.parse('2026-03-02T00:00:00+08:00'),
  rewardSettlementAt: '2026-03-02T00:00:00',
}
const reward = (change: object) => ({
  weekStart: lastWeek.weekStart,
  assetCode: 'CANDY',
  rankNo: 2,
  rewardAmount: '0',
  status: 'PENDING',
  creditedAt: null,
  ...change,
})

test.each<[fault: string, change: Record<string, unknown>, type?: 1 | 2]>([
  ['', {}],
  ['', { ...lastWeek, myReward: reward({}) }, 2],
  ['', { myRanking: { ...me, rankNo: 11 }, ranking: [rankingRow(1)] }],
  ['gameCode/type', {}, 2],
  ['pool rewards', { poolAmount: 'much' }],
  ['weekStart', { weekStart: '2026-03-03' }],
  ['period bounds', { weekStart: '2026-02-23' }],
  ['period bounds', { startAt: lastWeek.startAt }],
  ['myReward no award', { ...lastWeek, myReward: reward({ rewardAmount: '3' }) }, 2],
  ['myReward credited state', { myReward: { ...reward({ status: 'CREDITED' }), weekStart: '2026-03-02' } }],
  ['ranking order', { ranking: [rankingRow(2), rankingRow(1)], myRanking: null }],
  ['score order', { ranking: [rankingRow(1, { totalBet: '1' }), rankingRow(2)], myRanking: null }],
  ['myRanking disagrees with ranking', { myRanking: { ...me, totalBet: '1' } }],
  ['avatarUrl', { ranking: [rankingRow(1, { avatarUrl: 'https://me:secret@host/a.png' })], myRanking: null }],
])('a ranking is read unless it fails with "%s"', (fault, change, type = 1) => {
  const read = () => parseDfjcWeeklyRanking(reply(change), type)
  if (fault) expect(read).toThrow(`razo排行榜数据无效：${fault}`)
  else expect(read()).toMatchObject({ type, poolVersion: '9007199254740993' })
})
