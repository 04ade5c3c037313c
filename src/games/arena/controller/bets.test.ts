/*
 * Plays through stakes and side switches against a rigged server, clock and storage, and checks
 * what was sent, what stays stored and what the user is told. A bet is written down before it is
 * sent, and many cases hold that write or the reply back to change something in between. Stored
 * and pending bets are the thread through the cases: they are cleared by a confirmation or a
 * refusal, but kept while the outcome is unknown.
 */
import { BackendError } from '#/core/backend/errors'
import { held } from '#/platform/testing/held'
import { settle } from '#/platform/testing/ManualClock'

import { NEXT_PERIOD, openArena, PERIOD, settlementOf } from '../testing/arenaRig'

type Rig = Awaited<ReturnType<typeof openArena>>

const betsOf = ({ game }: Rig) => game.bets.getSnapshot()

test('a side is chosen freely, and the first stake fixes it with its asset', async () => {
  const rig = await openArena()
  const { game, server, toasts } = rig
  await game.bets.placeBet()
  await game.bets.selectShip('night')
  // The first press fails for want of a side. Choosing night then sends no switch, because no
  // stake has been placed that would have to move.
  expect([toasts, server.commands('switch')]).toEqual([['请先选择青岚或赤焰'], []])
  game.bets.chooseAsset('GOLD')
  rig.game.bets.takeBalances({ CANDY: '100', GOLD: '100' }, null)
  await game.bets.placeBet()
  // Room 1 stands for night. The sent bet carries the asset chosen just before, and the page takes
  // over side, amount and asset once the reply is in.
  expect(rig.betsSent()).toMatchObject([{ roundNo: PERIOD, room: 1, betAmount: '1', assetCode: 'GOLD' }])
  expect(game.round.getSnapshot().page).toMatchObject({ selectedShip: 'night', currentBet: '1', myAssetCode: 'GOLD' })
  // A confirmed bet leaves nothing behind, neither in storage nor as a reservation that would hold
  // back balance.
  expect([rig.storedBets(), betsOf(rig).reservation]).toEqual([[], null])
})

/**
 * A page with these fields shows 5 CANDY already lying on room 0, the holy side.
 */
const staked = { myBetRoom: '0', myBetAmount: '5', myAssetCode: 'CANDY' }

test('the whole stake changes sides, and an answer for something else leaves that open', async () => {
  const { game, server, push, toasts, clock } = await openArena()
  push('updateGameStatus', { ...server.page, ...staked })
  await game.bets.selectShip('night')
  // The switch command is recorded by its target room, and the amount of 5 moves over unchanged.
  expect(server.commands('switch')).toEqual([1])
  expect(game.round.getSnapshot().page).toMatchObject({ selectedShip: 'night', currentBet: '5' })

  // Round and room fit the request, but the asset is GOLD while the stake is in CANDY. Such a
  // reply proves nothing about the switch, so both betting and choosing are blocked.
  server.switch = () => ({ gameCode: 'VAV', periodsNum: PERIOD, assetCode: 'GOLD', roomId: 0 })
  await game.bets.selectShip('holy')
  expect(toasts).toEqual(['阵营切换结果待同步，请稍后核对本场记录'])
  expect(game.bets.options).toMatchObject({ canPlaceBet: false, canChooseShip: false })
  // The higher revision makes this page newer than the one shown. Once it is fetched within the
  // two seconds, it tells where the stake lies and frees the choice.
  server.page = { ...server.page, revision: 51 }
  await clock.advance(2000)
  expect(game.bets.options.canChooseShip).toBe(true)
})

