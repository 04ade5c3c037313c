/*
 * Drives the transfer controller against a fake session, without any screen. The tests follow a
 * transfer from the form through prepare and submit to a receipt, a failure or an open outcome,
 * and change the fake's pending journal to see how the controller takes it up. They hold it to one
 * rule above all: no second transfer goes out while an earlier one may still succeed.
 */
import { codedError } from '#/core/journal/codedError'
import { FakeLifestyle } from '#/core/session/testing/FakeLifestyle'
import { tradePasswordCancelled } from '#/core/session/tradePasswordPayments'
import { settle } from '#/platform/testing/ManualClock'

import { AssetTransferController } from './AssetTransferController'

const account = { userNo: '1', transferDisabled: false, balances: { CANDY: '100', GOLD: '0' } }
const receipt = { assetCode: 'CANDY', amount: '5.00', fee: '0', balance: '95', receiverUserNo: '2' }
/**
 * The pending operation as the journal holds it; its data equals what `type` followed by submit
 * sends.
 */
const entry = {
  scope: 'movement:transfer',
  code: '210108',
  data: { userNo: '2', amount: '5', assetCode: 'CANDY' },
  requestId: 'mh-1',
  createdAt: '',
}

/**
 * Opens the journal before handing the controller over, since prepare and submit refuse until it
 * has been read. `type` fills the form and returns what prepare says, so a test can check for a
 * refusal.
 */
const open = async (answer: unknown = receipt) => {
  const lifestyle = new FakeLifestyle({ 210108: answer })
  const controller = new AssetTransferController()
  const services = () => ({ api: lifestyle.api(), account })
  const type = () => {
    controller.edit({ receiver: '2', amount: '5' })
    return controller.prepare(services())
  }
  await controller.openJournal(lifestyle.api())
  return { lifestyle, controller, services, type, state: controller.getSnapshot }
}

test('a double press sends one transfer, and its receipt empties the form', async () => {
  const { lifestyle, controller, services, type, state } = await open()
  expect(type()).toBe(true)
  // The first call sets `busy` before its first await, so the second finds the controller closed
  // and returns without sending.
  await Promise.all([controller.submit(services()), controller.submit(services())])
  expect(lifestyle.sent).toEqual([{ code: '210108', data: entry.data, scope: 'movement:transfer' }])
  expect(state()).toMatchObject({ receipt, receiver: '', amount: '', isDialogOpen: true, busy: false })
})

test('a transfer with an open outcome is the only one that can go out, until it is settled', async () => {
  // The fake journals the transfer and then fails, as when a request went out but its reply was
  // lost. The read after the failure finds the entry and keeps it as pending.
  const { lifestyle, controller, services, type, state } = await open(() => {
    lifestyle.setPending([entry])
    throw codedError('RESULT_UNKNOWN', '操作结果待确认')
  })
  type()
  await controller.submit(services())
  expect(state()).toMatchObject({ hasPending: true, message: '操作结果待确认', receiver: '2', amount: '5' })
  // This edit is ignored while a transfer is pending. The retry below therefore repeats the amount
  // 5, not 50.
  controller.edit({ amount: '50' })
  expect(controller.prepare(services())).toBe(false)

  lifestyle.answers[210108] = receipt
  await controller.submit(services())
  expect(lifestyle.sent.map(({ data }) => data)).toEqual([entry.data, entry.data])
  expect(state()).toMatchObject({ hasPending: false, receipt })
})

// In both cases the journal is empty after the failure, so the form is free to be sent again. A
// cancelled password prompt is the user's own choice and leaves no message.
test.each([
  [tradePasswordCancelled(), ''],
  [codedError('INSUFFICIENT_BALANCE', '余额不足'), '余额不足'],
])('after %p nothing is pending and the input stays', async (failure, message) => {
  const { controller, services, type, state } = await open(failure)
  type()
  await controller.submit(services())
  expect(state()).toMatchObject({ hasPending: false, receiver: '2', amount: '5', message, isDialogOpen: false })
})

test('nothing goes out while the journal cannot be read', async () => {
  const { lifestyle, controller, services, type, state } = await open()
  // The entry is found, but its asset is not one the controller can take up. It must block sending
  // just as a failed read does, because a transfer may still be open.
  lifestyle.setPending([{ ...entry, data: { ...entry.data, assetCode: 'COUPON' } }])
  await controller.openJournal(lifestyle.api())
  expect(state()).toMatchObject({ journal: 'unreadable', message: expect.stringContaining('待确认转赠暂时无法读取') })
  expect(type()).toBe(false)
  await controller.submit(services())
  expect(lifestyle.sent).toEqual([])

  lifestyle.setPending([])
  await controller.openJournal(lifestyle.api())
  expect(type()).toBe(true)
})

test('the journal is read before the first transfer, and a journalled one fills the form', async () => {
  const { lifestyle } = await open()
  const controller = new AssetTransferController()
  controller.edit({ receiver: '2', amount: '5' })
  expect(controller.prepare({ api: lifestyle.api(), account })).toBe(false)
  // An entry without an asset code is taken as CANDY, which the last check of this part shows.
  const { assetCode: _asset, ...early } = entry.data
  lifestyle.setPending([{ ...entry, data: { ...early, amount: '7' } }])
  await controller.openJournal(lifestyle.api())
  expect(controller.getSnapshot()).toMatchObject({ hasPending: true, amount: '7', asset: 'CANDY' })

  // Settled elsewhere, it must not stand ready to be sent anew.
  lifestyle.setPending([])
  await controller.openJournal(lifestyle.api())
  expect(controller.getSnapshot()).toMatchObject({ hasPending: false, receiver: '', amount: '' })
})

test('a change of the account during a send leaves the send alone', async () => {
  let answer: (reply: unknown) => void = () => undefined
  // The reply is held back until `answer` is called, which leaves time to act in the middle of the
  // send.
  const { lifestyle, controller, services, type, state } = await open(() => new Promise(resolve => (answer = resolve)))
  type()
  const sending = controller.submit(services())
  await settle()
  lifestyle.setPending([entry])
  // Returns at once because the controller is busy, so the journalled entry is not taken for an
  // earlier transfer with an open outcome.
  await controller.openJournal(lifestyle.api())
  answer(receipt)
  await sending
  expect(state()).toMatchObject({ receipt, hasPending: false, message: '' })
})
