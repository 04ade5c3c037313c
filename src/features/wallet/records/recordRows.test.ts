/*
 * Checks how raw rows become card records: which side of a transfer the user is on, what each kind
 * shows, and which replies are refused.
 */
import { movementTransferParty, readMovementRecords } from './recordRows'

const transfer = { asset_code: 'CANDY', amount: '5', sender_id: 42, receiver_id: 7, sender_nickname: '甲' }

// A stated direction wins even for user 1, who is neither party. Without one, the user's id is
// compared with the sender's. In the last case both ids are missing, and two missing ids must not
// count as a match.
test.each([
  [{ direction: 'IN' }, '42', false, '42'],
  [{ direction: 'OUT' }, '1', true, '7'],
  [{}, '42', true, '7'],
  [{}, '7', false, '42'],
  [{ sender_id: undefined }, undefined, false, undefined],
])('a transfer with %p seen by %p: outgoing %p, other side %p', (change, userId, out, other) => {
  const party = movementTransferParty({ ...transfer, ...change }, userId)
  expect([party.out, party.user?.userId]).toEqual([out, other])
})

/**
 * Noon in UTC; the expected headings show it eight hours later, at 20:00.
 */
const AT = '2026-03-02T12:00:00Z'

test.each([
  [
    'claims',
    { claimed_at: AT, reward: '2.6', level: 3, steps: 8000 },
    { heading: '2026-03-02 20:00', amount: '+2.6', detail: 'Lv.3 · 8000 步', status: '已入账' },
  ],
  ['contributions', { id: 5, created_at: AT, amount: '20' }, { heading: '2026-03-02 20:00', amount: '−20' }],
  [
    'dividends',
    { release_date: '2026-03-02', candy_amount: '3', equity_snapshot: '9', credited_at: null },
    { heading: '2026-03-02', amount: '3', detail: '结算份额 9 股权', status: '待到账', date: undefined },
  ],
  ['dividends', { candy_amount: '3', credited_at: AT }, { amount: '+3', status: '已到账', date: AT }],
  ['transfers', { ...transfer, direction: 'OUT' }, { heading: '转出糖果', amount: '−5', outgoing: true }],
  ['transfers', { ...transfer, amount: undefined }, { heading: '收到糖果', amount: null }],
] as const)('a row of %s, %j, is shown as %j', (kind, row, record) =>
  expect(readMovementRecords(kind, [row])).toEqual([expect.objectContaining(record)]),
)

// The first row is valid on its own, so this shows that one foreign asset rejects the whole page
// instead of being dropped from it.
test('a transfer of another asset fails the page, and so does a reply without rows', () => {
  expect(() => readMovementRecords('transfers', [transfer, { ...transfer, asset_code: 'COUPON' }])).toThrow(
    '收发记录的币种暂未同步完整，请刷新后重试。',
  )
  expect(() => readMovementRecords('claims', { rows: [] })).toThrow()
})