describe('a bet whose reply was lost', () => {
  const lose = async () => {
    const rig = await openArena()
    // The rig records the bet as sent before this failure. The error has no code, so it does not
    // say whether the stake was taken, and the bet must stay pending.
    rig.server.bet = () => {
      throw new BackendError('实时请求超时，请稍后重试')
    }
    await rig.game.bets.selectShip('holy')
    await rig.game.bets.placeBet()
    return rig
  }

  test('stops all others until it is clear', async () => {
    const rig = await lose()
    expect([rig.game.bets.options.repeatedBets, rig.toasts]).toEqual([
      '青岚 1.00 糖果待确认\n若未成功，核对时将重投',
      ['上次投入结果待确认，请核对原投入。'],
    ])
    // The second press changes neither count: still one bet sent and one stored.
    await rig.game.bets.placeBet()
    expect([rig.betsSent().length, rig.storedBets().length]).toEqual([1, 1])
  })

  test('is sent again after a restart, under its own number', async () => {
    const before = await lose()
    before.close()
    // The old storage is all that the new game gets from the first one, so the blocked bet must
    // have been read back from there.
    const rig = await openArena({ storage: before.storage })
    expect(rig.game.bets.options.canPlaceBet).toBe(false)
    await rig.game.bets.recoverPendingBet()
    // Equality covers the whole input, its order number included; a fresh number would make the
    // repeat look like another bet.
    expect(rig.betsSent()).toEqual(before.betsSent())
    expect([rig.toasts, rig.storedBets(), betsOf(rig).pending]).toEqual([['上次投入已确认。'], [], []])
  })

  test('is not sent again when the records have it', async () => {
    const rig = await lose()
    // The row repeats the sent input with a placed status, so recovery can confirm the bet from
    // the records and the count of sent bets stays at 1.
    rig.server.records = [{ ...rig.betsSent()[0], status: 'PLACED' }]
    await rig.game.bets.recoverPendingBet()
    expect([rig.betsSent().length, rig.storedBets(), rig.toasts.at(-1)]).toEqual([1, [], '上次投入已确认。'])
  })

  test('shows up even when the next round has been played by then', async () => {
    const rig = await openArena()
    const { game, server, push } = rig
    const reply = held<void>()
    server.bet = async input => {
      // Just the first round's bet hangs; the bet of the next round is confirmed at once.
      if (input.roundNo !== PERIOD) return server.confirm(input)
      await reply.promise
      throw new BackendError('实时请求超时，请稍后重试')
    }
    await game.bets.selectShip('holy')
    const lost = game.bets.placeBet()
    await settle()
    push('updateGameStatus', server.round(NEXT_PERIOD, { beginTime: rig.clock.now() + 1 }))
    await game.bets.selectShip('night')
    await game.bets.placeBet()
    // While its reply is merely awaited, the first bet does not count as pending. It becomes so
    // when the timeout arrives, although the page has moved on by then.
    expect([rig.betsSent().length, betsOf(rig).pending]).toEqual([2, []])
    reply.resolve()
    await lost
    expect(betsOf(rig).pending).toMatchObject([{ input: { roundNo: PERIOD } }])
  })

  test('of an ended round stops the others until it was looked for, also in vain', async () => {
    const rig = await lose()
    // None of these hundred empty rows can match the bet, so the search ends without an answer.
    rig.server.records = Array.from({ length: 100 }, () => ({}))
    rig.server.page = rig.server.round(NEXT_PERIOD, { beginTime: rig.clock.now() + 1 })
    // This brings in the next round, yet the unclear bet of the ended one goes on blocking until
    // it has been looked for.
    await rig.game.pages.load('RECONNECT')
    expect(rig.game.bets.options.canPlaceBet).toBe(false)
    await rig.game.bets.recoverPendingBet()
    expect(betsOf(rig).notice).toBe('该期已结束，暂无法确认这笔投入。请查看记录或联系客服。')
    // The bet is not sent again, since its round is over, and it stays stored because its fate is
    // open. New bets are allowed all the same.
    expect([rig.betsSent().length, rig.storedBets().length, rig.game.bets.options.canPlaceBet]).toEqual([1, 1, true])
  })
})

