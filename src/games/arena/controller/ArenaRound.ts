import { Store } from '#/core/async/Store'
import type { AmountText } from '#/core/backend/walletAmounts'
import type { GameEvent } from '#/core/session/types'
import type { GameBetInput, GameBetReceipt } from '#/games/kit/bets/gameBet'
import { asRecord, type LooseRecord, stringValue } from '#/games/kit/page/looseValues'
import { RecentPeriods } from '#/games/kit/page/RecentPeriods'
import type { Clock, Timer } from '#/platform/clock'

import { amountValue, largerTransportAmount } from '../model/amounts'
import { mergeTransportIncrement } from '../model/increment'
import {
  isOlderTransportPage,
  isTransportPageSnapshot,
  mapTransportPage,
  periodOfPage,
  type TransportPage,
  type TransportPageSnapshot,
} from '../model/page'
import { mapTransportSettlement, type TransportSettlement } from '../model/results'
import { RESULT_DURATION_MS, shipForRoom, TRANSPORT_GAME_CODE, type TransportShip } from '../model/sides'

/** "flight" shows the fight, "result" what it meant. */
export type TransportPhase = 'waiting' | 'betting' | 'flight' | 'result'

export interface RoundState {
  page: TransportPageSnapshot | null
  /** Where the user's stake lies, or would go. */
  selectedShip: TransportShip | null
  phase: TransportPhase
  settlement: TransportSettlement | null
  isPaused: boolean
}

export interface RoundNeeds {
  userId: () => string | undefined
  /** The page may have missed something. */
  page: () => void
  /** A whole page has just come by itself. */
  noPage: () => void
  /** A round is over: records and balances have changed. */
  accounts: () => void
  /** The weekly ranking has changed. */
  ranking: () => void
}

const BETTING = 2
const OVER = 3
const KEPT_SETTLEMENTS = 200
/** Ends a fight that nothing draws. */
const FIGHT_LIMIT_MS = 30_000
const STILL_FIGHT_MS = 120

/**
 * The round that is shown. The server decides it; once it tells a result, fight and result play here on their own time,
 * and the next round's page waits for their end.
 */
export class ArenaRound extends Store<RoundState> {
  private deferred: TransportPage | null = null
  private needsPageAfterwards = false
  private readonly settled = new RecentPeriods(KEPT_SETTLEMENTS)
  private timer: Timer | null = null
  private isMotionReduced = false

  constructor(
    private readonly clock: Clock,
    private readonly needs: RoundNeeds,
    isPaused: boolean,
  ) {
    super({ page: null, selectedShip: null, phase: 'waiting', settlement: null, isPaused })
  }

  get isAnimating() {
    return this.state.settlement !== null
  }

  /** The reply to an entry. */
  takeReply = (page: LooseRecord) => {
    if (!isTransportPageSnapshot(page)) throw new Error('The reply is no page of the arena')
    return this.receivePage(page)
  }

  /** False for a page that is older than what is shown. */
  private receivePage(page: TransportPage): boolean {
    if (!this.isAnimating) return this.apply(page)
    const shown = this.state.page
    const newest = this.deferred ? mapTransportPage(this.deferred) : shown
    if (periodOfPage(page) !== shown?.period && !isOlderTransportPage(page, newest)) this.deferred = page
    else this.needsPageAfterwards = true
    return true
  }

  private apply(incoming: TransportPage): boolean {
    const { page: shown, phase } = this.state
    if (isOlderTransportPage(incoming, shown)) return false
    const page = mapTransportPage(incoming, shown)
    const isSameRound = page.period === shown?.period
    const keepsPhase = page.status === OVER && isSameRound
    this.set({
      page,
      selectedShip: page.selectedShip,
      phase: page.status === BETTING ? 'betting' : keepsPhase ? phase : 'waiting',
    })
    return true
  }

  receive = ({ code, gameCode, data }: GameEvent) => {
    const told = asRecord(data)
    const isOurs =
      gameCode === TRANSPORT_GAME_CODE && [undefined, TRANSPORT_GAME_CODE].includes(stringOf(told?.gameCode))
    if (!isOurs || !told) return
    if (code === 'gameSettlement') this.settle(told)
    else if (isTransportPageSnapshot(told)) {
      if (this.receivePage(told)) this.needs.noPage()
    } else if (code === 'updateGameInfo') this.merge(told)
  }

