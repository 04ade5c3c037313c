import { maintenanceMessage } from '#/core/backend/errors'
import { errorCode } from '#/core/journal/codedError'
import { StoredJournal } from '#/core/journal/StoredJournal'
import type { Timer } from '#/platform/clock'

import type { Selection } from '../labels'
import type { DfjcMode } from '../protocol/options'
import { type DfjcBetInput, type DfjcReceipt, matchesDfjcReceipt, parseDfjcBetInput } from '../protocol/orders'
import type { DfjcRound, RaceAsset } from '../protocol/round'
import {
  type Bet,
  betObstacle,
  isDefiniteRefusal,
  reason,
  ROUND_CHANGED,
  RULES_CHANGED,
  selectionOf,
} from './betObstacle'
import type { IsAlive, RaceLink } from './RaceLink'

const FIRST_QUERY_MS = 1200
const LAST_QUERY_MS = 15_000
const NOT_KEPT = '本机投入凭据暂不可用，请重试'
const REFRESH_FIRST = '请先刷新比赛状态'

interface DfjcOrderEntry {
  input: DfjcBetInput
  /** A send or a query is under way. */
  working: boolean
  /** The server knows nothing of it while its round is still open: the user may send it again. */
  retryable: boolean
  /** Queries so far; each makes the next one wait longer. */
  checks: number
  /** Accepted; only its removal from the device is left. */
  confirmed: boolean
  timer?: Timer
}

/** A stake that the server no longer takes, so that the panel drops it. */
export type RefusedStake = 'GAME_BET_AMOUNT_INVALID' | 'GAME_BET_AMOUNT_NOT_ALLOWED'

const refusedStake = (code: string): RefusedStake | undefined =>
  code === 'GAME_BET_AMOUNT_INVALID' || code === 'GAME_BET_AMOUNT_NOT_ALLOWED' ? code : undefined

/** What the session does for its orders. */
export interface OrderHost {
  refresh(): void
  refreshWallets(): void
  reloadRecords(): void
  /** Looks up what became of a round that is no longer shown. */
  reconcile(roundId: string): void
  acceptReceipt(receipt: DfjcReceipt): void
}

const newEntry = (input: DfjcBetInput, working: boolean): DfjcOrderEntry => ({
  input,
  working,
  retryable: false,
  checks: 0,
  confirmed: false,
})

/**
 * The player's bets from the tap until their fate is certain. Each is written to the device before it is sent, and keeps its
 * order number through every repetition, so that neither a lost reply nor the end of the app can place it twice.
 */
export class RaceOrders {
  private readonly orders = new Map<string, DfjcOrderEntry>()
  private isLoaded = false
  private readonly journal: StoredJournal<DfjcBetInput>

  constructor(
    private readonly link: RaceLink,
    private readonly host: OrderHost,
  ) {
    this.journal = new StoredJournal(link.options.storage, link.key, {
      read: content => (content === null ? [] : [content].flat().map(parseDfjcBetInput)),
      write: inputs => (inputs.length ? inputs : undefined),
      unreadable: '无法读取本机投入记录，请重试',
      unsaved: NOT_KEPT,
    })
  }

  /** The stored journal stays and is taken up at the next activation. */
  reset() {
    for (const entry of this.orders.values()) this.link.options.clock.clear(entry.timer)
    this.orders.clear()
    this.isLoaded = false
  }

  load = async (isAlive: IsAlive) => {
    if (this.isLoaded) return
    const inputs = await this.journal.read()
    if (!isAlive()) return
    for (const input of inputs) this.orders.set(input.orderNo, newEntry(input, false))
    this.isLoaded = true
    this.publish()
  }

  /** While bets are open, a state read leaves the orders of the round to their own queries. */
  checkAll = async (isEntry: boolean) => {
    const { snapshot } = this.link.getSnapshot()
    const round = snapshot?.round
    const isOpen = round?.phase === 'BETTING' && snapshot && snapshot.serverTime < round.betCloseAt
    const isLeft = ({ input }: DfjcOrderEntry) =>
      !isEntry && isOpen && input.roundId === round.roundId && input.ruleVersion === round.ruleVersion
    await Promise.all([...this.orders.values()].filter(entry => !isLeft(entry)).map(entry => this.check(entry)))
  }

