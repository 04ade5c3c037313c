import { SingleFlight } from '#/core/async/SingleFlight'
import { maintenanceMessage } from '#/core/backend/errors'
import { decimalUnits } from '#/core/backend/gameDecimals'
import { errorCode } from '#/core/journal/codedError'
import type { GameEvent } from '#/core/session/types'
import type { Timer } from '#/platform/clock'

import { parseDfjcReceipt, type DfjcReceipt } from '../protocol/orders'
import type { DfjcRound } from '../protocol/round'
import {
  type DfjcPublicState,
  type DfjcSettlement,
  type DfjcSnapshot,
  type DfjcWallet,
  parseDfjcPublicState,
  parseDfjcSettlement,
} from '../protocol/state'
import { reason } from './betObstacle'
import { isNewer, mergeSnapshot, roundIdOf } from './mergeSnapshot'
import { RaceBalances } from './RaceBalances'
import { type IsAlive, RaceLink, type RaceSessionOptions } from './RaceLink'
import { RaceOrders } from './RaceOrders'
import { RacePanels } from './RacePanels'
import { RecentIds } from './RecentIds'

const LONGEST_PAUSE_MS = 15_000
const SETTLING_PAUSE_MS = 3500
const SHORTEST_PAUSE_MS = 1500
/** The server needs a moment to turn the phase. */
const AFTER_TURN_MS = 200
const FIRST_RETRY_MS = 1000

/** Asking again would not change these. */
const lasting = ['FORBIDDEN', 'UNAUTHORIZED', 'LOCAL_STORAGE_ERROR']
const shutOut = ['GAME_NOT_JOINED', 'FORBIDDEN', 'UNAUTHORIZED']

const nextTurn = ({ phase, betCloseAt, finishAt, nextRoundAt }: DfjcRound) =>
  phase === 'BETTING' ? betCloseAt : phase === 'RACING' ? finishAt : nextRoundAt

/** One player's live connection to the race. */
export class DfjcOnlineSession {
  private readonly link: RaceLink
  private readonly balances: RaceBalances
  private readonly panels: RacePanels
  private readonly orders: RaceOrders

  private refreshes = this.newRefreshes()
  private tick: Timer | null = null
  private failures = 0
  /** How long until a failed read is tried again; null when none has failed, or only the user can help. */
  private retryMs: number | null = null
  private clockTime = -1
  private readonly settlements = new RecentIds()
  private readonly publicResults = new RecentIds()
  private readonly retiredRounds = new RecentIds()

  constructor(options: RaceSessionOptions) {
    this.link = new RaceLink(options)
    this.balances = new RaceBalances(this.link)
    this.panels = new RacePanels(this.link)
    this.orders = new RaceOrders(this.link, {
      refresh: () => void this.refresh(),
      refreshWallets: () => void this.refreshWallets(),
      reloadRecords: () => void this.panels.reloadRecords(),
      reconcile: roundId => void this.reconcile(roundId),
      acceptReceipt: this.acceptReceipt,
    })
  }

  subscribe = (listener: () => void) => this.link.subscribe(listener)
  getSnapshot = () => this.link.getSnapshot()
  clearNotice = () => this.link.publish({ notice: '' })

  get bet() {
    return this.orders.bet
  }
  get recover() {
    return this.orders.recover
  }
  get loadRecords() {
    return this.panels.loadRecords
  }
  get loadRecent() {
    return this.panels.loadRecent
  }
  get loadTrends() {
    return this.panels.loadTrends
  }
  get loadHistory() {
    return this.panels.loadHistory
  }

  observeWallet = (wallet: DfjcWallet, handOver = false) => this.balances.observe(wallet, handOver)
  refreshWallets = () => this.balances.refresh()

  setActive = async (isConnected: boolean, isPageActive: boolean) => {
    const { link } = this
    const isActive = isConnected && isPageActive && link.options.isSessionCurrent()
    if (isActive === link.isActive) return
    link.options.clock.clear(this.tick)
    this.forgetFailures()
    this.orders.reset()
    this.balances.reset()
    this.refreshes = this.newRefreshes()
    const isRegistered = link.switchTo(isActive)
    if (!isActive) {
      if (isRegistered && isConnected && link.options.isSessionCurrent()) link.leavePage()
      return
    }
    const isAlive = link.mark()
    await this.refresh()
    if (isAlive() && link.isEntered) this.panels.reloadHeld()
  }

