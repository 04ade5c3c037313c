import { codedError } from '#/core/journal/codedError'
import { tradePasswordCancelled } from '#/core/session/tradePasswordPayments'
import { settle } from '#/platform/testing/ManualClock'

import { type BlindBoxOpenReceipt, readBlindBoxOpenReceipt, readBlindBoxZone } from '../protocol'
import { equipmentReply, receiptReply, zoneReply } from '../testing'
import { BoxOpening, type OpeningInputs, openingRules } from './BoxOpening'

const zone = readBlindBoxZone(zoneReply())
const receipt = readBlindBoxOpenReceipt(receiptReply())

const begin = (change: Partial<OpeningInputs> = {}) => {
  let answer: { resolve: (receipt: BlindBoxOpenReceipt) => void; reject: (failure: unknown) => void } | undefined
  const send = () => new Promise<BlindBoxOpenReceipt>((resolve, reject) => (answer = { resolve, reject }))
  const inputs = {
    zone,
    availableCandy: '28',
    loading: false,
    checkingPending: false,
    onOpen: jest.fn(send),
    onRetryPending: jest.fn(send),
    onRetry: jest.fn(),
    ...change,
  }
  const opening = new BoxOpening(inputs)
  const state = () => opening.getSnapshot()
  const fail = async (failure: unknown) => {
    answer?.reject(failure)
    await settle()
  }
  const succeed = async (won = receipt) => {
    answer?.resolve(won)
    await settle()
  }
  return { opening, inputs, state, fail, succeed }
}

test('a box is paid once however often the button is pressed, then revealed and shown', async () => {
  const { opening, inputs, state, succeed } = begin()
  opening.ask()
  expect(state().confirming).toBe(zone)
  void opening.pay()
  void opening.pay()
  expect(inputs.onOpen).toHaveBeenCalledTimes(1)
  expect(inputs.onOpen).toHaveBeenCalledWith({ zoneId: '4', configVersion: '7' })
  expect(state()).toMatchObject({ busy: true, confirming: undefined })
  await succeed()
  expect(state().reveal).toEqual({ equipment: receipt.equipment, prizes: zone.prizes })
  opening.back()
  expect(state()).toMatchObject({ reveal: undefined, won: receipt.equipment, busy: false })
  opening.back()
  expect(state().won).toBeUndefined()
})

test.each<[string, Partial<OpeningInputs>]>([
  ['one with an open outcome is settled', { pendingError: '暂时无法核对' }],
  ['the journal is read', { checkingPending: true }],
  ['the balance is known', { availableCandy: undefined }],
  ['the zone is read again', { loading: true }],
])('no box is asked for until %s', (_, change) => {
  const { opening, state } = begin(change)
  opening.ask()
  expect(state().confirming).toBeUndefined()
})

test('the exact price is enough, and the smallest amount less is not', () => {
  const { inputs, state } = begin()
  expect(openingRules(state(), inputs).candyShort).toBe(false)
  const short = { ...inputs, availableCandy: '27.999999999999999999' }
  expect(openingRules(state(), short).candyShort).toBe(true)
})

test('a price that changed under the question is refused before anything is paid', async () => {
  const { opening, inputs, state } = begin()
  opening.ask()
  opening.update({ ...inputs, zone: { ...zone, price: '27' } })
  await opening.pay()
  expect(inputs.onOpen).not.toHaveBeenCalled()
  expect(state()).toMatchObject({ confirming: zone, outdated: true, errorText: expect.stringContaining('规则已更新') })
})

test.each([
  ['a refusal brings the question back with its reason', codedError('INSUFFICIENT_BALANCE', ''), zone, '可用糖果不足'],
  ['an open outcome stays on the page', codedError('RESULT_UNKNOWN', ''), undefined, '开盒结果暂未确认'],
  [
    'maintenance speaks for itself',
    codedError('RESULT_UNKNOWN', '系统维护至 10:00'),
    undefined,
    '系统维护至 10:00。开盒结果暂未确认',
  ],
])('%s', async (_, failure, confirming, text) => {
  const { opening, inputs, state, fail } = begin()
  opening.ask()
  void opening.pay()
  await fail(failure)
  expect(state()).toMatchObject({ busy: false, confirming, errorText: expect.stringContaining(text) })
  expect(inputs.onRetry).toHaveBeenCalledTimes(1)
})

test.each([
  ['that never reached the server', codedError('NETWORK_ERROR', ''), true, '开盒结果暂未确认'],
  ['that the server refused', codedError('NOT_FOUND', ''), false, '该专区已关闭'],
])('a check %s tells how the earlier opening stands', async (_, failure, unconfirmed, text) => {
  const { opening, state, fail } = begin()
  void opening.recheck()
  await fail(failure)
  expect(state()).toMatchObject({ unconfirmed, errorText: expect.stringContaining(text) })
})

test('closing the trade password says nothing', async () => {
  const { opening, inputs, state, fail } = begin()
  opening.ask()
  void opening.pay()
  await fail(tradePasswordCancelled())
  expect(state()).toMatchObject({ busy: false, confirming: undefined, errorText: '' })
  expect(inputs.onRetry).not.toHaveBeenCalled()
})

test('an earlier opening from another zone is revealed without this pool', async () => {
  const { opening, state, succeed } = begin({ pendingError: undefined })
  void opening.recheck()
  await succeed(readBlindBoxOpenReceipt(receiptReply({ equipment: equipmentReply({ zoneId: 1 }) })))
  expect(state().reveal?.prizes).toEqual([])
})

test('a prize that comes after the page has gone shows nowhere', async () => {
  const { opening, state, succeed } = begin()
  opening.ask()
  void opening.pay()
  opening.close()
  await succeed()
  expect(state().reveal).toBeUndefined()
})
