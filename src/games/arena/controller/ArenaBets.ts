import type { AmountText } from '#/core/backend/walletAmounts'
import { codedError, errorCode } from '#/core/journal/codedError'
import { BET_NOT_SENT } from '#/games/kit/bets/CombatBetJournal'
import type { GameBetInput } from '#/games/kit/bets/gameBet'
import { GameBets, type GameBetServices, noOpenBets } from '#/games/kit/bets/GameBets'
import { LAST_BET_MS, remainingBettingMs } from '#/games/kit/page/gamePage'
import { asRecord, type BetAsset, stringValue } from '#/games/kit/page/looseValues'
import { GAME_SERVICE_UNAVAILABLE, recoverGameError } from '#/games/kit/page/recoverGameError'

import {
  addTransportAmounts,
  hasEnoughTransportAmount,
  isPositiveTransportAmount,
  subtractTransportAmounts,
} from '../model/amounts'
import {
  betOptions,
  type BetOptions,
  type BetsState,
  isUncertainTransportOperation,
  type TransportBetReservation,
} from '../model/betRules'
import { createTransportOrderNo } from '../model/orderNo'
import type { TransportPageSnapshot } from '../model/page'
import { roomByShip, TRANSPORT_GAME_CODE, type TransportShip } from '../model/sides'
import type { ArenaRound } from './ArenaRound'
import { transportErrorMessage } from './transportErrorMessage'

export interface BetServices extends GameBetServices {
  round: ArenaRound
  /** The screen is on its way out. */
  isLeaving: () => boolean
  /** The arena itself is in front of the user. */
  isSeen: () => boolean
  click: () => void
  select: () => void
}

const STAKE_REFUSED = new Set(['GAME_BET_AMOUNT_INVALID', 'GAME_BET_AMOUNT_NOT_ALLOWED'])

const roomOf = (ship: TransportShip) => (ship === 'holy' ? 0 : 1)

/** The user's stakes in the arena. As long as the outcome of one is open, no other is taken. */
export class ArenaBets extends GameBets<BetsState, BetServices> {
  protected readonly errorText = transportErrorMessage
  protected readonly stillOpenText = '该期已结束，暂无法确认这笔投入。请查看记录或联系客服。'

  constructor(services: BetServices) {
    const noBalance = { balances: null, balanceError: null, isReadingBalances: false }
    const noChoice = { chosenAsset: null, chosenStake: undefined, isMenuOpen: false }
    super({ ...noOpenBets, ...noBalance, ...noChoice, reservation: null, pendingSwitch: null }, services)
  }

  get options(): BetOptions {
    const { session, round } = this.services
    return betOptions(this.state, {
      round: round.getSnapshot(),
      isConnected: session.isReady,
      now: session.serverNow(),
    })
  }

  private get page() {
    return this.services.round.getSnapshot().page
  }

  /** The bets of this round that are on their way. */
  private get sending(): TransportBetReservation | null {
    const { reservation } = this.state
    return reservation?.period === this.page?.period && reservation?.orders.size ? reservation : null
  }

  protected get isSending() {
    return this.sending !== null
  }

  takeBalances = (balances: BetsState['balances'], balanceError: string | null, isReadingBalances = false) =>
    this.set({ balances, balanceError, isReadingBalances })

  /** A stake that is offered no longer is never swapped for another by itself. */
  followStakes = (page: TransportPageSnapshot | null) => {
    const { chosenStake } = this.state
    const stakes = page?.config?.betAmounts ?? []
    if (chosenStake === undefined) this.set({ chosenStake: stakes[0] })
    else if (page && chosenStake !== null && !stakes.includes(chosenStake)) this.set({ chosenStake: null })
  }

  closeMenu = () => this.set({ isMenuOpen: false })
  toggleMenu = () => this.options.canChooseStake && this.set({ isMenuOpen: !this.state.isMenuOpen })
  chooseStake = (chosenStake: AmountText) => this.set({ chosenStake, isMenuOpen: false })
  clearPendingSwitch = () => this.set({ pendingSwitch: null })

  chooseAsset = (asset: BetAsset) => {
    if (this.page && !this.sending) this.set({ chosenAsset: { period: this.page.period, asset }, isMenuOpen: false })
  }

  placeBet = async () => {
    const { session, round, isLeaving, click, showToast } = this.services
    const { page } = this
    const { canPlaceBet, asset: assetCode, assetLabel, stake: betAmount, balance } = this.options
    if (!canPlaceBet || !page || isLeaving() || !session.isCurrent) {
      return showToast(session.isReady ? '本期投入已结束，请等待下一期' : GAME_SERVICE_UNAVAILABLE)
    }
    const { selectedShip } = round.getSnapshot()
    const room = selectedShip ? roomOf(selectedShip) : this.sending?.room
    if (room === undefined) return showToast('请先选择青岚或赤焰')

    const { period } = page
    const { reservation } = this.state
    const isSame = reservation?.period === period && reservation.assetCode === assetCode && reservation.room === room
    const held: Omit<TransportBetReservation, 'lastOrder'> = isSame
      ? reservation
      : { period, assetCode, room, balance: balance ?? '0', reserved: '0', orders: new Set() }
    const reserved = addTransportAmounts(held.reserved, betAmount)
    // The shown balance may or may not include what is on its way.
    const isCovered = hasEnoughTransportAmount(balance, betAmount) && hasEnoughTransportAmount(held.balance, reserved)
    if (!isCovered) return showToast(`${assetLabel}余额不足`)

    const orderNo = createTransportOrderNo()
    const orders = new Set(held.orders).add(orderNo)
    this.set({ reservation: { ...held, reserved, orders, lastOrder: orderNo }, isMenuOpen: false })
    click()
    const input: GameBetInput = { gameCode: TRANSPORT_GAME_CODE, orderNo, roundNo: period, room, betAmount, assetCode }
    try {
      await this.submit(input)
    } catch (failure) {
      await this.handleFailure(failure, input)
    } finally {
      await this.endSending(orderNo)
    }
  }

