/*
 * Tests how `TribeOperationController` keeps an operation on the device around its sending, so
 * that a lost reply can be settled by sending the same request again. `setUp` gives a memory
 * storage, a queue of answers and a log of what was sent. Each call of `start` makes a new
 * controller over the same storage, which is how a restart is played. The tests then compare
 * failure codes, the stored entry and the log.
 */
import { BackendError } from '#/core/backend/errors'
import { failureOf } from '#/core/backend/testing/realtimeRig'
import { held } from '#/platform/testing/held'
import { MemoryStorage } from '#/platform/testing/MemoryStorage'
import { settle } from '#/platform/testing/ManualClock'

import { tribeEnvironment, tribeOperationStorageKey } from './journal'
import type { TribeOperation, TribeOperationInput } from './operation'
import { TribeOperationController } from './OperationController'
import { parseTribeReceipt, type TribeReceipt } from './receipts'
import { RECEIPTS } from './testing/replies'

const SCOPE = { environment: tribeEnvironment([' b', 'a', '', 'b ']), userId: '12' }
/**
 * The names in SCOPE arrive trimmed, sorted and without blanks or repeats: ' b', 'a', '' and 'b '
 * become a,b, with the comma escaped in the key.
 */
const KEY = '@halvane/tribe/pending/v1/a%2Cb/12'
const BUY: TribeOperationInput = { action: 'BUY', listingId: '007', quantity: '3', unitPrice: '0.07' }
const FIRE: TribeOperationInput = { action: 'BUY_FIRE', amount: '2', fireTradeAmountUnit: 'FIRE_CRYSTAL' }

/**
 * Has no code, so nothing tells whether the server carried the operation out.
 */
const LOST = new BackendError('实时请求超时，请稍后重试')
/**
 * The message is left empty, so the texts for the user that the tests expect must come from the
 * code or the reason.
 */
const refused = (code: string, reason?: string, more = {}) =>
  new BackendError('', code, undefined, undefined, { reason, ...more })

const setUp = () => {
  const storage = new MemoryStorage()
  const sent: TribeOperation[] = []
  // Taken from the front, one for each send. An Error is thrown, a promise is handed on so that a
  // test can hold the reply back, and an object overrides fields of the standard receipt. When the
  // queue is empty, the standard receipt comes back unchanged.
  const answers: (object | Error | Promise<TribeReceipt>)[] = []
  const start = (createRequestId?: () => string) =>
    new TribeOperationController({
      scope: SCOPE,
      storage,
      createRequestId,
      execute: async operation => {
        sent.push(operation)
        const answer = answers.shift()
        if (answer instanceof Error) throw answer
        if (answer instanceof Promise) return answer
        return parseTribeReceipt({ ...RECEIPTS[operation.action as 'BUY'], requestId: operation.requestId, ...answer })
      },
    })
  // Gives null when nothing is stored under the key, which is how the tests see that an entry was
  // cleared.
  const stored = () => JSON.parse(storage.values.get(KEY) ?? 'null') as Record<string, object> | null
  return { storage, sent, answers, start, stored }
}

test('the key names the backend and the user', () => {
  expect(tribeOperationStorageKey(SCOPE)).toBe(KEY)
})

test('an operation is on the device before it is sent, and gone once it is confirmed', async () => {
  const { start, stored, answers, sent } = setUp()
  const reply = held<TribeReceipt>()
  answers.push(reply.promise)
  const operations = start()
  const done = operations.submit(BUY)
  // Lets the submit get as far as waiting for its reply, so the next check sees the storage while
  // the outcome is still open.
  await settle()
  expect(stored()?.payload).toEqual(sent[0])
  expect(await failureOf(operations.submit(BUY))).toMatch('BUSY')
  reply.resolve(parseTribeReceipt({ ...RECEIPTS.BUY, requestId: sent[0]?.requestId }))
  expect(await done).toMatchObject({ tradeId: '5' })
  expect([stored(), operations.getSnapshot().pending]).toEqual([null, null])
})

// In each row the server may have carried the operation out, so the entry has to stay. BUY asks
// for 3 at 0.07, which makes 0.21, so a receipt of 0.22 does not fit; FIRE asks for 2 and is told
// 3.
test.each<[string, TribeOperationInput, object | Error]>([
  ['a lost reply', BUY, LOST],
  ['an error without a code', BUY, new Error('?')],
  ['a number that is taken', BUY, refused('DUPLICATE_BUSINESS', 'REQUEST_ID_REUSED')],
  ['a receipt for another request', BUY, { requestId: 'another-1' }],
  ['a receipt with another price', BUY, { gemAmount: '0.22' }],
  ['a receipt that breaks a rule', BUY, { feeGem: '1' }],
  ['a receipt for another amount', FIRE, { assetAmount: '3' }],
])('%s leaves the operation open, and only the same one can go out again', async (_, input, answer) => {
  const { start, answers, sent, stored } = setUp()
  answers.push(answer)
  await failureOf(start().submit(input))
  const entry = stored()
  expect(entry?.payload).toEqual(sent[0])

  const afterRestart = start()
  // Even the same input is turned away as a new submit. Only `retry` may send, because it repeats
  // the stored operation with its request id.
  expect(await failureOf(afterRestart.submit(input))).toMatch('PENDING_OPERATION')
  // The queue is empty by now, so this send gets a fitting receipt and the entry can go.
  await afterRestart.retry()
  expect(sent[1]).toEqual(sent[0])
  expect(stored()).toBeNull()
})

