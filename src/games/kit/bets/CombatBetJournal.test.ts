import { BackendError, NotSentError } from '#/core/backend/errors'
import { codedError } from '#/core/journal/codedError'
import { held } from '#/platform/testing/held'
import { MemoryStorage } from '#/platform/testing/MemoryStorage'

import { betJournalOf, CombatBetJournal } from './CombatBetJournal'
import { type GameBetInput, gameBetReceiptConfirms, gameBetRecordConfirms, isInput } from './gameBet'

const bet: GameBetInput = {
  gameCode: 'VOD',
  orderNo: 'order-1',
  roundNo: '03020007',
  room: '3',
  betAmount: '5',
  assetCode: 'CANDY',
}
const receipt = {
  orderNo: 'order-1',
  gameCode: 'VOD',
  periodsNum: '03020007',
  assetCode: 'CANDY',
  roomId: 3,
  currentBetAmount: '5.00',
  totalBetAmount: '15',
}
const record = { ...bet, periodsNum: '03020007', status: 'SETTLED' }

const setUp = (stored?: string) => {
  const storage = new MemoryStorage()
  if (stored !== undefined) storage.values.set('bets', stored)
  return { storage, journal: new CombatBetJournal(storage, 'bets', 'VOD') }
}
const stored = (storage: MemoryStorage) => JSON.parse(storage.values.get('bets') ?? 'null') as unknown

test('writes a bet down before it is sent, and lets go of it when the reply confirms it', async () => {
  const { storage, journal } = setUp()
  const send = jest.fn(async () => {
    expect(stored(storage)).toMatchObject([{ input: bet }])
    return receipt
  })
  await expect(journal.submit(bet, send)).resolves.toBe(receipt)
  expect(send).toHaveBeenCalledWith(bet)
  expect(stored(storage)).toBeNull()
})

test.each([
  ['a refusal', new BackendError('本轮已停止投入', 'GAME_BET_CLOSED'), 'GAME_BET_CLOSED', 0],
  ['a bet that the game held back', codedError('BET_NOT_SENT', '页面已变化'), 'BET_NOT_SENT', 0],
  ['a bet that never left the phone', new NotSentError('实时服务尚未连接'), 'NETWORK_ERROR', 0],
  ['a lost answer', new BackendError('实时请求超时，请稍后重试'), 'RESULT_UNKNOWN', 1],
  ['a failure without a code', new Error('?'), 'RESULT_UNKNOWN', 1],
])('after %s of a first attempt the code is kept or the bet is', async (_, failure, code, left) => {
  const { journal } = setUp()
  await expect(journal.submit(bet, () => Promise.reject(failure))).rejects.toMatchObject({ code })
  expect(await journal.pending()).toHaveLength(left)
})

test.each([
  ['taken', async () => receipt, receipt],
  ['refused', () => Promise.reject(new BackendError('余额不足', 'INSUFFICIENT_BALANCE')), { message: '余额不足' }],
])('a bet that the server has %s is told as such, even if the phone can’t let go of it', async (_, answer, told) => {
  const { storage, journal } = setUp()
  const { set } = storage
  const send = () => {
    storage.set = () => Promise.reject(new Error('disk full'))
    return answer()
  }
  expect(await journal.submit(bet, send).catch((failure: unknown) => failure)).toMatchObject(told)
  expect([await journal.pending(), stored(storage)]).toMatchObject([[], [{ input: bet }]])
  storage.set = set
  await journal.submit({ ...bet, orderNo: 'order-2' }, async () => ({ ...receipt, orderNo: 'order-2' }))
  expect(stored(storage)).toBeNull()
})

