import { BackendError } from '#/core/backend/errors'
import { USER_ID } from '#/games/kit/visit/testing/gameRig'
import { held } from '#/platform/testing/held'
import { settle } from '#/platform/testing/ManualClock'

import { betNotice } from '../model/betRules'
import { NEXT_PERIOD, openEscape, PERIOD } from '../testing/escapeRig'

type Rig = Awaited<ReturnType<typeof openEscape>>

const noticeOf = ({ game: { bets, pages } }: Rig) =>
  betNotice(bets.getSnapshot(), bets.options, pages.getSnapshot())?.text ?? null

test('the first stake locks the asset and sends the own figure to its room', async () => {
  const rig = await openEscape()
  const { game, server } = rig
  await game.bets.selectRoom(2)
  expect(server.commands('switch')).toEqual([])
  await game.bets.placeBet()
  expect(rig.betsSent()).toMatchObject([{ roundNo: PERIOD, room: '2', betAmount: '1', assetCode: 'CANDY' }])
  expect(game.round.getSnapshot()).toMatchObject({ page: { totalBet: '1', myAssetCode: 'CANDY', selectedRoom: 2 } })
  expect(game.round.getSnapshot().ownTravel?.route[0]).toEqual([750, 1900])
  await settle()
  expect([rig.storedBets(), game.bets.getSnapshot().reservation]).toEqual([[], null])
})

const pushOfStake = (roomId: string) => {
  const stake = { userId: USER_ID, roomId, betAmount: '1', assetCode: 'CANDY' }
  return { type: 1, periodsNum: PERIOD, revision: 2, ...stake }
}
const pageWithStake = ({ server }: Rig, myBetRoom: string) => {
  const stake = { myBetRoom, myBetAmount: '1', myAssetCode: 'CANDY' }
  return { ...server.page, revision: 2, ...stake }
}

test.each<[string, (rig: Rig) => void]>([
  ['push', ({ push }) => push('updateGameInfo', pushOfStake('7'))],
  ['page', rig => rig.push('updateGameStatus', pageWithStake(rig, '7'))],
])('the own figure walks in also when a %s with its stake overtakes the reply', async (_, tell) => {
  const rig = await openEscape()
  const { game, server } = rig
  server.bet = input => {
    tell(rig)
    return server.confirm(input)
  }
  await game.bets.placeBet()
  expect(game.round.getSnapshot().ownTravel?.route[0]).toEqual([750, 1900])
})

test('with a stake, another room is asked for and the figure stands there at once', async () => {
  const { game, server } = await openEscape()
  await game.bets.placeBet()
  await game.bets.selectRoom(4)
  expect(server.commands('switch')).toEqual(['4'])
  expect(game.round.getSnapshot()).toMatchObject({ selectedRoom: 4, ownTravel: null, page: { totalBet: '5' } })
})

test.each<[string, (rig: Rig) => unknown]>([
  [
    'the page, as the reply was lost',
    rig => {
      rig.server.switch = () => {
        throw new BackendError('实时请求超时，请稍后重试')
      }
      rig.server.page = pageWithStake(rig, '4')
      return rig.game.bets.selectRoom(4)
    },
  ],
  ['a push, as another phone has asked for it', ({ push }) => push('updateGameInfo', pushOfStake('4'))],
])('the figure also stands in a new room that is told by %s', async (_, move) => {
  const rig = await openEscape()
  await rig.game.bets.placeBet()
  await move(rig)
  expect(rig.game.round.getSnapshot()).toMatchObject({ selectedRoom: 4, ownTravel: null })
})

describe('a bet whose reply was lost', () => {
  const lose = async () => {
    const rig = await openEscape()
    rig.server.bet = () => {
      throw new BackendError('实时请求超时，请稍后重试')
    }
    await rig.game.bets.placeBet()
    await settle()
    return rig
  }

  test('stops the round until it is clear', async () => {
    const rig = await lose()
    expect(noticeOf(rig)).toBe('通讯室 1.00 糖果待确认\n若未成功，核对时将重投')
    await rig.game.bets.placeBet()
    expect([rig.betsSent().length, rig.storedBets().length]).toEqual([1, 1])
  })

  test('is sent again after a restart, under its own number', async () => {
    const before = await lose()
    before.close()
    const rig = await openEscape({ storage: before.storage })
    expect(rig.game.bets.options.canPlaceBet).toBe(false)
    await rig.game.bets.recoverPendingBet()
    expect(rig.betsSent()).toEqual(before.betsSent())
    expect([rig.toasts, rig.storedBets(), noticeOf(rig)]).toEqual([['上次投入已确认。'], [], null])
    expect(rig.game.round.getSnapshot().page?.totalBet).toBe('1')
  })

  test('is not sent again when the records have it', async () => {
    const rig = await lose()
    const [bet] = rig.betsSent()
    rig.server.records = [{ ...bet, status: 'PLACED' }]
    await rig.game.bets.recoverPendingBet()
    expect([rig.betsSent().length, rig.storedBets(), rig.toasts]).toEqual([1, [], ['上次投入已确认。']])
  })

  test('of an earlier round is let go of when the records show that it never came', async () => {
    const rig = await lose()
    rig.server.page = rig.server.round(NEXT_PERIOD, { beginTime: rig.clock.now() + 1 })
    await rig.game.bets.recoverPendingBet()
    expect([rig.toasts, rig.storedBets(), noticeOf(rig)]).toEqual([['原局已更新，未查询到该笔投入'], [], null])
    expect(rig.betsSent()).toHaveLength(1)
  })

  test.each([
    [
      'do not reach back that far',
      ({ clock }: Rig) => {
        const createdAt = new Date(clock.now() + 5000).toISOString()
        return Array.from({ length: 100 }, () => ({ createdAt }))
      },
    ],
    ['tell of it in a form that proves nothing', (rig: Rig) => [JSON.stringify(rig.betsSent()[0])]],
  ])('of an earlier round stays written down when the records %s', async (_, recordsOf) => {
    const rig = await lose()
    rig.server.records = recordsOf(rig)
    rig.server.page = rig.server.round(NEXT_PERIOD, { beginTime: rig.clock.now() + 1 })
    await rig.game.bets.recoverPendingBet()
    expect(noticeOf(rig)).toBe('仍有投入待确认，请查看记录或稍后重试。')
    expect([rig.storedBets().length, rig.game.bets.options.canPlaceBet]).toEqual([1, true])
  })
})

