/** @jest-environment node */
import { parseLosslessJson } from '#/core/backend/codec/losslessJson'
import { createRacingApi } from '#/games/racing/protocol/racingApi'
import { parseDfjcReceipt } from '#/games/racing/protocol/orders'
import { parseDfjcPublicState, parseDfjcSettlement } from '#/games/racing/protocol/state'
import { parseDfjcWeeklyRanking } from '#/games/racing/ranking/rankingReply'
import { startLocalService, type Service } from '../../../index'
import { connect } from '../../../testing'

let service: Service
// Each test gets its own service, so balances, orders and steering do not carry over. The fixed
// start is a Wednesday noon, well away from the Monday payment of the weekly rewards.
beforeEach(async () => {
  service = await startLocalService({ now: Date.parse('2026-03-04T12:00:00+08:00') })
})
afterEach(() => service.stop())

/**
 * Drives the race from outside instead of waiting for its real times to pass.
 */
const steer = (data: object) => service.control('game', { gameCode: 'ZAV', ...data })
const candyOf = (userId: number) => Number(service.world.wallets.of(userId, 'CANDY').available)

/** A player who speaks through the app's own strict readers. */
const player = async (phone: string) => {
  const app = await connect(service, phone)
  const read = (text: string) => parseLosslessJson(text) as { id?: string; code: string; data: unknown }
  // Looks the reply up again in the raw texts, so that the app's readers get what was really sent;
  // undefined if no reply has the id.
  const answerOf = (id: string) => app.texts.map(read).find(reply => reply.id === id)?.data
  // Turns a failed reply into a thrown error with its code as a property, which the refusal tests
  // match on.
  const api = createRacingApi(async (code, data = {}) => {
    const { id, success, errorCode } = await app.send(code, data)
    if (success) return answerOf(id)
    throw Object.assign(new Error(errorCode), { code: errorCode })
  })
  const pushes = (name: string) => app.texts.map(read).filter(({ code }) => code === name)
  return { ...app, api, pushes, answerOf }
}

/**
 * A bet of 10 on car 3 to win; the tests override single fields of it.
 */
const order = { orderNo: 'o1', betAmount: '10', assetCode: 'CANDY', mode: 'champion', runnerId: 3 } as const

it('runs a race from the first bet to the payout, and every part of it can be read by the app', async () => {
  const { api, pushes, settle } = await player('13800000001')
  const { round } = await api.enterDfjc()
  const { roundId = '', ruleVersion = '' } = round ?? {}
  const before = candyOf(100001)
  const bet = { ...order, roundId, ruleVersion }
  const first = await api.placeDfjcBet(bet)
  // The same orderNo again must return the first receipt and take no more money: the next line
  // expects 10 to be gone, not 20.
  expect(await api.placeDfjcBet(bet)).toEqual(first)
  expect(candyOf(100001)).toBe(before - 10)
  // A side bet names a side instead of a runner, so the runnerId of the template is cleared.
  await api.placeDfjcBet({ ...bet, orderNo: 'o2', mode: 'parity', runnerId: undefined, side: 'even' })
  expect(await api.queryDfjcBet('o1')).toMatchObject({ status: 'ACCEPTED', receipt: { betId: first.betId } })

  // Fixes the first two places, car 3 before car 7; the remaining places are left to the service.
  steer({ outcome: [3, 7], phase: 'racing' })
  const racing = await api.getDfjcState()
  expect(racing.round).toMatchObject({ phase: 'RACING', plan: { ranking: expect.arrayContaining([3, 7]) } })
  expect(racing.round?.plan?.ranking.slice(0, 2)).toEqual([3, 7])
  steer({ phase: 'over' })
  await settle()

  // Two bets cost 20. Car 3 wins, so champion pays 10 × 9.5 = 95; 3 is odd, so the bet on even
  // brings nothing. The profit is 95 - 20 = 75.
  expect(candyOf(100001)).toBe(before - 20 + 95)
  const [settlement] = pushes('gameSettlement')
  expect(parseDfjcSettlement(settlement?.data)).toMatchObject({ payoutAmount: '95', profitAmount: '75' })
  const phases = pushes('updateGameStatus').map(({ data }) => parseDfjcPublicState(data).round?.phase)
  expect(phases).toEqual(['RACING', 'SETTLING', 'SETTLED'])
  // One push for each accepted order: the repeated o1 must not produce a second one.
  expect(pushes('updateGameInfo').map(({ data }) => parseDfjcReceipt(data).orderNo)).toEqual(['o1', 'o2'])
  expect((await api.getDfjcState(roundId)).me.settlement?.items).toHaveLength(2)
  // Records come newest first, so the later parity bet leads.
  expect((await api.getDfjcRecords({})).entries.slice(0, 2).map(({ mode }) => mode)).toEqual(['parity', 'champion'])
  expect((await api.getDfjcRecent()).races[0]).toMatchObject({ roundId })
  expect((await api.getDfjcTrend()).entries[0]).toMatchObject({ roundId, championId: 3 })
  await api.leaveDfjc()
})

