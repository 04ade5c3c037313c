import { floorDivide, powerOfTen, writeFixed, writeShortest } from './scaledDecimal'

/** An exact decimal text; amounts are never held as floating-point numbers. */
export type AmountText = string

type Absent = null | undefined

const PLACES = 8
const DAY_MS = 86_400_000n
const AMOUNT = /^([+-]?)(\d*)(?:\.(\d*))?$/
const CANDY_AMOUNT = /^([+\u2212-]?\d+(?:,\d{3})*)(?:\.(\d+))?$/
const CANDY_IN_TEXT = /([+\u2212-]?\d[\d,]*(?:\.\d+)?)(?=\s*糖果)/g

/** Units of 10^-8. Lenient, for display and local recomputation: what is no amount counts as zero. */
export const assetToScaledUnits = (text: AmountText | Absent): bigint => {
  const match = text ? AMOUNT.exec(text.trim()) : null
  if (!match) return 0n
  const [, sign, whole, fraction = ''] = match
  const units = BigInt(whole + fraction.slice(0, PLACES).padEnd(PLACES, '0'))
  return sign === '-' ? -units : units
}

export const scaledUnitsToAsset = (units: bigint): AmountText => writeShortest(units, PLACES)

const clampPlaces = (places: number) => Math.min(PLACES, Math.max(0, Math.trunc(places) || 0))

export const floorAssetToFixed = (text: AmountText | Absent, places = 2): AmountText => {
  const shown = clampPlaces(places)
  return writeFixed(floorDivide(assetToScaledUnits(text), powerOfTen(PLACES - shown)), shown)
}

export const floorAssetToMaximumFraction = (text: AmountText | Absent, places = 4): AmountText => {
  const shown = clampPlaces(places)
  return writeShortest(floorDivide(assetToScaledUnits(text), powerOfTen(PLACES - shown)), shown)
}

/** Two decimals, cut and never rounded; sign and thousands separators stay as written. */
export const formatCandyAmount = (value: AmountText | number): string => {
  const text = String(value)
  const match = CANDY_AMOUNT.exec(text.trim())
  return match ? `${match[1]}.${(match[2] ?? '').slice(0, 2).padEnd(2, '0')}` : text
}

/** A sentence in which every candy amount is shown as `formatCandyAmount` shows it. */
export const formatCandyText = (text: string): string => text.replace(CANDY_IN_TEXT, formatCandyAmount)

export const formatGameCurrency = (
  amount: AmountText | number,
  assetCode: string,
  format: (amount: AmountText | number) => string = String,
): string => (assetCode === 'CANDY' ? formatCandyAmount(amount) : format(amount))

export const formatGameAssetAmount = (value: AmountText | number | Absent): string =>
  floorAssetToMaximumFraction(String(value ?? '0'))

export const formatGameRankingAmount = (value: AmountText | number | Absent): string =>
  floorAssetToFixed(String(value ?? '0'))

/** A balance that grows by `daily` a day, after `elapsedMs`; all in units. */
export const projectDailyAsset = (base: bigint, daily: bigint, elapsedMs: number): bigint =>
  daily > 0n && elapsedMs > 0 ? base + (daily * BigInt(Math.floor(elapsedMs))) / DAY_MS : base

/** A total daily rate in which one contributor's part is swapped for its new value. */
export const replaceDailyRateContribution = <Total extends AmountText | Absent>(
  total: Total,
  previous: AmountText | Absent,
  next: AmountText | Absent,
): Total | AmountText => {
  if (total == null || previous == null) return total
  const units = assetToScaledUnits(total) - assetToScaledUnits(previous) + assetToScaledUnits(next)
  return scaledUnitsToAsset(units > 0n ? units : 0n)
}
