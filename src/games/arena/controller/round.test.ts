/*
 * Drives a whole game through server pushes, page loads and a manual clock, and checks which round
 * and phase are shown. A settlement starts the fight, the result follows, and what arrives
 * meanwhile is either kept for later or makes the game ask for a page afterwards. Further cases
 * cover the loading of pages, leaving the game and the paging of records. The clock moves by exact
 * milliseconds, so the limits are tested on both sides.
 */
import { held } from '#/platform/testing/held'
import { settle } from '#/platform/testing/ManualClock'

import { NEXT_PERIOD, openArena, PERIOD, settlementOf } from '../testing/arenaRig'

test('a fight is shown to its end, then its result, and the next round waits behind them', async () => {
  const { game, server, clock, push } = await openArena()
  const shown = () => {
    const { phase, page } = game.round.getSnapshot()
    return [phase, page?.period]
  }
  expect(shown()).toEqual(['betting', PERIOD])

  push('gameSettlement', settlementOf(PERIOD))
  // This page belongs to another round, so it is kept until the result has ended. The repeated
  // settlement after it is ignored, because its period is already noted as settled.
  push('updateGameStatus', server.round(NEXT_PERIOD, { revision: 1 }))
  push('gameSettlement', settlementOf(PERIOD))
  expect(shown()).toEqual(['flight', PERIOD])
  game.round.finishBattle()
  expect(shown()).toEqual(['result', PERIOD])
  // The result lasts 4200 ms: after 4199 it still stands, and one more brings in the page that was
  // waiting.
  await clock.advance(4199)
  expect(shown()).toEqual(['result', PERIOD])
  await clock.advance(1)
  expect(shown()).toEqual(['betting', NEXT_PERIOD])
  expect(game.round.getSnapshot().settlement).toBeNull()
})

test('what is told of the fought round during the fight is asked for afterwards', async () => {
  const { game, server, clock, push } = await openArena()
  push('gameSettlement', settlementOf(PERIOD))
  // A page of the round being shown is not kept during the fight; it just leaves a note that a new
  // page is needed.
  push('updateGameStatus', server.round(PERIOD, { status: 3, revision: 9 }))
  game.round.finishBattle()
  game.round.finishResult()
  // The page on display still has the betting status, as the pushed one with status 3 was never
  // applied.
  expect(game.round.getSnapshot().phase).toBe('betting')
  await clock.advance(2000)
  expect(server.commands('enter')).toEqual(['ENTER', 'SNAPSHOT_FALLBACK'])
})

test('a fight that nothing draws ends by itself, sooner without motion, and stands still in the background', async () => {
  const { game, clock, push, appState } = await openArena()
  const phase = () => game.round.getSnapshot().phase
  push('gameSettlement', settlementOf(PERIOD))
  await clock.advance(29_999)
  expect(phase()).toBe('flight')
  // Without motion the limit falls from 30,000 ms to 120 ms and is counted anew from here, not
  // from the start of the fight.
  game.round.setReducedMotion(true)
  await clock.advance(120)
  expect(phase()).toBe('result')

  // 4000 of the 4200 ms have passed when the app goes away. On return the result gets its full
  // time again, not the remaining 200 ms.
  await clock.advance(4000)
  appState.change('background')
  await clock.advance(60_000)
  expect(phase()).toBe('result')
  appState.change('active')
  await clock.advance(4199)
  expect(phase()).toBe('result')
  await clock.advance(1)
  expect(phase()).not.toBe('result')
})

// The last value is how many times records are loaded. A foreign round loads them once although it
// is pushed twice, because its period is remembered; the other two are dropped before that.
test.each([
  ['of another user', settlementOf(PERIOD, { userId: 1 }), 0],
  ['of another round', settlementOf('03040011'), 1],
  ['that is broken', settlementOf(PERIOD, { mySettleInfo: {} }), 0],
])('a settlement %s starts no fight', async (_, settlement, loads) => {
  const { game, server, push } = await openArena()
  const before = server.commands('records').length
  push('gameSettlement', settlement)
  push('gameSettlement', settlement)
  await settle()
  expect([game.round.getSnapshot().phase, server.commands('records').length - before]).toEqual(['betting', loads])
})

