/** @jest-environment node */
import { parseLosslessJson } from '#/core/backend/codec/losslessJson'
import { gameBetReceiptConfirms, gameBetRecordConfirms } from '#/games/kit/bets/gameBet'
import { readGameBetConfig } from '#/games/kit/bets/betConfig'
import { matchesRankingRequest } from '#/games/kit/ranking/weeklyRanking'
import { startLocalService, type Service } from '../../index'
import { connect } from '../../testing'

let service: Service
beforeEach(async () => {
  // Noon on a Wednesday, in the middle of the week that began on 2026-03-02; the ranking test
  // below moves this clock over the end of that week. A new service for each test keeps balances
  // and rounds apart.
  service = await startLocalService({ now: Date.parse('2026-03-04T12:00:00+08:00') })
})
afterEach(() => service.stop())

const VOD = { gameCode: 'VOD' }
const steer = (data: object) => service.control('game', { ...VOD, ...data })
const candyOf = (userId: number) => Number(service.world.wallets.of(userId, 'CANDY').available)

/** A user on the escape game's page. */
const player = async (phone: string) => {
  const app = await connect(service, phone)
  const { data: page } = await app.send('004001', { ...VOD, requestReason: 'ENTER' })
  // The order number is made from phone and room, so a second bet on the same room repeats the
  // order unless the change gives another number. The round stays the one seen on entering.
  const bet = (room: string, change: object = {}) =>
    app.send('004002', {
      ...VOD,
      orderNo: `o-${phone}-${room}`,
      roundNo: page.periodsNum,
      room,
      betAmount: '10',
      assetCode: 'CANDY',
      ...change,
    })
  /** The data of the game's pushes, in order. */
  const pushes = (name: string) => app.log.filter(({ code }) => code === name).map(({ data }) => data)
  return { ...app, page, bet, pushes }
}

it('plays a round of two, and pays who escaped out of what the other lost', async () => {
  // Without simulated players the pool and the shares depend on these two stakes alone.
  steer({ players: 0 })
  const lucky = await player('13800000002')
  const unlucky = await player('13800000001')
  expect(unlucky.page).toMatchObject({ status: 1, endTime: 0, myBetRoom: null, spectatorList: { length: 2 } })
  const before = [candyOf(100002), candyOf(100001)] as [number, number]

  expect(await lucky.bet('3')).toMatchObject({ data: { roomId: 3, currentBetAmount: '10', totalBetAmount: '10' } })
  expect(await unlucky.bet('5', { betAmount: '50' })).toMatchObject({ success: true })
  // The stake moves with its owner: room 5 is empty again, and the round must then hit room 6 for
  // the 50 to be lost.
  const moved = await unlucky.send('004003', { ...VOD, room: '6' })
  expect(moved.data).toMatchObject({ type: 1, roomId: 6, betAmount: '50', betOptionsInfo: { 5: { betNumber: 0 } } })
  steer({ outcome: 6, phase: 'over' })
  await Promise.all([lucky.settle(), unlucky.settle()])

  // The loser's old immunity gives 12.5 % back; of the rest 97 % are shared.
  expect(unlucky.pushes('gameSettlement')).toMatchObject([
    { roomIds: '[6]', mySettleInfo: { roomResult: 0, winAmount: '6.25', actualLoss: '43.75', immunityRefund: '6.25' } },
  ])
  // Of the stake of 50, 6.25 comes back and 43.75 is lost; 97 % of that is 42.4375. The winner
  // holds the only stake outside room 6, so the whole share is added to the 10: 52.4375.
  expect(lucky.pushes('gameSettlement')).toMatchObject([{ mySettleInfo: { roomResult: 1, winAmount: '52.4375' } }])
  expect(candyOf(100002)).toBeCloseTo(before[0] + 42.4375)
  expect(candyOf(100001)).toBeCloseTo(before[1] - 43.75)
  const records = await lucky.send('004015', { ...VOD, offset: 0, limit: 20 })
  expect(records.data.myRecord[0]).toMatchObject({
    status: 'SETTLED',
    room: '3',
    payoutAmount: '52.4375',
    roomIds: '[6]',
  })
  expect(records.data.result20[0]).toEqual({ periodsNum: lucky.page.periodsNum, gameResult: '6' })

  const revisions = lucky.pushes('updateGameInfo').map(({ revision }) => revision as number)
  // The pushes must count on from the page's revision without a gap: for a page at revision r they
  // carry r, r + 1, r + 2 and so on.
  expect(revisions).toEqual(revisions.map((_, at) => lucky.page.revision + at))
  const statuses = lucky.pushes('updateGameStatus').map(({ status }) => status as number)
  expect(statuses).toEqual([2, 3])
})