  /** Never fails: what went wrong is published. */
  refresh = () => this.refreshes.rerun()

  private newRefreshes() {
    let isAlive: IsAlive | undefined
    return new SingleFlight(async () => {
      // One activation's refreshes end with it.
      isAlive ??= this.link.mark()
      if (!isAlive()) return
      this.link.options.clock.clear(this.tick)
      try {
        await this.readLiveState(isAlive)
      } catch (failure) {
        if (isAlive()) this.refreshFailed(failure)
      }
      if (isAlive()) this.armTick()
    })
  }

  private async readLiveState(isAlive: IsAlive) {
    const { link, orders } = this
    const { api, clock } = link.options
    const isEntry = !link.isEntered
    if (isEntry) {
      link.publish({ status: 'connecting', retryOrder: null })
      await orders.load(isAlive)
      if (!isAlive()) return
    }
    const sentAt = clock.now()
    const answer = isEntry ? await link.enterPage(isAlive) : { reply: await api.getDfjcState(), sentAt }
    if (!answer || !isAlive()) return
    // A bet may have learned meanwhile that the server has forgotten this player.
    if (isEntry) link.isEntered = true
    this.forgetFailures()
    this.applySnapshot(answer.reply, answer.sentAt)
    await orders.checkAll(isEntry)
  }

  private forgetFailures() {
    this.failures = 0
    this.retryMs = null
  }

  private refreshFailed(failure: unknown) {
    const code = errorCode(failure)
    const delayMs = Math.min(LONGEST_PAUSE_MS, FIRST_RETRY_MS * 2 ** this.failures++)
    this.retryMs = lasting.includes(code) ? null : delayMs
    if (shutOut.includes(code)) this.link.isEntered = false
    // The journal brings a text of its own.
    const own = code === 'LOCAL_STORAGE_ERROR' && failure instanceof Error ? failure.message : reason(code)
    this.link.publish({ status: 'error', error: maintenanceMessage(failure) ?? own })
  }

  /** Reads again soon after the race has turned to its next phase. */
  private armTick() {
    const { link } = this
    const { clock } = link.options
    clock.clear(this.tick)
    this.tick = null
    if (!link.isAlive) return
    const delayMs = link.isEntered ? Math.min(this.untilTurn(), this.retryMs ?? Infinity) : this.retryMs
    if (delayMs !== null) this.tick = clock.setTimeout(() => void this.refresh(), delayMs)
  }

  private untilTurn() {
    const round = this.link.getSnapshot().snapshot?.round
    const turn = round ? nextTurn(round) : null
    const longest = round?.phase === 'SETTLING' ? SETTLING_PAUSE_MS : LONGEST_PAUSE_MS
    const delay = turn === null ? LONGEST_PAUSE_MS : turn - this.link.serverNow() + AFTER_TURN_MS
    return Math.max(SHORTEST_PAUSE_MS, Math.min(longest, delay))
  }

  private applySnapshot(reply: DfjcSnapshot, sentAt: number) {
    const { link, balances } = this
    for (const wallet of Object.values(reply.me.wallets)) balances.keep(wallet, true)
    balances.keep(reply.me.wallet, true)
    const held = link.getSnapshot().snapshot
    const merged = mergeSnapshot(held, reply, this.retiredRounds.has)
    if (!merged) return
    const { snapshot, isReplyNewer, isOtherRound } = merged
    if (isOtherRound && held?.round) {
      const { roundId } = held.round
      this.retiredRounds.add(roundId)
      if (decimalUnits(held.me.totalBetAmount) > 0n && !held.me.settlement) void this.reconcile(roundId)
    }
    const receivedAt = (sentAt + link.options.clock.now()) / 2
    link.publish({
      snapshot: { ...snapshot, me: balances.over(snapshot.me) },
      status: 'ready',
      error: '',
      ...(isReplyNewer && { clockOffset: this.updateClock(reply.serverTime, receivedAt) }),
      ...(isOtherRound && { settlement: null, retryOrder: null }),
    })
    this.notePublicResult(reply)
    if (snapshot.me.settlement) this.acceptSettlement(snapshot.me.settlement)
  }

