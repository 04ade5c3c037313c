import type { AmountText } from '#/core/backend/walletAmounts'
import type { ShippingAddress } from '#/core/commerce/addresses'
import { readCloudAmounts, readCloudParticipation, type CloudAmounts } from '#/core/commerce/cloudAmounts'
import { count, id, imageUrl, money, rowOf, text, type Picture, type RecordId, type Row } from '#/core/commerce/values'
import { isRecord, isWhole } from '#/core/read/fields'

export { address, type ShippingAddress } from '#/core/commerce/addresses'
export { resolveEntryImages } from './entryImages'
export { cloudOwnEntry } from '#/core/commerce/cloudEntries'
export { findRow, readPages, type RowPage } from '#/core/commerce/pages'
export { beijingTime, count, id, items, money, text, type Picture, type RecordId } from '#/core/commerce/values'

// Each reader returns a new record or throws; the message is the text that the screen shows.

const PAYMENT_ASSETS = ['CANDY', 'COUPON'] as const
const ORDER_KINDS = ['NORMAL', 'FLASH', 'AI', 'CLOUD'] as const
const ORDER_STATUSES = ['WAIT_ADDRESS', 'PENDING_SHIPMENT', 'SHIPPED', 'COMPLETED', 'CANCELLED'] as const
const ENTRY_KINDS = ['AI', 'CLOUD'] as const
const ENTRY_STATUSES = { OPEN: 'waiting', REFUNDING: 'refunding', CANCELLED: 'cancelled' } as const
const PLAN_RESULTS = ['WIN', 'LOSE'] as const

type PaymentAsset = (typeof PAYMENT_ASSETS)[number]
export type OrderKind = (typeof ORDER_KINDS)[number]
export type OrderStatus = (typeof ORDER_STATUSES)[number]
export type EntryStatus = (typeof ENTRY_STATUSES)[keyof typeof ENTRY_STATUSES] | 'won' | 'lost'

export interface ShopProduct {
  readonly id: RecordId
  readonly name: string
  readonly image: Picture
  readonly price: AmountText
  readonly priceAsset: PaymentAsset
  readonly stock: number
  readonly description: string
}

export interface CommerceOrder {
  readonly id: RecordId
  readonly number: string
  readonly kind: OrderKind
  readonly status: OrderStatus
  readonly paymentAsset: PaymentAsset
  /** The participation that won it. */
  readonly entryId?: RecordId
  readonly product: ShopProduct
  readonly quantity: number
  readonly paid: AmountText
  readonly createdAt: string
  /** As it was when the order got it. */
  readonly address?: ShippingAddress
  readonly shippingCompany?: string
  readonly trackingNo?: string
}

export interface ParticipationEntry {
  readonly id: RecordId
  readonly kind: (typeof ENTRY_KINDS)[number]
  readonly product: ShopProduct
  readonly groupId: RecordId
  readonly roundNo: number
  readonly price: AmountText
  readonly paidCandy: AmountText
  readonly paidCoupon: AmountText
  readonly status: EntryStatus
  readonly joined: number
  readonly capacity: number
  readonly createdAt: string
  readonly cloudAmounts?: CloudAmounts
  readonly quantity?: number
  /** Any of the user's entries in this round has won. */
  readonly myWon?: boolean
  readonly winnerEntryId?: RecordId
}

export interface BenefitPlan {
  readonly id: RecordId
  readonly entryId: RecordId
  readonly productName: string
  readonly result: (typeof PLAN_RESULTS)[number]
  readonly candyTotal: AmountText
  readonly couponTotal: AmountText
  readonly candyPaid: AmountText
  readonly couponPaid: AmountText
  readonly days: number
  readonly paidDays: number
  readonly firstDate: string | null
  readonly nextDate: string | null
}

export interface SpendableBalances {
  /** Buys nothing, so the shop leaves it empty; the profile tab fills it in. */
  readonly equity: string
  readonly candy: AmountText
  readonly coupon: AmountText
  readonly gold: AmountText
}

const oneOf = <const T>(value: unknown, known: readonly T[], message: string): T => {
  const found = known.find(each => each === value)
  if (found === undefined) throw new Error(message)
  return found
}

const json = (value: unknown): unknown => {
  try {
    return typeof value === 'string' ? JSON.parse(value) : null
  } catch {
    // Old rows hold other texts here.
    return null
  }
}

const imagesOf = (list: unknown) => (Array.isArray(list) ? list.map(imageUrl).filter(Boolean) : [])

export const productImages = ({ carouselImages, images_json }: Row) =>
  imagesOf(carouselImages === undefined ? json(images_json) : carouselImages)

export const productDetailImages = ({ detailImages }: Row) => imagesOf(detailImages)

export const product = (value: unknown): ShopProduct => {
  const row = rowOf(value)
  const priceAsset = oneOf(row.priceAssetCode, ['COUPON'], '商品支付资产尚未同步，请刷新后再试。')
  return {
    id: id(row.id),
    name: text(row.name),
    image: { uri: imageUrl(row.thumbnailUrl ?? row.image_url) },
    price: money(row.price),
    priceAsset,
    stock: count(row.stock),
    description: text(row.description),
  }
}

