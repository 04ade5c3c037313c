import { validateBigPlayerBid, validateBigPlayerRefund } from './bidding'
import { validateBigPlayerProfile } from './contacts'
import { assertBigPlayerMutationReceipt, readBigPlayerData, readBigPlayerRecords } from './protocol'
import { bidReceipt, heldSeat, holderReply, overviewReply, recordsReply, refundReply, seatReply } from './testing'

const INCOMPLETE = '大玩家资料暂未同步完整，请重新加载。'

test('the seats come in their order, with long versions whole', () => {
  const seat = heldSeat(4, '500.00', { version: '9223372036854775807', nickname: '阿禾' })
  const { slots } = readBigPlayerData(overviewReply({}, [seat]))
  expect(slots.map(({ slotId }) => slotId)).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10])
  expect(slots[3]).toMatchObject({ version: '9223372036854775807', amount: '500.00', nickname: '阿禾' })
})

const seats = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10].map(slotId => seatReply(slotId))
test.each<[string, object]>([
  ['nine seats', overviewReply({ slots: seats.slice(1) })],
  ['a seat twice', overviewReply({ slots: [...seats.slice(1), seats[1]] })],
  ['other rules than the texts tell', overviewReply({ rules: { bidAmountMode: 'ADD' } })],
  ['half a candy', overviewReply({}, [heldSeat(1, '500.5')])],
  ['a bid that need not be higher', overviewReply({}, [heldSeat(1, '500', { nextMinimumBid: '500' })])],
  ['an empty seat with a holder', overviewReply({}, [seatReply(1, { userId: 7 })])],
  ['a held seat without a deposit', overviewReply({}, [heldSeat(1, '0')])],
  ['a refund that no application asked for', overviewReply({}, [heldSeat(1, '500', { status: 'REFUND_PENDING' })])],
  ['a time without its zone', overviewReply({}, [seatReply(1, { updatedAt: '2025-01-01T08:00:00' })])],
  ['a stake without a seat', overviewReply({ mine: { currentStake: '100' } })],
  ['an own seat that the list shows otherwise', holderReply('500', { slot: heldSeat(2, '500', { version: 9 }) })],
])('seats with %s are not shown', (_, reply) => expect(() => readBigPlayerData(reply)).toThrow(INCOMPLETE))

test.each<[string, object]>([
  ['too many rows', recordsReply(Array(51).fill(refundReply()))],
  ['a total below its rows', recordsReply([refundReply()], { total: 0 })],
  ['another page size', recordsReply([], { limit: 20 })],
])('records with %s are not shown', (_, reply) =>
  expect(() => readBigPlayerRecords(reply, 'refunds')).toThrow(INCOMPLETE),
)

const free = readBigPlayerData(overviewReply())
const holder = readBigPlayerData(holderReply('500'))
const waiting = readBigPlayerData(holderReply('500', { pendingRefund: refundReply({ amount: '500' }) }))
const capped = readBigPlayerData(overviewReply({}, [heldSeat(1, '999', { nextMinimumBid: null })]))
const uneven = readBigPlayerData(overviewReply({}, [heldSeat(1, '140', { nextMinimumBid: '150' })]))

test.each([
  [free, 1, ' 900 ', '900'],
  [free, 1, '1000', '1000'],
  [free, 1, '1001', '可用糖果不足，无法冻结本次新增押金。'],
  [free, 1, '899', '本次至少出价 900 糖果。'],
  [uneven, 1, '155', '本次至少出价 150 糖果。'],
  [free, 4, '0800', '请输入 1～999999999999999 的整数糖果。'],
  [free, 4, '8e2', '请输入 1～999999999999999 的整数糖果。'],
  [free, 4, '1000001', '该出价已达到或超过位置上限。'],
  [capped, 1, '5000', '该出价已达到或超过位置上限。'],
  [holder, 2, '1500', '1500'],
  [holder, 2, '1501', '可用糖果不足，无法冻结本次新增押金。'],
  [holder, 1, '900', '你已有位置，只能在原位置追加押金。'],
  [waiting, 2, '900', '当前暂不能竞拍或追加，请刷新位置状态。'],
])('case %#: a bid on seat %i of %p ends as %s', (data, slotId, input, expected) => {
  const bid = () => {
    try {
      return validateBigPlayerBid(data, { slotId, version: '3' }, input).amount
    } catch (failure) {
      return (failure as Error).message
    }
  }
  expect(bid()).toBe(expected)
})

test('whoever saw an older seat is told so before anything else', () => {
  const seen = { slotId: 2, version: '2' }
  expect(() => validateBigPlayerBid(holder, seen, 'x')).toThrow(expect.objectContaining({ code: 'CONFLICT' }))
  expect(() => validateBigPlayerRefund(holder, seen)).toThrow(expect.objectContaining({ code: 'CONFLICT' }))
})

test('a refund needs the threshold', () => {
  const seat = { slotId: 2, version: '3' }
  expect(() => validateBigPlayerRefund(holder, seat)).toThrow('当前押金达到 5000 糖果后可申请退款。')
  expect(validateBigPlayerRefund(readBigPlayerData(holderReply('5000')), seat)).toEqual({
    slotId: 2,
    expectedVersion: '3',
  })
})

test('contacts are trimmed, counted in characters, and hold no line break', () => {
  const emoji = '🦌'.repeat(64)
  expect(validateBigPlayerProfile({ wechat: ` ${emoji} `, qq: '' })).toEqual({ wechat: emoji, qq: '' })
  expect(() => validateBigPlayerProfile({ wechat: `${emoji}🦌`, qq: '' })).toThrow('公开微信最多 64 个字符。')
  expect(() => validateBigPlayerProfile({ wechat: 'a\n', qq: '' })).toThrow('联系方式不能包含换行或控制字符。')
})

const bid = { slotId: 1, expectedVersion: '3', amount: '900', requestId: 'mh-1' }
const contacts = { wechat: ' xiaohe ', qq: '' }
const profile = { displayName: '小禾', wechat: 'xiaohe', qq: '', saved: true }
const refund = { slotId: 2, expectedVersion: '3' }

test.each<[string, Record<string, unknown>, object]>([
  ['240102', bid, bidReceipt('900.0')],
  ['240103', contacts, { ...profile, slot: null }],
  ['240104', refund, refundReply()],
  ['240101', {}, {}],
])('a receipt of %s that shows what was asked for confirms it', (code, request, reply) =>
  expect(() => assertBigPlayerMutationReceipt(code, request, reply)).not.toThrow(),
)

test.each<[string, string, Record<string, unknown>, object]>([
  ['a seat that has not changed', '240102', bid, bidReceipt('900', { slot: heldSeat(1, '900') })],
  ['another stake', '240102', bid, bidReceipt('900', { currentStake: '901' })],
  ['another amount', '240102', bid, bidReceipt('901')],
  ['no balance', '240102', bid, bidReceipt('900', { availableCandy: undefined })],
  ['contacts not saved', '240103', contacts, { ...profile, saved: false }],
  ['other contacts', '240103', contacts, { ...profile, wechat: ' xiaohe ' }],
  ['a refund decided already', '240104', refund, refundReply({ reviewedAt: '2025-03-10T17:30:00Z' })],
  ['the refund of another seat', '240104', refund, refundReply({ slotId: 3 })],
])('a receipt with %s leaves the outcome open', (_, code, request, reply) =>
  expect(() => assertBigPlayerMutationReceipt(code, request, reply)).toThrow(
    expect.objectContaining({ code: 'RESULT_UNKNOWN' }),
  ),
)
