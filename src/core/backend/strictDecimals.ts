import { powerOfTen, writeFixed, writeShortest } from './scaledDecimal'
import type { AmountText } from './walletAmounts'

// Unsigned quantities of the shop, the wallet and forms, strictly written. Signed and looser ones are in gameDecimals.ts.

const PLACES = 18
const QUANTITY = /^(0|[1-9]\d{0,19})(?:\.(\d{1,18}))?$/

/** Units of 10^-18; the failure's message can be shown to the user. */
export const decimalUnits = (text: AmountText): bigint => {
  const match = QUANTITY.exec(text)
  if (!match) throw new Error('请输入有效数量，最多支持 18 位小数')
  return BigInt(match[1] + (match[2] ?? '').padEnd(PLACES, '0'))
}

export const decimalText = (units: bigint): AmountText => writeShortest(units, PLACES)

export function decimalFixed(text: AmountText, places?: number): AmountText
export function decimalFixed(text: AmountText | null | undefined, places?: number): AmountText | undefined
export function decimalFixed(text: AmountText | null | undefined, places = 2) {
  if (text == null) return undefined
  if (!Number.isInteger(places) || places < 0 || places > PLACES) throw new Error('小数位数无效')
  return writeFixed(decimalUnits(text) / powerOfTen(PLACES - places), places)
}
