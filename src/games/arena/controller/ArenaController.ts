import { Store } from '#/core/async/Store'
import type { ConnectionState, GameEvent } from '#/core/session/types'
import type { AppSessionSource } from '#/core/session/useAppSession'
import type { CombatBetJournal } from '#/games/kit/bets/CombatBetJournal'
import { GameSession } from '#/games/kit/page/GameSession'
import type { Device } from '#/platform/device'
import { haptics } from '#/platform/haptics'

import { TRANSPORT_GAME_CODE } from '../model/sides'
import { ArenaBets } from './ArenaBets'
import { ArenaPages } from './ArenaPages'
import { ArenaRecords } from './ArenaRecords'
import { ArenaRound } from './ArenaRound'
import { ArenaSounds } from './ArenaSounds'

export type TransportView = 'game' | 'records' | 'ranking' | 'rules'

export interface ArenaState {
  view: TransportView
  /** By the phone's clock; moves in steps. */
  now: number
  /** Grows when the weekly ranking has changed. */
  rankingKey: number
}

/** What the screen lends the game; renewed with every render. */
export interface ArenaHelpers {
  showToast: (message: string) => void
  refreshBalances: () => Promise<unknown>
  pauseMusic: () => void
  /** Shows the screen before. */
  onLeave: () => void
}

const TICK_MS = 500

/** One visit of the arena: it lives as long as the screen, and for one user only. */
export class ArenaController extends Store<ArenaState> {
  readonly session: GameSession
  readonly round: ArenaRound
  readonly pages: ArenaPages
  readonly records: ArenaRecords
  readonly bets: ArenaBets
  private readonly sounds: ArenaSounds
  private helpers: ArenaHelpers | null = null
  private connection: ConnectionState | null = null
  private isFocused = true
  private isLeaving = false

  constructor(
    source: AppSessionSource,
    private readonly device: Pick<Device, 'clock' | 'appState'>,
    journal: CombatBetJournal,
  ) {
    const { clock, appState } = device
    super({ view: 'game', now: clock.now(), rankingKey: 0 })
    const isActive = () => appState.current === 'active'
    const isGone = () => this.isLeaving || !this.isFocused
    const refreshBalances = async () => this.helpers?.refreshBalances()
    this.session = new GameSession(source)
    this.round = new ArenaRound(
      clock,
      {
        userId: () => this.session.userId,
        page: () => this.pages.scheduleFallback(),
        noPage: () => this.pages.cancelFallback(),
        accounts: () => void Promise.all([this.records.load(), refreshBalances()]),
        ranking: () => this.set({ rankingKey: this.state.rankingKey + 1 }),
      },
      !isActive(),
    )
    this.pages = new ArenaPages(clock, this.session, this.round, () => {
      this.bets.clearPendingSwitch()
      void refreshBalances()
    })
    this.records = new ArenaRecords(this.session, rows => this.bets.confirmBets(rows))
    this.sounds = new ArenaSounds(() => isGone() || !isActive())
    this.bets = new ArenaBets({
      clock,
      session: this.session,
      round: this.round,
      pages: this.pages,
      journal,
      isLeaving: isGone,
      isSeen: () => !isGone() && isActive() && this.state.view === 'game',
      click: () => this.sounds.play('click'),
      select: haptics.select,
      showToast: message => this.helpers?.showToast(message),
      refreshBalances,
      refreshRecords: this.records.load,
    })
  }

  lend = (helpers: ArenaHelpers) => void (this.helpers = helpers)

  open = () => {
    const { clock, appState } = this.device
    this.isLeaving = false
    this.session.open()
    this.sounds.open()
    this.bets.open()
    const ends = [
      this.session.state.subscribeGameEvents(TRANSPORT_GAME_CODE, this.receive),
      this.session.subscribe(this.followConnection),
      appState.subscribe(state => this.followApp(state === 'active')),
      this.round.subscribe(this.followRound),
    ]
    const tick = clock.setInterval(this.tick, TICK_MS)
    this.followConnection()
    return () => {
      clock.clear(tick)
      ends.forEach(end => end())
      this.connection = null
      this.records.close()
      this.round.close()
      this.pages.close()
      this.sounds.close()
      this.session.close()
    }
  }

  private receive = (event: GameEvent) => {
    if (!this.isLeaving && this.isFocused) this.pages.receive(event)
  }

  private followConnection = () => {
    const { connectionState } = this.session.state
    if (connectionState === this.connection) return
    this.connection = connectionState
    if (connectionState === 'ready') void this.enter()
  }

  private enter = async () => {
    if (await this.pages.enter()) await this.records.load()
  }

  private followRound = () => {
    const round = this.round.getSnapshot()
    this.bets.followStakes(round.page)
    if (round.phase === 'flight') this.bets.closeMenu()
    this.sounds.followRound(round)
  }

  private tick = () => {
    this.set({ now: this.device.clock.now() })
    const { phase, isPaused } = this.round.getSnapshot()
    const isCounting = this.state.view === 'game' && phase === 'betting' && !isPaused
    this.sounds.followCountdown(isCounting ? this.bets.options.secondsLeft : 0)
  }

  private silence() {
    this.helpers?.pauseMusic()
    this.sounds.silence()
  }

  setFocused = (isFocused: boolean) => {
    this.isFocused = isFocused
    if (!isFocused) this.silence()
  }

  private followApp(isActive: boolean) {
    this.round.setPaused(!isActive)
    if (!isActive) return this.silence()
    if (this.isLeaving || !this.isFocused) return
    void this.pages.load('RECONNECT')
    void this.records.load()
  }

  playHit = () => this.sounds.play('attackHit')

  openView = (view: TransportView) => {
    this.bets.closeMenu()
    this.set({ view })
    haptics.select()
    if (view === 'records') void this.records.load()
    if (view === 'ranking') this.set({ rankingKey: this.state.rankingKey + 1 })
  }

  closeView = () => {
    this.bets.closeMenu()
    this.set({ view: 'game' })
  }

  /** The phone's back button. */
  stepBack = () => {
    if (this.state.view === 'game') this.exitGame()
    else this.closeView()
    return true
  }

  retryLoad = async () => {
    if (this.session.isReady) return this.enter()
    try {
      await this.session.state.retryRealtime()
    } catch (failure) {
      this.pages.fail(failure)
    }
  }

  exitGame = () => {
    if (this.isLeaving) return
    this.isLeaving = true
    this.silence()
    this.pages.leave()
    this.helpers?.onLeave()
  }
}
