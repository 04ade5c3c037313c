import { Store } from '#/core/async/Store'
import type { GamePageEntryReason } from '#/core/backend/commands/games'
import { BackendError } from '#/core/backend/errors'
import { decimalUnits } from '#/core/backend/strictDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { codedError, errorCode } from '#/core/journal/codedError'
import { BET_NOT_SENT, type CombatBetJournal } from '#/games/kit/bets/CombatBetJournal'
import type { GameBetInput } from '#/games/kit/bets/gameBet'
import { vodAssetNames } from '#/games/kit/gameAssets'
import { recoverGameError } from '#/games/kit/page/recoverGameError'
import type { GamePages } from '#/games/kit/visit/GamePages'

import {
  betOptions,
  type BetOptions,
  type BetsState,
  LAST_BET_MS,
  reserveStake,
  type VodBalances,
} from '../model/betRules'
import { createVodOrderNo } from '../model/orderNo'
import { isAboveZero, remainingBettingMs, VOD_GAME_CODE, type VodPageSnapshot, type VodPageState } from '../model/page'
import { asRecord, type BetAsset, stringValue } from '../model/readers'
import type { EscapeRound } from './EscapeRound'
import type { EscapeSession } from './EscapeSession'
import { vodErrorMessage } from './vodErrorMessage'

export interface BetServices {
  session: EscapeSession
  round: EscapeRound
  pages: GamePages
  journal: CombatBetJournal
  /** The game itself is in front of the user, not on its way out. */
  isSeen: () => boolean
  /** Tells the user by sound and touch that a press counts. */
  click: (feel?: 'select') => void
  showToast: (message: string) => void
  refreshBalances: () => Promise<unknown>
  refreshRecords: () => Promise<unknown>
}

/** So many rows of the records are searched for bets whose reply was lost. */
const SEARCHED_RECORDS = 100
/** After these the stake may be gone, so it stays deducted until a balance tells. */
const UNCERTAIN = new Set(['RESULT_UNKNOWN', 'LOCAL_STORAGE_ERROR'])
const STAKE_REFUSED = new Set(['GAME_BET_AMOUNT_INVALID', 'GAME_BET_AMOUNT_NOT_ALLOWED'])

const notSent = (message: string) => codedError(BET_NOT_SENT, message)
const ignore = () => undefined

/** The user's stakes. Each is written down before it goes out, and one whose reply was lost stops the round for others. */
export class EscapeBets extends Store<BetsState> {
  constructor(private readonly services: BetServices) {
    super({
      balances: null,
      balanceError: null,
      heldBalance: null,
      chosenAsset: null,
      chosenStake: undefined,
      isMenuOpen: false,
      reservation: null,
      pending: [],
      isJournalRead: false,
      isRecovering: false,
      isSwitching: false,
      notice: '',
    })
  }

  /** Also reads the bets that an earlier visit is still sending. */
  open = () => void this.readJournal(true).catch(ignore)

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

  takeBalances(balances: VodBalances | null, balanceError: string | null) {
    if (balances === this.state.balances && balanceError === this.state.balanceError) return
    const { reservation } = this.state
    const isIncluded = reservation?.inFlight === 0 && balances?.settledOrder === reservation.lastOrder
    this.set({ balances, balanceError, ...(isIncluded && { reservation: null }) })
  }

  /** Keeps the balance of before, and closes what a revealed round no longer needs. */
  holdBalance = () => {
    const { asset } = this.options
    this.set({ heldBalance: this.state.balances?.[asset] ?? null })
  }
  releaseBalance = () => this.set({ heldBalance: null })

  /** A stake that is no longer offered is never swapped for another by itself. */
  followStakes(page: VodPageState | null) {
    const stakes = page?.config?.betAmounts ?? []
    const { chosenStake } = this.state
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

  private get isBusy() {
    const { isRecovering, isSwitching } = this.state
    return isRecovering || isSwitching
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

  private async submit(input: GameBetInput, isRetry = false) {
    const { session, round, journal, refreshRecords } = this.services
    const receipt = await journal.submit(input, bet => this.sendBet(bet, isRetry), isRetry)
    session.assertCurrent()
    if (!round.applyReceipt(receipt, input)) void refreshRecords()
  }

  /** The last look before money moves: what was true at the press may have changed while the bet was written down. */
  private sendBet = async (input: GameBetInput, isRetry: boolean): Promise<unknown> => {
    const { session, round, pages, isSeen } = this.services
    const { page } = round.getSnapshot()
    const isOpen =
      page?.status === 1 || (page?.status === 2 && remainingBettingMs(page, session.serverNow()) > LAST_BET_MS)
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
      isOpen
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
      await this.readJournal().catch(ignore)
    } else {
      this.release(input)
    }
    if (round.getSnapshot().page?.period !== input.roundNo || code === BET_NOT_SENT) return
    if (STAKE_REFUSED.has(code) && this.state.chosenStake === input.betAmount) this.set({ chosenStake: null })
    if (failure instanceof BackendError && code === 'INSUFFICIENT_BALANCE') {
      showToast(`${vodAssetNames[input.assetCode]}余额不足`)
    } else {
      this.set({ notice: vodErrorMessage(failure) })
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
    void this.readJournal().catch(ignore)
    if (reservation.reserved > 0n) void refreshBalances()
    else this.set({ reservation: null })
  }

  private readJournal = async (includeSending = false) => {
    const { session, journal } = this.services
    try {
      const pending = await journal.pending(includeSending)
      session.assertCurrent()
      this.set({ pending, isJournalRead: true })
      return pending
    } catch (failure) {
      if (session.isCurrent) this.set({ isJournalRead: false, notice: vodErrorMessage(failure) })
      throw failure
    }
  }

  /** Looks for bets whose reply was lost, and sends those again that can still count. */
  recoverPendingBet = async () => {
    const { session, pages, refreshBalances } = this.services
    if (this.isBusy || this.options.isBetting) return
    this.set({ isRecovering: true, notice: '' })
    try {
      const pending = await this.readJournal()
      const snapshot = await pages.load('RECONNECT')
      if (!snapshot) throw new Error('No page has come')
      if (pending.length) await this.confirmPending(snapshot)
      else await refreshBalances()
    } catch (failure) {
      if (session.isCurrent) this.set({ notice: vodErrorMessage(failure) })
    }
    if (!session.isCurrent) return
    await this.readJournal().catch(ignore)
    this.set({ isRecovering: false })
  }

  private async confirmPending({ enabled, status, periodsNum }: VodPageSnapshot) {
    const { session, journal, showToast, refreshBalances, refreshRecords } = this.services
    const reply = asRecord(await session.call(state => state.getGameRecords(VOD_GAME_CODE, 0, SEARCHED_RECORDS)))
    if (!Array.isArray(reply?.myRecord)) throw new Error('The records have no list')
    await journal.confirmRecords(reply.myRecord)

    const isOpen = enabled !== false && (status === 1 || status === 2)
    for (const { input } of isOpen ? await journal.pending() : []) {
      if (input.roundNo === periodsNum) await this.submit(input, true)
    }
    const left = await journal.pending(true)
    session.assertCurrent()
    if (left.length) this.set({ notice: '仍有投入待确认，请查看记录或稍后重试。' })
    else showToast('上次投入已确认。')
    await Promise.all([refreshBalances(), refreshRecords()])
  }
}