it('speaks as the app understands it', async () => {
  steer({ players: 0 })
  const { send, texts, page } = await player('13800000001')
  const order = {
    ...VOD,
    orderNo: 'o1',
    roundNo: page.periodsNum,
    room: '3',
    betAmount: '10',
    assetCode: 'GOLD',
  } as const
  // The app's own readers judge the replies here, so a field that the service names or shapes
  // otherwise fails the test.
  expect(readGameBetConfig(page.config)).not.toBeNull()
  expect(gameBetReceiptConfirms(order, (await send('004002', order)).data)).toBe(true)
  const { data } = await send('004015', { ...VOD, offset: 0, limit: 100 })
  // The limit of 100 is above the 42 records, so the list is not cut; the bet just placed must
  // come first.
  expect(data.myRecord).toHaveLength(42)
  expect(gameBetRecordConfirms(order, data.myRecord[0])).toBe(true)
  for (const gameCode of ['VOD', 'VAV', 'ZAV'])
    for (const type of [1, 2]) {
      await send(100033, { gameCode, type })
      // The raw text of the last message is parsed again, because plain JSON.parse rounds integers
      // beyond 2^53. This holds only while the ranking's reply is the newest text.
      const reply = parseLosslessJson(texts.at(-1) ?? '') as { data: unknown }
      expect(matchesRankingRequest(reply.data, gameCode, type)).toBe(true)
    }
})

it('takes an order once, and refuses what would break the round', async () => {
  steer({ players: 0 })
  const { bet, send } = await player('13800000002')
  const before = candyOf(100002)
  const first = await bet('3')
  // Same phone and room, so the same order number: the first receipt comes back and the 10 is
  // taken once.
  expect((await bet('3')).data).toEqual(first.data)
  expect(candyOf(100002)).toBe(before - 10)

  // The first row reuses the order number with another amount. The others carry a new one, so that
  // each meets its own check and not the one for repeated orders; room 4 gets its number from the
  // helper.
  const refusals: [room: string, change: object, code: string][] = [
    ['3', { betAmount: '50' }, 'GAME_ORDER_CONFLICT'],
    ['4', {}, 'GAME_POSITION_CONFLICT'],
    ['3', { orderNo: 'a', assetCode: 'GOLD' }, 'GAME_ASSET_CONFLICT'],
    ['3', { orderNo: 'b', betAmount: '7' }, 'GAME_BET_AMOUNT_NOT_ALLOWED'],
    ['8', { orderNo: 'c' }, 'GAME_ROOM_INVALID'],
    ['3', { orderNo: 'd', roundNo: '01010001' }, 'GAME_ROUND_CHANGED'],
  ]
  for (const [room, change, errorCode] of refusals) expect(await bet(room, change)).toMatchObject({ errorCode })
  expect(await send('004003', { ...VOD, room: '3' })).toMatchObject({ errorCode: 'GAME_ALREADY_IN_ROOM' })
  await send('004004', VOD)
  expect(await bet('3', { orderNo: 'e' })).toMatchObject({ errorCode: 'GAME_NOT_JOINED' })
  // Neither the refused bets nor leaving the page changes the balance: only the first 10 is gone.
  expect(candyOf(100002)).toBe(before - 10)
})

