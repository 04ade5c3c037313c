import { compareAmount } from '#/core/backend/gameDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { isRecord } from '#/core/read/fields'

/** The stakes that a round offers. */
export interface GameBetConfig {
  betAmounts: AmountText[]
  allowCustomBetAmount: false
  minBetAmount: AmountText
  maxBetAmount: AmountText
}

const STAKE = /^\d{1,38}(\.\d{1,18})?$/
const isStake = (value: unknown): value is AmountText => typeof value === 'string' && STAKE.test(value)

/** Only fixed stakes are supported; null for every configuration that breaks a rule. */
export const readGameBetConfig = (value: unknown): GameBetConfig | null => {
  if (!isRecord(value) || value.allowCustomBetAmount !== false || !Array.isArray(value.betAmounts)) return null
  const { betAmounts, minBetAmount, maxBetAmount } = value as Record<string, unknown> & { betAmounts: unknown[] }
  if (!isStake(minBetAmount) || !isStake(maxBetAmount) || compareAmount(minBetAmount, maxBetAmount) > 0) return null
  const stakes = betAmounts.filter(isStake)
  const isOffered = (stake: AmountText, at: number) =>
    compareAmount(stake, '0') > 0 &&
    compareAmount(stake, minBetAmount) >= 0 &&
    compareAmount(stake, maxBetAmount) <= 0 &&
    stakes.findIndex(other => compareAmount(other, stake) === 0) === at
  if (stakes.length !== betAmounts.length || !stakes.every(isOffered)) return null
  return { betAmounts: stakes, allowCustomBetAmount: false, minBetAmount, maxBetAmount }
}
