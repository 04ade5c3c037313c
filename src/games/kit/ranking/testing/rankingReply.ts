const row = (rankNo: number, more: object = {}) => ({
  rankNo,
  userId: 100000 + rankNo,
  userNo: String(1000000 + rankNo),
  nickname: `玩家${rankNo}`,
  avatarUrl: null,
  totalBet: String(5000 - rankNo * 100),
  roundCount: 12,
  reachedAt: '2026-03-02T03:00:00Z',
  isMe: false,
  rewardAmount: '12.5',
  rewards: [],
  ratePercent: '5',
  ...more,
})

/** A reply as the server sends it, for the week of Monday, 2 March 2026. */
export const rankingReply = (more: Record<string, unknown> = {}) => ({
  gameCode: 'VAV',
  type: 1,
  enabled: true,
  serverTime: Date.parse('2026-03-02T12:00:00+08:00'),
  startAt: Date.parse('2026-03-02T00:00:00+08:00'),
  endAt: Date.parse('2026-03-09T00:00:00+08:00'),
  rewardSettlementAt: '2026-03-09T00:00:00+08:00',
  rewardFirstWeek: '2026-01-05',
  rewardModel: 'POOL_PERCENT',
  rewardType: 'CANDY',
  rewardAssetCode: 'CANDY',
  independentRewards: true,
  assetCodes: ['CANDY'],
  poolAmount: '8888.8',
  rewardBaseAmount: '1000',
  poolVersion: '9007199254740993',
  poolUpdatedAt: '2026-03-02T11:59:00',
  rewardConfig: Array.from({ length: 10 }, (_, at) => ({
    rankNo: at + 1,
    assetCode: 'CANDY',
    rewardAmount: '10',
    enabled: true,
    ratePercent: '10',
  })),
  ranking: [row(1), row(2, { isMe: true }), row(3)],
  myRanking: row(2, { isMe: true }),
  myReward: { status: 'ESTIMATED', assetCode: 'CANDY', rankNo: 2, rewardAmount: '12.5', creditedAt: null },
  ...more,
})

export { row as rankingRow }
