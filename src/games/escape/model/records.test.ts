/*
 * Checks how past rounds, hit counts and a settlement are read from loose replies, and how a bet
 * gets its order number. The cases start from a valid row or push and change a few fields, so a
 * failure points to the fields named. Only the order number test depends on earlier calls, as its
 * module keeps a counter for the whole run.
 */
import { createVodOrderNo } from './orderNo'
import { mapVodRecords, recordTimeValue } from './records'
import { mapVodSettlement } from './settlement'

const row = (change: object = {}) => ({
  assetCode: 'CANDY',
  periodsNum: '03020101',
  status: 'SETTLED',
  room: '5',
  betAmount: '5',
  payoutAmount: '0',
  profitAmount: '-5',
  lossAmount: '5',
  roomResult: 0,
  roomIds: '[5]',
  createdAt: '2024-05-01T04:00:00Z',
  ...change,
})
const historyOf = (...myRecord: unknown[]) => mapVodRecords({ myRecord }).history

test('the stakes of a round and asset are one record', () => {
  // The second row comes as JSON text and the last has no asset. 5 and 10 make a bet of 15, and -5
  // twice makes -10; the GOLD row stays apart though its period is the same.
  const reply = { myRecord: [row(), JSON.stringify(row({ betAmount: '10' })), row({ assetCode: 'GOLD' }), { junk: 1 }] }
  const { history } = mapVodRecords(reply)
  expect(history).toMatchObject([
    { id: 'round-03020101-CANDY', bet: '15', profitAmount: '-10', createdAt: '2024/05/01 12:00:00', ghostRoom: 5 },
    { id: 'round-03020101-GOLD', bet: '5' },
  ])
})

// The user's own room is 5. A roomResult of 2 decides nothing, so rooms 5 and 3 are compared; a 0
// settles the loss although they differ.
test.each([
  ['one stake still open', [row(), row({ status: 'PLACED' })], { status: 'PLACED', payoutAmount: null, won: false }],
  ['no result yet', [row({ status: undefined, resultJson: null })], { status: 'PLACED' }],
  ['another room hit', [row({ roomResult: 2, roomIds: 3 })], { won: true, ghostRoom: 3 }],
  ['a clear loss', [row({ roomResult: 0, roomIds: 3 })], { won: false }],
  ['an outcome inside the result', [row({ roomResult: undefined, resultJson: '{"roomResult":1}' })], { won: true }],
  [
    'gems that came back',
    [row({ assetCode: 'GEM', roomResult: null, roomIds: [], winAmount: '1', payoutAmount: '' })],
    { won: true, payoutAmount: '1' },
  ],
  ['a payout that is no text', [row({ payoutAmount: 7 })], { payoutAmount: null, bet: '5' }],
])('a round with %s', (_, records, expected) => expect(historyOf(...records)).toMatchObject([expected]))

test('a round whose stake or room nobody can read is left out', () => {
  // The first row has a number where a text is needed, the second a room that doesn't exist;
  // either is enough to lose the round.
  expect(historyOf(row({ betAmount: 5 }), row({ periodsNum: '2', room: 'x' }))).toEqual([])
})

test('results come as counts, or as rounds to be counted', () => {
  const counts = [1, 2, 3, 4, 5, 6, 7, -2]
  expect(mapVodRecords({ result100: counts })).toMatchObject({
    killedCounts: [1, 2, 3, 4, 5, 6, 7, 0],
    recentGhostRooms: [],
  })
  // Rooms 0, 1 and 2 are hit four times each. Place 4 steps back from round 0005 to 0001; place 5
  // would need round 0, so its period is unknown.
  const rounds = Array.from({ length: 12 }, (_, i) => ({ gameResult: String(i % 3) }))
  const { killedCounts, recentGhostRooms } = mapVodRecords({ result20: [], result100: rounds }, '03020005')
  expect(killedCounts).toEqual([4, 4, 4, 0, 0, 0, 0, 0])
  expect(recentGhostRooms).toHaveLength(10)
  expect([0, 4, 5].map(i => recentGhostRooms[i]?.period)).toEqual(['03020005', '03020001', ''])
})

test('the records of a broken reply are empty', () => {
  for (const reply of [null, 'x', { myRecord: {}, result100: 'x' }])
    expect(mapVodRecords(reply)).toMatchObject({ history: [], killedCounts: [0, 0, 0, 0, 0, 0, 0, 0] })
})

describe('a settlement', () => {
  const push = (change: object = {}) => ({
    periodsNum: '03020101',
    roomIds: '[6]',
    settledAt: '2024-05-01T04:00:00Z',
    mySettleInfo: { roomResult: 1, assetCode: 'GOLD', betAmount: '10', winAmount: '19.7', ...change },
  })

  test('tells the room and what it meant for the user', () => {
    expect(mapVodSettlement(push(), 2)).toMatchObject({
      ghostRoom: 6,
      record: { won: true, bet: '10', payoutAmount: '19.7', profitAmount: null, createdAt: '2024/05/01 12:00:00' },
    })
    // A roomResult of 2 costs only the record, while the null one below rejects the whole push.
    expect(mapVodSettlement(push({ roomResult: 2 }), 2)).toEqual({ period: '03020101', ghostRoom: 6, record: null })
  })

  test.each([
    ['a negative stake', push({ betAmount: '-10' })],
    ['no asset', push({ assetCode: 'GEM' })],
    ['no payout', push({ winAmount: undefined })],
    ['no outcome', push({ roomResult: null })],
    ['no room', { ...push(), roomIds: 'x' }],
    ['no period', { ...push(), periodsNum: '' }],
  ])('with %s is not taken', (_, data) => expect(mapVodSettlement(data, 2)).toBeNull())
})

test('times are shown as in Beijing, other texts as they are', () => {
  expect(['2024-12-31T16:00:00Z', '1714564800000', ''].map(value => recordTimeValue(value, '-'))).toEqual([
    '2025/01/01 00:00:00',
    '1714564800000',
    '',
  ])
})

test('no two bets share an order number', () => {
  const now = Date.parse('2026-03-02T04:00:00Z')
  const [a, b] = [createVodOrderNo(now), createVodOrderNo(now)]
  // The 1 holds only while no earlier test here creates an order number.
  expect(a).toMatch(/^app-vod-20260302-[0-9a-z]{8}-1-[0-9a-z]{1,8}$/)
  expect(b).toContain('-2-')
})
