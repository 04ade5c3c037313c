/** @jest-environment node */
import { startLocalService, type Service } from '../../index'
import { connect } from '../../testing'
import { movement } from './index'

let service: Service
// The tests share one service, so bookings, used codes and levels carry over from one test to the
// next. Balances are therefore compared with what was read just before.
beforeAll(async () => {
  service = await startLocalService()
})
afterAll(() => service.stop())

const candyOf = (userId: number) => service.world.wallets.of(userId, 'CANDY').available.toString()
const transfer = { userNo: '1000002', amount: '100', assetCode: 'CANDY', requestId: 'mh-1', tradePassword: '123456' }

it('moves an amount once, however often it is sent, and both sides find it in their records', async () => {
  const sender = await connect(service, '13800000001')
  const receiver = await connect(service, '13800000002')
  const before = [candyOf(100001), candyOf(100002)].map(Number) as [number, number]

  const first = await sender.send(210108, transfer)
  // The same requestId as the first call, so the service has to repeat its first answer instead of
  // moving another 100.
  const second = await sender.send(210108, transfer)
  expect(first.data).toMatchObject({ amount: '100', fee: '0', receiverUserNo: '1000002' })
  expect(second.data).toEqual(first.data)
  expect([candyOf(100001), candyOf(100002)].map(Number)).toEqual([before[0] - 100, before[1] + 100])

  const records = { kind: 'transfers', offset: 0 }
  const [out, into] = await Promise.all([sender.send(210110, records), receiver.send(210110, records)])
  expect(out.data[0]).toMatchObject({ direction: 'OUT', receiver_user_no: '1000002' })
  // Both sides read one and the same record, hence the equal id; only the direction depends on who
  // asks.
  expect(into.data[0]).toMatchObject({ direction: 'IN', id: out.data[0].id })
})

// Each row changes at most one field of a valid transfer. The last changes none, so its refusal
// comes from the sender's account.
it.each([
  ['13800000001', { userNo: '7777777' }, 'NOT_FOUND'],
  ['13800000001', { userNo: '1000001' }, 'INVALID_ARGUMENT'],
  ['13800000001', { amount: '99999999999' }, 'INSUFFICIENT_BALANCE'],
  ['13800000001', { amount: '1.5' }, 'INVALID_ARGUMENT'],
  ['13800000004', {}, 'FORBIDDEN'],
])('refuses %s sending %p with %s and moves nothing', async (phone, change, errorCode) => {
  const { send } = await connect(service, phone)
  const before = candyOf(100002)
  expect(await send(210108, { ...transfer, requestId: 'mh-2', ...change })).toMatchObject({ success: false, errorCode })
  expect(candyOf(100002)).toBe(before)
})

it('activates with a code once, and upgrades from the level that the user saw', async () => {
  const { send } = await connect(service, '13800000003')
  // Taken from the stock of user 100001: a code that is not personal may be used by someone other
  // than its owner.
  const code = service.world.use(movement).codes.unusedOf(100001)[0]?.code
  expect(await send(210102, { code, requestId: 'mh-3' })).toMatchObject({ data: { activated: true, level: 1 } })
  // A new requestId makes this a real second attempt, not a repeated answer, and the used code is
  // refused.
  expect(await send(210102, { code, requestId: 'mh-4' })).toMatchObject({ errorCode: 'CONFLICT' })

  const demo = await connect(service, '13800000001')
  const upgrade = { expectedLevel: 7, tradePassword: '123456' }
  // Going from level 7 to 8 costs what level 8 asks: 8 * 7 * 2 = 112.
  expect(await demo.send(210105, { ...upgrade, requestId: 'mh-5' })).toMatchObject({ data: { level: 8, cost: '112' } })
  // The user is at level 8 by now but the request still names 7, so a repeated tap cannot buy a
  // second level.
  expect(await demo.send(210105, { ...upgrade, requestId: 'mh-6' })).toMatchObject({ errorCode: 'CONFLICT' })
})
