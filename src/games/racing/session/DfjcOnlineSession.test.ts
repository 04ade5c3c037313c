import { codedError } from '#/core/journal/codedError'
import { held } from '#/platform/testing/held'
import { ManualClock, settle } from '#/platform/testing/ManualClock'
import { MemoryStorage } from '#/platform/testing/MemoryStorage'

import type { DfjcBetInput } from '../protocol/orders'
import { createRacingApi } from '../protocol/racingApi'
import {
  NEXT_ROUND,
  raceState,
  receiptFor,
  round,
  ROUND,
  settlement,
  staked,
  START,
  walletOf,
} from '../testing/raceState'
import { DfjcOnlineSession } from './DfjcOnlineSession'

type Answer = (data: Record<string, unknown>) => unknown

/** A session before a server that answers from a table. */
const setUp = (answers: Record<string, Answer> = {}, storage = new MemoryStorage()) => {
  const clock = new ManualClock(START)
  const sent: string[] = []
  const table: Record<string, Answer> = {
    '004001': () => raceState(),
    '004061': () => raceState(),
    '004004': () => ({ gameCode: 'ZAV', left: true }),
    '004060': data => receiptFor(data as unknown as DfjcBetInput),
    '004062': data => ({ gameCode: 'ZAV', ...data, status: 'PROCESSING' }),
    '004063': data => ({ gameCode: 'ZAV', mode: data.mode, entries: [], nextCursor: null }),
    '004064': () => ({}),
    '004065': () => ({}),
    ...answers,
  }
  const applyWallet = jest.fn()
  let orders = 0
  let isCurrent = true
  const session = new DfjcOnlineSession({
    api: createRacingApi(async (code, data = {}) => {
      sent.push(code)
      return table[code]?.(data)
    }),
    userId: '7',
    backendKey: 'a,b',
    isSessionCurrent: () => isCurrent,
    storage,
    requestId: () => `o${++orders}`,
    applyWallet,
    readWallets: async () => [],
    clock,
  })
  const state = session.getSnapshot
  const push = (code: 'updateGameInfo' | 'updateGameStatus' | 'gameSettlement', data: object) =>
    session.receive({ code, gameCode: 'ZAV', data: { ...data } })
  const enter = async () => {
    void session.setActive(true, true)
    await settle()
  }
  const bet = async (
    amount = '5',
    asset: 'CANDY' | 'GOLD' = 'CANDY',
    pressed = { roundId: ROUND, ruleVersion: 'v1' },
  ) => {
    const refused = await session.bet('champion', 3, amount, asset, pressed)
    await settle()
    return refused
  }
  const stored = () => storage.values.get('dfjc:orders:v2:a%2Cb:7')
  const endSession = () => (isCurrent = false)
  return { session, state, clock, sent, table, storage, applyWallet, push, enter, bet, stored, endSession }
}

const refusal = (code: string) => () => {
  throw codedError(code, 'refused')
}
const count = (sent: readonly string[], code: string) => sent.filter(other => other === code).length

test('follows the phases of the race, and leaves when the screen goes', async () => {
  const { session, state, clock, sent, table, enter } = setUp()
  await enter()
  expect(state()).toMatchObject({ status: 'ready', snapshot: { round: { phase: 'BETTING' } } })
  await clock.advance(10_100)
  expect(count(sent, '004061')).toBe(0)
  table['004061'] = () => raceState({ round: round({ phase: 'SETTLING', revision: 2 }), serverTime: START + 10_200 })
  await clock.advance(100)
  expect(state().snapshot?.round?.phase).toBe('SETTLING')
  await clock.advance(3500)
  expect(count(sent, '004061')).toBe(2)
  await session.setActive(true, false)
  await clock.advance(60_000)
  expect(sent.slice(-1)).toEqual(['004004'])
  expect([state().status, clock.pendingTimers]).toEqual(['offline', 0])
})

