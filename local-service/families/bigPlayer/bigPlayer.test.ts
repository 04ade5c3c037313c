/** @jest-environment node */
import { assertBigPlayerMutationReceipt, readBigPlayerData, readBigPlayerRecords } from '#/features/big-player/protocol'
import { type Service, startLocalService } from '../..'
import { connect } from '../../testing'

let service: Service
// Every test starts its own service, so seats and frozen candy do not pass from one to the next.
afterEach(() => service.stop())

/**
 * The seat switch finds the bidder by this phone number. Further down, another bidder is given by
 * user id.
 */
const RIVAL = '13800000004'
const start = async (phone = '13800000001') => {
  service = await startLocalService({ now: Date.parse('2026-03-04T12:00:00+08:00') })
  const app = await connect(service, phone)
  // Fetched anew at each call and passed through the app's own reader, so an answer that the app
  // could not read fails the test.
  const overview = async () => readBigPlayerData(await app.sendAsApp(240101))
  return { ...app, overview }
}
const payment = { tradePassword: '123456' }
const candyOf = (userId: number) => service.world.wallets.of(userId, 'CANDY')

test('a deposit is frozen, raised by the difference, and returned whole by the next bidder', async () => {
  const { sendAsApp, overview } = await start()
  const before = candyOf(100001).available
  // The amounts are totals: the second bid adds 500 to the 300 already frozen. It names version 1
  // because the first bid raised the seat from 0.
  for (const [expectedVersion, amount, frozen] of [
    [0, '300', '300'],
    [1, '800', '800'],
  ]) {
    const bid = { slotId: 4, expectedVersion, amount, requestId: `mh-${amount}`, ...payment }
    assertBigPlayerMutationReceipt('240102', bid, await sendAsApp(240102, bid))
    expect(String(candyOf(100001).frozen)).toBe(frozen)
  }
  expect((await overview()).mine).toMatchObject({ currentStake: '800', canAcquireSlot: false, canRaise: true })

  // 900 is the lowest bid that can follow 800, as the increment is 100.
  service.control('seat', { slotId: 4, bid: { user: RIVAL, amount: '900' } })
  expect((await overview()).mine).toMatchObject({ slot: null, canAcquireSlot: true })
  // The full 800 comes back, both the first deposit and the raise.
  expect(candyOf(100001).available.equals(before)).toBe(true)
})

test.each([
  ['the seat has a newer bid', { expectedVersion: 7 }, 'CONFLICT'],
  ['the bid is too low', { amount: '99' }, 'INVALID_ARGUMENT'],
  ['the candy is short', { amount: '99999999' }, 'INSUFFICIENT_BALANCE'],
])('nothing is frozen when %s', async (_, change, errorCode) => {
  const { send } = await start()
  // Each case spoils one field of a bid that would pass. 99 is one below the minimum, while
  // 99999999 is within the cap and fails at the wallet.
  const bid = { slotId: 4, expectedVersion: 0, amount: '300', requestId: 'mh-1', ...payment, ...change }
  expect((await send(240102, bid)).errorCode).toBe(errorCode)
  expect(candyOf(100001).frozen.isZero).toBe(true)
})

test.each([
  ['REFUNDED', 'REFUNDED', '0', null],
  ['REJECTED', 'REJECTED', '6000', 4],
  ['outbid', 'SUPERSEDED', '0', null],
])('a refund that is %s', async (end, status, frozen, slotId) => {
  const { sendAsApp, overview } = await start()
  // 6000 is above the refund threshold of 5000. The bid takes the seat to version 1, which the
  // refund request then has to name.
  await sendAsApp(240102, { slotId: 4, expectedVersion: 0, amount: '6000', requestId: 'mh-1', ...payment })
  const request = { slotId: 4, expectedVersion: 1, requestId: 'mh-2' }
  assertBigPlayerMutationReceipt('240104', request, await sendAsApp(240104, request))
  expect((await overview()).mine).toMatchObject({ canRaise: false, pendingRefund: { status: 'PENDING' } })

  // The least that can replace 6000. A pending refund does not protect the seat from it.
  const rival = { user: 200020, amount: '6100' }
  if (end === 'outbid') service.control('seat', { slotId: 4, bid: rival })
  else service.control('seat', { slotId: 4, review: end })
  // The refund still shows after it is settled, because the user has made no newer bid. A
  // rejection leaves both the seat and the 6000 frozen candy in place.
  const { mine } = await overview()
  expect([mine.pendingRefund?.status, mine.slot?.slotId ?? null]).toEqual([status, slotId])
  expect(String(candyOf(100001).frozen)).toBe(frozen)
})

test('contacts show on the seat', async () => {
  const { sendAsApp, overview } = await start('13800000002')
  const contacts = { wechat: 'qingfeng', qq: '', requestId: 'mh-1' }
  assertBigPlayerMutationReceipt('240103', contacts, await sendAsApp(240103, contacts))
  // No bid is made here: this account already holds a seat from the seed. An empty name is
  // accepted and shown as it is.
  expect((await overview()).mine.slot).toMatchObject({ wechat: 'qingfeng', qq: '' })
})

test.each(['13800000001', '13800000003', '13800000005'])(
  'shows %s nothing that the app refuses to read',
  async phone => {
    const { sendAsApp, overview } = await start(phone)
    const { slots } = await overview()
    // Empty, occupied and waiting for a refund: the seeded seats must cover all three.
    expect(new Set(slots.map(({ status }) => status)).size).toBe(3)
    for (const kind of ['bids', 'refunds'] as const) {
      readBigPlayerRecords(await sendAsApp(240105, { kind, offset: 0 }), kind)
    }
  },
)
