import { CommandTooLargeError } from '#/core/backend/codec/frame'
import { BackendError, NotSentError } from '#/core/backend/errors'
import { errorCode } from '#/core/journal/codedError'
import { ManualClock, settle } from '#/platform/testing/ManualClock'
import { MemoryStorage } from '#/platform/testing/MemoryStorage'

import { isUncertainResult, PendingOperations } from './PendingOperations'

const KEY = 'muhe.pending.v1:https://service.test:7'
const BUY = '220105'
const SCOPE = 'commerce:buy'
const ORDER = { productId: 3, quantity: 1 }
const PASSWORD = { tradePassword: '123456' }

const refusal = (code: string, data?: object) => new BackendError(`服务端 ${code}`, code, undefined, undefined, data)
const wrongPassword = () => refusal('FORBIDDEN', { reason: 'TRADE_PASSWORD_INCORRECT' })
const lost = () => new BackendError('实时请求超时，请稍后重试')

type Fault = 'lose reply' | 'lose request' | Error | undefined

/** A shop that charges once for each request id and loses or refuses what the test says. */
const shop = () => {
  const orders = new Map<string, object>()
  const seen: Record<string, unknown>[] = []
  const faults: Fault[] = []
  const send = async (_code: string, data: Record<string, unknown>) => {
    seen.push(data)
    const fault = faults.shift()
    if (fault instanceof Error) throw fault
    if (fault === 'lose request') throw lost()
    const requestId = String(data.requestId)
    if (!orders.has(requestId)) orders.set(requestId, { orderNo: orders.size + 1 })
    if (fault === 'lose reply') throw lost()
    return orders.get(requestId)
  }
  return { orders, seen, faults, send }
}

const setUp = (storage = new MemoryStorage()) => {
  const journal = new PendingOperations(storage, KEY, new ManualClock())
  const service = shop()
  const buy = (order: object = ORDER) => journal.execute(service.send, BUY, { ...order }, SCOPE, PASSWORD)
  const outcome = (run: Promise<unknown>) => run.then(() => 'confirmed', errorCode)
  const kept = async () => (await journal.pending()).length
  return { storage, journal, service, buy, outcome, kept }
}

test('a purchase whose reply was lost is checked after a restart and charged once', async () => {
  const { storage, journal, service, buy } = setUp()
  service.faults.push('lose reply')
  const failure: unknown = await buy().catch((error: unknown) => error)
  expect(isUncertainResult(failure)).toBe(true)
  expect(await journal.pending('commerce:')).toMatchObject([{ scope: SCOPE, code: BUY, data: ORDER }])
  expect(storage.values.get(KEY)).not.toContain(PASSWORD.tradePassword)

  const restarted = new PendingOperations(storage, KEY, new ManualClock())
  for (const { code, data, scope } of await restarted.pending()) {
    expect(await restarted.execute(service.send, code, data, scope, PASSWORD)).toEqual({ orderNo: 1 })
  }
  expect(service.orders.size).toBe(1)
  expect(service.seen[1]).toEqual(service.seen[0])
  expect(await restarted.pending()).toEqual([])
})

// An entry goes exactly when the server confirmed it or nothing can have moved under its request id.
test.each<[string, Fault[], string, number]>([
  ['confirmed', [], 'confirmed', 0],
  ['reply lost', ['lose reply'], 'RESULT_UNKNOWN', 1],
  ['never sent', ['lose request'], 'RESULT_UNKNOWN', 1],
  ['an unexpected failure', [new TypeError('x is undefined')], 'RESULT_UNKNOWN', 1],
  ['refused', [refusal('INSUFFICIENT_BALANCE')], 'INSUFFICIENT_BALANCE', 0],
  ['refused unread', [refusal('RATE_LIMITED')], 'RATE_LIMITED', 0],
  ['too large to be sent', [new CommandTooLargeError()], 'PROTOCOL_ERROR', 0],
  ['held back while the channel is down', [new NotSentError('连接恢复后可继续操作')], 'NETWORK_ERROR', 0],
  ['wrong password', [wrongPassword()], 'FORBIDDEN', 0],
  ['request id known with other content', [refusal('DUPLICATE_BUSINESS')], 'PENDING_OPERATION', 1],
  ['lost, then confirmed', ['lose reply', undefined], 'confirmed', 0],
  ['lost, then refused', ['lose reply', refusal('CONFLICT')], 'CONFLICT', 0],
  ['lost, then refused unread', ['lose reply', refusal('RATE_LIMITED')], 'RESULT_UNKNOWN', 1],
  ['lost, then session refused', ['lose reply', refusal('UNAUTHORIZED')], 'RESULT_UNKNOWN', 1],
  ['lost, then wrong password', ['lose reply', wrongPassword()], 'FORBIDDEN', 1],
  ['wrong password, then refused unread', [wrongPassword(), refusal('RATE_LIMITED')], 'RATE_LIMITED', 0],
])('%s', async (_name, faults, expected, entries) => {
  const { service, buy, outcome, kept } = setUp()
  service.faults.push(...faults)
  let last = ''
  for (let send = 0; send < Math.max(1, faults.length); send++) last = await outcome(buy())
  expect([last, await kept()]).toEqual([expected, entries])
  expect(new Set(service.seen.map(({ requestId }) => requestId)).size).toBe(1)
})

