/** @jest-environment node */
import {
  assertBlindBoxMutationReceipt,
  readBlindBoxEquipment,
  readBlindBoxHome,
  readBlindBoxPage,
  readBlindBoxReward,
} from '#/features/blind-box/protocol'
import { startLocalService, type Service } from '../..'
import { connect } from '../../testing'

let service: Service
// Relies on each test having called start, which fills the shared variable.
afterEach(() => service.stop())

const NOON = '2026-03-04T12:00:00+08:00'
/**
 * With the clock frozen, time moves just by these calls, so a test decides exactly which midnights
 * have passed.
 */
const at = (moment: string) => service.control('clock', { at: moment, frozen: true })
const start = async (phone = '13800000001') => {
  service = await startLocalService({ now: Date.parse(NOON) })
  at(NOON)
  return connect(service, phone)
}
const order = { zoneId: 1, configVersion: 1, requestId: 'mh-box', tradePassword: '123456' }

test('a box costs its price once, and its prize pays back over twenty midnights', async () => {
  const { send, sendAsApp } = await start()
  // Fixes the next draw at quality 5, which is otherwise left to chance.
  service.control('catalogue', { kind: 'zone', id: 1, quality: 5 })
  const { data: before } = await send(250101)
  // The same order goes out twice with one requestId. The second answer must be the receipt of the
  // first, so the balance falls by 28, the price of zone 1, and not by 56.
  assertBlindBoxMutationReceipt(order, await sendAsApp(250103, order))
  const { data: receipt } = await send(250103, order)
  expect(Number(before.summary.availableCandy) - Number(receipt.balance)).toBe(28)
  expect((await send(250101)).data.summary.availableCandy).toBe(receipt.balance)
  // Opened on 4 March, it pays first at the next midnight and for the twentieth time 19 days
  // later, on 24 March.
  expect(receipt.equipment).toMatchObject({ quality: 5, firstRewardDate: '2026-03-05', lastRewardDate: '2026-03-24' })

  const { id } = receipt.equipment
  at('2026-03-07T09:00:00+08:00')
  // The midnights of 5, 6 and 7 March have passed, which makes three.
  expect((await send(250105, { id })).data).toMatchObject({ paidDays: 3, nextRewardDate: '2026-03-08' })
  // The instalment is due at the stroke of midnight, so the last one is already in here.
  at('2026-03-24T00:00:00+08:00')
  const { data: done } = await send(250105, { id })
  expect(done).toMatchObject({ status: 'COMPLETED', paidAmount: done.totalReward, remainingAmount: '0' })
  const { data: payouts } = await send(250106, { equipmentId: id, offset: 0 })
  expect(payouts.total).toBe(20)
  expect(payouts.rows[0]).toMatchObject({ dayNo: 20, dueDate: '2026-03-24', amount: done.lastDayReward })
})

// The third column is the version sent. A new price raises the version to 2, so the last case must
// send 2 to get past the version check and reach the wallet.
test.each([
  ['the offer has changed', { bumpVersion: true }, 1, 'CONFLICT'],
  ['the zone has closed', { enabled: false }, 1, 'NOT_FOUND'],
  ['the last box is gone', { stock: 0 }, 1, 'INVALID_ARGUMENT'],
  ['the candy is short', { price: '999999999' }, 2, 'INSUFFICIENT_BALANCE'],
])('nothing is opened when %s', async (_, change, configVersion, errorCode) => {
  const { send } = await start()
  const { data: before } = await send(250101)
  service.control('catalogue', { kind: 'zone', id: 1, ...change })
  expect((await send(250103, { ...order, configVersion })).errorCode).toBe(errorCode)
  // An equal summary shows that neither candy nor equipment changed with the refusal.
  expect((await send(250101)).data.summary).toEqual(before.summary)
})

test.each(['13800000001', '13800000003', '13800000005'])(
  'shows %s nothing that the app refuses to read',
  async phone => {
    const { sendAsApp } = await start(phone)
    const { summary } = readBlindBoxHome(await sendAsApp(250101))
    const equipment = readBlindBoxPage(await sendAsApp(250104, { offset: 0 }), readBlindBoxEquipment)
    // The total has to cover all equipment, not just the rows of this first page.
    expect(String(equipment.total)).toBe(summary.ownedCount)
    readBlindBoxPage(await sendAsApp(250106, { offset: 0 }), readBlindBoxReward)
  },
)
