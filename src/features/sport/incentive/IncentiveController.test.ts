/*
 * Drives the controller through the two steps of a contribution with fake actions and checks the
 * state in its snapshots. A small rig holds the controller, its actions and a way to show a new
 * position; the tests differ in how the contribution ends: booked, held open, cancelled, unknown
 * or refused. The amounts rely on a fixture that offers exactly 50 available equity beside the
 * position of 100.
 */
import { codedError } from '#/core/journal/codedError'
import { tradePasswordCancelled } from '#/core/session/tradePasswordPayments'
import { held } from '#/platform/testing/held'

import { toIncentiveData } from './dividend/dividend'
import { IncentiveController } from './IncentiveController'
import { dividendWith } from './dividend/testing'

jest.mock('#/platform/haptics', () => ({ haptics: { success: () => undefined } }))

const dataAt = (position: string) => toIncentiveData(dividendWith('position', position), true)

const open = (onContribute: (amount: string) => Promise<unknown>) => {
  const actions = { onContribute: jest.fn(onContribute), onRefresh: async () => undefined }
  const controller = new IncentiveController(dataAt('100'), actions)
  controller.openContribution()
  return {
    controller,
    actions,
    state: controller.getSnapshot,
    // Plays the part of a new render: the data changes while the actions object stays the same, so
    // its mock keeps counting calls.
    show: (at: string) => controller.update(dataAt(at), actions),
  }
}

/**
 * The first call moves on to the confirmation and the second one sends. A rejected contribution
 * doesn't throw here, because the controller turns it into state.
 */
const confirm = async ({ controller }: ReturnType<typeof open>, amount: string) => {
  controller.enterAmount(amount)
  await controller.contribute()
  await controller.contribute()
}

// '0.000' is a well-formed zero and meets the check for a positive amount, while '' and '1.'
// already fail to parse. The last row exceeds 50 by the smallest step of 18 decimals, which a
// floating-point comparison would miss.
test.each([
  ['0', '投入数量必须大于 0'],
  ['0.000', '投入数量必须大于 0'],
  ['', '请输入有效数量，最多支持 18 位小数'],
  ['1.', '请输入有效数量，最多支持 18 位小数'],
  ['-1', '请输入有效数量，最多支持 18 位小数'],
  ['50.000000000000000001', '可用股权不足，请调整投入数量'],
])('the amount %p stays in the first step', async (amount, error) => {
  const { controller, state } = open(async () => undefined)
  controller.enterAmount(amount)
  await controller.contribute()
  expect(state()).toMatchObject({ confirming: false, error, amount })
})

test('an amount is confirmed, sent in its shortest form and told as contributed', async () => {
  const rig = open(async () => undefined)
  // The first step trims the spaces and drops the trailing zero, so the text that the user
  // confirms is the text that is sent.
  rig.controller.enterAmount(' 12.50 ')
  await rig.controller.contribute()
  expect(rig.state()).toMatchObject({ confirming: true, amount: '12.5' })
  expect(rig.actions.onContribute).not.toHaveBeenCalled()
  await rig.controller.contribute()
  expect(rig.actions.onContribute).toHaveBeenCalledWith('12.5')
  expect(rig.state()).toMatchObject({ dialog: 'contribution', succeeded: true, amount: '12.5', busy: false })
  rig.controller.close()
  rig.controller.openContribution()
  expect(rig.state()).toMatchObject({ succeeded: false, confirming: false, amount: '' })
})

test('the balance is checked again before anything is sent, and a double tap sends once', async () => {
  const answer = held<void>()
  const rig = open(() => answer.promise)
  rig.controller.enterAmount('50')
  await rig.controller.contribute()
  rig.controller.update({ ...dataAt('100'), availableEquity: '49' }, rig.actions)
  await rig.controller.contribute()
  expect(rig.state().error).toBe('可用股权不足，请调整投入数量')
  expect(rig.actions.onContribute).not.toHaveBeenCalled()
  rig.show('100')
  // The first call runs up to its await and sets busy before the second one begins, so the second
  // returns at once.
  const both = [rig.controller.contribute(), rig.controller.contribute()]
  expect(rig.state()).toMatchObject({ dialog: null, busy: true })
  answer.resolve()
  await Promise.all(both)
  expect(rig.actions.onContribute).toHaveBeenCalledTimes(1)
})

// Cancelling isn't treated as a failure: no error is set, and nothing marks the contribution as
// finished, so the next opening keeps the amount.
test('closing the trade password leaves the confirmation for the next opening', async () => {
  const rig = open(() => Promise.reject(tradePasswordCancelled()))
  await confirm(rig, '7')
  expect(rig.state()).toMatchObject({ dialog: null, error: '', busy: false })
  rig.controller.openContribution()
  expect(rig.state()).toMatchObject({ confirming: true, amount: '7' })
})

test('an unconfirmed result outlives its dialog until the position shows it, however it is written', async () => {
  const rig = open(() => Promise.reject(codedError('RESULT_UNKNOWN', '操作结果待确认')))
  await confirm(rig, '7.5')
  expect(rig.state()).toMatchObject({ dialog: 'contribution', unconfirmed: true, error: '操作结果待确认' })
  await rig.controller.contribute()
  expect(rig.actions.onContribute).toHaveBeenCalledTimes(1)
  rig.controller.close()
  rig.controller.openContribution()
  // 100 isn't the expected 107.5, so the result stays unconfirmed. The later 107.50 matches
  // because the two are compared as units, not as text.
  rig.show('100')
  expect(rig.state()).toMatchObject({ dialog: 'contribution', unconfirmed: true, amount: '7.5' })
  rig.show('107.50')
  expect(rig.state()).toMatchObject({ dialog: null, unconfirmed: false })
  rig.controller.openContribution()
  expect(rig.state()).toMatchObject({ confirming: false, amount: '', error: '' })
})

test('the way to the records is open while an unconfirmed result is read again', async () => {
  const rig = open(() => Promise.reject(codedError('RESULT_UNKNOWN', '操作结果待确认')))
  await confirm(rig, '7')
  const answer = held<undefined>()
  // Takes effect without an update, because the controller holds this same object and reads
  // onRefresh at the time of the call.
  rig.actions.onRefresh = () => answer.promise
  const refresh = rig.controller.refreshPosition()
  rig.controller.close()
  answer.resolve(undefined)
  await refresh
  expect(rig.state()).toMatchObject({ dialog: null, unconfirmed: true, busy: false })
})

test('a refused contribution can be tried again from its confirmation', async () => {
  const rig = open(() => Promise.reject(codedError('INSUFFICIENT_BALANCE', '股权余额不足')))
  await confirm(rig, '7')
  expect(rig.state()).toMatchObject({
    dialog: 'contribution',
    confirming: true,
    unconfirmed: false,
    error: '股权余额不足',
  })
  await rig.controller.contribute()
  expect(rig.actions.onContribute).toHaveBeenCalledTimes(2)
})