test.each<[string, (rig: Rig) => unknown]>([
  ['another view was opened', ({ game }) => game.openView('records')],
  ['the app was left', ({ appState }) => appState.change('background')],
  ['the screen was covered', ({ game }) => game.setFocused(false)],
  [
    'the app was left and opened again under another screen',
    async ({ game, appState }) => {
      game.setFocused(false)
      appState.change('background')
      appState.change('active')
      await settle()
    },
  ],
  ['the round has ended', ({ push, server }) => push('updateGameStatus', server.round(NEXT_PERIOD, { beginTime: 0 }))],
  ['the stake is no longer offered', ({ push, server }) => push('updateGameStatus', { ...server.page, config: null })],
])('a bet does not leave the phone when %s while it was written down', async (_, change) => {
  const rig = await openEscape()
  const release = rig.holdWriting()
  const bet = rig.game.bets.placeBet()
  await settle()
  await change(rig)
  release()
  await bet
  expect([rig.betsSent(), rig.storedBets(), rig.game.bets.getSnapshot().notice]).toEqual([[], [], ''])
})

test('a bet that an earlier visit still sends is open until its reply has come', async () => {
  const before = await openEscape()
  const reply = held<void>()
  before.server.bet = async input => {
    await reply.promise
    return before.server.confirm(input)
  }
  const bet = before.game.bets.placeBet()
  await settle()
  before.close()
  const { game } = await openEscape(before)
  expect(game.bets.options.canPlaceBet).toBe(false)
  reply.resolve()
  await bet
  await settle()
  expect(game.bets.options.canPlaceBet).toBe(true)
})

test('stakes on their way count against the balance', async () => {
  const rig = await openEscape({ balance: '8' })
  const { game, server } = rig
  const reply = held<void>()
  server.bet = async input => {
    await reply.promise
    return server.confirm(input)
  }
  game.bets.chooseStake('5')
  const first = game.bets.placeBet()
  await settle()
  await game.bets.placeBet()
  expect([rig.betsSent().length, rig.toasts]).toEqual([1, ['糖果余额不足']])
  reply.resolve()
  await first
})

test('a refused stake must be chosen anew, and the next round knows nothing of it', async () => {
  const rig = await openEscape()
  rig.server.bet = () => {
    throw new BackendError('投入档位已更新', 'GAME_BET_AMOUNT_NOT_ALLOWED')
  }
  await rig.game.bets.placeBet()
  expect([noticeOf(rig), rig.game.bets.options.stakeLabel, rig.storedBets()]).toEqual([
    '投入档位已更新',
    '请选择档位',
    [],
  ])
  rig.push('updateGameStatus', rig.server.round(NEXT_PERIOD, { beginTime: rig.clock.now() + 1 }))
  expect(noticeOf(rig)).toBeNull()
})

test('stakes close two seconds before the end, rooms one', async () => {
  const { game, clock } = await openEscape()
  await game.bets.placeBet()
  await clock.advance(42_999)
  expect(game.bets.options.canPlaceBet).toBe(true)
  await clock.advance(1)
  expect(game.bets.options).toMatchObject({ canPlaceBet: false, canSelectRoom: true })
  await clock.advance(1000)
  expect(game.bets.options.canSelectRoom).toBe(false)
})

test('the round goes on by the server’s time when the phone’s clock is set', async () => {
  const { game, clock } = await openEscape()
  for (const ms of [3_600_000, -7_200_000, 3_600_000]) {
    clock.setForward(ms)
    expect(game.bets.options.canPlaceBet).toBe(true)
    await clock.advance(1000)
  }
})

test('an error of the balance is not shown while it is read again', async () => {
  const rig = await openEscape()
  const { balances } = rig.game.bets.getSnapshot()
  rig.game.bets.takeBalances(balances, '连接暂不可用')
  expect(noticeOf(rig)).toBe('连接暂不可用')
  rig.game.bets.takeBalances(balances, '连接暂不可用', true)
  expect(noticeOf(rig)).toBeNull()
})

test('nothing is done for a user who has signed out', async () => {
  const rig = await openEscape()
  rig.changeUser()
  await rig.game.bets.placeBet()
  expect(rig.betsSent()).toEqual([])
})
