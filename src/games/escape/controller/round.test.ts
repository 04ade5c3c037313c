import { BackendError } from '#/core/backend/errors'
import { USER_ID } from '#/games/kit/visit/testing/gameRig'
import { held } from '#/platform/testing/held'
import { settle } from '#/platform/testing/ManualClock'

import { NEXT_PERIOD, openEscape, PERIOD, settlementOf } from '../testing/escapeRig'

test('a result is revealed step by step, and the next round waits for its end', async () => {
  const { game, server, clock, push } = await openEscape()
  const phase = () => game.round.getSnapshot().time.phase
  expect(phase()).toBe('betting')

  push('gameSettlement', settlementOf(PERIOD, 3))
  expect(game.records.getSnapshot().history[0]).toMatchObject({ won: true, ghostRoom: 3 })
  await clock.advance(100)
  push('updateGameStatus', server.round(NEXT_PERIOD, { status: 1, revision: 4 }))
  push('updateGameStatus', server.round(NEXT_PERIOD, { status: 1, revision: 2 }))
  expect([phase(), game.round.getSnapshot().page?.period]).toEqual(['warning', PERIOD])

  await clock.advance(1600)
  expect(phase()).toBe('hunt')
  await clock.advance(9300)
  expect([phase(), game.round.getSnapshot().isResultOpen]).toEqual(['result', false])
  await clock.advance(2500)
  expect(game.round.getSnapshot().isResultOpen).toBe(true)
  await clock.advance(2700)
  expect(phase()).toBe('joining')
  expect(game.round.getSnapshot()).toMatchObject({ settlement: null, page: { period: NEXT_PERIOD, revision: '4' } })
})

test('the reveal stands still while the app is away', async () => {
  const { game, clock, push, appState } = await openEscape()
  push('gameSettlement', settlementOf(PERIOD, 3))
  await clock.advance(1700 + 3000)
  appState.change('background')
  await clock.advance(60_000)
  appState.change('active')
  await clock.advance(6200)
  expect(game.round.getSnapshot().time.phase).toBe('hunt')
  await clock.advance(200)
  expect(game.round.getSnapshot().time.phase).toBe('result')
})

test('closing the result goes on at once', async () => {
  const { game, clock, push, server } = await openEscape()
  push('gameSettlement', settlementOf(PERIOD, 3))
  await clock.advance(1700 + 9300 + 3000)
  server.page = server.round(NEXT_PERIOD)
  expect(game.stepBack()).toBe(true)
  const { time, isOver, settlement } = game.round.getSnapshot()
  expect([time.phase, isOver, settlement?.won]).toEqual(['betting', true, true])
  await clock.advance(2000)
  expect(game.round.getSnapshot()).toMatchObject({ isOver: false, settlement: null, page: { period: NEXT_PERIOD } })
  expect(game.stepBack()).toBe(false)
})

test.each([
  ['another user', { userId: 8 }],
  ['a round that is settled', {}],
])('a settlement for %s changes nothing', async (_, change) => {
  const { game, push, clock } = await openEscape()
  if (!('userId' in change)) {
    push('gameSettlement', settlementOf(PERIOD, 3))
    await clock.advance(17_000)
  }
  push('gameSettlement', { ...settlementOf(PERIOD, 3), ...change })
  expect(game.round.getSnapshot().time.phase).toBe('betting')
})

test('a broken settlement asks for the page and leaves its round open for a whole one', async () => {
  const { game, push, server, clock } = await openEscape()
  push('gameSettlement', settlementOf(PERIOD, 3, { winAmount: undefined }))
  expect(game.round.getSnapshot().time.phase).toBe('betting')
  await clock.advance(2000)
  expect(server.commands('enter')).toEqual(['ENTER', 'SNAPSHOT_FALLBACK'])
  push('gameSettlement', settlementOf(PERIOD, 3))
  expect(game.round.getSnapshot().time.phase).toBe('warning')
})

test('however many gaps there are, the page is asked for once in two seconds', async () => {
  const { push, server, clock } = await openEscape()
  for (let revision = 5; revision < 50; revision += 5) push('updateGameInfo', { type: 2, revision })
  await clock.advance(1999)
  expect(server.commands('enter')).toHaveLength(1)
  await clock.advance(1)
  expect(server.commands('enter')).toHaveLength(2)
})