  /** Whether an answer still matters for what is shown. */
  private isStillShown = (period: string) => {
    const { session, round, isLeaving } = this.services
    return session.isCurrent && !isLeaving() && round.isOpenFor(period)
  }

  protected async submit(input: GameBetInput, isRetry = false) {
    const receipt = await this.services.journal.submit(input, bet => this.sendBet(bet, isRetry), isRetry)
    if (!this.isStillShown(input.roundNo)) return
    this.services.round.applyReceipt(receipt, input)
    this.set({ notice: '' })
  }

  /** The last look before money moves: what was true at the press may have changed while the bet was written down. */
  private sendBet = async (input: GameBetInput, isRetry: boolean): Promise<unknown> => {
    const { session, round, isSeen } = this.services
    const { page } = this
    const isStillMeant =
      session.isCurrent &&
      isSeen() &&
      page !== null &&
      page.enabled &&
      round.isOpenFor(input.roundNo) &&
      remainingBettingMs(page, session.serverNow()) > LAST_BET_MS
    if (!isStillMeant) throw codedError(BET_NOT_SENT, '本次投入未发送，页面或场次已变化。')
    if (!isRetry && !page.config?.betAmounts.includes(input.betAmount)) {
      throw codedError(BET_NOT_SENT, '投入档位已更新，请重新选择。')
    }
    return session.state.placeGameBet(input)
  }

  private async handleFailure(failure: unknown, { betAmount, orderNo, roundNo }: GameBetInput) {
    const code = errorCode(failure)
    const isUncertain = isUncertainTransportOperation(failure)
    const { reservation, chosenStake } = this.state
    if (!isUncertain && reservation?.orders.has(orderNo)) {
      const reserved = subtractTransportAmounts(reservation.reserved, betAmount)
      this.set({ reservation: { ...reservation, reserved } })
    }
    if (!this.isStillShown(roundNo)) return
    if (STAKE_REFUSED.has(code) && chosenStake === betAmount) this.set({ chosenStake: null })
    if (isUncertain) {
      this.tell(failure)
      await this.readJournal()
    }
    await this.recoverAndTell(failure)
  }

  private async recoverAndTell(failure: unknown) {
    const { session, pages, refreshBalances, showToast } = this.services
    await recoverGameError(failure, {
      refreshAssets: refreshBalances,
      refreshPage: pages.load,
      stopInteraction: this.closeMenu,
    })
    if (session.isCurrent) showToast(transportErrorMessage(failure))
  }

  private async endSending(orderNo: string) {
    const { session, refreshBalances } = this.services
    // By now a bet of the next round may have taken the reservation over, and be through as well.
    const { reservation } = this.state
    const orders = new Set(reservation?.orders)
    if (orders.delete(orderNo) && reservation) this.set({ reservation: { ...reservation, orders } })
    if (orders.size || !session.isCurrent) return
    await this.readJournal()
    if (!reservation || isPositiveTransportAmount(reservation.reserved)) await refreshBalances()
    const held = this.state.reservation
    if (held?.lastOrder === reservation?.lastOrder && !held?.orders.size) this.set({ reservation: null })
  }

  selectShip = async (ship: TransportShip) => {
    const { session, round, pages, isLeaving, select, showToast } = this.services
    if (this.state.isSwitching || isLeaving() || this.sending) return
    const { canChooseShip, hasStaked } = this.options
    const { page, selectedShip } = round.getSnapshot()
    if (!canChooseShip || !page || !pages.getSnapshot().isReady) {
      if (!session.isReady) return showToast(GAME_SERVICE_UNAVAILABLE)
      return showToast(hasStaked ? '本期阵营切换已截止，请等待下一期' : '本期投入已截止，请等待下一期')
    }
    if (ship === selectedShip) return
    this.closeMenu()
    select()
    if (hasStaked) await this.switchShip(page, ship)
    else round.chooseShip(ship)
  }

  private async switchShip({ period }: TransportPageSnapshot, ship: TransportShip) {
    const { session, round, pages, showToast } = this.services
    const { asset: assetCode } = this.options
    const leaveOpen = () => {
      this.set({ pendingSwitch: { period, assetCode } })
      pages.scheduleFallback()
    }
    this.set({ isSwitching: true })
    try {
      const reply = asRecord(await session.state.switchGameBet(TRANSPORT_GAME_CODE, roomOf(ship)))
      if (!this.isStillShown(period)) return
      const isEcho =
        reply?.gameCode === TRANSPORT_GAME_CODE &&
        reply.periodsNum === period &&
        reply.assetCode === this.page?.myAssetCode &&
        stringValue(reply.roomId) === roomByShip[ship]
      if (isEcho) return round.applySwitch(reply, ship)
      leaveOpen()
      showToast('阵营切换结果待同步，请稍后核对本场记录')
    } catch (failure) {
      if (!this.isStillShown(period)) return
      if (isUncertainTransportOperation(failure)) leaveOpen()
      await this.recoverAndTell(failure)
    } finally {
      this.set({ isSwitching: false })
    }
  }
}
