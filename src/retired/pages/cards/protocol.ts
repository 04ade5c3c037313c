import { idText, isRecord } from '#/core/read/fields'
import { type Reading, reading } from '../frame/reading'
import { cardProductCode } from './catalogue'

const AWAITING_PICKUP = 1

const readOrder = ({ text, optionalText, count }: Reading) => ({
  orderNo: text('orderNo'),
  awaitsPickup: count('status') === AWAITING_PICKUP,
  statusName: text('statusName'),
  productCode: text('productCode'),
  productName: text('productName'),
  productImageUrl: text('productImageUrl'),
  quantity: count('quantity') ?? 0,
  unitPrice: text('unitPrice'),
  paidAmount: text('paidAmount'),
  displayAmount: optionalText('displayAmount'),
  managerName: text('managerName'),
  managerUserNo: text('managerUserNo'),
  createdAt: text('createdAt'),
  updatedAt: text('updatedAt'),
  pickedUpAt: text('pickedUpAt'),
  shippedAt: text('shippedAt'),
  completedAt: text('completedAt'),
  receiverName: text('receiverName'),
  receiverPhone: text('receiverPhone'),
  receiverAddress: text('receiverAddress'),
  shippingCompany: text('shippingCompany'),
  trackingNo: text('trackingNo'),
})

export type CardOrder = ReturnType<typeof readOrder>

export const isBonfire = ({ productCode }: { productCode: string }) => cardProductCode(productCode) === 'BONFIRE'

export const orderAmount = (order: CardOrder) =>
  isBonfire(order) ? (order.displayAmount ?? order.paidAmount) : order.paidAmount

export const readCardOrder = (reply: unknown) => readOrder(reading(reply))

export const readCardOrders = (reply: unknown) => {
  const { rows, flag } = reading(reply)
  return { items: rows('items', readOrder), hasMore: flag('hasMore') }
}

export const readPickup = (reply: unknown) => {
  const { record, count } = reading(reply)
  return { order: record('order', readOrder), cardCount: count('virtualCardCount') ?? 0 }
}

const readCard = ({ id, text }: Reading) => ({
  id: id('id'),
  /** Tells cards apart whose numbers are too large to be exact. */
  key: idText(text('idText').trim()) ?? idText(id('id')) ?? text('cardNo'),
  cardNo: text('cardNo'),
  productCode: text('productCode'),
  productName: text('productName'),
  status: text('status'),
})

export type CardAsset = ReturnType<typeof readCard>

const readMine = ({ id, text }: Reading) => ({
  cardId: id('cardId'),
  status: text('status'),
  baseDailyRate: text('baseDailyRate'),
  expiresAt: text('expiresAt'),
})

export type CardMine = ReturnType<typeof readMine>

export const readCards = (rows: readonly unknown[]) => rows.filter(isRecord).map(row => readCard(reading(row)))
export const readMines = (rows: readonly unknown[]) => rows.filter(isRecord).map(row => readMine(reading(row)))