test('pushes that come before the page are laid over it, the oldest of too many are made up for', async () => {
  const { game, push, server, connect, clock } = await openEscape()
  const reply = held<unknown>()
  server.enter = () => reply.promise
  await connect('offline')
  await connect('ready')
  for (let revision = 2; revision <= 301; revision++) {
    push('updateGameInfo', { type: 2, revision, spectatorAction: 'ADD', spectator: { id: revision, name: 'x' } })
  }
  reply.resolve({ ...server.page, revision: 45 })
  await settle()
  expect(game.round.getSnapshot().page?.spectators).toHaveLength(256)
  await clock.advance(2000)
  expect(server.commands('enter')).toEqual(['ENTER', 'RECONNECT', 'SNAPSHOT_FALLBACK'])
})

test('a page that does not come is asked for until it does', async () => {
  const { game, server, clock, appState, push } = await openEscape()
  const { enter } = server
  server.enter = () => Promise.reject(new BackendError('服务繁忙', 'SERVER_BUSY'))
  appState.change('background')
  appState.change('active')
  await clock.advance(5000)
  push('gameSettlement', settlementOf(PERIOD, 3))
  server.enter = enter
  await clock.advance(2000)
  expect([game.pages.getSnapshot().error, game.round.getSnapshot().time.phase]).toEqual([null, 'warning'])
})

test('a busy server is asked less and less often', async () => {
  const { game, server, clock } = await openEscape()
  server.enter = () => Promise.reject(new BackendError('服务繁忙', 'SERVER_BUSY'))
  await game.pages.load('RECONNECT')
  await clock.advance(2000 + 4000 + 8000 + 16_000 + 16_000)
  expect(server.commands('enter')).toHaveLength(2 + 5)
})

test('whoever asks while a page is on its way gets that one', async () => {
  const { game, server } = await openEscape()
  const loads = [game.pages.load('RECONNECT'), game.pages.load('SNAPSHOT_FALLBACK')]
  expect(await Promise.all(loads)).toEqual([server.page, server.page])
  expect(server.commands('enter')).toEqual(['ENTER', 'RECONNECT'])
})

test('a doubt within two seconds after a new page brings another one', async () => {
  const { game, server, clock } = await openEscape()
  await game.pages.load('SNAPSHOT_FALLBACK')
  await game.pages.load('SNAPSHOT_FALLBACK')
  expect(server.commands('enter')).toHaveLength(2)
  await clock.advance(2000)
  expect(server.commands('enter')).toHaveLength(3)
})

test('a broken first page is not taken for a round', async () => {
  const { game, clock } = await openEscape({ firstPage: { gameCode: 'VOD', gameId: 1, status: 2 } })
  expect(game.round.getSnapshot().page).toBeNull()
  await clock.advance(2000)
  expect(game.round.getSnapshot().page?.period).toBe(PERIOD)
})

test('who leaves before the first reply does not stay on the server’s page, unless he is back', async () => {
  const { game, server, close } = await openEscape()
  close()
  const replies = [held<unknown>(), held<unknown>()]
  for (const [at, reply] of replies.entries()) {
    server.enter = () => reply.promise
    const leave = game.open()
    await settle()
    leave()
    if (at) game.open()
    reply.resolve(server.page)
    await settle()
  }
  expect(server.commands('leave')).toEqual(['VOD', 'VOD'])
})

test.each([
  ['has come', 600],
  ['is still on its way', 0],
])('who comes back before his goodbye has gone through enters once more when the page %s', async (_, wayMs) => {
  const { game, server, clock, close } = await openEscape()
  const goodbye = held<unknown>()
  const page = held<unknown>()
  server.leave = () => goodbye.promise
  server.enter = () => page.promise
  close()
  game.open()
  if (wayMs) page.resolve(server.page)
  await clock.advance(wayMs)
  expect(server.commands('enter')).toHaveLength(2)
  goodbye.resolve({})
  await settle()
  page.resolve(server.page)
  await clock.advance(2000)
  expect(server.commands('enter')).toHaveLength(3)
})