  /** A round was left with stakes whose result never came. */
  private reconcile = async (roundId: string) => {
    const isAlive = this.link.mark()
    try {
      const { me } = await this.link.options.api.getDfjcState(roundId)
      if (isAlive() && me.settlement) this.acceptSettlement(me.settlement)
    } catch {
      // The records show it too.
    }
  }

  private notePublicResult({ round }: DfjcPublicState) {
    if (round?.phase !== 'SETTLED' || !this.publicResults.add(round.roundId)) return
    void this.panels.loadTrends()
    void this.panels.loadRecent()
  }

  private updateClock(serverTime: number, localTime: number) {
    if (serverTime <= this.clockTime) return this.link.getSnapshot().clockOffset
    this.clockTime = serverTime
    return serverTime - localTime
  }

  private acceptSettlement(settlement: DfjcSettlement) {
    const { link, balances } = this
    if (!link.isOwn(settlement.userId)) return
    balances.observe(settlement.wallet, true)
    if (!this.settlements.add(settlement.settlementId)) return
    const { snapshot } = link.getSnapshot()
    if (snapshot && roundIdOf(snapshot) === settlement.roundId) {
      const privateRevision = Math.max(snapshot.me.privateRevision, settlement.privateRevision ?? 0)
      const me = balances.over({ ...snapshot.me, bettingAllowed: false, privateRevision, settlement })
      link.publish({ settlement, snapshot: { ...snapshot, me } })
    }
    void this.refreshWallets()
    void this.panels.reloadRecords()
  }

  private acceptReceipt = (receipt: DfjcReceipt) => {
    const { link, balances } = this
    if (!link.isOwn(receipt.userId)) return
    balances.observe(receipt.wallet, true)
    const { snapshot } = link.getSnapshot()
    const isNews = snapshot && receipt.privateRevision > snapshot.me.privateRevision
    if (!isNews || roundIdOf(snapshot) !== receipt.roundId) return
    const { privateRevision, assetCode: lockedAssetCode, totals, totalBetAmount, wallet } = receipt
    const me = { ...snapshot.me, privateRevision, lockedAssetCode, totals, totalBetAmount, wallet }
    link.publish({ snapshot: { ...snapshot, me: balances.over(me) } })
  }

  receive = ({ code, gameCode, data }: GameEvent) => {
    const { link } = this
    if (!link.isAlive || gameCode !== 'ZAV') return
    if (!link.isEntered) {
      // The entry under way may have read before this happened.
      if (this.refreshes.running) void this.refresh()
      return
    }
    if (!link.isOwn(data.userId)) return
    try {
      if (code === 'updateGameInfo') this.receiveReceipt(parseDfjcReceipt(data))
      else if (code === 'gameSettlement') this.receiveSettlement(parseDfjcSettlement(data))
      else this.receiveStatus(parseDfjcPublicState(data))
    } catch {
      // What can't be read is asked for.
      if (code === 'updateGameStatus') link.publish({ status: 'connecting' })
      void this.refresh()
    }
  }

  private receiveReceipt(receipt: DfjcReceipt) {
    if (this.orders.acceptPushed(receipt)) this.acceptReceipt(receipt)
    else void this.refresh()
  }

  private receiveSettlement(settlement: DfjcSettlement) {
    if (this.settlements.has(settlement.settlementId)) return
    this.acceptSettlement(settlement)
    void this.refresh()
  }

  private receiveStatus(state: DfjcPublicState) {
    const { link } = this
    this.notePublicResult(state)
    const { snapshot } = link.getSnapshot()
    if (!snapshot || roundIdOf(snapshot) !== roundIdOf(state)) {
      if (state.round && this.retiredRounds.has(state.round.roundId)) return
      link.publish({ status: 'connecting' })
      return void this.refresh()
    }
    if (!isNewer(state, snapshot)) return
    const clockOffset = this.updateClock(state.serverTime, link.options.clock.now())
    link.publish({ snapshot: { ...state, me: snapshot.me }, clockOffset })
    const isOver = state.round?.phase === 'SETTLED' || state.round?.phase === 'CANCELLED'
    if (isOver) void this.refresh()
    else this.armTick()
  }
}