test('sends a kept bet again as it was written down, and keeps it when that is refused', async () => {
  const { journal } = setUp()
  const lost = () => Promise.reject(new BackendError('超时'))
  await expect(journal.submit(bet, lost)).rejects.toMatchObject({ code: 'RESULT_UNKNOWN' })
  await expect(journal.submit(bet, lost)).rejects.toMatchObject({ code: 'PENDING_OPERATION' })

  const refused = jest.fn(() => Promise.reject(new BackendError('已停止', 'GAME_BET_CLOSED')))
  await expect(journal.submit({ ...bet, betAmount: '500' }, refused, true)).rejects.toMatchObject({
    code: 'RESULT_UNKNOWN',
  })
  expect(refused).toHaveBeenCalledWith(bet)
  await expect(journal.submit(bet, async () => receipt, true)).resolves.toBe(receipt)
  await expect(journal.submit(bet, async () => receipt, true)).rejects.toMatchObject({ code: 'PENDING_OPERATION' })
})

test('a double tap sends once; what is on its way is neither pending nor confirmed by records', async () => {
  const { journal } = setUp()
  const answer = held<unknown>()
  const send = jest.fn(() => answer.promise)
  const both = [journal.submit(bet, send), journal.submit(bet, send)]
  expect(await journal.pending()).toEqual([])
  expect(await journal.pending(true)).toHaveLength(1)
  expect(await journal.confirmRecords([record])).toBe(false)
  answer.resolve({ ...receipt, totalBetAmount: '4' })
  for (const outcome of both) await expect(outcome).rejects.toMatchObject({ code: 'RESULT_UNKNOWN' })
  expect(send).toHaveBeenCalledTimes(1)
  expect(await journal.confirmRecords([record])).toBe(true)
  expect(await journal.pending()).toEqual([])
})

test('reads the single bet of earlier versions, and never writes over what it cannot read', async () => {
  const single = setUp(JSON.stringify({ input: bet, createdAt: 1 }))
  expect(await single.journal.pending()).toEqual([{ input: bet, createdAt: 1 }])

  for (const text of [
    '{',
    JSON.stringify([{ input: bet }]),
    JSON.stringify([{ input: { ...bet, room: 3 }, createdAt: 1 }]),
  ]) {
    const { storage, journal } = setUp(text)
    const send = jest.fn()
    await expect(journal.submit({ ...bet, orderNo: 'order-2' }, send)).rejects.toMatchObject({
      code: 'LOCAL_STORAGE_ERROR',
      message: '本机投入记录暂时无法读写，请重试。',
    })
    expect(send).not.toHaveBeenCalled()
    expect(storage.values.get('bets')).toBe(text)
  }
})

test.each([
  [{ room: 3 }, 'VOD', false],
  [{ room: '8' }, 'VOD', false],
  [{ room: 1, gameCode: 'VAV' }, 'VAV', true],
  [{ room: '1', gameCode: 'VAV' }, 'VAV', false],
  [{ betAmount: '0.0' }, 'VOD', false],
  [{ betAmount: '1.0000000000000000001' }, 'VOD', false],
  [{ orderNo: 'o'.repeat(49) }, 'VOD', false],
  [{ assetCode: 'GEM' }, 'VOD', false],
])('the bet %j of %s is valid: %p', (change, gameCode, valid) =>
  expect(isInput({ ...bet, ...change }, gameCode)).toBe(valid),
)

test.each([
  [{ orderNo: null }, true],
  [{ orderNo: 'order-2' }, false],
  [{ roomId: '3' }, true],
  [{ roomId: 4 }, false],
  [{ periodsNum: 3020007 }, false],
  [{ currentBetAmount: '6' }, false],
  [{ totalBetAmount: '4' }, false],
])('a reply with %j confirms the bet: %p', (change, confirms) =>
  expect(gameBetReceiptConfirms(bet, { ...receipt, ...change })).toBe(confirms),
)

test.each([
  [{}, true],
  [{ room: '5', betAmount: '6' }, true],
  [{ status: 'CANCELLED' }, false],
  [{ betAmount: '4.99' }, false],
])('a record with %j confirms the bet: %p', (change, confirms) => {
  expect(gameBetRecordConfirms(bet, { ...record, ...change })).toBe(confirms)
  expect(gameBetRecordConfirms(bet, JSON.stringify(record))).toBe(false)
})

test('each user has open bets of their own', () => {
  expect(betJournalOf('VAV', 1)).not.toBe(betJournalOf('VAV', 2))
})