test('pushes wait for the page that is on its way', async () => {
  const { game, server, push, appState } = await openArena()
  const reply = held<unknown>()
  server.enter = () => reply.promise
  appState.change('background')
  appState.change('active')
  const bet = { type: 1, userId: 7, roomId: 1, betAmount: '40', betOptionsInfo: { 1: { betAmount: '99' } } }
  push('updateGameInfo', { ...bet, periodsNum: PERIOD, revision: 4 })
  // The push is held back while the page is loading, so the pool still reads 12. Afterwards it
  // reads 99, the total given for room 1, and not 12 + 40 = 52.
  expect(game.round.getSnapshot().page?.pools.night).toBe('12')
  reply.resolve(server.page)
  await settle()
  expect(game.round.getSnapshot().page?.pools.night).toBe('99')
  expect(server.commands('enter')).toEqual(['ENTER', 'RECONNECT'])
})

test('gaps ask for one new page, two seconds apart', async () => {
  const { server, push, clock } = await openArena()
  // Both jumps in revision fall into the same wait of two seconds, so a single request answers
  // them.
  for (const revision of [9, 12])
    push('updateGameInfo', { type: 1, userId: 7, roomId: 1, periodsNum: PERIOD, revision })
  await clock.advance(2000)
  expect(server.commands('enter')).toEqual(['ENTER', 'SNAPSHOT_FALLBACK'])
})

test('a page that is older than what is shown does not stand in for the one that was asked for', async () => {
  const { server, push, clock } = await openArena()
  push('updateGameInfo', { type: 1, userId: 7, roomId: 1, periodsNum: PERIOD, revision: 9 })
  // A refused page must not cancel the pending request, or the gap left by revision 9 would never
  // be filled.
  push('updateGameStatus', { ...server.page, revision: 3 })
  await clock.advance(2000)
  expect(server.commands('enter')).toEqual(['ENTER', 'SNAPSHOT_FALLBACK'])
})

test('a round whose end nobody tells is asked about', async () => {
  const { game, server, clock } = await openArena()
  // Betting ends at 45 seconds. The new page is put in place at 44, and by 48 it must have been
  // fetched without a push.
  await clock.advance(44_000)
  server.page = server.round(NEXT_PERIOD)
  await clock.advance(4000)
  expect(game.round.getSnapshot().page?.period).toBe(NEXT_PERIOD)
})

test('leaving tells the server once', async () => {
  const { game, server, toasts, close } = await openArena()
  game.exitGame()
  close()
  expect([server.commands('leave'), toasts]).toEqual([['VAV'], ['left']])
})

test('when a new page does not come, the game goes on with what was pushed meanwhile', async () => {
  const { game, server, push } = await openArena()
  const reply = held<unknown>()
  server.enter = () => reply.promise
  const entry = game.pages.enter()
  // The settlement waits for the entry. When that fails, it is applied to the page still shown, so
  // the error and the fight stand side by side.
  push('gameSettlement', settlementOf(PERIOD))
  reply.reject(new Error('?'))
  await entry
  expect(game.pages.getSnapshot().error).toBe('vivo连接失败，请稍后重试')
  expect(game.round.getSnapshot().phase).toBe('flight')
})

test('a failed load of records is repeated as it was', async () => {
  const { game, server } = await openArena()
  const { answer } = server
  server.answer = () => Promise.reject(new Error('?'))
  await game.records.load()
  server.answer = answer
  // The retry repeats the offset of the failed load, here 0 with a page of 20.
  await game.records.retry()
  expect(server.commands('records').at(-1)).toEqual([0, 20])
  expect(game.records.getSnapshot().error).toBeNull()
})

test('more records follow the first, and none is listed twice', async () => {
  const { game, server } = await openArena()
  const row = { periodsNum: '1', assetCode: 'GOLD', room: '1', betAmount: '5', payoutAmount: '9', roomResult: 1 }
  const rows = (from: number) => Array.from({ length: 20 }, (_, at) => ({ ...row, orderNo: `o${from + at}` }))
  server.records = rows(0)
  await game.records.load()
  // The second page starts with o19, which the first one ended with: 20 + 20 - 1 = 39 rows. As it
  // is full, more may follow.
  server.records = rows(19)
  await game.records.loadMore()
  expect(server.commands('records').at(-1)).toEqual([20, 20])
  const { history, hasMore } = game.records.getSnapshot()
  expect([history.length, hasMore]).toEqual([39, true])
})