// What the server refused at every send for its password holds nothing back, also when the app was killed over it.
test.each<[string, Fault[], string]>([
  ['only wrong passwords', [wrongPassword(), wrongPassword()], 'confirmed'],
  ['a lost reply before the wrong password', ['lose reply', wrongPassword()], 'PENDING_OPERATION'],
  ['a lost reply after the wrong password', [wrongPassword(), 'lose reply'], 'PENDING_OPERATION'],
])('after %s and a restart another order can be placed or not', async (_name, faults, expected) => {
  const first = setUp()
  first.service.faults.push(...faults)
  for (let send = 0; send < faults.length; send++) await first.outcome(first.buy())
  const { buy, outcome, kept } = setUp(first.storage)
  expect(await outcome(buy({ productId: 4, quantity: 1 }))).toBe(expected)
  expect(await kept()).toBe(expected === 'confirmed' ? 0 : 1)
})

test('a refused payment that was given up leaves the device with the next look', async () => {
  const { storage, service, buy, outcome, kept } = setUp()
  service.faults.push(wrongPassword())
  await outcome(buy())
  expect([await kept(), storage.values.get(KEY)]).toEqual([0, '[]'])
})

test('a double tap sends one command; another order waits until the first is settled', async () => {
  const { service, buy, outcome } = setUp()
  service.faults.push('lose reply')
  const same = { quantity: 1, productId: 3 }
  const other = { productId: 4, quantity: 1 }
  expect(await Promise.all([buy(), buy(same), buy(other)].map(outcome))).toEqual([
    'RESULT_UNKNOWN',
    'RESULT_UNKNOWN',
    'PENDING_OPERATION',
  ])
  expect(await outcome(buy(other))).toBe('PENDING_OPERATION')
  expect(service.seen).toHaveLength(1)
  expect(await outcome(buy(same))).toBe('confirmed')
})

test.each([
  ['no JSON', '[{'],
  ['no list', '{}'],
  ['an entry that is no record', '[null]'],
  ['an entry without data', '[{"scope":"a","code":"220105","requestId":"mh-1-2","createdAt":""}]'],
])('a stored journal with %s is never written over, and nothing is sent', async (_name, text) => {
  const { storage, service, buy, journal } = setUp()
  storage.values.set(KEY, text)
  const unreadable = { code: 'LOCAL_STORAGE_ERROR', message: '未确认操作暂时无法读取，请重试' }
  await expect(buy()).rejects.toMatchObject(unreadable)
  await expect(journal.pending()).rejects.toMatchObject(unreadable)
  expect([storage.values.get(KEY), service.seen]).toEqual([text, []])
})

test('nothing is sent that could not be written down, and nothing is written down that can never be sent', async () => {
  const { storage, service, buy, kept, journal } = setUp()
  storage.set = async () => {
    throw new Error('disk full')
  }
  await expect(buy()).rejects.toThrow('无法保存操作凭据，本次尚未提交，请重试')
  await expect(buy({ productId: '99999999999999999999' })).rejects.toThrow('编号超出允许范围')
  await expect(journal.execute(service.send, BUY, ORDER, SCOPE)).rejects.toThrow('请输入交易密码')
  expect([service.seen, await kept()]).toEqual([[], 0])
})

test('passwords and codes that an entry holds at any depth are removed from the device', async () => {
  const { storage, journal } = setUp()
  const entry = { scope: 'a', code: '210102', requestId: 'mh-1-2', createdAt: '' }
  storage.values.set(
    KEY,
    JSON.stringify([{ ...entry, data: { code: 'X', list: [{ smsCode: '1', TradePassword: '2' }] } }]),
  )
  expect(await journal.pending()).toEqual([{ ...entry, data: { code: 'X', list: [{}] } }])
  await settle()
  expect(storage.values.get(KEY)).not.toMatch(/smsCode|password/i)
})

test('operations of different scopes run side by side and none overwrites another', async () => {
  const { service, journal, outcome, kept } = setUp()
  const scopes = ['a', 'b', 'c']
  service.faults.push('lose reply', 'lose reply', undefined)
  const outcomes = scopes.map(scope => outcome(journal.execute(service.send, '210107', { scope }, scope)))
  expect((await Promise.all(outcomes)).sort()).toEqual(['RESULT_UNKNOWN', 'RESULT_UNKNOWN', 'confirmed'])
  expect(await kept()).toBe(2)
})
