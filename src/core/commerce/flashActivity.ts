/*
 * Turns the untyped reply about one flash sale into the values that the screens show. The reply is
 * unwrapped first, then each item is read together with the session's raw state, because stock,
 * purchase limits and both states decide together whether it can be bought. Featured products are
 * picked last, out of the finished list. Apart from ids and prices, which throw, a field that
 * can't be read becomes empty, unknown or a state that is not for sale. Nothing is kept between
 * calls.
 */
import { decimalUnits } from '#/core/backend/strictDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { isAmount, isWhole } from '#/core/read/fields'
import { beijingTime, id, imageUrl, items, money, rowOf, text, type Picture, type RecordId, type Row } from './values'

const ITEM_STATES = ['OPEN', 'UPCOMING', 'SOLD_OUT', 'ENDED', 'CLOSED', 'DISABLED', 'UNAVAILABLE'] as const
type FlashState = (typeof ITEM_STATES)[number]

/**
 * The keys are compared with the raw state of the reply. A session state that is missing here,
 * SOLD_OUT among them, gives the sale the status "unavailable".
 */
const STATUSES = { OPEN: 'active', UPCOMING: 'scheduled', ENDED: 'ended', CLOSED: 'closed' } as const
const COUNTDOWNS = ['START', 'END', 'NONE'] as const

export interface FlashItem {
  readonly id: RecordId
  readonly productId: RecordId
  readonly name: string
  readonly image: Picture
  readonly featuredImage: Picture
  /** The price in candy. */
  readonly price: AmountText
  readonly priceText: string
  readonly description?: string
  readonly regularPrice?: AmountText
  readonly regularPriceAsset?: 'COUPON'
  readonly referencePrice?: AmountText
  readonly referencePriceAsset?: 'CANDY'
  readonly soldPercent?: AmountText
  /** Quantities are null while unknown. */
  readonly totalQuantity: number | null
  readonly remainingQuota: number | null
  readonly remainingQuantity: number | null
  readonly purchaseLimit?: number
  readonly quantityPerOrder?: number
  readonly purchased?: boolean
  readonly remainingPurchases?: number
  readonly state: FlashState
  readonly canBuy: boolean
  readonly buttonText: string
  readonly unavailableReason?: string
}

/** One session of a flash sale; times are epoch milliseconds, NaN when unreadable. */
export interface FlashActivity {
  readonly id: RecordId
  readonly title: string
  readonly startsAt: number
  readonly endsAt: number
  readonly serverTime: number
  readonly status: (typeof STATUSES)[keyof typeof STATUSES] | 'unavailable'
  readonly countdownType?: (typeof COUNTDOWNS)[number]
  readonly countdownAt?: number | null
  readonly countdownSeconds?: number
  readonly products: readonly FlashItem[]
  readonly featuredProducts: readonly FlashItem[]
}

/**
 * A state without an entry shows '暂不可购', unless the reply brings its own button text.
 */
const BUTTONS: Partial<Record<FlashState, string>> = {
  OPEN: '马上抢',
  UPCOMING: '即将开始',
  SOLD_OUT: '已抢完',
  ENDED: '已结束',
}

/**
 * Null keeps "unknown" apart from a real 0, which would mark an item as sold out. Negative
 * numbers, fractions and digits sent as text also count as unknown.
 */
const flashCount = (value: unknown) => (isWhole(value) ? value : null)
const flashState = (value: unknown): FlashState => ITEM_STATES.find(state => state === value) ?? 'UNAVAILABLE'
const wholeOrAbsent = (value: unknown) => flashCount(value) ?? undefined

const soldPercentOf = (given: unknown, total: number | null, used: number | null) => {
  // A percentage in the reply outranks the computed one. When it is unreadable or above 100 it is
  // dropped, and no computed value takes its place.
  if (given !== undefined) return isAmount(given) && decimalUnits(given) <= decimalUnits('100') ? given : undefined
  // This also stops a total of 0, on which the BigInt division below would throw.
  if (!total || used === null) return undefined
  // Counts hundredths of a percent in whole numbers, rounded down: 1 of 3 gives 3333, shown as
  // "33.33". The minimum holds an oversold item at "100.00".
  const hundredths = (BigInt(Math.min(total, used)) * 10_000n) / BigInt(total)
  // The padding keeps small remainders right: 1 of 2000 gives 5 hundredths, which must read "0.05"
  // and not "0.5".
  return `${hundredths / 100n}.${String(hundredths % 100n).padStart(2, '0')}`
}

const quantitiesOf = (row: Row) => {
  const total = flashCount(row.quota)
  const used = flashCount(row.used_quota)
  const stock = flashCount(row.stock)
  // More used than the quota counts as nothing left, never as a negative number.
  const unused = total === null || used === null ? null : Math.max(0, total - used)
  // Only an absent field falls back on the calculation; one that is present but unreadable, null
  // included, stays unknown.
  const remainingQuota = row.remainingQuota === undefined ? unused : flashCount(row.remainingQuota)
  // The scarcer of the two decides: a quota of 10 with 4 used leaves 6, but a stock of 3 leaves 3.
  // If either is unknown, so is the result.
  const inStock = stock === null || remainingQuota === null ? null : Math.min(stock, remainingQuota)
  const remainingStock = row.remainingStock === undefined ? inStock : flashCount(row.remainingStock)
  return { total, remainingQuota, remainingStock, soldPercent: soldPercentOf(row.soldPercent, total, used) }
}