  bet = async (
    mode: DfjcMode,
    selection: Selection,
    betAmount: string,
    assetCode: RaceAsset,
    pressed: Pick<DfjcRound, 'roundId' | 'ruleVersion'>,
  ): Promise<RefusedStake | undefined> => {
    const { link } = this
    const bet = { mode, selection, betAmount, assetCode }
    const round = link.getSnapshot().snapshot?.round
    const obstacle = (round && this.changeSince(pressed)) || this.obstacle(bet, this.open())
    if (obstacle || !round) return void link.publish({ notice: obstacle || REFRESH_FIRST })

    const isAlive = link.mark()
    const entry = this.newOrder(bet, round)
    if (!entry) return void link.publish({ notice: NOT_KEPT })
    const { input } = entry
    this.orders.set(input.orderNo, entry)
    this.publish()
    link.publish({ notice: '' })
    try {
      await this.journal.locked(async (inputs, save) => {
        if (!isAlive()) return
        if (inputs.some(({ orderNo }) => orderNo === input.orderNo)) throw new Error('The order number is taken')
        await save([...inputs, input])
      })
    } catch {
      if (!isAlive()) return
      this.orders.delete(input.orderNo)
      this.publish()
      return void link.publish({ notice: NOT_KEPT })
    }
    if (!isAlive()) return
    try {
      const late = this.changeSince(input) || this.obstacle(bet, [])
      if (!late) return await this.send(entry, false, isAlive)
      await this.complete(entry, late)
    } catch {
      // Storage failed at the removal: the query finds out what became of the order.
      this.scheduleQuery(entry)
    } finally {
      entry.working = false
    }
  }

  /** The user asks for the order to be sent again. */
  recover = async (isUserRequest: boolean, orderNo = this.link.getSnapshot().retryOrder?.orderNo) => {
    const entry = this.orders.get(orderNo ?? '')
    if (entry?.retryable) await this.check(entry, isUserRequest)
  }

  /** A receipt that was pushed. False when it contradicts the order that it names. */
  acceptPushed(receipt: DfjcReceipt): boolean {
    const entry = this.orders.get(receipt.orderNo)
    if (!entry) return true
    if (!this.confirms(entry, receipt)) return false
    entry.confirmed = true
    this.complete(entry).catch(() => this.scheduleQuery(entry))
    return true
  }

  private confirms = ({ input }: DfjcOrderEntry, receipt: DfjcReceipt) =>
    this.link.isOwn(receipt.userId) && matchesDfjcReceipt(input, receipt)

  private newOrder({ selection, ...bet }: Bet, { roundId, ruleVersion }: DfjcRound): DfjcOrderEntry | null {
    try {
      const orderNo = this.link.options.requestId()
      const choice = typeof selection === 'number' ? { runnerId: selection } : { side: selection }
      const input = parseDfjcBetInput({ ...bet, ...choice, orderNo, roundId, ruleVersion })
      return this.orders.has(orderNo) ? null : newEntry(input, true)
    } catch {
      // Without a safe number of its own no bet is made.
      return null
    }
  }

  /** Bets that may or may not count with the server yet. */
  private open = (except?: DfjcOrderEntry) =>
    [...this.orders.values()]
      .filter(entry => entry !== except && !entry.confirmed && !entry.retryable)
      .map(({ input }) => input)

  private changeSince({ roundId, ruleVersion }: Pick<DfjcRound, 'roundId' | 'ruleVersion'>) {
    const round = this.link.getSnapshot().snapshot?.round
    if (round?.roundId !== roundId) return ROUND_CHANGED
    return round.ruleVersion === ruleVersion ? '' : RULES_CHANGED
  }

  private obstacle(bet: Bet, open: readonly DfjcBetInput[]) {
    const { link } = this
    const { snapshot, status } = link.getSnapshot()
    if (!link.isAlive || !link.isEntered || status !== 'ready' || !snapshot) return REFRESH_FIRST
    return betObstacle(bet, snapshot, link.serverNow(), open)
  }

  private isHeld = (entry: DfjcOrderEntry) => this.orders.get(entry.input.orderNo) === entry

  private async send(entry: DfjcOrderEntry, isRetry: boolean, isAlive: IsAlive): Promise<RefusedStake | undefined> {
    const { link, host } = this
    const { input } = entry
    try {
      const receipt = await link.options.api.placeDfjcBet(input)
      if (!isAlive() || !this.isHeld(entry)) return
      if (!link.isOwn(receipt.userId)) throw new Error('The receipt is for somebody else')
      entry.confirmed = true
      host.acceptReceipt(receipt)
      await this.complete(entry)
    } catch (failure) {
      if (!isAlive() || !this.isHeld(entry)) return
      const code = errorCode(failure)
      const notice = maintenanceMessage(failure)
      if (code === 'GAME_NOT_JOINED') link.isEntered = false
      if (isRetry || entry.confirmed || !isDefiniteRefusal(code)) {
        if (notice) link.publish({ notice })
        if (!link.isEntered) host.refresh()
        this.scheduleQuery(entry)
        return
      }
      await this.complete(entry, notice ?? reason(code, input.assetCode))
      if (code === 'INSUFFICIENT_BALANCE') host.refreshWallets()
      host.refresh()
      return refusedStake(code)
    }
  }

