import { codedError } from '#/core/journal/codedError'
import type { PendingOperation } from '#/core/session/lifestyle'
import { FakeLifestyle } from '#/core/session/testing/FakeLifestyle'
import { tradePasswordCancelled } from '#/core/session/tradePasswordPayments'

import { ActivationController, isLocked } from './ActivationController'
import type { ActivationPage } from './activationCodes'

const transfer = { userNo: '1000002', quantity: 3, deliveryType: 'PERSONAL' }
const entry: PendingOperation = {
  scope: 'activation:transfer',
  code: '210113',
  data: transfer,
  requestId: 'mh-1',
  createdAt: '2024-05-01T04:00:00Z',
}

const open = async (
  answers: Record<string, unknown> = {},
  pending: PendingOperation[] = [],
  page: ActivationPage = 'activation-transfer',
) => {
  const lifestyle = new FakeLifestyle({ '210101': {}, '210109': [], '210112': {}, ...answers })
  lifestyle.setPending(pending)
  const controller = new ActivationController(page)
  await controller.readJournal(lifestyle.api())
  return { lifestyle, controller, state: controller.getSnapshot, api: lifestyle.api() }
}

const fill = (controller: ActivationController) => {
  controller.edit({ receiver: '1000002', quantity: '3', delivery: 'PERSONAL' })
  return controller.prepare({ userNo: '1000001', transferDisabled: false }, 10)
}

test('a transfer is confirmed, sent once, and its receipt shown over an empty form', async () => {
  const receipt = { ...transfer, nickname: '山间清风', stockCount: 7 }
  const { lifestyle, controller, state, api } = await open({ '210113': receipt })
  expect(fill(controller)).toBe(true)
  await Promise.all([controller.execute(api), controller.execute(api)])
  expect(lifestyle.sent).toEqual([
    { code: '210113', data: transfer, scope: 'activation:transfer' },
    { code: '210112', data: { offset: 0 } },
    { code: '210114', data: { direction: 'ALL', offset: 0 } },
  ])
  expect(state()).toMatchObject({ receipt, receiver: '', quantity: '', action: null, busy: false })
})

test('closing the password panel leaves the form as it was', async () => {
  const { controller, state, api } = await open({ '210113': tradePasswordCancelled() })
  fill(controller)
  await controller.execute(api)
  expect(state()).toMatchObject({ error: '', receiver: '1000002', quantity: '3', action: null })
})

test('a transfer without an answer locks the page until it has been checked', async () => {
  const { lifestyle, controller, state, api } = await open({
    '210113': () => {
      lifestyle.setPending([entry])
      throw codedError('RESULT_UNKNOWN', '…')
    },
  })
  fill(controller)
  await controller.execute(api)
  expect(state()).toMatchObject({ error: '', pending: [entry] })
  expect(isLocked(state())).toBe(true)
  controller.edit({ receiver: '1000003' })
  expect(state().receiver).toBe('1000002')
  expect(fill(controller)).toBe(false)
  await controller.execute(api, entry)
  expect(state().error).toBe('原操作暂未核对成功，请稍后重试。')
  // Checked on another page.
  lifestyle.setPending([])
  await controller.readJournal(api)
  expect(state()).toMatchObject({ error: '', receiver: '', quantity: '', delivery: '' })
})

test('a transfer left from before fills the form, and leaves it once it is settled elsewhere', async () => {
  const { lifestyle, controller, state, api } = await open({}, [entry])
  expect(state()).toMatchObject({ receiver: '1000002', quantity: '3', delivery: 'PERSONAL' })
  lifestyle.setPending([])
  await controller.readJournal(api)
  expect(state()).toMatchObject({ receiver: '', quantity: '', delivery: '', pending: [] })
})

test('a code wakes the partner', async () => {
  const { lifestyle, controller, api } = await open({ '210102': { activated: true, level: 1 } }, [], 'activation-codes')
  controller.chooseCode('CODE')
  expect(await controller.execute(api)).toBe(true)
  expect(lifestyle.sent).toEqual([{ code: '210102', data: { code: 'CODE' }, scope: 'movement:activate' }])
})

test('an activation whose outcome is open concerns the page of codes alone', async () => {
  const activation = { ...entry, scope: 'movement:activate', code: '210102', data: { code: 'CODE' } }
  expect((await open({}, [activation], 'activation-codes')).state().pending).toEqual([activation])
  expect((await open({}, [activation])).state().pending).toEqual([])
})
