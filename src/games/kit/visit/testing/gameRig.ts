import { Emitter } from '#/core/async/Emitter'
import type { AppSession } from '#/core/session/AppSession'
import { startServerClock } from '#/core/session/snapshot/serverClock'
import type { GameEvent, GamePushCode, ServerRecord } from '#/core/session/types'
import type { AppSessionSource } from '#/core/session/useAppSession'
import { CombatBetJournal } from '#/games/kit/bets/CombatBetJournal'
import type { GameBetInput } from '#/games/kit/bets/gameBet'
import { ManualClock, settle } from '#/platform/testing/ManualClock'
import { MemoryStorage } from '#/platform/testing/MemoryStorage'
import { ScriptedAppState } from '#/platform/testing/ScriptedAppState'

import type { GameDevice, GameVisit } from '../GameVisit'

export const USER_ID = 7
const ROUND_MS = 45_000

/** A game's server for one user: one round at a time. A test sets what it answers. */
export class GameServer {
  readonly sent: { command: string; data: unknown }[] = []
  page: ServerRecord
  records: unknown[] = []
  enter = async (): Promise<unknown> => this.page
  leave = async (): Promise<unknown> => ({})
  bet = (input: GameBetInput): unknown => this.confirm(input)
  switch = (room: string | number): unknown => ({
    gameCode: this.gameCode,
    type: 1,
    periodsNum: this.page.periodsNum,
    revision: 50,
    assetCode: 'CANDY',
    roomId: room,
    betAmount: '5',
    betOptionsInfo: { [room]: { betAmount: '5', betNumber: 1 } },
  })

  constructor(
    private readonly gameCode: string,
    private readonly clock: Pick<ManualClock, 'now'>,
    private readonly pageOf: (change: object) => ServerRecord,
    period: string,
  ) {
    this.page = this.round(period)
  }

  /** A round that begins now. */
  round = (periodsNum: string, change: object = {}): ServerRecord =>
    this.pageOf({ periodsNum, beginTime: this.clock.now(), endTime: this.clock.now() + ROUND_MS, ...change })

  confirm({ orderNo, roundNo, room, assetCode, betAmount }: GameBetInput) {
    const receipt = { orderNo, gameCode: this.gameCode, periodsNum: roundNo, roomId: room, assetCode }
    return { ...receipt, currentBetAmount: betAmount, totalBetAmount: betAmount }
  }

  answer = async (command: string, data: unknown, reply: () => unknown) => {
    this.sent.push({ command, data })
    return reply()
  }

  commands = (command: string) => this.sent.filter(sent => sent.command === command).map(({ data }) => data)
}

interface GameKind<Game> {
  Controller: new (source: AppSessionSource, device: GameDevice, journal: CombatBetJournal) => Game
  gameCode: string
  pageOf: (change: object) => ServerRecord
  period: string
  /** Gives the game new balances. */
  giveBalances: (game: Game, candy: string) => void
  phone?: GamePhone
}

export interface GamePhone {
  storage?: MemoryStorage
  journal?: CombatBetJournal
  balance?: string
  /** How far the phone's clock is ahead of the server's. */
  aheadMs?: number
  /** What the server answers when the game is first entered. */
  firstPage?: unknown
}

/** A visit of a game without a screen. Pass a rig's journal on for a later visit, its storage for one after a restart. */
export const openGame = async <Game extends GameVisit<object>>(kind: GameKind<Game>) => {
  const { Controller, gameCode, pageOf, period, giveBalances, phone = {} } = kind
  const { storage = new MemoryStorage(), balance = '100', aheadMs = 0, firstPage } = phone
  const clock = new ManualClock()
  const appState = new ScriptedAppState()
  const server = new GameServer(gameCode, { now: () => clock.now() - aheadMs }, pageOf, period)
  if (firstPage !== undefined) {
    server.enter = async () => {
      server.enter = async () => server.page
      return firstPage
    }
  }
  const pushes = new Emitter<[GameEvent]>()
  const changed = new Emitter()
  const toasts: string[] = []
  let epoch = 1

  const session = {
    connectionState: 'ready',
    sessionEpoch: epoch,
    serverClock: startServerClock(new Date(clock.now() - aheadMs).toISOString(), clock),
    user: { id: USER_ID },
    getSessionEpoch: () => epoch,
    subscribeGameEvents: (_gameCode, listener) => pushes.subscribe(listener),
    enterGamePage: (_gameCode, reason) => server.answer('enter', reason, server.enter),
    leaveGamePage: left => server.answer('leave', left, server.leave),
    placeGameBet: input => server.answer('bet', input, () => server.bet(input)),
    switchGameBet: (_gameCode, room) => server.answer('switch', room, () => server.switch(room)),
    getGameRecords: (_gameCode, offset, limit) =>
      server.answer('records', [offset, limit], () => ({ myRecord: server.records })),
    retryRealtime: async () => undefined,
  } satisfies Partial<AppSession> as Partial<AppSession> as AppSession
  const source = { features: {}, subscribe: changed.subscribe, getSnapshot: () => session }

  const { journal = new CombatBetJournal(storage, 'bets', gameCode, clock) } = phone
  const game = new Controller(source as never, { clock, appState }, journal)
  const refreshBalances = async () => giveBalances(game, balance)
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
    journal,
    clock,
    appState,
    toasts,
    close,
    push: (code: GamePushCode, data: ServerRecord) => pushes.emit({ code, gameCode, data }),
    connect: async (connectionState: AppSession['connectionState']) => {
      session.connectionState = connectionState
      changed.emit()
      await settle()
    },
    changeUser: () => void epoch++,
    /** What the journal holds. */
    storedBets: () => (JSON.parse(storage.values.get('bets') ?? 'null') ?? []) as unknown[],
    betsSent: () => server.commands('bet') as GameBetInput[],
    /** Keeps the phone from writing until the answer is called. */
    holdWriting: () => {
      let release = () => undefined as void
      const written = new Promise<void>(resolve => (release = resolve))
      const write = storage.set
      storage.set = async (key, value) => {
        await written
        return write(key, value)
      }
      return release
    },
  }
}
