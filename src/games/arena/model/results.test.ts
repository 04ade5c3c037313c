/*
 * Checks how settlements and record lists become results to show, and how amounts are added and
 * printed. A settlement must be whole or it yields null, while a list drops the rows it can't
 * place and keeps the rest. Amounts stay text throughout, so that no digit is lost to floating
 * point.
 */
import { addTransportAmounts, formatTransportAmount, subtractTransportAmounts } from './amounts'
import { mapTransportRecords, mapTransportSettlement } from './results'

const mine = { roomResult: 1, assetCode: 'CANDY', betAmount: '10', winAmount: '19.7' }
const settlement = { periodsNum: '12', side: 0, mySettleInfo: mine, orderNo: 'o1', settledAt: '2026-03-04T04:00:00Z' }

// `side` names the winner, so 0 means that night is attacked. A loser's ship follows from the
// winner, even against the 'holy' passed in; that argument decides when no winner is named.
test.each([
  ['won', {}, { attackedShip: 'night', record: { selectedShip: 'holy', won: true, payoutAmount: '19.7', id: 'o1' } }],
  [
    'lost',
    { mySettleInfo: { ...mine, roomResult: 0 } },
    { attackedShip: 'night', record: { selectedShip: 'night', won: false } },
  ],
  ['only watched', { mySettleInfo: { roomResult: 2 } }, { attackedShip: 'night', record: null }],
  [
    'lost without a named winner',
    { side: null, mySettleInfo: { ...mine, roomResult: 0 } },
    { attackedShip: 'holy', record: { selectedShip: 'holy' } },
  ],
])('a settlement for who %s', (_, change, expected) =>
  expect(mapTransportSettlement({ ...settlement, ...change }, 'holy')).toMatchObject(expected),
)

// The first case has neither a winner nor an own outcome to derive one from.
test.each([
  { side: undefined, mySettleInfo: { roomResult: 2 } },
  { mySettleInfo: { ...mine, roomResult: 3 } },
  { mySettleInfo: { ...mine, winAmount: '-1' } },
  { mySettleInfo: { ...mine, assetCode: 'EQUITY' } },
])('half a settlement is none: %j', change =>
  expect(mapTransportSettlement({ ...settlement, ...change }, 'holy')).toBeNull(),
)

// An open stake shows no payout though its row carries one, and its `won` is no outcome yet. Rows
// may also come as JSON text; room 7 and COUPON are skipped.
test('records keep an open stake open, and skip what they cannot place', () => {
  const row = { orderNo: 'o1', periodsNum: '12', assetCode: 'GOLD', room: '1', betAmount: '5', payoutAmount: '9.85' }
  const { history } = mapTransportRecords({
    myRecord: [
      { ...row, status: 'PLACED' },
      { ...row, status: 'SETTLED', side: 1 },
      JSON.stringify({ ...row, status: 'SETTLED', roomResult: 0 }),
      { ...row, room: '7' },
      { ...row, assetCode: 'COUPON' },
    ],
  })
  expect(
    history.map(({ status, payoutAmount, won, attackedShip }) => [status, payoutAmount, won, attackedShip]),
  ).toEqual([
    ['PLACED', null, true, 'holy'],
    ['SETTLED', '9.85', true, 'holy'],
    ['SETTLED', '9.85', false, 'night'],
  ])
})

test('the last twenty come out of the last hundred when they are missing', () => {
  // Row 3 names no known side. The hundred are filled up from the rows beyond, but the twenty are
  // not, which leaves 19.
  const result100 = Array.from({ length: 150 }, (_, at) => ({ periodsNum: String(at), side: at === 3 ? 9 : 0 }))
  const { recent20, recent100 } = mapTransportRecords({ result20: [], result100 })
  expect([recent20.length, recent100.length, recent20[0]]).toEqual([19, 100, { period: '0', attackedShip: 'night' }])
})

// Digits past the eighth are cut, not rounded, and a zero left over loses its minus.
test.each([
  ['', '—'],
  ['abc', 'abc'],
  ['+5.10', '5.1'],
  ['007.5', '7.5'],
  ['-0.000000001', '0'],
  ['1.123456789', '1.12345678'],
])('shows the amount %j as %s', (amount, text) => expect(formatTransportAmount(amount)).toBe(text))

// Text that is no number counts as zero, and a difference may fall below it.
test('sums are exact', () =>
  expect([
    addTransportAmounts('0.1', '0.2'),
    subtractTransportAmounts('1', '2.5'),
    addTransportAmounts('?', '1'),
  ]).toEqual(['0.3', '-1.5', '1']))