test('a return while the leave still waits stays in the game', async () => {
  const { session, sent, table, enter } = setUp()
  const entry = held<unknown>()
  table['004001'] = () => entry.promise
  await enter()
  void session.setActive(true, false)
  void session.setActive(true, true)
  entry.resolve(raceState())
  await settle()
  expect(sent.filter(code => code === '004001' || code === '004004')).toEqual(['004001', '004001'])
})

test.each([
  ['SERVER_BUSY', 7, '数据暂时无法确认，请重试'],
  ['FORBIDDEN', 1, '当前账号暂不符合参与条件'],
])('an entry that fails with %s is tried %i times in a minute', async (code, tries, error) => {
  const { state, clock, sent, enter } = setUp({ '004001': refusal(code) })
  await enter()
  await clock.advance(59_000)
  expect(count(sent, '004001')).toBe(tries)
  expect(state()).toMatchObject({ status: 'error', error })
})

test('a race that could not be read once comes back by itself, long before its next turn', async () => {
  const { session, state, clock, table, enter } = setUp({ '004061': refusal('INTERNAL_ERROR') })
  await enter()
  await session.refresh()
  expect(state().status).toBe('error')
  table['004061'] = () => raceState()
  await clock.advance(1000)
  expect(state().status).toBe('ready')
})

test('older replies never replace newer parts of the race', async () => {
  const { session, state, table, enter } = setUp({
    '004001': () => raceState({ round: round({ revision: 5 }), me: { privateRevision: 5 } }),
  })
  await enter()
  const read = async (change: Parameters<typeof raceState>[0]) => {
    table['004061'] = () => raceState(change)
    await session.refresh()
    const { snapshot } = state()
    return [snapshot?.round?.roundNumber, snapshot?.me.totalBetAmount]
  }
  const number = (roundNumber: string, revision: number, more = {}) => round({ roundNumber, revision, ...more })
  expect(await read({ round: number('old', 4), me: { privateRevision: 6, ...staked('10') } })).toEqual([
    '03020001',
    '10',
  ])
  expect(await read({ round: number('new', 5), serverTime: START + 1, me: { privateRevision: 1 } })).toEqual([
    'new',
    '10',
  ])
  expect(await read({ round: number('next', 1, { roundId: NEXT_ROUND }), serverTime: START - 1 })).toEqual([
    'new',
    '10',
  ])
  expect(await read({ round: number('next', 1, { roundId: NEXT_ROUND }), serverTime: START + 2 })).toEqual([
    'next',
    '0',
  ])
  expect(await read({ round: number('back', 9), serverTime: START + 3 })).toEqual(['next', '0'])
})

test('stakes of a race that went by unseen are settled afterwards, once', async () => {
  const { session, state, table, applyWallet, push, enter } = setUp({ '004001': () => raceState({ me: staked('10') }) })
  await enter()
  table['004061'] = ({ roundId }) =>
    roundId
      ? raceState({ round: round({ phase: 'CANCELLED' }), me: { settlement: settlement() } })
      : raceState({ round: round({ roundId: NEXT_ROUND }), serverTime: START + 1 })
  await session.refresh()
  await settle()
  expect(applyWallet).toHaveBeenLastCalledWith(walletOf('CANDY', '185', '3'))
  expect(state().snapshot?.me.wallet.availableBalance).toBe('185')
  expect(state().settlement).toBeNull()
  push('gameSettlement', settlement({ wallet: walletOf('CANDY', '1', '2') }))
  expect(state().snapshot?.me.wallet.availableBalance).toBe('185')
})

test('a settlement shows at once and survives a reply that does not know it yet', async () => {
  const { state, push, enter } = setUp()
  await enter()
  push('gameSettlement', settlement())
  await settle()
  expect(state().settlement?.payoutAmount).toBe('95')
  expect(state().snapshot?.me).toMatchObject({ bettingAllowed: false, settlement: { settlementId: 's1' } })
  push('gameSettlement', settlement({ userId: 8, settlementId: 's2', payoutAmount: '0', profitAmount: '-10' }))
  expect(state().settlement?.settlementId).toBe('s1')
})

