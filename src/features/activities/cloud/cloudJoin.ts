/*
 * Turns a typed candy amount into a number of shares, and works out the largest amount that can be
 * typed for a given limit. Both calculate with the bigint units of decimalUnits, so remainders are
 * exact.
 */
import { decimalText, decimalUnits } from '#/core/backend/strictDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'

/**
 * Allows 15 digits before the point and 18 after it, without leading zeros. LARGEST_INPUT is the
 * highest number of this form, so the two must change together.
 */
const INPUT = /^(?:0|[1-9]\d{0,14})(?:\.\d{1,18})?$/
const LARGEST_INPUT = decimalUnits('999999999999999.999999999999999999')
export const MOST_SHARES = 1_000_000n

/** How many whole shares the typed amount buys; the failure's message is for the user. */
export const cloudJoinQuantity = (amount: AmountText, unitPrice: AmountText, maximum: AmountText): number => {
  if (!INPUT.test(amount)) throw new Error('请输入有效糖果数量，最多15位整数和18位小数。')
  const paid = decimalUnits(amount)
  const share = decimalUnits(unitPrice)
  if (paid <= 0n || share <= 0n) throw new Error('投入糖果必须大于0。')
  // At 0.5 a share, 1.5 buys 3 shares and 1.2 is refused.
  if (paid % share !== 0n) throw new Error(`投入糖果须为每份 ${unitPrice} 的整数倍。`)
  const shares = paid / share
  if (shares > MOST_SHARES) throw new Error('每次最多购买100万份。')
  if (paid > decimalUnits(maximum)) throw new Error(`本期最多还可投入 ${maximum} 糖果，请调整数量。`)
  // Exact, since shares is at most 1,000,000 here.
  return Number(shares)
}

/** The largest amount under the limit that buys whole shares. */
export const cloudMaximumInput = (unitPrice: AmountText, limit: AmountText): AmountText => {
  const share = decimalUnits(unitPrice)
  const given = decimalUnits(limit)
  if (share <= 0n) return '0'
  // The division drops the remainder: at 3 a share, a limit of 10 gives 3 shares and thus 9.
  const shares = (given < LARGEST_INPUT ? given : LARGEST_INPUT) / share
  return decimalText((shares < MOST_SHARES ? shares : MOST_SHARES) * share)
}
