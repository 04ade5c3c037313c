import { Emitter } from '#/core/async/Emitter'
import type { AppSession } from '#/core/session/AppSession'
import type { GameEvent, GamePushCode, ServerRecord } from '#/core/session/types'
import { CombatBetJournal } from '#/games/kit/bets/CombatBetJournal'
import type { GameBetInput } from '#/games/kit/bets/gameBet'
import { ManualClock, settle } from '#/platform/testing/ManualClock'
import { MemoryStorage } from '#/platform/testing/MemoryStorage'
import { ScriptedAppState } from '#/platform/testing/ScriptedAppState'

import { EscapeController } from '../controller/EscapeController'

export const USER_ID = 7
const ROUND_MS = 45_000

/** The game's server for one user: one round at a time, steered by the test. */
class EscapeServer {
  readonly sent: { command: string; data: unknown }[] = []
  page: ServerRecord
  records: unknown[] = []
  enter = async (): Promise<unknown> => this.page
  /** Set it to decide how a bet is answered. */
  bet = (input: GameBetInput): unknown => this.confirm(input)

  constructor(private readonly clock: ManualClock) {
    this.page = this.newRound('03020101')
  }

  newRound(periodsNum: string, change: object = {}): ServerRecord {
    return {
      gameCode: 'VOD',
      gameId: 1,
      periodsNum,
      status: 2,
      revision: 1,
      beginTime: this.clock.now(),
      endTime: this.clock.now() + ROUND_MS,
      config: { betAmounts: ['1', '5'], allowCustomBetAmount: false, minBetAmount: '1', maxBetAmount: '500' },
      myAssetCode: null,
      ...change,
    }
  }

  confirm({ orderNo, roundNo, room, assetCode, betAmount }: GameBetInput) {
    const receipt = { orderNo, gameCode: 'VOD', periodsNum: roundNo, roomId: room, assetCode }
    return { ...receipt, currentBetAmount: betAmount, totalBetAmount: betAmount }
  }

  answer = async (command: string, data: unknown, reply: () => unknown) => {
    this.sent.push({ command, data })
    return reply()
  }

  commands = (command: string) => this.sent.filter(sent => sent.command === command).map(({ data }) => data)
}

/** A visit of the game without a screen. Pass a rig's storage on for a later visit on the same phone. */
export const openEscape = async ({ storage = new MemoryStorage(), balance = '100' } = {}) => {
  const clock = new ManualClock()
  const appState = new ScriptedAppState()
  const server = new EscapeServer(clock)
  const pushes = new Emitter<[GameEvent]>()
  const changed = new Emitter()
  const toasts: string[] = []
  let epoch = 1

  const session = {
    connectionState: 'ready',
    sessionEpoch: epoch,
    serverClock: null,
    user: { id: USER_ID },
    getSessionEpoch: () => epoch,
    subscribeGameEvents: (_gameCode, listener) => pushes.subscribe(listener),
    enterGamePage: (_gameCode, reason) => server.answer('enter', reason, server.enter),
    leaveGamePage: gameCode => server.answer('leave', gameCode, () => ({})),
    placeGameBet: input => server.answer('bet', input, () => server.bet(input)),
    switchGameBet: (_gameCode, room) =>
      server.answer('switch', room, () => ({
        type: 1,
        periodsNum: server.page.periodsNum,
        revision: 50,
        assetCode: 'CANDY',
        roomId: room,
        betAmount: '5',
        betOptionsInfo: { [room]: { betAmount: '5', betNumber: 1 } },
      })),
    getGameRecords: (_gameCode, offset, limit) =>
      server.answer('records', [offset, limit], () => ({ myRecord: server.records })),
    retryRealtime: async () => undefined,
  } satisfies Partial<AppSession> as Partial<AppSession> as AppSession
  const source = { features: {}, subscribe: changed.subscribe, getSnapshot: () => session }

  const journal = new CombatBetJournal(storage, 'bets', 'VOD')
  const game = new EscapeController(source as never, { clock, appState }, journal)
  const refreshBalances = async () => {
    const { settledOrder } = game.bets
    game.bets.takeBalances({ CANDY: balance, GOLD: '0', settledOrder }, null)
  }
  game.lend({
    refreshBalances,
    showToast: text => void toasts.push(text),
    pauseMusic: () => undefined,
    onLeave: () => void toasts.push('left'),
  })
  const close = game.open()
  await refreshBalances()
  await settle()
  return {
    game,
    server,
    storage,
    clock,
    appState,
    toasts,
    close,
    push: (code: GamePushCode, data: ServerRecord) => pushes.emit({ code, gameCode: 'VOD', data }),
    connect: async (connectionState: AppSession['connectionState']) => {
      session.connectionState = connectionState
      changed.emit()
      await settle()
    },
    changeUser: () => void epoch++,
  }
}

/** What the server tells when the killer has struck. */
export const settlementOf = (periodsNum: string, ghostRoom: number, change: object = {}): ServerRecord => ({
  periodsNum,
  userId: USER_ID,
  roomIds: [ghostRoom],
  mySettleInfo: { roomResult: 1, assetCode: 'CANDY', betAmount: '5', winAmount: '7', roomId: 2, ...change },
})