test('an accepted bet is stored before it is sent, and forgotten when it is confirmed', async () => {
  const { state, table, enter, bet, stored } = setUp()
  await enter()
  const reply = held<unknown>()
  let atSending: string | undefined
  table['004060'] = data => {
    atSending = stored()
    return reply.promise.then(() => receiptFor(data as unknown as DfjcBetInput))
  }
  const placing = bet()
  await settle()
  expect(JSON.parse(atSending ?? '')).toEqual([expect.objectContaining({ orderNo: 'o1', runnerId: 3 })])
  expect([state().pending, state().pendingAssets[ROUND]]).toEqual([true, 'CANDY'])
  reply.resolve(undefined)
  await placing
  expect([state().pending, stored()]).toEqual([false, undefined])
  expect(state().snapshot?.me).toMatchObject({
    lockedAssetCode: 'CANDY',
    totalBetAmount: '5',
    wallet: { availableBalance: '90' },
  })
})

test('bets that cannot count are stopped before anything leaves', async () => {
  const { state, clock, sent, table, enter, bet, storage } = setUp()
  await enter()
  const noticeOf = async (...args: Parameters<typeof bet>) => {
    await bet(...args)
    return state().notice
  }
  expect(await noticeOf('5', 'CANDY', { roundId: NEXT_ROUND, ruleVersion: 'v1' })).toBe('已进入新一局，请重新选择')
  expect(await noticeOf('5', 'CANDY', { roundId: ROUND, ruleVersion: 'v0' })).toBe('本局规则已更新，请重新选择')
  expect(await noticeOf('7')).toBe('本局投入档位已更新')
  // The same words again are a notice of their own, which stays its full time.
  const { noticeNo } = state()
  await bet('7')
  expect(state().noticeNo).toBeGreaterThan(noticeNo)
  storage.failure = new Error('full')
  expect(await noticeOf()).toBe('本机投入凭据暂不可用，请重试')
  storage.failure = null
  expect([count(sent, '004060'), state().pending]).toEqual([0, false])

  // Bets on their way count: for the asset, for the option's limit of 50, and for the balance.
  table['004060'] = () => new Promise(() => undefined)
  for (let sends = 0; sends < 5; sends++) void bet('10')
  await settle()
  expect(await noticeOf('5', 'GOLD')).toBe('本局已锁定其他币种')
  expect(await noticeOf('1')).toBe('已达到该选项的投入上限')
  await clock.advance(10_000)
  expect(await noticeOf()).toBe('本局已停止投入')
  expect(count(sent, '004060')).toBe(5)
})

test('a definite refusal ends the order, and tells the panel which stake to drop', async () => {
  const { state, table, enter, bet, stored } = setUp({ '004060': refusal('INSUFFICIENT_BALANCE') })
  await enter()
  expect(await bet('5', 'GOLD')).toBeUndefined()
  expect(state().notice).toBe('金币余额不足')
  table['004060'] = refusal('GAME_BET_AMOUNT_NOT_ALLOWED')
  expect(await bet()).toBe('GAME_BET_AMOUNT_NOT_ALLOWED')
  expect([state().notice, state().pending, stored()]).toEqual(['本局投入档位已更新', false, undefined])
})

test('a bet without an answer is looked up ever more slowly, and never sent again by itself', async () => {
  const { state, clock, sent, table, enter, bet } = setUp({ '004060': refusal('NETWORK_ERROR') })
  await enter()
  await bet()
  const asked: number[] = []
  table['004062'] = data => {
    asked.push(clock.now() - START)
    return { gameCode: 'ZAV', ...data, status: 'PROCESSING' }
  }
  table['004061'] = () => raceState({ serverTime: clock.now() })
  await clock.advance(9000)
  expect(asked).toEqual([1200, 3600, 8400])
  table['004062'] = ({ orderNo }) => ({
    gameCode: 'ZAV',
    orderNo,
    status: 'REJECTED',
    receipt: { errorCode: 'GAME_BET_CLOSED', message: 'late' },
  })
  await clock.advance(30_000)
  expect([state().notice, state().pending, count(sent, '004060')]).toEqual(['本局已停止投入', false, 1])
})

