import { BackendError } from '#/core/backend/errors'
import { codedError } from '#/core/journal/codedError'
import { ManualClock } from '#/platform/testing/ManualClock'
import { MemoryStorage } from '#/platform/testing/MemoryStorage'

import type { AppSession } from '../AppSession'
import type { SessionFeatures } from '../features'
import type { TradePassword } from '../tradePassword'
import { tradePasswordCancelled } from '../tradePasswordPayments'
import { lifestyleReader } from './lifestyleReader'
import { PendingOperations } from './PendingOperations'

/** A user who reads the summary, types these passwords and then closes the panel. */
const panel = (passwords: string[], summaries: string[]): TradePassword => ({
  openSettings: () => {},
  confirmPayment: async (summary, operation) => {
    summaries.push(summary)
    for (const tradePassword of passwords) {
      try {
        return await operation({ tradePassword })
      } catch (error) {
        const { data } = error as { data?: { reason?: string } }
        if (!data?.reason?.startsWith('TRADE_PASSWORD')) throw error
      }
    }
    throw tradePasswordCancelled()
  },
})

const setUp = (passwords: string[] = [], features: SessionFeatures = {}) => {
  let epoch = 1
  const requestLifestyle = jest.fn(async (_code: string, data: { tradePassword?: string } = {}): Promise<unknown> => {
    if (data.tradePassword === '000000') {
      throw new BackendError('交易密码错误', 'FORBIDDEN', '', 0, { reason: 'TRADE_PASSWORD_INCORRECT' })
    }
    return { done: true }
  })
  const refreshLifestyle = jest.fn()
  const getSessionEpoch = () => epoch
  let state = { user: { id: 7 }, sessionEpoch: epoch, connectionState: 'ready', lifestyleRevision: 0 }
  const getSnapshot = () => ({ ...state, getSessionEpoch, requestLifestyle, refreshLifestyle }) as unknown as AppSession
  const storage = new MemoryStorage()
  const journalOf = (scope: string) => new PendingOperations(storage, scope, new ManualClock())
  const journal = journalOf('https://service.test:7')
  const services = { backend: 'https://service.test', journalOf }
  const summaries: string[] = []
  const read = lifestyleReader({ features, getSnapshot }, panel(passwords, summaries), services)
  const publish = (change: Partial<typeof state>) => void (state = { ...state, ...change })
  const signInAgain = () => publish({ sessionEpoch: ++epoch })
  return { read, journal, requestLifestyle, refreshLifestyle, publish, signInAgain, summaries }
}

const UPGRADE = ['210105', { expectedLevel: 1 }, 'movement:upgrade'] as const

test('a wrong password and then the right one are one operation to the server', async () => {
  const { read, journal, requestLifestyle, refreshLifestyle } = setUp(['000000', '123456'])
  expect(await read().mutate(...UPGRADE)).toEqual({ done: true })
  const [first, second] = requestLifestyle.mock.calls.map(([, data]) => data as { requestId: string })
  expect(second?.requestId).toBe(first?.requestId)
  expect(await journal.pending()).toEqual([])
  expect(refreshLifestyle).toHaveBeenCalledTimes(1)
})

test('a payment dropped after a wrong password leaves its scope free', async () => {
  const { read } = setUp(['000000'])
  await expect(read().mutate(...UPGRADE)).rejects.toMatchObject({ code: 'TRADE_PASSWORD_CANCELLED' })
  expect(await read().getPending()).toEqual([])
  await expect(read().retryPending('movement:upgrade')).rejects.toThrow('未找到待确认操作，请刷新查看最新状态')
})

test('a reply that does not confirm the operation keeps it for checking under its exact scope', async () => {
  const receipts = jest.fn().mockImplementationOnce(() => {
    throw codedError('RESULT_UNKNOWN', '操作回执暂不完整，请使用原操作核对结果。')
  })
  const { read, requestLifestyle } = setUp([], { receiptChecks: { '210102': receipts } })
  await expect(read().mutate('210102', { code: 'A' }, 'movement:activate')).rejects.toMatchObject({
    code: 'RESULT_UNKNOWN',
  })
  await expect(read().retryPending('movement:act')).rejects.toThrow('未找到待确认操作')
  expect(await read().retryPending('movement:activate')).toEqual({ done: true })
  expect(requestLifestyle.mock.calls[1]).toEqual(requestLifestyle.mock.calls[0])
})