test('a refusal for good ends the operation, with the reason for the user', async () => {
  const { start, answers, stored } = setUp()
  // This refusal settles the outcome, unlike the answers above, so nothing is left to retry and
  // the user is told to refresh.
  answers.push(refused('CONFLICT', 'PRICE_CHANGED'))
  const operations = start()
  expect(await failureOf(operations.submit(BUY))).toBe('CONFLICT: 价格已变化，请重新选择')
  expect(stored()).toBeNull()
  expect(operations.getSnapshot()).toMatchObject({ busy: false, pending: null, failure: { recovery: 'refresh' } })
})

test('a refusal that could not be cleared away is told again after a restart, and never sent', async () => {
  const { start, answers, storage, sent, stored } = setUp()
  answers.push(refused('INSUFFICIENT_BALANCE', 'USER_BALANCE_INSUFFICIENT', { assetCode: 'GEM' }))
  // Kept so that it can be put back. While deleting fails, the refusal is known but its entry
  // stays on the device.
  const { delete: remove } = storage
  storage.delete = async () => {
    throw new Error('disk')
  }
  expect(await failureOf(start().submit(BUY))).toMatch('JOURNAL_CLEAR_FAILED')
  storage.delete = remove
  const operations = start()
  await operations.restore()
  expect(operations.getSnapshot().error).toBe('宝石不足')
  // Deleting works again, so the retry clears the entry and repeats the stored refusal. The count
  // of 1 below shows that only the first submit was sent.
  expect(await failureOf(operations.retry())).toBe('INSUFFICIENT_BALANCE: 宝石不足')
  expect([sent.length, stored()]).toEqual([1, null])
})

test('nothing is sent that the device could not keep', async () => {
  const { start, storage, sent } = setUp()
  const operations = start()
  await operations.restore()
  // Set after the restore, so that the failure meets the write and not the first read.
  storage.failure = new Error('disk')
  expect(await failureOf(operations.submit(BUY))).toMatch('JOURNAL_WRITE_FAILED')
  // A new controller has to read the storage first, so here it is the read that fails.
  expect(await failureOf(start().restore())).toMatch('JOURNAL_READ_FAILED')
  storage.failure = null
  await operations.retry().catch(() => undefined)
  expect(sent).toEqual([])
})

// Each row changes one part of an entry that is otherwise valid. The older purchase lacks the unit
// that FIRE carries, and DUPLICATE_BUSINESS cannot stand as a refusal because it leaves the
// outcome open.
test.each<[string, object, string]>([
  [
    'an older purchase',
    { payload: { action: 'BUY_FIRE', amount: '2', requestId: 'request-1' } },
    'LEGACY_FIRE_PENDING',
  ],
  ['an older claim', { payload: { action: 'CLAIM_HIDE', requestId: 'request-1' } }, 'LEGACY_CLAIM_PENDING'],
  ["another user's entry", { scope: { ...SCOPE, userId: '13' } }, 'JOURNAL_INVALID'],
  ['a short request id', { payload: { action: 'CLAIM_CAMP', requestId: 'short-1' } }, 'JOURNAL_INVALID'],
  ['an open outcome as a refusal', { rejectedCode: 'DUPLICATE_BUSINESS' }, 'JOURNAL_INVALID'],
])('%s is neither sent nor thrown away', async (_, change, code) => {
  const { start, storage, sent } = setUp()
  const payload = { action: 'CLAIM_CAMP', requestId: 'request-1' }
  const text = JSON.stringify({
    schemaVersion: 1,
    scope: SCOPE,
    payload,
    createdAt: '2026-03-02T04:00:00.000Z',
    ...change,
  })
  storage.values.set(KEY, text)
  expect(await failureOf(start().retry())).toMatch(code)
  // The stored text is compared whole, so even rewriting the entry in another form would fail the
  // test.
  expect([sent, storage.values.get(KEY)]).toEqual([[], text])
})

test('a reply that comes after the session has ended changes nothing', async () => {
  const { start, answers, sent, stored } = setUp()
  const reply = held<TribeReceipt>()
  answers.push(reply.promise)
  const operations = start()
  const outcome = failureOf(operations.submit(BUY))
  // Makes sure that the operation is out before the session ends, so `dispose` falls between the
  // sending and the reply.
  await settle()
  operations.dispose()
  reply.resolve(parseTribeReceipt({ ...RECEIPTS.BUY, requestId: sent[0]?.requestId }))
  expect(await outcome).toMatch('SESSION_CHANGED')
  // The entry stays although the receipt was good, so a later controller can still settle it with
  // the same request id.
  expect(stored()?.payload).toEqual(sent[0])
})

test('a request id is used once', async () => {
  const { start } = setUp()
  // Gives the same id each time. The first submit is confirmed and leaves nothing pending, so the
  // second is refused for its id alone.
  const operations = start(() => 'request-1')
  await operations.submit(BUY)
  expect(await failureOf(operations.submit(BUY))).toMatch('INVALID_REQUEST_ID')
})