  /** Its fate is certain: the order leaves the device, then the memory. */
  private async complete(entry: DfjcOrderEntry, notice = '') {
    const { link } = this
    const isAlive = link.mark()
    const { orderNo } = entry.input
    await this.journal.locked(async (inputs, save) => {
      if (isAlive() && this.isHeld(entry)) await save(inputs.filter(input => input.orderNo !== orderNo))
    })
    if (!isAlive() || !this.isHeld(entry)) return
    link.options.clock.clear(entry.timer)
    this.orders.delete(orderNo)
    this.publish()
    if (notice) link.publish({ notice })
  }

  private scheduleQuery(entry: DfjcOrderEntry) {
    const { link } = this
    if (!link.isAlive || !this.isHeld(entry) || entry.timer) return
    const delayMs = Math.min(LAST_QUERY_MS, FIRST_QUERY_MS * 2 ** Math.min(4, entry.checks++))
    entry.timer = link.options.clock.setTimeout(() => {
      entry.timer = undefined
      void this.check(entry)
    }, delayMs)
  }

  private async check(entry: DfjcOrderEntry, isUserRequest = false) {
    const { link } = this
    if (!link.isAlive || !link.isEntered || entry.working) return
    const isAlive = link.mark()
    link.options.clock.clear(entry.timer)
    Object.assign(entry, { timer: undefined, working: true, retryable: false })
    this.publish()
    try {
      await this.settle(entry, isUserRequest, isAlive)
    } catch (failure) {
      if (isAlive()) {
        const notice = maintenanceMessage(failure)
        if (notice) link.publish({ notice })
        this.scheduleQuery(entry)
      }
    }
    entry.working = false
    if (isAlive()) this.publish()
  }

  /** Asks the server for an order and does what its answer means. */
  private async settle(entry: DfjcOrderEntry, isUserRequest: boolean, isAlive: IsAlive) {
    const { host } = this
    const { input } = entry
    const answer = await this.link.options.api.queryDfjcBet(input.orderNo)
    if (!isAlive() || !this.isHeld(entry)) return
    switch (answer.status) {
      case 'ACCEPTED':
        if (!this.confirms(entry, answer.receipt)) throw new Error('The receipt is for another bet')
        entry.confirmed = true
        host.acceptReceipt(answer.receipt)
        return this.complete(entry)
      case 'REJECTED': {
        const { errorCode: code, message } = answer.receipt
        return this.complete(entry, maintenanceMessage(message) ?? reason(code, input.assetCode))
      }
      case 'EXPIRED':
        await this.complete(entry, '原单回执已过期，请在个人记录中核对')
        host.reloadRecords()
        return host.refreshWallets()
      case 'PROCESSING':
        return this.scheduleQuery(entry)
      case 'NOT_FOUND':
        return this.settleUnknown(entry, isUserRequest, isAlive)
    }
  }

  /** The server never saw the order. While its round is open it can still be made, but only if the user says so. */
  private async settleUnknown(entry: DfjcOrderEntry, isUserRequest: boolean, isAlive: IsAlive) {
    const { link, host } = this
    const { input } = entry
    const { snapshot, status } = link.getSnapshot()
    if (!snapshot || status !== 'ready') {
      host.refresh()
      return this.scheduleQuery(entry)
    }
    const { round, serverTime } = snapshot
    const isOpen = !this.changeSince(input) && round?.phase === 'BETTING' && serverTime < round.betCloseAt
    if (!isOpen) {
      await this.complete(entry, '原局已更新，未查询到该笔投入')
      host.reconcile(input.roundId)
      return host.reloadRecords()
    }
    const bet = { ...input, selection: selectionOf(input) }
    const obstacle = this.obstacle(bet, [])
    if (obstacle) return this.complete(entry, obstacle)
    const crowded = isUserRequest ? this.obstacle(bet, this.open(entry)) : ''
    if (isUserRequest && !crowded) return void (await this.send(entry, true, isAlive))
    entry.retryable = true
    if (crowded) link.publish({ notice: crowded })
  }

  private publish() {
    const waiting = [...this.orders.values()].find(entry => entry.retryable && !entry.working)
    // Of several bets of a round the first decides.
    const assets = this.open().map(({ roundId, assetCode }) => [roundId, assetCode] as const)
    this.link.publish({
      pending: this.orders.size > 0,
      pendingAssets: Object.fromEntries(assets.reverse()),
      retryOrder: waiting?.input ?? null,
    })
  }
}
