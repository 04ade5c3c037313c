/*
 * Calculates and compares amounts as whole numbers of 10^-18 units, so no floating-point rounding
 * creeps in. Sums and comparisons read their input leniently, with nonsense as zero, while values
 * from the server pass a stricter check that yields null or a fallback.
 */
import { decimalAmount } from '#/core/backend/gameDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { formatAmount } from '#/games/kit/gameAssets'
import { stringValue } from '#/games/kit/page/looseValues'

type Given = AmountText | number | null | undefined

const PLACES = 18
const DECIMAL = /^([+-]?)(\d*)(?:\.(\d*))?$/
const SENT = /^\d+(\.\d{1,18})?$/

/** Units of 10^-18; what is no decimal counts as zero. */
const toAmountUnits = (value: Given): bigint => {
  const match = DECIMAL.exec(String(value ?? '').trim())
  if (!match) return 0n
  // "1.5" becomes "1" and "5" with 17 zeros, thus 1500000000000000000n. Digits after the 18th
  // place are cut off, not rounded.
  const units = BigInt(match[2] + (match[3] ?? '').slice(0, PLACES).padEnd(PLACES, '0'))
  return match[1] === '-' ? -units : units
}

export const addTransportAmounts = (a: Given, b: Given): AmountText =>
  decimalAmount(toAmountUnits(a) + toAmountUnits(b))

export const subtractTransportAmounts = (a: Given, b: Given): AmountText =>
  decimalAmount(toAmountUnits(a) - toAmountUnits(b))

export const isPositiveTransportAmount = (value: Given) => toAmountUnits(value) > 0n

export const hasEnoughTransportAmount = (held: Given, needed: Given) => toAmountUnits(held) >= toAmountUnits(needed)

/**
 * With equal values the first is returned as written: "5" and "5.00" give "5".
 */
export const largerTransportAmount = (a: AmountText, b: AmountText) => (hasEnoughTransportAmount(a, b) ? a : b)

export const formatTransportAmount = (value: Given, places = 8): string =>
  value == null || value === '' ? '—' : formatAmount(value, places)

/** An amount as the server sends one, without a sign; null for anything else. */
export const nullableAmount = (value: unknown): AmountText | null => {
  // "1.50" passes unchanged, while "-1", "1." and ".5" give null.
  const text = stringValue(value).trim()
  return SENT.test(text) ? text : null
}

export const amountValue = (value: unknown, fallback: AmountText = '0'): AmountText => nullableAmount(value) ?? fallback
