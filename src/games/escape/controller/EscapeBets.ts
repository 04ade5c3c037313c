import type { GamePageEntryReason } from '#/core/backend/commands/games'
import { BackendError } from '#/core/backend/errors'
import { decimalUnits } from '#/core/backend/strictDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { codedError, errorCode } from '#/core/journal/codedError'
import { BET_NOT_SENT } from '#/games/kit/bets/CombatBetJournal'
import { GameBets, type GameBetServices, noOpenBets } from '#/games/kit/bets/GameBets'
import type { GameBetInput } from '#/games/kit/bets/gameBet'
import { vodAssetNames } from '#/games/kit/gameAssets'
import { remainingBettingMs, takesStakes } from '#/games/kit/page/gamePage'
import { recoverGameError } from '#/games/kit/page/recoverGameError'

import { betOptions, type BetOptions, type BetsState, reserveStake, type VodBalances } from '../model/betRules'
import { createVodOrderNo } from '../model/orderNo'
import { isAboveZero, VOD_GAME_CODE, type VodPageState } from '../model/page'
import { asRecord, type BetAsset, stringValue } from '../model/readers'
import type { EscapeRound } from './EscapeRound'
import { vodErrorMessage } from './vodErrorMessage'

export interface BetServices extends GameBetServices {
  round: EscapeRound
  /** The game itself is in front of the user, not on its way out. */
  isSeen: () => boolean
  /** Tells the user by sound and touch that a press counts. */
  click: (feel?: 'select') => void
}

/** After these the stake may be gone, so it stays deducted until a balance tells. */
const UNCERTAIN = new Set(['RESULT_UNKNOWN', 'LOCAL_STORAGE_ERROR'])
const STAKE_REFUSED = new Set(['GAME_BET_AMOUNT_INVALID', 'GAME_BET_AMOUNT_NOT_ALLOWED'])

const notSent = (message: string) => codedError(BET_NOT_SENT, message)

/** The user's stakes in the escape game. One whose reply was lost stops its round for others. */
export class EscapeBets extends GameBets<BetsState, BetServices> {
  /** The last notice that says nothing about a later round. */
  private refusal = { period: '', notice: '' }
  protected readonly errorText = vodErrorMessage
  protected readonly stillOpenText = '仍有投入待确认，请查看记录或稍后重试。'

  constructor(services: BetServices) {
    const noBalance = { balances: null, balanceError: null, isReadingBalances: false, heldBalance: null }
    const noChoice = { chosenAsset: null, chosenStake: undefined, isMenuOpen: false, reservation: null }
    super({ ...noOpenBets, ...noBalance, ...noChoice }, services)
  }

  get options(): BetOptions {
    const { session, round, pages } = this.services
    const { page } = round.getSnapshot()
    const { isReady, isOutOfStep } = pages.getSnapshot()
    return betOptions(this.state, {
      page,
      isInStep: session.isReady && isReady && !isOutOfStep,
      isRevealing: round.isRevealing,
      remainingMs: remainingBettingMs(page, session.serverNow()),
    })
  }

  /** Names the last bet that balances asked for now will include. */
  get settledOrder() {
    const { reservation } = this.state
    return reservation?.inFlight === 0 ? reservation.lastOrder : null
  }

  takeBalances(balances: VodBalances | null, balanceError: string | null, isReadingBalances = false) {
    const { reservation } = this.state
    const isNew = balances !== this.state.balances || balanceError !== this.state.balanceError
    const isIncluded = isNew && reservation?.inFlight === 0 && balances?.settledOrder === reservation.lastOrder
    this.set({ balances, balanceError, isReadingBalances, ...(isIncluded && { reservation: null }) })
  }

  /** Keeps the balance of before, and closes what a revealed round no longer needs. */
  holdBalance = () => {
    const { asset } = this.options
    this.set({ heldBalance: this.state.balances?.[asset] ?? null })
  }
  releaseBalance = () => this.set({ heldBalance: null })

  followPage(page: VodPageState | null) {
    const { refusal } = this
    const { notice, isJournalRead } = this.state
    const isPast = notice !== '' && notice === refusal.notice && page?.period !== refusal.period
    if (isPast && isJournalRead) this.set({ notice: '' })
    const stakes = page?.config?.betAmounts ?? []
    const { chosenStake } = this.state
    // A stake that is no longer offered is never swapped for another by itself.
    if (chosenStake === undefined) this.set({ chosenStake: stakes[0] })
    else if (chosenStake !== null && page && !stakes.includes(chosenStake)) this.set({ chosenStake: null })
  }

  closeMenu = () => this.set({ isMenuOpen: false })

  toggleMenu = () => {
    if (!this.options.canChooseStake) return
    this.services.click()
    this.set({ isMenuOpen: !this.state.isMenuOpen })
  }

  chooseStake = (chosenStake: AmountText) => {
    this.services.click()
    this.set({ chosenStake, isMenuOpen: false })
  }

  chooseAsset = (asset: BetAsset) => {
    const { page } = this.services.round.getSnapshot()
    if (page && !this.options.isBetting) this.set({ chosenAsset: { period: page.period, asset }, notice: '' })
  }

  protected get isSending() {
    return this.options.isBetting
  }

  selectRoom = async (room: number) => {
    const { round, click } = this.services
    const { page, selectedRoom } = round.getSnapshot()
    const { canSelectRoom, hasBet } = this.options
    if (this.isBusy || !canSelectRoom || !page || room === selectedRoom) return
    this.set({ isMenuOpen: false, notice: '' })
    click('select')
    if (hasBet) await this.switchRoom(page, room)
    else round.chooseRoom(room)
  }

