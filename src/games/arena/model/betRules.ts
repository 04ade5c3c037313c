import { type AmountText, formatGameCurrency } from '#/core/backend/walletAmounts'
import { failureOutcome } from '#/core/backend/failureOutcome'
import { errorCode } from '#/core/journal/codedError'
import { firstAttemptRejections } from '#/games/kit/bets/gameBet'
import type { OpenBetsState } from '#/games/kit/bets/GameBets'
import { repeatedBetsText } from '#/games/kit/bets/repeatedBets'
import { LAST_BET_MS, remainingBettingMs } from '#/games/kit/page/gamePage'
import type { BetAsset } from '#/games/kit/page/looseValues'

import { formatTransportAmount, isPositiveTransportAmount } from './amounts'
import type { TransportPageSnapshot } from './page'
import { shipForRoom, shipNames, transportAssetNames } from './sides'

/** Stakes that the balance may still hold, though they have been sent. */
export interface TransportBetReservation {
  period: string
  assetCode: BetAsset
  room: 0 | 1
  /** When the first of its bets was made. */
  balance: AmountText
  /** All that was sent and not refused. */
  reserved: AmountText
  /** The bets on their way. */
  orders: ReadonlySet<string>
  lastOrder: string
}

/** A change of sides whose outcome nobody knows yet. */
export interface TransportPendingSwitch {
  period: string
  assetCode: BetAsset
}

export interface BetsState extends OpenBetsState {
  balances: Readonly<Record<BetAsset, AmountText>> | null
  balanceError: string | null
  /** What the error says may have passed. */
  isReadingBalances: boolean
  /** Counts only in the round in which it was chosen. */
  chosenAsset: { period: string; asset: BetAsset } | null
  /** Undefined until there are stakes; null when the chosen one is offered no longer. */
  chosenStake: AmountText | null | undefined
  isMenuOpen: boolean
  reservation: TransportBetReservation | null
  pendingSwitch: TransportPendingSwitch | null
}

/** What else decides about a bet. */
export interface BetSurroundings {
  round: { page: TransportPageSnapshot | null; phase: string; isPaused: boolean }
  isConnected: boolean
  /** By the server's clock. */
  now: number
}

const DEFINITE_REFUSALS: ReadonlySet<string> = new Set([
  ...firstAttemptRejections,
  'GAME_SWITCH_CLOSED',
  'GAME_ALREADY_IN_ROOM',
  'GAME_NOT_BET',
  'BET_NOT_SENT',
])

/** Whether a bet or a switch may have counted although it failed. */
export const isUncertainTransportOperation = (failure: unknown) =>
  failureOutcome(failure) !== 'notSent' && !DEFINITE_REFUSALS.has(errorCode(failure))

const stakeTextOf = (stake: AmountText, asset: BetAsset, stakes: readonly AmountText[]) => {
  if (stake) return formatGameCurrency(stake, asset, formatTransportAmount)
  return stakes.length ? '请选择档位' : '暂无档位'
}

const nameOfRoom = (room: string | number) => {
  const ship = shipForRoom(room)
  return ship ? shipNames[ship] : ''
}

/** What the user can do now. */
export const betOptions = (bets: BetsState, around: BetSurroundings) => {
  const { isConnected, now } = around
  const { page, phase, isPaused } = around.round
  const { balances, balanceError, chosenAsset, chosenStake, pending } = bets
  const ofRound = <Held extends { period: string }>(held: Held | null) => (held?.period === page?.period ? held : null)
  const inFlight = ofRound(bets.reservation)?.orders.size ?? 0
  const pendingSwitch = ofRound(bets.pendingSwitch)
  const asset: BetAsset =
    page?.myAssetCode ??
    (inFlight ? bets.reservation?.assetCode : null) ??
    pending.find(({ input }) => input.roundNo === page?.period)?.input.assetCode ??
    pendingSwitch?.assetCode ??
    ofRound(chosenAsset)?.asset ??
    page?.defaultAssetCode ??
    'CANDY'
  const stakes = page?.config?.betAmounts ?? []
  const stake = (chosenStake === undefined ? stakes[0] : stakes.find(offered => offered === chosenStake)) ?? ''
  const hasStaked = isPositiveTransportAmount(page?.currentBet)
  const isAssetUnsynced = hasStaked && !page?.myAssetCode
  const leftMs = remainingBettingMs(page, now)
  const isInTime = leftMs > LAST_BET_MS

  const isOpen =
    isConnected &&
    !isPaused &&
    page !== null &&
    page.enabled &&
    page.status === 2 &&
    phase === 'betting' &&
    bets.isJournalRead &&
    pending.length === 0 &&
    !bets.isSwitching &&
    !bets.isRecovering &&
    !pendingSwitch &&
    (!isAssetUnsynced || inFlight > 0)
  const canChooseStake =
    isOpen && balances !== null && !balanceError && page.allowedAssets.includes(asset) && isInTime && stakes.length > 0
  const canPlaceBet = canChooseStake && stake !== ''
  return {
    asset,
    assetLabel: transportAssetNames[asset],
    balance: balances?.[asset] ?? null,
    stakes,
    stake,
    stakeText: stakeTextOf(stake, asset, stakes),
    hasStaked,
    isAssetUnsynced,
    /** Bets on their way. */
    inFlight,
    pendingSwitch,
    repeatedBets: isInTime ? repeatedBetsText(pending, page?.period, nameOfRoom) : '',
    secondsLeft: Math.ceil(leftMs / 1000),
    isInTime,
    canChooseStake,
    canPlaceBet,
    canChooseShip: inFlight === 0 && (hasStaked ? isOpen && isInTime : canPlaceBet),
  }
}

export type BetOptions = ReturnType<typeof betOptions>
