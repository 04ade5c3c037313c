import { Store } from '#/core/async/Store'
import type { ConnectionState } from '#/core/session/types'
import type { AppSessionSource } from '#/core/session/useAppSession'
import type { CombatBetJournal } from '#/games/kit/bets/CombatBetJournal'
import type { Device } from '#/platform/device'

import { type GameImmunity, remainingBettingMs, VOD_GAME_CODE } from '../model/page'
import { EscapeBets } from './EscapeBets'
import { EscapeCrowd } from './EscapeCrowd'
import { EscapeRecords } from './EscapeRecords'
import { EscapeRound } from './EscapeRound'
import { EscapeSession } from './EscapeSession'
import { EscapeSounds } from './EscapeSounds'
import { PageLoader } from './PageLoader'

export type VodView = 'game' | 'records' | 'recent' | 'ranking' | 'rules'

export interface EscapeState {
  view: VodView
  /** By the server's clock; moves in steps. */
  now: number
  isPaused: boolean
}

/** What the screen lends the game; renewed with every render. */
export interface EscapeHelpers {
  showToast: (message: string) => void
  refreshBalances: () => Promise<unknown>
  pauseMusic: () => void
  /** Shows the screen before. */
  onLeave: () => void
}

const TICK_MS = 250

/** One visit of the escape game: it lives as long as the screen, and for one user only. */
export class EscapeController extends Store<EscapeState> {
  readonly session: EscapeSession
  readonly crowd = new EscapeCrowd()
  readonly round: EscapeRound
  readonly loader: PageLoader
  readonly records: EscapeRecords
  readonly bets: EscapeBets
  private readonly sounds: EscapeSounds
  private helpers: EscapeHelpers | null = null
  private connection: ConnectionState | null = null
  /** Nothing sounds and nothing is staked until the screen is in front again. */
  private isSuspended = false
  private isLeaving = false

  constructor(
    source: AppSessionSource,
    private readonly device: Pick<Device, 'clock' | 'appState'>,
    journal: CombatBetJournal,
  ) {
    const { clock, appState } = device
    const session = new EscapeSession(source, clock)
    super({ view: 'game', now: session.serverNow(), isPaused: appState.current !== 'active' })
    this.session = session
    const refreshBalances = async () => this.helpers?.refreshBalances()
    this.records = new EscapeRecords(session, () => this.round.newestFinishedPeriod)
    this.round = new EscapeRound(clock, this.crowd, {
      userId: () => session.userId,
      page: () => this.loader.scheduleFallback(),
      noPage: () => this.loader.cancelFallback(),
      accounts: () => void Promise.all([this.records.load(), refreshBalances()]),
      records: () => void this.records.load(),
      settled: record => {
        this.bets.closeMenu()
        if (!record) return
        this.bets.holdBalance()
        this.records.put(record)
      },
    })
    this.loader = new PageLoader(clock, session, this.round)
    this.sounds = new EscapeSounds(() => this.isSuspended || this.isLeaving || appState.current !== 'active')
    this.bets = new EscapeBets({
      session,
      round: this.round,
      loader: this.loader,
      journal,
      isSeen: () => !this.isSuspended && !this.isLeaving && this.state.view === 'game' && appState.current === 'active',
      click: this.sounds.click,
      showToast: message => this.helpers?.showToast(message),
      refreshBalances,
      refreshRecords: this.records.load,
    })
  }

  lend = (helpers: EscapeHelpers) => void (this.helpers = helpers)

  open = () => {
    const { clock, appState } = this.device
    this.session.open()
    this.sounds.open()
    this.bets.open()
    const ends = [
      this.session.state.subscribeGameEvents(VOD_GAME_CODE, this.loader.receive),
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
      this.loader.close()
      this.sounds.close()
      this.session.close()
    }
  }

  private followConnection = () => {
    const { connectionState } = this.session.state
    if (connectionState === this.connection) return
    this.connection = connectionState
    this.loader.restart()
    if (connectionState === 'ready') void this.enter()
  }

  private enter = async () => {
    if (await this.loader.enter()) await this.records.load()
  }

  private followRound = () => {
    const { page, time, settlement } = this.round.getSnapshot()
    if (!settlement) this.bets.releaseBalance()
    this.bets.followStakes(page)
    this.sounds.followPhase(time.phase, settlement)
    this.followCrowd()
  }

  private followCrowd() {
    const { page } = this.round.getSnapshot()
    if (page) this.crowd.update(page, this.session.userId, this.device.clock.monotonic())
  }

  private tick = () => {
    const { page, time } = this.round.getSnapshot()
    const now = this.session.serverNow()
    this.set({ now })
    this.followCrowd()
    const remainingMs = remainingBettingMs(page, now)
    this.sounds.followCountdown(time.phase === 'betting' && !this.state.isPaused, remainingMs)
    const isOver = page?.status === 3 || (page?.status === 2 && remainingMs === 0)
    // Until the result or the next round is told, ask for it.
    if (isOver && !this.round.isRevealing && this.session.isReady && this.loader.getSnapshot().isReady) {
      this.loader.scheduleFallback()
    }
  }

  private silence() {
    this.isSuspended = true
    this.helpers?.pauseMusic()
    this.sounds.silence()
  }

  setFocused = (isFocused: boolean) => {
    if (isFocused) this.isSuspended = false
    else this.silence()
  }

  private followApp(isActive: boolean) {
    if (isActive) this.isSuspended = false
    else this.silence()
    this.round.setPaused(!isActive)
    this.set({ isPaused: !isActive })
    if (!isActive) return
    void this.loader.load('RECONNECT')
    void this.records.load()
    void this.helpers?.refreshBalances()
  }

  /** The ranking also tells what it protects the user from. */
  takeImmunity = (immunity: GameImmunity) => {
    if (this.round.takeImmunity(immunity)) void this.loader.load('RECONNECT')
  }

  openView = (view: VodView) => {
    this.set({ view })
    this.bets.closeMenu()
    this.sounds.click('select')
    if (view === 'records' || view === 'recent') void this.records.load()
  }

  closeView = () => {
    this.sounds.click()
    this.set({ view: 'game' })
  }

  closeQuietly = () => this.set({ view: 'game' })

  /** What the phone's back button closes before it leaves the game; false when there is nothing. */
  stepBack = (): boolean => {
    const isResultOpen = this.round.getSnapshot().isResultOpen
    if (this.state.view !== 'game') this.closeQuietly()
    else if (isResultOpen) this.round.finishResult()
    else return false
    return true
  }

  retryLoad = async () => {
    if (this.session.isReady) return this.enter()
    try {
      await this.session.state.retryRealtime()
    } catch (failure) {
      this.loader.fail(failure)
    }
  }

  closeGame = () => {
    if (this.isLeaving) return
    this.isLeaving = true
    this.silence()
    this.loader.leave()
    this.helpers?.onLeave()
  }
}
