/*
 * Pins down which replies the blind-box readers accept and which they refuse. Most cases take a
 * sound reply from the builders in `testing` and change one thing, so that the refusal can be put
 * down to that change. Reading failures must carry one fixed text, while a receipt that can't be
 * matched must carry a code instead.
 */
import {
  assertBlindBoxMutationReceipt,
  readBlindBoxEquipment,
  readBlindBoxHome,
  readBlindBoxPage,
  readBlindBoxReward,
  readBlindBoxZone,
} from './protocol'
import { equipmentReply, homeReply, pageReply, payoutReply, prizeReply, receiptReply, zoneReply } from './testing'

const unreadable = '盲盒资料暂未同步完整，请重新加载。'

test('zones and their prizes come in their own order, whatever the reply has', () => {
  const { zones } = readBlindBoxHome(homeReply())
  expect(zones.map(({ id }) => id)).toEqual(['2', '4'])
  expect(zones[0]?.prizes.map(({ quality }) => quality)).toEqual([1, 2, 3, 4, 5])
  expect(readBlindBoxHome(homeReply({ zones: [] })).zones).toEqual([])
})

// The two prizes of one quality get different ids, so that the check on qualities has to catch
// them. The cases of an open zone rely on `zoneReply` having `canOpen` true.
test.each([
  ['another zone than the five', { id: 6 }],
  ['an id with a leading zero', { id: '03' }],
  ['a prize too few', { prizes: [1, 2, 3, 4].map(prizeReply) }],
  [
    'two prizes of one quality',
    { prizes: [1, 2, 3, 4, 4].map((quality, i) => ({ ...prizeReply(quality), id: i + 1 })) },
  ],
  ['an open zone without boxes', { stock: 0 }],
  ['an open zone without odds', { probabilitiesConfigured: false }],
  ['days as a text', { durationDays: '20' }],
  ['a price that is no amount', { price: '-1' }],
])('refuses a zone with %s', (_, change) => {
  expect(() => readBlindBoxZone(zoneReply(change))).toThrow(unreadable)
})

// The text 'true' must not pass for the boolean: rules are compared without conversion.
test.each([
  ['a zone twice', { zones: [zoneReply(), zoneReply({ id: '4' })] }],
  ['rules that the app does not know', { rules: { ...homeReply().rules, stackable: 'true' } }],
])('refuses a home with %s', (_, change) => {
  expect(() => readBlindBoxHome(homeReply(change))).toThrow(unreadable)
})

/**
 * Keeps the two day counts adding up to 20, so that a case built on it fails for its dates and not
 * for its sum.
 */
const paid = (days: number, next: string | null, at: string | null) => ({
  paidDays: days,
  remainingDays: 20 - days,
  nextRewardDate: next,
  nextPayoutAt: at,
})
/**
 * '0.000' is deliberate: zero is judged by value, not by its text.
 */
const completed = {
  ...paid(20, null, null),
  status: 'COMPLETED',
  paidAmount: '32.2',
  remainingAmount: '0.000',
}

test.each([
  ['after five days', paid(5, '2025-03-17', '2025-03-17T00:00:00+08:00')],
  ['that has paid everything', completed],
])('accepts equipment %s', (_, change) => {
  expect(readBlindBoxEquipment(equipmentReply(change)).paidDays).toBe(change.paidDays)
})

// The first payout is on 2025-03-12, so after five the next is due on the 17th, at 16:00 UTC on
// the 16th. The skipped day has a date and a moment that agree with each other, and is still
// refused. The excess payment differs in the eighteenth decimal place, which a float would lose.
test.each([
  ['pays at midnight elsewhere', paid(5, '2025-03-17', '2025-03-17T00:00:00Z')],
  ['skips a day', paid(5, '2025-03-18', '2025-03-17T16:00:00Z')],
  ['does not say when it pays next', { nextRewardDate: undefined }],
  ['lost a day', { remainingDays: 19 }],
  ['ends too late', { lastRewardDate: '2025-04-01' }],
  ['begins on a day that no calendar has', { firstRewardDate: '2025-02-30' }],
  ['paid more than it promised', { paidAmount: '32.200000000000000001' }],
  ['is done a day early', { ...completed, paidDays: 19, remainingDays: 1 }],
  ['is done with a payout ahead', { ...completed, nextRewardDate: '2025-04-01' }],
])('refuses equipment that %s', (_, change) => {
  expect(() => readBlindBoxEquipment(equipmentReply(change))).toThrow(unreadable)
})

test('a page is refused as a whole when a row, its size or its place is wrong', () => {
  const read = (rows: unknown[], change = {}) => readBlindBoxPage(pageReply(rows, change), readBlindBoxReward)
  // One row more than a page may hold; the first 50 of them are accepted.
  const rows = Array.from({ length: 51 }, (_, place) => payoutReply(place + 1))
  expect(read(rows.slice(0, 50)).rows).toHaveLength(50)
  expect(() => read(rows)).toThrow(unreadable)
  expect(() => read([payoutReply(1), { ...payoutReply(2), dayNo: 21 }])).toThrow(unreadable)
  expect(() => read([payoutReply(1)], { total: 0 })).toThrow(unreadable)
  expect(() => read([], { limit: 20 })).toThrow(unreadable)
  expect(() => read([], { offset: 1_000_050 })).toThrow(unreadable)
})

/**
 * The receipt check compares the zone and the version; `requestId` plays no part in it.
 */
const request = { zoneId: '4', configVersion: '7', requestId: 'mh-1' }

test('a receipt confirms the opening that was asked for', () => {
  expect(() => assertBlindBoxMutationReceipt(request, receiptReply())).not.toThrow()
})

// The first two cases change the request, the others the reply. The old equipment is consistent in
// itself and fails for having paid a day. 15:59:59 UTC is 23:59:59 in Beijing, still the 10th, so
// a first payout on the 12th is a day late.
test.each([
  ['another zone', { ...request, zoneId: '3' }, {}],
  ['other prices', { ...request, configVersion: '8' }, {}],
  ['another payment', request, { paid: '28.000000000000000001' }],
  ['old equipment', request, { equipment: equipmentReply(paid(1, '2025-03-13', '2025-03-12T16:00:00Z')) }],
  ['a first payout that comes late', request, { equipment: equipmentReply({ createdAt: '2025-03-10T15:59:59Z' }) }],
  ['nothing', request, { equipment: null }],
])('a receipt for %s leaves the outcome open', (_, sent, change) => {
  expect(() => assertBlindBoxMutationReceipt(sent, receiptReply(change))).toThrow(
    expect.objectContaining({ code: 'RESULT_UNKNOWN' }),
  )
})
