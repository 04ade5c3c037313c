/** @jest-environment node */
import { startLocalService, type Service } from '../../index'
import { connect } from '../../testing'

let service: Service
beforeAll(async () => {
  service = await startLocalService()
})
afterAll(() => service.stop())

/**
 * A transfer that succeeds as it stands; the tests below change single fields to make it fail.
 */
const transfer = {
  userNo: '1000003',
  quantity: 2,
  deliveryType: 'PERSONAL',
  requestId: 'mh-1',
  tradePassword: '123456',
}

it('gives codes away once, for the receiver alone', async () => {
  const sender = await connect(service, '13800000001')
  const receiver = await connect(service, '13800000003')
  // Taken from the service instead of written as a number, so the test doesn't depend on how many
  // codes the seed makes.
  const before = (await sender.send(210112, { offset: 0 })).data.stockCount
  const first = await sender.send(210113, transfer)
  expect(first.data).toMatchObject({ quantity: 2, receiverUserNo: '1000003', stockCount: before - 2 })
  // Repeating the same requestId must return the first answer and take no further codes, which the
  // next line confirms.
  expect((await sender.send(210113, transfer)).data).toEqual(first.data)
  expect((await sender.send(210112, { offset: 0 })).data.stockCount).toBe(before - 2)

  const { data: own } = await receiver.send(210109, { offset: 0 })
  // This receiver is given no codes by the seed, so the two can only come from the transfer.
  expect(own).toHaveLength(2)
  const use = { code: own[0].code, requestId: 'mh-2' }
  const friend = await connect(service, '13800000002')
  // Tried before the receiver uses the code, so the refusal is about ownership and not about a
  // used code.
  expect(await friend.send(210102, use)).toMatchObject({ errorCode: 'FORBIDDEN' })
  expect(await receiver.send(210102, use)).toMatchObject({ data: { activated: true } })
  expect((await receiver.send(210109, { offset: 0 })).data[0]).toMatchObject({ status: 'USED' })
})

// In order: the sender's own number, a number nobody has, a quantity within the allowed 1000 but
// above the stock, and an account barred from transfers.
it.each([
  ['13800000001', { userNo: '1000001' }, 'INVALID_ARGUMENT'],
  ['13800000001', { userNo: '7777777' }, 'NOT_FOUND'],
  ['13800000001', { quantity: 900 }, 'CONFLICT'],
  ['13800000004', {}, 'FORBIDDEN'],
])('refuses %s sending %p with %s', async (phone, change, errorCode) => {
  const { send } = await connect(service, phone)
  // Uses another requestId, so the first test's finished transfer can't be returned as the answer.
  expect(await send(210113, { ...transfer, requestId: 'mh-3', ...change })).toMatchObject({ success: false, errorCode })
})