test('a refusal makes all screens look again, at once or at the end of a check', async () => {
  const { read, requestLifestyle, refreshLifestyle } = setUp()
  requestLifestyle.mockRejectedValueOnce(new BackendError('已售罄', 'CONFLICT'))
  await expect(read().mutate('210107', {}, 'any')).rejects.toMatchObject({ code: 'CONFLICT' })
  expect(refreshLifestyle).toHaveBeenCalledTimes(1)
  requestLifestyle.mockRejectedValueOnce(new BackendError('超时', 'TIMEOUT'))
  await expect(read().mutate('210107', {}, 'any')).rejects.toMatchObject({ code: 'RESULT_UNKNOWN' })
  requestLifestyle.mockRejectedValueOnce(new BackendError('已售罄', 'CONFLICT'))
  await expect(read().retryPending('any')).rejects.toMatchObject({ code: 'CONFLICT' })
  expect(refreshLifestyle).toHaveBeenCalledTimes(2)
})

test('a command whose feature brought no receipt check is refused before it is written down', async () => {
  const { read, journal, requestLifestyle } = setUp()
  await expect(read().mutate('210102', {}, 'movement:activate')).rejects.toMatchObject({ code: 'FORBIDDEN' })
  expect([requestLifestyle.mock.calls, await journal.pending()]).toEqual([[], []])
})

test('what was begun before a new sign-in fails, its outcome stays open', async () => {
  const { read, journal, requestLifestyle, signInAgain } = setUp()
  const api = read()
  requestLifestyle.mockImplementationOnce(async () => signInAgain())
  await expect(api.mutate('210107', { a: 1 }, 'any')).rejects.toMatchObject({ code: 'RESULT_UNKNOWN' })
  expect(await journal.pending()).toHaveLength(1)
  await expect(api.request('210101')).rejects.toMatchObject({ code: 'STALE_REQUEST' })
  expect(read().cacheAccountKey).toBe(api.cacheAccountKey)
  expect(read().sessionKey).not.toBe(api.sessionKey)
  await expect(read().request('210101')).resolves.toEqual({ done: true })
})

test('the record changes with its members only, its operations with the session only', () => {
  const { read, publish, signInAgain } = setUp()
  const first = read()
  publish({})
  expect(read()).toBe(first)
  publish({ lifestyleRevision: 1 })
  expect(read()).not.toBe(first)
  expect(read().request).toBe(first.request)
  signInAgain()
  expect(read().request).not.toBe(first.request)
})

test('what has changed by the time of the password stops the payment', async () => {
  const { read, journal, requestLifestyle } = setUp(['123456'])
  const isDearer = () => Promise.reject(new Error('价格已变化'))
  await expect(read().mutate(...UPGRADE, undefined, isDearer)).rejects.toThrow('价格已变化')
  expect(requestLifestyle).not.toHaveBeenCalled()
  expect(await journal.pending()).toEqual([])
})

test('an open payment whose price has changed is not sent again, and the next user does not find it', async () => {
  const { read, requestLifestyle, publish, signInAgain } = setUp(['123456'])
  requestLifestyle.mockRejectedValueOnce(new BackendError('超时', 'TIMEOUT'))
  await expect(read().mutate(...UPGRADE)).rejects.toMatchObject({ code: 'RESULT_UNKNOWN' })
  const isDearer = () => Promise.reject(new Error('价格已变化'))
  await expect(read().retryPending(UPGRADE[2], undefined, isDearer)).rejects.toThrow('价格已变化')
  expect(await read().getPending()).toHaveLength(1)
  publish({ user: { id: 8 } })
  signInAgain()
  expect(await read().getPending()).toEqual([])
})

test('the check of an open payment does not ask as if for a new one', async () => {
  const { read, requestLifestyle, summaries } = setUp(['123456'])
  requestLifestyle.mockRejectedValueOnce(new BackendError('超时', 'TIMEOUT'))
  await expect(read().mutate('210106', { amount: '12.5' }, 'movement:contribute')).rejects.toThrow('操作结果待确认')
  await read().retryPending('movement:contribute')
  expect(summaries).toEqual(['永久投入 12.5 股权', '永久投入 12.5 股权\n若上次未成功，将重新提交'])
})

test('a payment that is settled while the user is asked for the password is not made again', async () => {
  const { read, requestLifestyle } = setUp(['123456'])
  requestLifestyle.mockRejectedValueOnce(new BackendError('超时', 'TIMEOUT'))
  await expect(read().mutate(...UPGRADE)).rejects.toMatchObject({ code: 'RESULT_UNKNOWN' })
  const settle = async () => {
    for (const operation of await read().getPending()) await read().settlePending(operation)
  }
  await expect(read().retryPending(UPGRADE[2], undefined, settle)).rejects.toThrow('未找到待确认操作')
  expect(requestLifestyle).toHaveBeenCalledTimes(1)
})
