/*
 * Checks that the two weekly-ranking parsers return a good reply unchanged and refuse a spoiled
 * one with the expected error code. The builders make a reply that passes, and each case overrides
 * a few of its fields, so a refusal comes from that change alone.
 */
import { parseBxxzWeeklyRankingResponse, parseGzqsWeeklyRankingResponse } from './weeklyRankings'

const person = (rankNo: number, more = {}) => ({
  rankNo,
  userId: rankNo,
  userNo: '',
  nickname: null,
  avatarUrl: null,
  isMe: false,
  rewards: [],
  ...more,
})
const reward = (rankNo: number) => ({ rankNo, assetCode: 'GEM', rewardAmount: '5', enabled: true })
/**
 * The fixed score fields are spread last, so more can change a person's fields but not the score;
 * in stake it comes last and can change both.
 */
const escape = (rankNo: number, more = {}) => ({
  ...person(rankNo, more),
  ...{ escapedAmount: '007', escapeCount: 1, reachedAt: '' },
})
const stake = (rankNo: number, more = {}) => ({
  ...person(rankNo),
  ...{ totalBet: '7', roundCount: 1, reachedAt: '2026-09-14 12:00:00' },
  ...more,
})

const REPLY = { type: 1, weekStart: '2026-09-14', enabled: true, rewardsEnabled: true, independentRewards: true }
const gzqs = (more = {}) => ({
  ...{ ...REPLY, gameCode: 'GZQS', scoreType: 'ESCAPED_GEM', scoreLabel: '' },
  ranking: [escape(1, { rewards: [reward(1)] }), escape(2)],
  myRanking: escape(57, { isMe: true }),
  rewardConfig: [reward(1)],
  ...more,
})
const bxxz = (more = {}) => ({
  ...{ ...REPLY, gameCode: 'BXXZ', scoreType: 'TOTAL_BET', scoreLabel: '累计投入宝石' },
  ...{ ranking: [stake(1)], myRanking: null, rewardConfig: [], ...more },
})
/**
 * An open reply with this scoreType and weekStart would be refused. A closed one passes because
 * the parser doesn't read them.
 */
const OFF = { enabled: false, rewardsEnabled: false, ranking: [], scoreType: 'other', weekStart: undefined }

/**
 * Gives 'read' when nothing is thrown, so a reply accepted by mistake shows up as a mismatch.
 */
const codeOf = (read: () => unknown) => {
  try {
    read()
    return 'read'
  } catch (failure) {
    return (failure as { code: string }).code
  }
}

test('both rankings read whole; a closed one of the box offer is an empty one', () => {
  expect(parseGzqsWeeklyRankingResponse(gzqs(), 1)).toEqual(gzqs())
  expect(parseBxxzWeeklyRankingResponse(bxxz(), 1)).toEqual(bxxz())
  const closed = { ...OFF, scoreType: 'TOTAL_BET', weekStart: null }
  expect(parseBxxzWeeklyRankingResponse(bxxz(OFF), 1)).toEqual(bxxz(closed))
})

// 2026-09-14 is a Monday and the 15th a Tuesday. 30 February, if rolled over, would land on Monday
// 2 March, so it must fail as a date.
test.each<[object, string]>([
  [{ enabled: false }, 'UNAVAILABLE'],
  [{ weekStart: '2026-09-15' }, 'INVALID_RESPONSE'],
  [{ weekStart: '2026-02-30' }, 'INVALID_RESPONSE'],
  [{ ranking: [escape(1, { rewards: [reward(2)] })] }, 'INVALID_RESPONSE'],
  [{ ranking: [escape(11)] }, 'INVALID_RESPONSE'],
  [{ ranking: [escape(1), escape(2, { userId: 1 })] }, 'INVALID_RESPONSE'],
  [{ myRanking: escape(57) }, 'INVALID_RESPONSE'],
  [{ myRanking: undefined }, 'INVALID_RESPONSE'],
  [{ rewardsEnabled: false }, 'INVALID_RESPONSE'],
  [{ type: 2 }, 'INVALID_RESPONSE'],
])('the escape ranking with %j is refused', (change, code) => {
  expect(codeOf(() => parseGzqsWeeklyRankingResponse(gzqs(change), 1))).toBe(`GZQS_RANKING_${code}`)
})

// The amount '007' and the empty reachedAt refused here are both fine in an escape row.
test.each<[object]>([
  [{ ...OFF, ranking: [stake(1)] }],
  [{ ranking: [stake(1, { totalBet: '007' })] }],
  [{ ranking: [stake(1, { reachedAt: '' })] }],
  [{ scoreLabel: '' }],
])('the box-offer ranking with %j is refused', change => {
  expect(codeOf(() => parseBxxzWeeklyRankingResponse(bxxz(change), 1))).toBe('BXXZ_RANKING_INVALID_RESPONSE')
})