test('after a restart an order that the server never saw waits for the user, then goes out under its own number', async () => {
  const first = setUp({ '004060': () => new Promise(() => undefined) })
  await first.enter()
  void first.bet()
  await settle()
  await first.session.setActive(true, false)

  const unseen: Answer = data => ({ gameCode: 'ZAV', ...data, status: 'NOT_FOUND' })
  const { session, state, sent, table, enter, stored } = setUp({ '004062': unseen }, first.storage)
  await enter()
  expect(state()).toMatchObject({ pending: true, retryOrder: { orderNo: 'o1' } })
  expect(count(sent, '004060')).toBe(0)
  let repeated: unknown
  table['004060'] = data => {
    repeated = data.orderNo
    return receiptFor(data as unknown as DfjcBetInput)
  }
  await session.recover(true)
  expect([repeated, state().pending, stored()]).toEqual(['o1', false, undefined])
})

test('an order of a race that is over is given up with a word', async () => {
  const { bet, enter, session, state, table } = setUp({ '004060': refusal('NETWORK_ERROR') })
  await enter()
  await bet()
  table['004061'] = () => raceState({ round: round({ roundId: NEXT_ROUND }), serverTime: START + 40_000 })
  table['004062'] = data => ({ gameCode: 'ZAV', ...data, status: 'NOT_FOUND' })
  await session.refresh()
  await settle()
  expect(state()).toMatchObject({ notice: '原局已更新，未查询到该笔投入', pending: false })
})

test('a pushed receipt confirms the bet before its reply does', async () => {
  const { state, table, enter, bet, push, stored } = setUp()
  await enter()
  const reply = held<unknown>()
  let order: DfjcBetInput | undefined
  table['004060'] = data => {
    order = data as unknown as DfjcBetInput
    return reply.promise
  }
  const placing = bet()
  await settle()
  if (order) push('updateGameInfo', receiptFor(order))
  await settle()
  expect([state().pending, stored()]).toEqual([false, undefined])
  reply.reject(codedError('GAME_BET_CLOSED', 'late'))
  await placing
  expect(state().notice).toBe('')
})

test('a journal that cannot be read is never written over', async () => {
  const storage = new MemoryStorage()
  storage.values.set('dfjc:orders:v2:a%2Cb:7', '{"orderNo":')
  const { state, sent, enter, stored } = setUp({}, storage)
  await enter()
  expect(state()).toMatchObject({ status: 'error', error: '无法读取本机投入记录，请重试' })
  expect([sent, stored()]).toEqual([[], '{"orderNo":'])
})

test('nothing of an ended session is published', async () => {
  const { state, table, endSession, session, enter } = setUp()
  await enter()
  const reply = held<unknown>()
  table['004061'] = () => reply.promise
  void session.refresh()
  endSession()
  reply.resolve(raceState({ round: null, serverTime: START + 1 }))
  await settle()
  expect(state().snapshot?.round?.roundId).toBe(ROUND)
})

test('a race in view stays there while it is read again, and gives way to another', async () => {
  const { session, state, table, enter } = setUp()
  await enter()
  await session.loadHistory(ROUND)
  const again = held<unknown>()
  table['004061'] = () => again.promise
  void session.loadHistory(ROUND)
  expect(state().history?.round?.roundId).toBe(ROUND)
  void session.loadHistory(NEXT_ROUND)
  expect(state().history).toBeNull()
})

test('of two loads of one panel only the later one counts', async () => {
  const { session, state, table, enter } = setUp()
  await enter()
  const slow = held<unknown>()
  table['004063'] = ({ mode }) => (mode === 'size' ? slow.promise : refusal('NETWORK_ERROR')())
  void session.loadRecords('size')
  await session.loadRecords('parity')
  slow.resolve({ gameCode: 'ZAV', mode: 'size', entries: [], nextCursor: null })
  await settle()
  expect(state()).toMatchObject({
    records: null,
    recordMode: 'parity',
    panelError: { records: '暂时无法获取数据，请重试' },
    panelLoading: { records: false },
  })
})