const addressSnapshot = (addressJson: unknown): ShippingAddress | undefined => {
  const snapshot = json(addressJson)
  if (!isRecord(snapshot)) return undefined
  return {
    id: 'snapshot',
    name: text(snapshot.recipient_name),
    phone: text(snapshot.phone),
    region: text(snapshot.region),
    detail: text(snapshot.detail_address),
    isDefault: false,
  }
}

export const order = (value: unknown): CommerceOrder => {
  const row = rowOf(value)
  const paymentAsset = oneOf(row.payment_asset, PAYMENT_ASSETS, '订单支付资产尚未同步，请刷新后再试。')
  const kind = oneOf(row.kind, ORDER_KINDS, '订单状态暂不可用，请刷新后重试。')
  const status = oneOf(row.status, ORDER_STATUSES, '订单状态暂不可用，请刷新后重试。')
  return {
    id: id(row.id),
    number: text(row.order_no),
    kind,
    status,
    paymentAsset,
    entryId: row.entry_id == null ? undefined : id(row.entry_id),
    product: {
      id: id(row.product_id),
      name: text(row.product_name),
      image: { uri: text(row.image_url) },
      price: money(row.unit_price),
      priceAsset: paymentAsset,
      stock: 0,
      description: '',
    },
    quantity: count(row.quantity),
    paid: money(row.total_paid),
    createdAt: text(row.created_at),
    address: addressSnapshot(row.address_json),
    shippingCompany: text(row.shipping_company) || undefined,
    trackingNo: text(row.tracking_no) || undefined,
  }
}

const entryStatus = (status: unknown, winnerEntryId: unknown, entryId: unknown): EntryStatus => {
  const known = oneOf(status, ['OPEN', 'SETTLED', 'REFUNDING', 'CANCELLED'], '参与状态暂不可用，请刷新后重试。')
  if (known !== 'SETTLED') return ENTRY_STATUSES[known]
  if (winnerEntryId == null) throw new Error('开奖结果正在同步，请稍后刷新。')
  return id(winnerEntryId) === id(entryId) ? 'won' : 'lost'
}

const cloudPart = (row: Row, group: Row | undefined) => {
  const cloudAmounts = readCloudAmounts(group ?? row)
  const { quantity } = row
  if (cloudAmounts && !isWhole(quantity, 1)) throw new Error('本次购买份数尚未同步，请刷新。')
  const participation = group && readCloudParticipation(group)
  return {
    ...(cloudAmounts && { cloudAmounts, quantity: count(quantity) }),
    ...(participation && {
      myWon: participation.myWon,
      winnerEntryId: group.winner_entry_id == null ? undefined : id(group.winner_entry_id),
    }),
  }
}

/** With the group of the participation, how the round stands comes from the group, which is newer than the row. */
export const entry = (value: unknown, groupReply?: unknown): ParticipationEntry => {
  const row = rowOf(value)
  const group = groupReply === undefined ? undefined : rowOf(groupReply)
  const source = group ?? row
  const kind = oneOf(source.kind, ENTRY_KINDS, '参与信息暂不可用，请刷新后重试。')
  const status = entryStatus(source.status, source.winner_entry_id, row.id)
  const cloud = kind === 'CLOUD' ? cloudPart(row, group) : {}
  const entryId = id(row.id)
  const price = money(row.price)
  return {
    id: entryId,
    kind,
    product: {
      id: entryId,
      name: text(row.product_name) || '活动商品',
      image: { uri: text(row.image_url) },
      price,
      priceAsset: 'CANDY',
      stock: 0,
      description: '',
    },
    groupId: id(row.group_id),
    roundNo: count(source.round_no),
    price,
    paidCandy: money(row.candy_paid),
    paidCoupon: money(row.coupon_paid),
    status,
    joined: count(source.joined),
    capacity: count(source.capacity),
    createdAt: text(row.created_at),
    ...cloud,
  }
}

export const plan = (value: unknown, productName?: string): BenefitPlan => {
  const row = rowOf(value)
  const result = oneOf(row.result, PLAN_RESULTS, '权益状态暂不可用，请刷新后重试。')
  const planId = id(row.id)
  const entryId = id(row.entry_id)
  return {
    id: planId,
    entryId,
    productName: productName || `Ai 购权益 · ${entryId}`,
    result,
    candyTotal: money(row.candy_total),
    couponTotal: money(row.coupon_total),
    candyPaid: money(row.candy_paid),
    couponPaid: money(row.coupon_paid),
    days: count(row.days),
    paidDays: count(row.paid_days),
    firstDate: text(row.first_date) || null,
    nextDate: text(row.next_date) || null,
  }
}

export const balances = (reply: unknown): SpendableBalances => {
  const { candy, coupon, gold } = rowOf(reply)
  return { equity: '', candy: money(candy), coupon: money(coupon), gold: money(gold) }
}