test('the shown time moves with the seconds that are left', async () => {
  const { game, clock } = await openEscape()
  await clock.advance(400)
  const shown = new Set<number>()
  game.subscribe(() => shown.add(game.getSnapshot().now))
  await clock.advance(5000)
  expect(shown.size).toBe(5)
})

test('a round whose bets lie on two pages is one card with all of them', async () => {
  const { game, server } = await openEscape()
  const row = (no: number, roundNo: string) => ({
    ...{ orderNo: `o${no}`, roundNo, assetCode: 'CANDY', status: 'SETTLED', room: '1', betAmount: '5' },
    ...{ payoutAmount: '6', roomResult: 1, roomIds: '[3]' },
  })
  const rows = Array.from({ length: 25 }, (_, no) => row(no, no < 18 ? `0302${1000 - no}` : '03020001'))
  server.records = rows.slice(0, 20)
  await game.records.load()
  expect(game.records.getSnapshot().history.map(({ bet }) => bet)).toEqual(rows.slice(0, 18).map(() => '5'))
  // One new bet has come before them.
  server.records = rows.slice(19)
  await game.records.loadMore()
  expect(game.records.getSnapshot().history.at(-1)).toMatchObject({ bet: '35', payoutAmount: '42' })
})

test('a result stays known when only older rounds can be read after it', async () => {
  const { game, server, push } = await openEscape()
  const open = { roundNo: PERIOD, assetCode: 'CANDY', status: 'PLACED', room: '2', betAmount: '5' }
  server.records = Array.from({ length: 20 }, (_, orderNo) => ({ ...open, orderNo }))
  await game.records.load()
  const line = jest.spyOn(server, 'answer').mockRejectedValue(new BackendError('实时请求超时，请稍后重试'))
  push('gameSettlement', settlementOf(PERIOD, 3))
  await settle()
  line.mockRestore()
  await game.records.loadMore()
  expect(game.records.getSnapshot().history).toMatchObject([{ status: 'SETTLED', won: true }])
})

test('newcomers walk in twenty at a time; whoever was there stands', async () => {
  const { game, push, clock } = await openEscape()
  for (let id = 101; id <= 121; id++) {
    push('updateGameInfo', { type: 1, revision: id, userId: id, roomId: id % 8, betAmount: '1' })
  }
  await clock.advance(250)
  const members = () => game.crowd.getSnapshot().members
  expect(members()).toHaveLength(20)
  expect(members().every(member => member.entranceStartedAtMs !== undefined)).toBe(true)
  await clock.advance(2000)
  expect(members()).toHaveLength(21)
})

test('a full room takes nobody more for the rest of the round', async () => {
  const { game, push, clock } = await openEscape()
  for (let id = 101; id <= 121; id++) {
    const betOptionsInfo = { 4: { betAmount: '1', betNumber: 1 } }
    push('updateGameInfo', { type: 1, revision: id - 99, userId: id, roomId: 4, betAmount: '1', betOptionsInfo })
    await clock.advance(100)
  }
  const passer = () => game.crowd.getSnapshot().members.find(({ id }) => id === '121')
  await clock.advance(250)
  expect(passer()?.transientOnly).toBe(true)
  await clock.advance(4000)
  expect([passer(), game.crowd.getSnapshot().members.length]).toEqual([undefined, 20])
})

test('a page that knows less of the user’s stake does not lower it', async () => {
  const { game, push, server } = await openEscape()
  push('updateGameInfo', { type: 1, revision: 2, userId: USER_ID, roomId: 2, betAmount: '5', assetCode: 'CANDY' })
  push('updateGameStatus', { ...server.page, revision: 3, myBetRoom: null, myBetAmount: '0' })
  expect(game.round.getSnapshot().page).toMatchObject({ totalBet: '5', selectedRoom: 2, revision: '3' })
})

test('the server’s page is left once, and nothing late reaches a screen that has gone', async () => {
  const { game, server, close, toasts } = await openEscape()
  game.closeGame()
  game.closeGame()
  close()
  expect([server.commands('leave'), toasts]).toEqual([['VOD'], ['left']])
  const before = game.records.getSnapshot()
  await game.records.load()
  expect(game.records.getSnapshot().history).toBe(before.history)
})
