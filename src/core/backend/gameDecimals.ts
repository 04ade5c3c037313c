import { floorDivide, powerOfTen, writeFixed, writeShortest } from './scaledDecimal'
import type { AmountText } from './walletAmounts'

// Signed amounts in game replies; for quantities that users type or pay see strictDecimals.ts. Failures are for the
// calling reader, never for the user, and name the closed game that was the first to have them.

const PLACES = 18
const ONE = powerOfTen(PLACES)
const AMOUNT = /^(-?)(\d+)(?:\.(\d+))?$/

/** Units of 10^-18. */
export const decimalUnits = (text: AmountText): bigint => {
  const match = AMOUNT.exec(text)
  if (!match) throw new Error('Invalid BXXZ decimal')
  const fraction = (match[3] ?? '').replace(/0+$/, '')
  if (fraction.length > PLACES) throw new Error('BXXZ decimal exceeds 18 places')
  const units = BigInt(match[2] + fraction.padEnd(PLACES, '0'))
  return match[1] ? -units : units
}

export const decimalAmount = (units: bigint): AmountText => writeShortest(units, PLACES)

export const compareAmount = (a: AmountText, b: AmountText): -1 | 0 | 1 => {
  const difference = decimalUnits(a) - decimalUnits(b)
  return difference === 0n ? 0 : difference < 0n ? -1 : 1
}

export const addAmount = (a: AmountText, b: AmountText): AmountText => decimalAmount(decimalUnits(a) + decimalUnits(b))

export const subtractAmount = (a: AmountText, b: AmountText): AmountText =>
  decimalAmount(decimalUnits(a) - decimalUnits(b))

/** Digits past the eighteenth place are cut toward zero, for either sign. */
export const multiplyAmount = (a: AmountText, b: AmountText): AmountText =>
  decimalAmount((decimalUnits(a) * decimalUnits(b)) / ONE)

export const decimalFixed = (text: AmountText, places = 2): AmountText => {
  if (!Number.isInteger(places) || places < 0 || places > PLACES) throw new Error('Invalid display precision')
  return writeFixed(floorDivide(decimalUnits(text), powerOfTen(PLACES - places)), places)
}
