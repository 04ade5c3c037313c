import { Store } from '#/core/async/Store'
import type { ConnectionState } from '#/core/session/types'
import type { Device } from '#/platform/device'

import type { GameSession } from '../page/GameSession'
import type { GamePages } from './GamePages'

/** What the screen lends the game; renewed with every render. */
export interface GameHelpers {
  showToast: (message: string) => void
  refreshBalances: () => Promise<unknown>
  pauseMusic: () => void
  /** Shows the screen before. */
  onLeave: () => void
}

export type GameDevice = Pick<Device, 'clock' | 'appState'>

/** One visit of a game: it lives as long as the screen, and for one user only. */
export abstract class GameVisit<State extends object> extends Store<State> {
  abstract readonly session: GameSession
  abstract readonly pages: GamePages
  abstract readonly round: {
    subscribe: (listener: () => void) => () => void
    setPaused: (isPaused: boolean) => void
    close: () => void
  }
  abstract readonly records: { load: () => Promise<unknown>; close: () => void }
  abstract readonly bets: { open: () => void }
  protected abstract readonly sounds: { open: () => void; close: () => void; silence: () => void }
  protected abstract readonly tickMs: number
  protected abstract tick(): void
  protected abstract followRound(): void

  private helpers: GameHelpers | null = null
  private connection: ConnectionState | null = null
  private isFocused = true
  private isLeaving = false
  private wantsRecords = true

  constructor(
    state: State,
    protected readonly device: GameDevice,
  ) {
    super(state)
  }

  /** The user has left, or another screen lies over the game. */
  protected isGone = () => this.isLeaving || !this.isFocused
  /** Nothing sounds and nothing is staked then. */
  protected isAway = () => this.isGone() || this.device.appState.current !== 'active'

  protected showToast = (message: string) => this.helpers?.showToast(message)
  protected refreshBalances = async () => this.helpers?.refreshBalances()
  protected refreshAccounts = () => void Promise.all([this.records.load(), this.refreshBalances()])

  lend = (helpers: GameHelpers) => void (this.helpers = helpers)

  open = () => {
    const { clock, appState } = this.device
    const { session, pages, round, records, bets, sounds } = this
    this.isLeaving = false
    session.open()
    sounds.open()
    bets.open()
    const ends = [
      session.state.subscribeGameEvents(pages.gameCode, pages.receive),
      session.subscribe(this.followConnection),
      appState.subscribe(state => this.followApp(state === 'active')),
      round.subscribe(() => this.followRound()),
    ]
    const tick = clock.setInterval(() => this.tick(), this.tickMs)
    this.followConnection()
    return () => {
      clock.clear(tick)
      ends.forEach(end => end())
      this.connection = null
      records.close()
      round.close()
      pages.close()
      sounds.close()
      session.close()
    }
  }

  private followConnection = () => {
    const { connectionState } = this.session.state
    if (connectionState === this.connection) return
    this.connection = connectionState
    this.pages.restart()
    this.wantsRecords = true
    if (connectionState === 'ready' && !this.isLeaving) void this.pages.enter()
  }

  /** The records follow the first page on each connection, whoever asked for it. */
  protected followPage() {
    if (this.wantsRecords) void this.records.load()
    this.wantsRecords = false
  }

  /** Asks for the page anew when a round has heard nothing of what is due by now. */
  protected askForNews() {
    if (this.session.isReady && this.pages.getSnapshot().isReady) this.pages.scheduleFallback()
  }

  private followApp(isActive: boolean) {
    this.round.setPaused(!isActive)
    if (!isActive) return this.silence()
    if (this.isLeaving) return
    void this.pages.load('RECONNECT')
    this.refreshAccounts()
  }

  private silence() {
    this.helpers?.pauseMusic()
    this.sounds.silence()
  }

  setFocused = (isFocused: boolean) => {
    this.isFocused = isFocused
    if (!isFocused) this.silence()
  }

  retryLoad = async () => {
    this.wantsRecords = true
    if (this.session.isReady) return void (await this.pages.enter())
    try {
      await this.session.state.retryRealtime()
    } catch (failure) {
      this.pages.fail(failure)
    }
  }

  closeGame = () => {
    if (this.isLeaving) return
    this.isLeaving = true
    this.silence()
    this.pages.close()
    this.helpers?.onLeave()
  }
}