it('refuses what would break the race, and remembers the refusal', async () => {
  const { api } = await player('13800000001')
  const { round } = await api.enterDfjc()
  const bet = { ...order, roundId: round?.roundId ?? '', ruleVersion: round?.ruleVersion ?? '' }
  await api.placeDfjcBet(bet)
  // Each row changes one field of a bet that would otherwise be accepted. The GOLD row conflicts
  // because o1 has already bet CANDY on this race.
  const refusals: [change: object, code: string][] = [
    [{ assetCode: 'GOLD' }, 'GAME_ASSET_CONFLICT'],
    [{ ruleVersion: 'old' }, 'CONFLICT'],
    [{ roundId: `zav-${'0'.repeat(32)}` }, 'GAME_ROUND_CHANGED'],
    [{ betAmount: '7' }, 'GAME_BET_AMOUNT_NOT_ALLOWED'],
  ]
  // The expected code doubles as the orderNo, which makes each attempt a new order and lets the
  // query below find it by name.
  for (const [change, code] of refusals)
    await expect(api.placeDfjcBet({ ...bet, orderNo: code, ...change })).rejects.toMatchObject({ code })
  // A refused order stays known with its reason, unlike an order that was never sent.
  expect(await api.queryDfjcBet('CONFLICT')).toMatchObject({ status: 'REJECTED', receipt: { errorCode: 'CONFLICT' } })
  expect((await api.queryDfjcBet('unseen')).status).toBe('NOT_FOUND')
  steer({ order: 'EXPIRED', orderNo: 'o1' })
  expect((await api.queryDfjcBet('o1')).status).toBe('EXPIRED')
})

// Both ways of ending a race without a result must lead to the same refund.
it.each([
  ['is cancelled', { cancel: true }],
  ['makes way for the next one', { phase: 'betting' }],
])('gives the stakes of a race back that %s', async (_, change) => {
  const { api, pushes, settle } = await player('13800000001')
  const { round } = await api.enterDfjc()
  const { roundId = '', ruleVersion = '' } = round ?? {}
  const before = candyOf(100001)
  await api.placeDfjcBet({ ...order, roundId, ruleVersion })
  steer(change)
  await settle()
  // The stake of 10 was taken after this balance was read, so equality proves that it came back in
  // full.
  expect(candyOf(100001)).toBe(before)
  expect(parseDfjcSettlement(pushes('gameSettlement')[0]?.data)).toMatchObject({
    status: 'CANCELLED',
    refundAmount: '10',
  })
  // A race without a ranking has no plan to show, even after it is over.
  expect((await api.getDfjcState(roundId)).round).toMatchObject({ phase: 'CANCELLED', plan: null })
})

it('has records of weeks and a ranking that the app can read', async () => {
  const { api, send, answerOf } = await player('13800000005')
  const first = await api.getDfjcRecords({})
  const second = await api.getDfjcRecords({ cursor: first.nextCursor })
  expect(second.entries).toHaveLength(10)
  // The second page must continue where the first ended, with nothing newer than its last entry.
  expect(second.entries[0]?.settledAt).toBeLessThanOrEqual(first.entries.at(-1)?.settledAt ?? 0)
  // Type 1 is the running week and type 2 the one before; the player must have a row of their own
  // in both.
  for (const type of [1, 2] as const) {
    const { id } = await send(100033, { gameCode: 'ZAV', type })
    expect(parseDfjcWeeklyRanking(answerOf(id), type)).toMatchObject({ type, myRanking: { isMe: true } })
  }
})
