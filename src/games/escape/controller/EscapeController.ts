import type { AppSessionSource } from '#/core/session/useAppSession'
import type { CombatBetJournal } from '#/games/kit/bets/CombatBetJournal'
import { isRoundOver, remainingBettingMs, secondStep } from '#/games/kit/page/gamePage'
import { GameSession } from '#/games/kit/page/GameSession'
import { GamePages } from '#/games/kit/visit/GamePages'
import { type GameDevice, GameVisit } from '#/games/kit/visit/GameVisit'

import { type GameImmunity, isVodPageSnapshot, VOD_GAME_CODE } from '../model/page'
import { MIN_PLAYERS } from '../model/timeline'
import { EscapeBets } from './EscapeBets'
import { EscapeCrowd } from './EscapeCrowd'
import { EscapeRecords } from './EscapeRecords'
import { EscapeRound } from './EscapeRound'
import { EscapeSounds } from './EscapeSounds'
import { vodErrorMessage } from './vodErrorMessage'

export type VodView = 'game' | 'records' | 'recent' | 'ranking' | 'rules'

export interface EscapeState {
  view: VodView
  /** By the server's clock; moves with the seconds that are left. */
  now: number
}

const MAX_QUEUED = 256

export class EscapeController extends GameVisit<EscapeState> {
  readonly session: GameSession
  readonly crowd = new EscapeCrowd()
  readonly round: EscapeRound
  readonly pages: GamePages
  readonly records: EscapeRecords
  readonly bets: EscapeBets
  protected readonly sounds = new EscapeSounds(this.isAway)
  protected readonly tickMs = 250

  constructor(source: AppSessionSource, device: GameDevice, journal: CombatBetJournal) {
    const { clock, appState } = device
    const session = new GameSession(source, clock)
    super({ view: 'game', now: session.serverNow() }, device)
    this.session = session
    this.records = new EscapeRecords(
      session,
      () => this.round.newestFinishedPeriod,
      rows => this.bets.takeRecords(rows),
    )
    const needs = {
      userId: () => session.userId,
      page: () => this.pages.scheduleFallback(),
      noPage: () => this.pages.cancelFallback(),
      accounts: this.refreshAccounts,
      records: () => void this.records.load(),
    }
    this.round = new EscapeRound(clock, this.crowd, appState.current !== 'active', {
      ...needs,
      settled: record => {
        this.bets.closeMenu()
        if (!record) return
        this.bets.holdBalance()
        this.records.put(record)
      },
    })
    this.pages = new GamePages(clock, session, {
      gameCode: VOD_GAME_CODE,
      maxQueued: MAX_QUEUED,
      take: page => isVodPageSnapshot(page) && this.round.accept(page),
      receive: this.round.receive,
      errorText: vodErrorMessage,
      onPage: () => this.followPage(),
    })
    this.bets = new EscapeBets({
      session,
      round: this.round,
      pages: this.pages,
      journal,
      isSeen: () => !this.isAway() && this.state.view === 'game',
      click: this.sounds.click,
      showToast: this.showToast,
      refreshBalances: this.refreshBalances,
      refreshRecords: this.records.load,
    })
  }

  protected followRound() {
    const { page, time, settlement } = this.round.getSnapshot()
    this.showTime()
    if (!this.round.isRevealing) this.bets.releaseBalance()
    this.bets.followPage(page)
    this.sounds.followPhase(time.phase, settlement)
    this.followCrowd()
  }

  private showTime() {
    this.set({ now: secondStep(this.round.getSnapshot().page, this.session.serverNow()) })
  }

  private followCrowd() {
    const { page } = this.round.getSnapshot()
    if (page) this.crowd.update(page, this.session.userId, this.device.clock.monotonic())
  }

  protected tick() {
    const { page, time } = this.round.getSnapshot()
    this.showTime()
    this.followCrowd()
    const now = this.session.serverNow()
    const remainingMs = remainingBettingMs(page, now)
    this.sounds.followCountdown(time.phase === 'betting' && time.pausedAt === null, remainingMs)
    const isFull = page?.status === 1 && page.participantCount >= MIN_PLAYERS
    if (!this.round.isRevealing && (isFull || isRoundOver(page, now))) this.askForNews()
  }

  /** The ranking also tells what it protects the user from. */
  takeImmunity = (immunity: GameImmunity) => {
    if (this.round.takeImmunity(immunity)) void this.pages.load('RECONNECT')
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
}
