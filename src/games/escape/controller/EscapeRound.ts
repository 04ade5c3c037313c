import { Store } from '#/core/async/Store'
import { compareAmount } from '#/core/backend/gameDecimals'
import type { GameEvent } from '#/core/session/types'
import { parseInstant } from '#/core/time/instant'
import type { GameBetInput, GameBetReceipt } from '#/games/kit/bets/gameBet'
import { RecentPeriods } from '#/games/kit/page/RecentPeriods'
import type { Clock, Timer } from '#/platform/clock'

import { ownPlayerPoint, type VodOwnTravel } from '../model/figures'
import { mergeVodIncrement, type VodPageIncrement } from '../model/increment'
import {
  type GameImmunity,
  isAboveZero,
  isStaleVodPage,
  isVodPageSnapshot,
  mapVodPage,
  type VodPageSnapshot,
  type VodPageState,
} from '../model/page'
import { countValue, stringValue } from '../model/readers'
import { earlierPeriod, isPeriodOfDay, type VodRoundRecord } from '../model/records'
import type { Point } from '../model/rooms'
import { routeToRoom } from '../model/routes'
import { vodPeriodSeed } from '../model/seeds'
import { mapVodSettlement, type VodSettlement } from '../model/settlement'
import {
  isRevealing,
  JOIN_TRAVEL_DURATION_MS,
  phaseDuration,
  phaseElapsed,
  type PhaseTime,
  RESULT_DIALOG_MS,
  type VodPhase,
} from '../model/timeline'
import type { EscapeCrowd } from './EscapeCrowd'

export interface RoundState {
  page: VodPageState | null
  time: PhaseTime
  /** Where the killer struck last. */
  ghostRoom: number
  /** Where the user stands, or would like to. */
  selectedRoom: number
  /** What the round's result means for the user; null for those who only watched. */
  settlement: VodRoundRecord | null
  isResultOpen: boolean
  /** The round's result has been shown: the scene stays as that left it until the next round. */
  isOver: boolean
  settlementCount: number
  /** Gives the own figure another place in its room. */
  ownPointVariant: number
  ownTravel: VodOwnTravel | null
}

export interface RoundNeeds {
  userId: () => string | undefined
  /** The page may have missed something. */
  page: () => void
  /** A whole page has just come by itself. */
  noPage: () => void
  /** A round is over: records and balances have changed. */
  accounts: () => void
  /** The reveal of a round begins. */
  settled: (record: VodRoundRecord | null) => void
  /** The killer has gone. */
  records: () => void
}

const START_ROOM = 7
const next: Partial<Record<VodPhase, VodPhase>> = { warning: 'hunt', hunt: 'result' }

export const periodSeedOf = (page: VodPageState | null) => (page ? vodPeriodSeed(page.period) : 0)

/** Where the own figure rests. */
export const ownPointOf = ({ page, selectedRoom, ownPointVariant }: RoundState): Point =>
  ownPlayerPoint(periodSeedOf(page), selectedRoom, ownPointVariant)

/**
 * The round that is shown. The server decides it; once it tells a result, warning, hunt and result play here on their
 * own time, and what comes in meanwhile waits for their end.
 */
export class EscapeRound extends Store<RoundState> {
  private held: VodPageState | null = null
  private needsPageAfterwards = false
  private lastSettledPeriod = ''
  private readonly leftPeriods = new RecentPeriods()
  private readonly settledPeriods = new RecentPeriods()
  private timer: Timer | null = null

  constructor(
    private readonly clock: Clock,
    private readonly crowd: EscapeCrowd,
    isPaused: boolean,
    private readonly needs: RoundNeeds,
  ) {
    const now = clock.monotonic()
    super({
      page: null,
      time: { phase: 'joining', startedAt: now, pausedAt: isPaused ? now : null },
      ghostRoom: 0,
      selectedRoom: START_ROOM,
      settlement: null,
      isResultOpen: false,
      isOver: false,
      settlementCount: 0,
      ownPointVariant: 0,
      ownTravel: null,
    })
  }

  get isRevealing() {
    return isRevealing(this.state.time.phase)
  }

  isSettled = (period: string) => this.settledPeriods.has(period)

  /** The newest round that is over, for results that come without their period. */
  get newestFinishedPeriod(): string {
    const { page } = this.state
    if (!page) return this.lastSettledPeriod
    if (this.isRevealing || page.status === 3) return page.period
    return earlierPeriod(page.period, 1) || this.lastSettledPeriod
  }