  private merge(increment: LooseRecord) {
    const { page } = this.state
    if (this.isAnimating) this.needsPageAfterwards = true
    if (this.isAnimating || !page) return
    const userId = this.needs.userId()
    const { snapshot, needsRefresh } = mergeTransportIncrement(page, increment, userId)
    const isOwn = stringValue(increment.userId) === userId
    this.set({ page: snapshot, ...(isOwn && { selectedShip: snapshot.selectedShip }) })
    if (needsRefresh) this.needs.page()
  }

  private settle(push: LooseRecord) {
    const { page, selectedShip } = this.state
    const { userId, periodsNum: period } = push
    const isForOther = userId != null && stringValue(userId) !== this.needs.userId()
    if (isForOther || !page || typeof period !== 'string' || !period || this.settled.has(period)) return
    this.needs.ranking()
    if (period !== page.period) {
      this.settled.add(period)
      this.needs.accounts()
      if (this.isAnimating) this.needsPageAfterwards = true
      else this.needs.page()
      return
    }
    const settlement = mapTransportSettlement(push, selectedShip)
    // A broken settlement leaves its round open for a whole one.
    if (!settlement) return
    this.settled.add(period)
    this.set({ settlement, phase: 'flight' })
    this.schedule()
  }

  /** Counts a phase from its beginning, also after a pause. */
  private schedule() {
    this.clock.clear(this.timer)
    this.timer = null
    const { phase, isPaused } = this.state
    if (isPaused || !this.isAnimating) return
    const fightMs = this.isMotionReduced ? STILL_FIGHT_MS : FIGHT_LIMIT_MS
    this.timer =
      phase === 'flight'
        ? this.clock.setTimeout(this.finishBattle, fightMs)
        : this.clock.setTimeout(this.finishResult, RESULT_DURATION_MS)
  }

  setPaused(isPaused: boolean) {
    this.set({ isPaused })
    this.schedule()
  }

  setReducedMotion(isMotionReduced: boolean) {
    if (isMotionReduced === this.isMotionReduced) return
    this.isMotionReduced = isMotionReduced
    if (this.state.phase === 'flight') this.schedule()
  }

  finishBattle = () => {
    if (this.state.phase !== 'flight') return
    this.set({ phase: 'result' })
    this.schedule()
    this.needs.accounts()
  }

  finishResult = () => {
    if (this.state.phase !== 'result') return
    const { deferred, needsPageAfterwards } = this
    this.deferred = null
    this.needsPageAfterwards = false
    this.set({ settlement: null, phase: this.state.page?.status === BETTING ? 'betting' : 'waiting' })
    this.schedule()
    if (deferred) this.apply(deferred)
    if (!deferred || needsPageAfterwards) this.needs.page()
  }

  /** A choice that costs nothing yet; the next page may tell otherwise. */
  chooseShip = (selectedShip: TransportShip) => this.set({ selectedShip })

  private takeStake(page: TransportPageSnapshot, selectedShip: TransportShip, amount: AmountText) {
    this.set({
      page: { ...page, selectedShip, currentBet: largerTransportAmount(page.currentBet, amount) },
      selectedShip,
    })
  }

  /** True while the round is still there to be played in. */
  isOpenFor = (period: string) => !this.isAnimating && this.state.page?.period === period

  applyReceipt({ totalBetAmount }: GameBetReceipt, { room, assetCode }: GameBetInput) {
    const { page } = this.state
    const ship = shipForRoom(room)
    if (page && ship) this.takeStake({ ...page, myAssetCode: assetCode }, ship, totalBetAmount)
  }

  /** The reply to a switch that counts. */
  applySwitch(reply: LooseRecord, ship: TransportShip) {
    const { page } = this.state
    if (!page) return
    const userId = this.needs.userId()
    const { snapshot, needsRefresh } = mergeTransportIncrement(page, { ...reply, userId }, userId)
    this.takeStake({ ...snapshot, currentBet: page.currentBet }, ship, amountValue(reply.betAmount))
    if (needsRefresh) this.needs.page()
  }

  close() {
    this.clock.clear(this.timer)
    this.timer = null
    this.deferred = null
    this.needsPageAfterwards = false
  }
}

const stringOf = (value: unknown) => (value == null ? undefined : stringValue(value))