  private async switchRoom({ period }: VodPageState, room: number) {
    const { session, round, pages, refreshRecords } = this.services
    this.set({ isSwitching: true })
    try {
      const reply = await session.call(state => state.switchGameBet(VOD_GAME_CODE, String(room)))
      const { page } = round.getSnapshot()
      if (page?.period !== period || round.isSettled(period)) return void refreshRecords()
      const moved = asRecord(reply)
      if (!moved || stringValue(moved.periodsNum) !== period || moved.assetCode !== page.myAssetCode) {
        throw new Error('The reply is for another round')
      }
      if (round.applySwitch(moved)) await pages.resynchronise()
    } catch (failure) {
      if (!session.isCurrent) return
      this.set({ notice: vodErrorMessage(failure) })
      this.refusal = { period, notice: this.state.notice }
      await pages.resynchronise()
    } finally {
      this.set({ isSwitching: false })
    }
  }

  placeBet = async () => {
    const { session, round, click, showToast } = this.services
    const { page, selectedRoom } = round.getSnapshot()
    const { canPlaceBet, asset, stake } = this.options
    const { balances, reservation } = this.state
    if (this.isBusy || !canPlaceBet || !page) return
    const room = String(selectedRoom)
    const { period } = page
    // Several presses may overlap, but only for more of the same.
    const isSame = reservation?.period === period && reservation.room === room && reservation.asset === asset
    if (reservation?.inFlight && !isSame) return

    const orderNo = createVodOrderNo()
    const reserved = reserveStake(reservation, { period, room, asset, stake, orderNo }, balances?.[asset] ?? '0')
    this.set({ notice: '', isMenuOpen: false })
    if (!reserved) return showToast(`${vodAssetNames[asset]}余额不足`)
    this.set({ reservation: reserved })
    click()

    const input: GameBetInput = {
      gameCode: VOD_GAME_CODE,
      orderNo,
      roundNo: period,
      room,
      betAmount: stake,
      assetCode: asset,
    }
    try {
      await this.submit(input)
    } catch (failure) {
      if (session.isCurrent) await this.handleFailure(failure, input)
    } finally {
      await this.endSending()
    }
  }

  protected async submit(input: GameBetInput, isRetry = false) {
    const { session, round, journal, refreshRecords } = this.services
    const receipt = await journal.submit(input, bet => this.sendBet(bet, isRetry), isRetry)
    session.assertCurrent()
    if (!round.applyReceipt(receipt, input)) void refreshRecords()
  }

  /** The last look before money moves: what was true at the press may have changed while the bet was written down. */
  private sendBet = async (input: GameBetInput, isRetry: boolean): Promise<unknown> => {
    const { session, round, pages, isSeen } = this.services
    const { page } = round.getSnapshot()
    const isStillMeant =
      session.isCurrent &&
      isSeen() &&
      !round.isRevealing &&
      pages.getSnapshot().isReady &&
      page !== null &&
      page.enabled &&
      page.period === input.roundNo &&
      page.allowedAssets.includes(input.assetCode) &&
      (page.myAssetCode === null || page.myAssetCode === input.assetCode) &&
      (page.selectedRoom === null || !isAboveZero(page.totalBet) || String(page.selectedRoom) === input.room) &&
      takesStakes(page, session.serverNow())
    if (!isStillMeant) throw notSent('本次投入未发送，页面或期号已变化。')
    if (!isRetry && !page.config?.betAmounts.includes(input.betAmount)) {
      throw notSent('投入档位已更新，请重新选择。')
    }
    return session.state.placeGameBet(input)
  }

  private async handleFailure(failure: unknown, input: GameBetInput) {
    const { round, pages, showToast, refreshBalances } = this.services
    const code = errorCode(failure)
    if (UNCERTAIN.has(code)) {
      this.set({ isJournalRead: false })
      await this.readJournal()
    } else {
      this.release(input)
    }
    if (round.getSnapshot().page?.period !== input.roundNo || code === BET_NOT_SENT) return
    if (STAKE_REFUSED.has(code) && this.state.chosenStake === input.betAmount) this.set({ chosenStake: null })
    if (failure instanceof BackendError && code === 'INSUFFICIENT_BALANCE') {
      showToast(`${vodAssetNames[input.assetCode]}余额不足`)
    } else {
      this.tell(failure)
      this.refusal = { period: input.roundNo, notice: this.state.notice }
    }
    await recoverGameError(failure, {
      refreshAssets: refreshBalances,
      refreshPage: (reason: GamePageEntryReason) => pages.load(reason),
      stopInteraction: this.closeMenu,
    })
  }

  private release({ betAmount }: GameBetInput) {
    const { reservation } = this.state
    if (!reservation) return
    this.set({ reservation: { ...reservation, reserved: reservation.reserved - decimalUnits(betAmount) } })
  }

  private async endSending() {
    const { session, refreshBalances } = this.services
    const { reservation } = this.state
    if (!reservation) return
    const inFlight = reservation.inFlight - 1
    this.set({ reservation: { ...reservation, inFlight } })
    if (inFlight || !session.isCurrent) return
    void this.readJournal()
    if (reservation.reserved > 0n) void refreshBalances()
    else this.set({ reservation: null })
  }
}
