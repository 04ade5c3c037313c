/*
 * Calculates with amounts as bigints, so no step passes through a floating-point number. Text
 * becomes a fraction, the fraction becomes units of the eighth decimal place, rates are applied to
 * those units, and the result is written back as text. What a user typed has to go through a
 * normalize function first, which throws with text to show; the previews do this themselves.
 * Rounding is chosen at each multiplication, by times or timesUp.
 */
import { powerOfTen, writeShortest } from '#/core/backend/scaledDecimal'
import type { AmountText } from '#/core/backend/walletAmounts'

const PLACES = 8
/**
 * One whole in units: 100,000,000.
 */
const ONE = powerOfTen(PLACES)
/** A billion wholes. */
const MAX_UNITS = 1_000_000_000n * ONE

/** An exact value: the digits as one number, over a power of ten. */
interface Fraction {
  value: bigint
  scale: bigint
}

/**
 * "1.25" becomes 125 over 100. Signs, exponents and a bare leading point are refused, and the
 * length limit bounds the size of the bigints.
 */
const fraction = (text: AmountText): Fraction => {
  if (typeof text !== 'string' || text.length > 128 || !/^\d+(\.\d+)?$/.test(text)) throw new Error('数量格式不正确')
  const [digits = '', decimals = ''] = text.split('.')
  return { value: BigInt(digits + decimals), scale: powerOfTen(decimals.length) }
}

const write = (units: bigint) => writeShortest(units, PLACES)
const least = (...units: bigint[]) => units.reduce((a, b) => (b < a ? b : a))
/**
 * Bigint division drops the remainder, so a non-negative result is rounded down.
 */
const times = (units: bigint, { value, scale }: Fraction) => (units * value) / scale
/**
 * Adding scale - 1 first lifts any remainder to the next unit: 1 unit times 1/3 gives 3/3 = 1,
 * where times gives 0. An exact result stays as it is: 3 units times 1/3 gives 5/3, cut to 1.
 */
const timesUp = (units: bigint, { value, scale }: Fraction) => (units * value + scale - 1n) / scale
/**
 * A zero must be refused before this, or the next division by the scale throws a RangeError.
 */
const inverse = ({ value, scale }: Fraction): Fraction => ({ value: scale, scale: value })
/**
 * Decimals past the eighth are cut off: "0.000000019" is 1 unit.
 */
const unitsOf = (text: AmountText) => times(ONE, fraction(text))

/** What a user typed, as the amount to send; the failure's text is for the user. */
export const normalizeTribeAmount = (typed: unknown): AmountText => {
  if (typeof typed !== 'string') throw new Error('请输入正确的数量')
  const text = typed.trim()
  if (text.length > 32 || !/^\d+(\.\d{1,8})?$/.test(text)) throw new Error('数量需为大于 0、最多 8 位小数的数字')
  const units = unitsOf(text)
  // The pattern lets "0.00" through, so zero is tested on the units.
  if (units === 0n) throw new Error('数量必须大于 0')
  if (units > MAX_UNITS) throw new Error('单次数量不能超过 10 亿')
  return write(units)
}

export const formatTribeAmount = (text: AmountText) => write(unitsOf(text))

export const compareTribeAmounts = (a: AmountText, b: AmountText): -1 | 0 | 1 => {
  const [left, right] = [fraction(a), fraction(b)]
  // Multiplying crosswise compares without rounding: for 0.5 and 0.25 it is 5 × 100 - 25 × 10 =
  // 250, so the first is larger. "1.0" and "1.00" come out equal.
  const difference = left.value * right.scale - right.value * left.scale
  return difference === 0n ? 0 : difference < 0n ? -1 : 1
}

export const isAboveZero = (text: AmountText) => compareTribeAmounts(text, '0') > 0

export const isTribeSum = (total: AmountText, ...parts: AmountText[]) => {
  // The longest fraction sets the unit, so nothing is cut: "0.3" against "0.1" and "0.20" is
  // compared as 30 = 10 + 20. With no parts, the total has to be zero.
  const places = Math.max(...[total, ...parts].map(text => text.split('.')[1]?.length ?? 0))
  const units = (text: AmountText) => times(powerOfTen(places), fraction(text))
  return units(total) === parts.reduce((sum, part) => sum + units(part), 0n)
}

export const minTribeAmount = (a: AmountText, b: AmountText) => (compareTribeAmounts(a, b) <= 0 ? a : b)

/**
 * A rate of "0.05" becomes 5 wholes, shown as a percentage.
 */
export const formatTribeRate = (rate: AmountText) => `${write(times(100n * ONE, fraction(rate)))}%`

interface FirePrice {
  fireBuyGemPrice?: AmountText
  firePerGem: AmountText
}

/**
 * The explicit price is already in gems per fire and takes precedence. Otherwise firePerGem is
 * turned over: "4" means a quarter of a gem for one fire.
 */
const gemsPerFire = ({ fireBuyGemPrice, firePerGem }: FirePrice) => {
  const price = fraction(fireBuyGemPrice ?? firePerGem)
  if (price.value === 0n) throw new Error('火晶购买单价异常，请刷新')
  return fireBuyGemPrice === undefined ? inverse(price) : price
}

