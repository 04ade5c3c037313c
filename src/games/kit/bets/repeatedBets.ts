import { addAmount } from '#/core/backend/gameDecimals'
import { formatGameCurrency } from '#/core/backend/walletAmounts'

import { vodAssetNames } from '../gameAssets'
import type { PendingGameBet } from './CombatBetJournal'

/** What a check sends again if it has never arrived: whoever presses must know it. Empty when that is nothing. */
export const repeatedBetsText = (
  pending: readonly PendingGameBet[],
  period: string | undefined,
  placeOf: (room: string | number) => string,
): string => {
  const bets = pending.map(({ input }) => input).filter(({ roundNo }) => roundNo === period)
  const [first] = bets
  if (!first) return ''
  const amount = bets.reduce((sum, { betAmount }) => addAmount(sum, betAmount), '0')
  const stake = `${formatGameCurrency(amount, first.assetCode)} ${vodAssetNames[first.assetCode]}`
  return `${placeOf(first.room)} ${stake}待确认\n若未成功，核对时将重投`
}
