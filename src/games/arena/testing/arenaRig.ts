import { Emitter } from '#/core/async/Emitter'
import type { AppSession } from '#/core/session/AppSession'
import type { GameEvent, GamePushCode, ServerRecord } from '#/core/session/types'
import { CombatBetJournal } from '#/games/kit/bets/CombatBetJournal'
import type { GameBetInput } from '#/games/kit/bets/gameBet'
import { ManualClock, settle } from '#/platform/testing/ManualClock'
import { MemoryStorage } from '#/platform/testing/MemoryStorage'
import { ScriptedAppState } from '#/platform/testing/ScriptedAppState'

import { ArenaController } from '../controller/ArenaController'
import { rawPage } from './page'

export const USER_ID = 9
export const PERIOD = '03040012'
export const NEXT_PERIOD = '03040013'
const ROUND_MS = 45_000

/** The arena's server for one user; a test sets what it answers. */
class ArenaServer {
  readonly sent: { command: string; data: unknown }[] = []
  page: ServerRecord
  records: unknown[] = []
  enter = async (): Promise<unknown> => this.page
  bet = (input: GameBetInput): unknown => this.confirm(input)
  switch = (room: number): unknown => ({
    gameCode: 'VAV',
    type: 1,
    periodsNum: this.page.periodsNum,
    revision: 4,
    assetCode: 'CANDY',
    roomId: room,
    betAmount: '5',
    betOptionsInfo: { [room]: { betAmount: '5', betNumber: 1 } },
  })

  constructor(private readonly clock: ManualClock) {
    this.page = this.round(PERIOD)
  }

  round = (periodsNum: string, change: object = {}): ServerRecord =>
    rawPage({ periodsNum, beginTime: this.clock.now(), endTime: this.clock.now() + ROUND_MS, ...change })

  confirm({ orderNo, roundNo, room, assetCode, betAmount }: GameBetInput) {
    const receipt = { orderNo, gameCode: 'VAV', periodsNum: roundNo, roomId: room, assetCode }
    return { ...receipt, currentBetAmount: betAmount, totalBetAmount: betAmount }
  }

  answer = async (command: string, data: unknown, reply: () => unknown) => {
    this.sent.push({ command, data })
    return reply()
  }

  commands = (command: string) => this.sent.filter(sent => sent.command === command).map(({ data }) => data)
}

/** A visit of the arena without a screen. Pass a rig's storage on for a later visit on the same phone. */
export const openArena = async ({ storage = new MemoryStorage(), balance = '100' } = {}) => {
  const clock = new ManualClock()
  const appState = new ScriptedAppState()
  const server = new ArenaServer(clock)
  const pushes = new Emitter<[GameEvent]>()
  const changed = new Emitter()
  const toasts: string[] = []

  const session = {
    connectionState: 'ready',
    sessionEpoch: 1,
    user: { id: USER_ID },
    getSessionEpoch: () => 1,
    subscribeGameEvents: (_gameCode, listener) => pushes.subscribe(listener),
    enterGamePage: (_gameCode, reason) => server.answer('enter', reason, server.enter),
    leaveGamePage: gameCode => server.answer('leave', gameCode, () => ({})),
    placeGameBet: input => server.answer('bet', input, () => server.bet(input)),
    switchGameBet: (_gameCode, room) => server.answer('switch', room, () => server.switch(Number(room))),
    getGameRecords: (_gameCode, offset, limit) =>
      server.answer('records', [offset, limit], () => ({ myRecord: server.records })),
    retryRealtime: async () => undefined,
  } satisfies Partial<AppSession> as Partial<AppSession> as AppSession
  const source = { features: {}, subscribe: changed.subscribe, getSnapshot: () => session }

  const game = new ArenaController(source as never, { clock, appState }, new CombatBetJournal(storage, 'bets', 'VAV'))
  game.lend({
    refreshBalances: async () => game.bets.takeBalances({ CANDY: balance, GOLD: '0' }, null),
    showToast: text => void toasts.push(text),
    pauseMusic: () => undefined,
    onLeave: () => void toasts.push('left'),
  })
  const close = game.open()
  await settle()
  return {
    game,
    server,
    storage,
    clock,
    appState,
    toasts,
    close,
    push: (code: GamePushCode, data: ServerRecord) => pushes.emit({ code, gameCode: 'VAV', data }),
  }
}

/** The user's result of a round that 赤焰 lost. */
export const settlementOf = (periodsNum: string, change: object = {}): ServerRecord => ({
  gameCode: 'VAV',
  userId: USER_ID,
  periodsNum,
  side: 0,
  mySettleInfo: { roomResult: 1, assetCode: 'CANDY', betAmount: '5', winAmount: '9.85' },
  ...change,
})