/** What the tribe's pool holds and the user's gems can pay, whichever is less. */
export const maxTribeFirePurchaseQuantity = (
  market: FirePrice & { poolFireAvailable?: AmountText; gemBalance: AmountText },
): AmountText => {
  // An unknown pool counts as empty, so nothing is offered.
  if (market.poolFireAvailable === undefined) return '0'
  // Rounding down keeps the purchase payable even though BUY_FIRE rounds its cost up: 10 gems at
  // 0.3 buy 33.33333333, which costs 9.999999999, rounded up to exactly 10.
  const affordable = times(unitsOf(market.gemBalance), inverse(gemsPerFire(market)))
  return write(least(unitsOf(market.poolFireAvailable), affordable, MAX_UNITS))
}

export interface TribeExchangeRates extends FirePrice {
  gemPerFire: AmountText
  hidePerGem: AmountText
  hideSaleFeeRate: AmountText
}

const positiveRate = (text: AmountText, asset: string) => {
  const rate = fraction(text)
  if (rate.value === 0n) throw new Error(`${asset}兑换比例异常，请刷新`)
  return rate
}

/**
 * With 10 hides per gem and a fee rate of 0.05, selling 100 hides grosses 10 gems, pays 9.5, keeps
 * 0.5 as the fee and takes 100 points.
 */
const sellHide = (amount: bigint, { hidePerGem, hideSaleFeeRate }: TribeExchangeRates) => {
  const gross = times(amount, inverse(positiveRate(hidePerGem, '兽皮')))
  const fee = fraction(hideSaleFeeRate)
  // A rate of 1 or more would leave nothing to pay out, or less than nothing.
  if (fee.value >= fee.scale) throw new Error('兽皮兑换比例异常，请刷新')
  const gems = times(gross, { value: fee.scale - fee.value, scale: fee.scale })
  // The fee is the remainder, not a second multiplication, so gems and fee add up to the gross to
  // the last unit.
  return { gems, asset: amount, fee: gross - gems, points: -amount }
}

/** What each exchange moves, in units: costs are rounded up, proceeds down. */
const exchanges = {
  BUY_FIRE: (amount: bigint, rates: TribeExchangeRates) => ({
    gems: timesUp(amount, gemsPerFire(rates)),
    asset: amount,
    fee: 0n,
    points: 0n,
  }),
  SELL_FIRE: (amount: bigint, { gemPerFire }: TribeExchangeRates) => ({
    gems: times(amount, positiveRate(gemPerFire, '火晶')),
    asset: amount,
    fee: 0n,
    points: 0n,
  }),
  // The amount typed here is in gems, while the other three exchanges take it in the asset. Points
  // rise by as many as the hides received.
  BUY_HIDE: (amount: bigint, { hidePerGem }: TribeExchangeRates) => {
    const asset = times(amount, positiveRate(hidePerGem, '兽皮'))
    return { gems: amount, asset, fee: 0n, points: asset }
  },
  SELL_HIDE: sellHide,
}

export type TribeExchange = keyof typeof exchanges

export const previewTribeExchange = (action: TribeExchange, amountText: unknown, rates: TribeExchangeRates) => {
  const amount = unitsOf(normalizeTribeAmount(amountText))
  // The own-property test keeps an inherited name such as "toString" from being called as an
  // exchange.
  if (!Object.hasOwn(exchanges, action)) throw new Error('不支持的兑换操作')
  const { gems, asset, fee, points } = exchanges[action](amount, rates)
  return {
    gemAmount: write(gems),
    assetAmount: write(asset),
    feeGem: write(fee),
    pointsChange: write(points),
    assetCode: action.endsWith('_FIRE') ? ('FIRE_CRYSTAL' as const) : ('HIDE' as const),
    estimated: true as const,
  }
}

export const normalizeMarketUnitPrice = (typed: unknown): AmountText => {
  if (typeof typed !== 'string' || !/^\d+(\.\d{1,2})?$/.test(typed.trim())) {
    throw new Error('单价需为大于 0、最多 2 位小数的数字')
  }
  // The pattern above limits the decimals to two; this adds the checks for zero and for the upper
  // limit.
  return normalizeTribeAmount(typed)
}

interface ListingPrices {
  listingPriceScale: number
  listingMinPrice: AmountText
  listingMaxPrice: AmountText
}

export const normalizeMarketPrice = (typed: unknown, rules: ListingPrices): AmountText => {
  const price = normalizeMarketUnitPrice(typed)
  const { listingPriceScale, listingMinPrice, listingMaxPrice } = rules
  // Both limits are inclusive. Any scale but 2 refuses every price, because the typed price is
  // checked for two decimals.
  const isAllowed =
    listingPriceScale === 2 &&
    compareTribeAmounts(price, listingMinPrice) >= 0 &&
    compareTribeAmounts(price, listingMaxPrice) <= 0
  if (!isAllowed) throw new Error(`单价需在 ${listingMinPrice}～${listingMaxPrice} 之间`)
  return price
}

/** The gems that a purchase costs, never rounded down. */
export const previewMarketPurchase = (quantity: unknown, unitPrice: unknown): AmountText =>
  write(timesUp(unitsOf(normalizeTribeAmount(quantity)), fraction(normalizeMarketUnitPrice(unitPrice))))