/** Each user may buy one piece once; limits that say anything else are not understood, and nothing is sold by them. */
const limitsOf = ({ purchaseLimit, quantityPerOrder, purchased, remainingPurchases }: Row) => {
  // A single one of these fields obliges the reply to send all four correctly: a purchaseLimit of
  // 1 alone is not sound, since the other three are then undefined.
  const isLimited = [purchaseLimit, quantityPerOrder, purchased, remainingPurchases].some(value => value !== undefined)
  if (!isLimited) return { areSound: true, shown: {} }
  return {
    areSound:
      purchaseLimit === 1 &&
      quantityPerOrder === 1 &&
      typeof purchased === 'boolean' &&
      remainingPurchases === (purchased ? 0 : 1),
    shown: {
      purchaseLimit: wholeOrAbsent(purchaseLimit),
      quantityPerOrder: wholeOrAbsent(quantityPerOrder),
      purchased: typeof purchased === 'boolean' ? purchased : undefined,
      remainingPurchases: wholeOrAbsent(remainingPurchases),
    },
  }
}

/**
 * Keeps a reference price only when it is in candy and not below the selling price; an equal one
 * stays. The empty object adds no keys when it is spread into the item. `price` must have passed
 * `money` before, or decimalUnits could throw here.
 */
const referencePriceOf = ({ referencePrice, referencePriceAssetCode }: Row, price: AmountText) =>
  referencePriceAssetCode === 'CANDY' && isAmount(referencePrice) && decimalUnits(referencePrice) >= decimalUnits(price)
    ? ({ referencePrice, referencePriceAsset: 'CANDY' } as const)
    : {}

/**
 * Both the item's own state and `sessionState` must be OPEN for `canBuy`, so an open item in a
 * session that has not begun can't be bought. Descriptions are found by product id, not by the
 * item's id.
 */
const flashItem = (row: Row, sessionState: unknown, descriptions?: ReadonlyMap<RecordId, string>): FlashItem => {
  const price = money(row.price)
  const { total, remainingQuota, remainingStock, soldPercent } = quantitiesOf(row)
  // Without a product_status, a state of the item's own is enough to count as active; with
  // neither, the item is unavailable.
  const isActive = row.product_status === 'ACTIVE' || (row.product_status === undefined && row.state !== undefined)
  const limits = limitsOf(row)

  const stateOf = (): FlashState => {
    if (!isActive) return 'UNAVAILABLE'
    // The item's own state wins over the session's, and then its stock is not consulted.
    if (row.state !== undefined) return flashState(row.state)
    // Only a stock known to be 0 means sold out; an unknown one (null) leaves the session's state
    // standing.
    return sessionState === 'OPEN' && remainingStock === 0 ? 'SOLD_OUT' : flashState(sessionState)
  }
  const state = stateOf()
  // An item that tells its state also tells whether it can be bought.
  const isAllowed = row.canBuy === undefined ? row.state === undefined : row.canBuy === true
  // A missing asset code means candy. An item priced in anything else is still listed but can't be
  // bought.
  const paysCandy = row.priceAssetCode === undefined || row.priceAssetCode === 'CANDY'

  const productId = id(row.product_id)
  // Also stands in for the featured image when that address is refused, since imageUrl then gives
  // the empty text.
  const uri = imageUrl(row.thumbnailUrl ?? row.image_url)
  return {
    id: id(row.id),
    productId,
    name: text(row.product_name),
    image: { uri },
    featuredImage: { uri: imageUrl(row.featuredImageUrl) || uri },
    price,
    priceText: `${price} 糖果`,
    description: descriptions?.get(productId),
    ...(isAmount(row.original_price) && { regularPrice: row.original_price, regularPriceAsset: 'COUPON' }),
    ...referencePriceOf(row, price),
    soldPercent,
    totalQuantity: total,
    remainingQuota,
    remainingQuantity: isActive ? remainingStock : 0,
    ...limits.shown,
    state,
    canBuy:
      state === 'OPEN' &&
      sessionState === 'OPEN' &&
      limits.areSound &&
      row.purchased !== true &&
      paysCandy &&
      isAllowed,
    buttonText: text(row.buttonText) || (BUTTONS[state] ?? '暂不可购'),
    unavailableReason: text(row.unavailableReason) || undefined,
  }
}

/**
 * countdownAt has separate answers: undefined for an unknown type, null for NONE, and otherwise a
 * time, which is NaN when unreadable.
 */
const countdownOf = ({ countdownType, countdownAt, countdownSeconds }: Row) => {
  const type = COUNTDOWNS.find(known => known === countdownType)
  return {
    countdownType: type,
    countdownAt: type && (type === 'NONE' ? null : beijingTime(countdownAt)),
    countdownSeconds: wholeOrAbsent(countdownSeconds),
  }
}

/** Reads a flash sale; a price or id that can't be read fails the whole sale. */
export const flashActivity = (reply: unknown, descriptions?: ReadonlyMap<RecordId, string>): FlashActivity => {
  const activity = rowOf(reply)
  // The state goes in as the reply wrote it; each item compares it itself.
  const products = items(activity).map(item => flashItem(rowOf(item), activity.state, descriptions))
  const featured: unknown[] = Array.isArray(activity.featuredItems) ? activity.featuredItems : []
  // Featured entries lend only their ids, so both lists share the same product objects. The Set
  // drops repeated ids and keeps the reply's order; an id without a product is left out later, but
  // a malformed one throws here.
  const featuredIds = new Set(featured.map(item => id(rowOf(item).id)))
  return {
    id: id(activity.id),
    title: text(activity.title),
    startsAt: beijingTime(activity.startsAt ?? activity.starts_at),
    endsAt: beijingTime(activity.endsAt ?? activity.ends_at),
    serverTime: beijingTime(activity.serverTime),
    status: Object.entries(STATUSES).find(([state]) => state === activity.state)?.[1] ?? 'unavailable',
    ...countdownOf(activity),
    products,
    featuredProducts: [...featuredIds].flatMap(each => products.find(product => product.id === each) ?? []),
  }
}
