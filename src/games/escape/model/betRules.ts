import { decimalUnits } from '#/core/backend/strictDecimals'
import { type AmountText, formatGameCurrency } from '#/core/backend/walletAmounts'
import type { PendingGameBet } from '#/games/kit/bets/CombatBetJournal'
import type { OpenBetsState } from '#/games/kit/bets/GameBets'
import { repeatedBetsText } from '#/games/kit/bets/repeatedBets'
import { LAST_BET_MS } from '#/games/kit/page/gamePage'

import { isAboveZero, type VodPageState } from './page'
import type { BetAsset } from './readers'
import { roomNames } from './rooms'

export const LAST_SWITCH_MS = 1000

export interface VodBalances extends Record<BetAsset, AmountText> {
  /** The last bet that was through before these were read. */
  settledOrder: string | null
}

/** Stakes that the balance may still hold, though they have been sent. Amounts are in units. */
export interface VodBetReservation {
  period: string
  room: string
  asset: BetAsset
  /** When the first of its bets was made. */
  balance: bigint
  reserved: bigint
  /** How many of its bets are on their way. */
  inFlight: number
  lastOrder: string
}

export interface BetsState extends OpenBetsState {
  balances: VodBalances | null
  balanceError: string | null
  /** What the error says may have passed. */
  isReadingBalances: boolean
  /** Stands still while a result is revealed, or the balance would tell it first. */
  heldBalance: AmountText | null
  /** Counts only in the round in which it was chosen. */
  chosenAsset: { period: string; asset: BetAsset } | null
  /** Undefined until there are stakes; null when the chosen one is offered no longer. */
  chosenStake: AmountText | null | undefined
  isMenuOpen: boolean
  reservation: VodBetReservation | null
}

/** What else decides about a bet. */
export interface BetSurroundings {
  page: VodPageState | null
  /** Connected, with a page that is up to date. */
  isInStep: boolean
  isRevealing: boolean
  remainingMs: number
}

const assetOf = ({ reservation, chosenAsset }: BetsState, page: VodPageState | null, pending?: PendingGameBet) => {
  const sending = reservation?.inFlight && reservation.period === page?.period ? reservation.asset : null
  const chosen = chosenAsset?.period === page?.period ? chosenAsset?.asset : null
  return page?.myAssetCode ?? sending ?? pending?.input.assetCode ?? chosen ?? page?.defaultAssetCode ?? 'CANDY'
}

const labelOf = (stake: AmountText, asset: BetAsset, stakes: readonly AmountText[]) => {
  if (stake) return formatGameCurrency(stake, asset)
  return stakes.length ? '请选择档位' : '暂无档位'
}

const nameOfRoom = (room: string | number) => roomNames[Number(room)] ?? ''

/** What the user can do now. */
export const betOptions = (bets: BetsState, around: BetSurroundings) => {
  const { page, isInStep, isRevealing, remainingMs } = around
  const { balances, chosenStake, reservation } = bets
  const pendingNow = bets.pending.find(({ input }) => input.roundNo === page?.period)
  const asset = assetOf(bets, page, pendingNow)
  const stakes = page?.config?.betAmounts ?? []
  const stake = chosenStake && stakes.includes(chosenStake) ? chosenStake : ''
  const isBetting = Boolean(reservation?.inFlight)
  const isOpenFor = (lastMs: number) => page?.status === 1 || (page?.status === 2 && remainingMs > lastMs)

  const canInteract =
    page !== null &&
    isInStep &&
    !isRevealing &&
    page.enabled &&
    page.status !== 3 &&
    bets.isJournalRead &&
    !pendingNow &&
    !bets.isSwitching &&
    !bets.isRecovering
  const canChooseStake =
    canInteract &&
    isOpenFor(LAST_BET_MS) &&
    (!isBetting || reservation?.period === page.period) &&
    balances !== null &&
    !bets.balanceError &&
    page.allowedAssets.includes(asset) &&
    stakes.length > 0
  const canPlaceBet = canChooseStake && stake !== ''
  const canSwitchRoom = canInteract && isOpenFor(LAST_SWITCH_MS)
  const hasBet = page !== null && isAboveZero(page.totalBet)
  return {
    asset,
    stakes,
    stake,
    stakeLabel: labelOf(stake, asset, stakes),
    isBetting,
    hasBet,
    repeatedBets: isOpenFor(LAST_BET_MS) ? repeatedBetsText(bets.pending, page?.period, nameOfRoom) : '',
    canChooseStake,
    canPlaceBet,
    canSelectRoom: !isBetting && (hasBet ? canSwitchRoom : canPlaceBet),
  }
}

export type BetOptions = ReturnType<typeof betOptions>

/** Whether one more stake fits beside those that are on their way. */
export const reserveStake = (
  current: VodBetReservation | null,
  bet: { period: string; room: string; asset: BetAsset; stake: AmountText; orderNo: string },
  available: AmountText,
): VodBetReservation | null => {
  const stake = decimalUnits(bet.stake)
  const balance = decimalUnits(available)
  const isSameAsset = current?.asset === bet.asset
  const left = isSameAsset ? current.balance - current.reserved : balance
  const base =
    isSameAsset && current.period === bet.period
      ? current
      : { balance: left < balance ? left : balance, reserved: 0n, inFlight: 0 }
  if (balance < stake || base.balance - base.reserved < stake) return null
  const { period, room, asset, orderNo } = bet
  return {
    period,
    room,
    asset,
    balance: base.balance,
    reserved: base.reserved + stake,
    inFlight: base.inFlight + 1,
    lastOrder: orderNo,
  }
}

/** A line about something that wants the user's attention, and what its button does. */
export const betNotice = (
  bets: BetsState,
  { repeatedBets }: Pick<BetOptions, 'repeatedBets'>,
  page: { isOutOfStep: boolean; error: string | null },
) => {
  const { notice, pending, isJournalRead, isRecovering, isSwitching, reservation } = bets
  const balanceError = bets.isReadingBalances ? null : bets.balanceError
  const hasPending = pending.length > 0
  if (!hasPending && isJournalRead && !page.isOutOfStep && !notice && !balanceError && !page.error) return null
  return {
    text:
      [notice, repeatedBets].filter(Boolean).join('\n') ||
      (hasPending ? '上次投入结果待确认，核对后可继续。' : (balanceError ?? page.error ?? '正在读取上次投入状态…')),
    action: isRecovering ? '正在核对…' : hasPending ? '核对原投入' : '刷新状态',
    isBusy: isRecovering,
    isDisabled: isRecovering || isSwitching || Boolean(reservation?.inFlight),
  }
}
