import type { AppSessionSource } from '#/core/session/useAppSession'
import type { CombatBetJournal } from '#/games/kit/bets/CombatBetJournal'
import { isRoundOver, secondStep } from '#/games/kit/page/gamePage'
import { GameSession } from '#/games/kit/page/GameSession'
import { GamePages } from '#/games/kit/visit/GamePages'
import { type GameDevice, GameVisit } from '#/games/kit/visit/GameVisit'
import { haptics } from '#/platform/haptics'

import { TRANSPORT_GAME_CODE } from '../model/sides'
import { ArenaBets } from './ArenaBets'
import { ArenaRecords } from './ArenaRecords'
import { ArenaRound } from './ArenaRound'
import { ArenaSounds } from './ArenaSounds'
import { transportErrorMessage } from './transportErrorMessage'

export type TransportView = 'game' | 'records' | 'ranking' | 'rules'

export interface ArenaState {
  view: TransportView
  /** By the server's clock; moves with the seconds that are left. */
  now: number
  /** Grows when the weekly ranking has changed. */
  rankingKey: number
}

const MAX_QUEUED = 200

export class ArenaController extends GameVisit<ArenaState> {
  readonly session: GameSession
  readonly round: ArenaRound
  readonly pages: GamePages
  readonly records: ArenaRecords
  readonly bets: ArenaBets
  protected readonly sounds = new ArenaSounds(this.isAway)
  protected readonly tickMs = 500

  constructor(source: AppSessionSource, device: GameDevice, journal: CombatBetJournal) {
    const { clock, appState } = device
    const session = new GameSession(source, clock)
    super({ view: 'game', now: session.serverNow(), rankingKey: 0 }, device)
    this.session = session
    const needs = {
      userId: () => session.userId,
      page: () => this.pages.scheduleFallback(),
      noPage: () => this.pages.cancelFallback(),
      accounts: this.refreshAccounts,
      ranking: this.refreshRanking,
    }
    this.round = new ArenaRound(clock, needs, appState.current !== 'active')
    this.pages = new GamePages(clock, session, {
      gameCode: TRANSPORT_GAME_CODE,
      maxQueued: MAX_QUEUED,
      take: this.round.takeReply,
      receive: this.round.receive,
      errorText: transportErrorMessage,
      goesOn: () => this.round.getSnapshot().page !== null,
      onPage: () => {
        this.followPage()
        this.bets.clearPendingSwitch()
        void this.refreshBalances()
      },
    })
    this.records = new ArenaRecords(session, rows => this.bets.takeRecords(rows))
    this.bets = new ArenaBets({
      session,
      round: this.round,
      pages: this.pages,
      journal,
      isLeaving: this.isGone,
      isSeen: () => !this.isAway() && this.state.view === 'game',
      click: () => this.sounds.play('click'),
      select: haptics.select,
      showToast: this.showToast,
      refreshBalances: this.refreshBalances,
      refreshRecords: this.records.load,
    })
  }

  private refreshRanking = () => this.set({ rankingKey: this.state.rankingKey + 1 })

  protected followRound() {
    const round = this.round.getSnapshot()
    this.showTime()
    this.bets.followStakes(round.page)
    if (round.phase === 'flight') this.bets.closeMenu()
    this.sounds.followRound(round)
  }

  private showTime() {
    this.set({ now: secondStep(this.round.getSnapshot().page, this.session.serverNow()) })
  }

  protected tick() {
    const { page, phase, isPaused } = this.round.getSnapshot()
    this.showTime()
    if (!this.round.isAnimating && isRoundOver(page, this.session.serverNow())) this.askForNews()
    const isCounting = this.state.view === 'game' && phase === 'betting' && !isPaused
    this.sounds.followCountdown(isCounting ? this.bets.options.secondsLeft : 0)
  }

  playHit = () => this.sounds.play('attackHit')

  openView = (view: TransportView) => {
    this.bets.closeMenu()
    this.set({ view })
    haptics.select()
    if (view === 'records') void this.records.load()
    if (view === 'ranking') this.refreshRanking()
  }

  closeView = () => {
    this.bets.closeMenu()
    this.set({ view: 'game' })
  }

  exitGame = this.closeGame

  /** The phone's back button. */
  stepBack = () => {
    if (this.state.view === 'game') this.exitGame()
    else this.closeView()
    return true
  }
}