  /** False for a page that is older than what is shown. */
  accept = (snapshot: VodPageSnapshot): boolean => {
    if (!this.isRevealing) return this.apply(mapVodPage(snapshot, this.state.page))
    const before = this.held ?? this.state.page
    const page = mapVodPage(snapshot, before)
    if (before && isStaleVodPage(before, page, this.leftPeriods)) return false
    this.held = page
    return true
  }

  private apply(incoming: VodPageState): boolean {
    const before = this.state
    const { page, selectedRoom } = before
    if (page && isStaleVodPage(page, incoming, this.leftPeriods)) return false
    this.crowd.meet(incoming)
    if (page?.period === incoming.period) {
      // A stake can't be taken back: a page that tells of less was written before it.
      const isBehind = compareAmount(incoming.totalBet, page.totalBet) < 0
      const { totalBet, myAssetCode } = page
      const kept = isBehind && {
        selectedRoom: page.selectedRoom,
        totalBet,
        myAssetCode: incoming.myAssetCode ?? myAssetCode,
      }
      const merged = { ...incoming, ...kept }
      this.set({ page: merged, selectedRoom: merged.selectedRoom ?? selectedRoom })
      this.moveOwnAfter(before)
    } else {
      if (page) this.leftPeriods.add(page.period)
      if (page?.status === 3 && isPeriodOfDay(page.period)) this.lastSettledPeriod = page.period
      this.set({
        page: incoming,
        selectedRoom: incoming.selectedRoom ?? selectedRoom,
        ownPointVariant: vodPeriodSeed(incoming.period),
        ownTravel: null,
        settlement: null,
        isOver: false,
      })
    }
    this.turnTo(incoming.status === 1 ? 'joining' : 'betting')
    return true
  }

  receive = ({ code, data }: GameEvent) => {
    if (code === 'gameSettlement') return this.settle(data)
    if (isVodPageSnapshot(data)) return this.accept(data) ? this.needs.noPage() : this.askForPage()
    if (code !== 'updateGameInfo') return this.needs.page()
    if (this.isRevealing) this.needsPageAfterwards = true
    else this.merge(data)
  }

  private askForPage() {
    if (this.isRevealing) this.needsPageAfterwards = true
    else this.needs.page()
  }

  private merge(increment: VodPageIncrement) {
    const before = this.state
    const { page, selectedRoom } = before
    if (!page) return
    const userId = this.needs.userId()
    const { snapshot, needsRefresh } = mergeVodIncrement(page, increment, userId)
    const actor = stringValue(increment.userId).trim()
    const isNewcomer = countValue(increment.type) === 1 && actor !== userId && !this.crowd.isKnown(actor)
    if (isNewcomer && snapshot.participants.has(actor)) this.crowd.queueEntrance(actor, this.clock.monotonic())
    this.crowd.meet(snapshot)
    const isOwn = actor !== '' && actor === userId
    this.set({ page: snapshot, selectedRoom: (isOwn ? snapshot.selectedRoom : null) ?? selectedRoom })
    if (isOwn) this.moveOwnAfter(before)
    if (needsRefresh) this.needs.page()
  }

  private settle(push: VodSettlement) {
    const { page, selectedRoom } = this.state
    const { userId, periodsNum: period } = push
    const isForOther = userId != null && String(userId) !== this.needs.userId()
    if (!page || isForOther || typeof period !== 'string' || !period || this.settledPeriods.has(period)) return
    this.set({ settlementCount: this.state.settlementCount + 1 })

    const outcome = period === page.period ? mapVodSettlement(push, selectedRoom) : null
    // A broken settlement leaves its round open for a whole one.
    if (outcome || period !== page.period) this.settledPeriods.add(period)
    if (outcome) {
      const { ghostRoom, record } = outcome
      this.lastSettledPeriod = period
      this.set({ ghostRoom, settlement: record })
      this.needs.settled(record)
      this.turnTo('warning')
    } else {
      this.askForPage()
    }
    this.needs.accounts()
  }

  private turnTo(phase: VodPhase) {
    const { time } = this.state
    if (time.phase === phase && !isRevealing(phase)) return
    const now = this.clock.monotonic()
    this.set({ time: { phase, startedAt: now, pausedAt: time.pausedAt === null ? null : now }, isResultOpen: false })
    this.schedule()
  }