it('skips a revision, holds a result back and lets simulated players in when told to', async () => {
  const { page, pushes, bet, settle } = await player('13800000002')
  steer({ players: 0 })
  steer({ skipRevision: true })
  steer({ players: 3, room: 2, amount: '100' })
  await settle()
  const [first] = pushes('updateGameInfo').filter(({ roomId }) => roomId === 2)
  // The skipped number leaves a gap, so room 2's first push is two above the page's revision
  // rather than one.
  expect(first.revision).toBe(page.revision + 2)
  expect(first.name).toMatch(/^演示玩家/)
  // The hold keeps the round in settling, where a bet is refused and no result is pushed; the wait
  // of 150 ms below outlasts the 80 ms.
  steer({ holdSettlement: 80, phase: 'over' })
  expect(await bet('1')).toMatchObject({ errorCode: 'GAME_SETTLING' })
  expect(pushes('gameSettlement')).toEqual([])
  await new Promise(resolve => setTimeout(resolve, 150))
  expect(pushes('gameSettlement')).toHaveLength(1)
})

it('ranks real players by settled candy, and shares the pool when the week has ended', async () => {
  const { send, pushes } = await player('13800000001')
  const ranking = async (type: number) => (await send(100033, { ...VOD, type })).data
  const thisWeek = await ranking(1)
  expect(thisWeek).toMatchObject({
    weekStart: '2026-03-02',
    myReward: { status: 'ESTIMATED' },
    myRanking: { isMe: true },
  })
  const names = thisWeek.ranking.map(({ nickname }: { nickname: string }) => nickname)
  expect(names.filter((name: string) => name.startsWith('演示玩家'))).toEqual([])

  // One minute after midnight on Monday the week of 2026-03-02 is already the last one (type 2),
  // but its pool is not yet paid; by 00:06 it is.
  service.control('clock', { at: '2026-03-09T00:01:00+08:00' })
  expect(await ranking(2)).toMatchObject({
    weekStart: '2026-03-02',
    myReward: { status: 'PENDING', rewardAmount: '0' },
  })
  service.control('clock', { at: '2026-03-09T00:06:00+08:00' })
  const { myReward, rewardConfirmed } = await ranking(2)
  expect([myReward.status, rewardConfirmed]).toEqual(['CREDITED', true])
  const credits = pushes('updateUserCapital').filter(({ businessNo }) => businessNo.startsWith('WRR-VOD'))
  expect(credits).toMatchObject([{ changeType: 'WEEKLY_RANK_REWARD', availableDelta: myReward.rewardAmount }])
})

it('runs the arena’s rounds one after the other', async () => {
  const VAV = { gameCode: 'VAV' }
  const { send, log, settle } = await connect(service, '13800000002')
  service.control('game', { ...VAV, players: 0 })
  const { data: page } = await send('004001', { ...VAV, requestReason: 'ENTER' })
  expect(page).toMatchObject({ gameId: 5, status: 2, lookList: [] })
  expect(Math.abs(page.endTime - service.world.clock.now() - 45_000)).toBeLessThan(2000)
  const order = { ...VAV, orderNo: 'v1', roundNo: page.periodsNum, room: 1, betAmount: '10', assetCode: 'GOLD' }
  expect(await send('004002', order)).toMatchObject({ data: { roomId: 1 } })
  service.control('game', { ...VAV, outcome: 1, phase: 'over' })
  await settle()
  // Order matters: the settlement must reach the player before the next round's status, which no
  // longer shows the bet.
  const [settlement, next] = log.filter(({ code }) => code === 'gameSettlement' || code === 'updateGameStatus')
  expect(settlement?.data).toMatchObject({ side: 1, mySettleInfo: { roomResult: 1, winAmount: '19.7' } })
  expect(next?.data).toMatchObject({ status: 2, revision: 1, lastResult: 1, myBetRoom: null })
})