test.each<[string, (rig: Rig) => unknown]>([
  ['another view was opened', ({ game }) => game.openView('records')],
  ['the app was left', ({ appState }) => appState.change('background')],
  ['the fight has begun', ({ push }) => push('gameSettlement', settlementOf(PERIOD))],
  ['time has run out', ({ clock }) => clock.advance(43_000)],
  ['the stake is no longer offered', ({ push, server }) => push('updateGameStatus', { ...server.page, config: null })],
])('a bet does not leave the phone when %s while it was written down', async (_, change) => {
  const rig = await openArena()
  await rig.game.bets.selectShip('holy')
  // Holds the storage write open, so the change falls between the press and the sending. The
  // conditions therefore have to be checked again after the write, not just at the press.
  const release = rig.holdWriting()
  const bet = rig.game.bets.placeBet()
  await settle()
  await change(rig)
  release()
  await bet
  // The stored entry must go as well; otherwise a later recovery would send a bet that had been
  // called off.
  expect([rig.betsSent(), rig.storedBets()]).toEqual([[], []])
})

test('stakes on their way count against the balance', async () => {
  const rig = await openArena({ balance: '8' })
  const { game, server } = rig
  const reply = held<void>()
  server.bet = async input => {
    await reply.promise
    return server.confirm(input)
  }
  await game.bets.selectShip('holy')
  game.bets.chooseStake('5')
  const first = game.bets.placeBet()
  await settle()
  // With 8 in hand and 5 on its way, 3 are left. Betting as such stays possible, but another 5 is
  // refused at the press, and the side is fixed while a stake is travelling.
  expect(game.bets.options).toMatchObject({ inFlight: 1, canPlaceBet: true, canChooseShip: false })
  await game.bets.placeBet()
  expect([rig.betsSent().length, rig.toasts]).toEqual([1, ['糖果余额不足']])
  reply.resolve()
  await first
  expect(game.bets.options.inFlight).toBe(0)
})

test('a refused stake must be chosen anew', async () => {
  const rig = await openArena()
  rig.server.bet = () => {
    // Unlike a timeout, this error carries a code that marks a refusal. The bet is therefore
    // dropped from storage, and the chosen stake is cleared.
    throw new BackendError('投入档位已更新', 'GAME_BET_AMOUNT_NOT_ALLOWED')
  }
  await rig.game.bets.selectShip('holy')
  await rig.game.bets.placeBet()
  expect([rig.toasts, rig.game.bets.options.stakeText, rig.storedBets()]).toEqual([
    ['投入档位已更新'],
    '请选择档位',
    [],
  ])
})

test('a stake that is withdrawn during the press is told as such', async () => {
  const rig = await openArena()
  await rig.game.bets.selectShip('holy')
  const release = rig.holdWriting()
  const bet = rig.game.bets.placeBet()
  await settle()
  // The stake in hand is 1. It lies between 1 and 10, but custom amounts are off and the list
  // offers just 5, so the bet is stopped before it is sent.
  const config = { betAmounts: ['5'], allowCustomBetAmount: false, minBetAmount: '1', maxBetAmount: '10' }
  rig.push('updateGameStatus', { ...rig.server.page, config })
  release()
  await bet
  expect(rig.toasts).toEqual(['投入档位已更新，请重新选择。'])
})

test('a phone whose clock is wrong counts and stakes like any other', async () => {
  // The phone is 60 seconds ahead, more than the 45 seconds of betting left. Counted by the
  // phone's own time, the round would already be over.
  const { game, betsSent } = await openArena({ aheadMs: 60_000 })
  expect(game.bets.options.secondsLeft).toBe(45)
  await game.bets.selectShip('holy')
  await game.bets.placeBet()
  expect(betsSent()).toHaveLength(1)
})

test('nothing is sent in the last two seconds', async () => {
  const { game, server, clock, toasts, push } = await openArena()
  push('updateGameStatus', { ...server.page, ...staked })
  // Of 45 seconds, 2 are left: the countdown has not reached zero, but bets and switches are
  // already closed.
  await clock.advance(43_000)
  await game.bets.placeBet()
  await game.bets.selectShip('night')
  expect(toasts).toEqual(['本期投入已结束，请等待下一期', '本期阵营切换已截止，请等待下一期'])
  expect([...server.commands('bet'), ...server.commands('switch')]).toEqual([])
})