  private schedule() {
    this.clock.clear(this.timer)
    this.timer = null
    const { time, isResultOpen } = this.state
    if (!isRevealing(time.phase) || time.pausedAt !== null) return
    const ends = time.phase === 'result' && !isResultOpen ? RESULT_DIALOG_MS : phaseDuration(time.phase)
    this.timer = this.clock.setTimeout(this.step, ends - phaseElapsed(time, this.clock.monotonic()))
  }

  private step = () => {
    const { time, isResultOpen } = this.state
    const following = next[time.phase]
    if (following) {
      this.turnTo(following)
      if (following === 'result') this.needs.records()
    } else if (isResultOpen) {
      this.finishResult()
    } else {
      this.set({ isResultOpen: true })
      this.schedule()
    }
  }

  /** The reveal stands still while the app is away. */
  setPaused(isPaused: boolean) {
    const { time } = this.state
    if (isPaused === (time.pausedAt !== null)) return
    const now = this.clock.monotonic()
    const startedAt = time.pausedAt === null ? time.startedAt : time.startedAt + now - time.pausedAt
    this.set({ time: { ...time, startedAt, pausedAt: isPaused ? now : null } })
    this.schedule()
  }

  /** Ends the reveal, also before its time, and goes on with what came in meanwhile. */
  finishResult = () => {
    if (!this.isRevealing) return
    const { held, needsPageAfterwards } = this
    this.held = null
    this.needsPageAfterwards = false
    this.set({ isOver: true })
    this.turnTo('betting')
    if (held) this.apply(held)
    if (!held || needsPageAfterwards) this.needs.page()
  }

  chooseRoom = (selectedRoom: number) => this.set({ selectedRoom })

  /** The reply to a change of rooms; true when a whole page is needed. */
  applySwitch(reply: VodPageIncrement): boolean {
    const before = this.state
    const { page, selectedRoom } = before
    if (!page) return true
    const userId = this.needs.userId()
    const { snapshot, needsRefresh } = mergeVodIncrement(page, { ...reply, userId }, userId)
    this.set({ page: snapshot, selectedRoom: snapshot.selectedRoom ?? selectedRoom })
    this.moveOwnAfter(before)
    return needsRefresh
  }

  /** False when the bet was for a round that is no longer open here. */
  applyReceipt({ totalBetAmount }: GameBetReceipt, input: GameBetInput): boolean {
    const before = this.state
    const { page } = before
    if (!page || page.period !== input.roundNo || this.settledPeriods.has(input.roundNo)) return false
    const knowsMore = compareAmount(page.totalBet, totalBetAmount) >= 0
    const room = Number(input.room)
    const selectedRoom = (knowsMore ? page.selectedRoom : null) ?? room
    const totalBet = knowsMore ? page.totalBet : totalBetAmount
    this.set({ page: { ...page, selectedRoom, totalBet, myAssetCode: input.assetCode }, selectedRoom })
    this.moveOwnAfter(before)
    return true
  }

  /** The own figure walks in with the first stake and stands in any later room at once, whoever tells of it first. */
  private moveOwnAfter(before: RoundState) {
    const { page, selectedRoom, ownPointVariant, isOver } = this.state
    if (!page || !isAboveZero(page.totalBet)) return
    if (before.page && isAboveZero(before.page.totalBet)) {
      if (selectedRoom !== before.selectedRoom) this.set({ ownPointVariant: ownPointVariant + 1, ownTravel: null })
    } else if (!isOver) {
      const route = routeToRoom(selectedRoom, ownPointOf(this.state))
      const startMs = this.clock.monotonic()
      this.set({ ownTravel: { route, startMs, durationMs: JOIN_TRAVEL_DURATION_MS } })
    }
  }

  /** True when the page was written under another entitlement. */
  takeImmunity(immunity: GameImmunity): boolean {
    const { page } = this.state
    if (!page) return false
    const before = page.myImmunity
    const since = (of: GameImmunity | null) => parseInstant(of?.validFrom, '+08:00')
    if (since(before) > since(immunity)) return false
    this.set({ page: { ...page, myImmunity: immunity } })
    if (this.held) this.held = { ...this.held, myImmunity: immunity }
    return before !== null && before.validFrom !== immunity.validFrom
  }

  close() {
    this.clock.clear(this.timer)
    this.timer = null
    this.held = null
    this.needsPageAfterwards = false
  }
}
