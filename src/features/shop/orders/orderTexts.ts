import { formatCandyAmount } from '#/core/backend/walletAmounts'
import type { GlyphName } from '#/ui/icons/Glyph'

import type { CommerceOrder, OrderKind, OrderStatus } from '../commerceReaders'
import { paymentCurrency } from '../paymentCurrency'

export const orderStatusLabels: Record<OrderStatus, string> = {
  WAIT_ADDRESS: '待填地址',
  PENDING_SHIPMENT: '待发货',
  SHIPPED: '待收货',
  COMPLETED: '已完成',
  CANCELLED: '已取消',
}

export const orderKindLabels: Record<OrderKind, string> = {
  NORMAL: '商城订单',
  FLASH: '秒杀订单',
  AI: '历史 Ai 购奖品',
  CLOUD: '糖果云购奖品',
}

const statuses = Object.keys(orderStatusLabels) as OrderStatus[]

export const orderTabs: readonly { value: string; label: string }[] = [
  { value: 'all', label: '全部' },
  ...statuses.map(value => ({ value, label: orderStatusLabels[value] })),
]

export const orderFilterValues = orderTabs.map(({ value }) => value)

export const orderKindGlyphs: Record<OrderKind, GlyphName> = {
  NORMAL: 'storefront-outline',
  FLASH: 'flash-outline',
  AI: 'gift-outline',
  CLOUD: 'gift-outline',
}

/** A prize of a purchase activity, which has no price of its own. */
export const isAward = ({ kind }: CommerceOrder) => kind === 'AI' || kind === 'CLOUD'

export const isFinished = ({ status }: CommerceOrder) => status === 'COMPLETED' || status === 'CANCELLED'

export const takesAddress = ({ status }: CommerceOrder) => status === 'WAIT_ADDRESS' || status === 'PENDING_SHIPMENT'

export const canCancel = ({ kind, status }: CommerceOrder) =>
  status === 'PENDING_SHIPMENT' && (kind === 'NORMAL' || kind === 'FLASH')

export const spokenPayment = (order: CommerceOrder) => {
  if (isAward(order)) return '活动获奖'
  const { paid, paymentAsset } = order
  const amount = paymentAsset === 'CANDY' ? formatCandyAmount(paid) : paid
  return `实付 ${amount || '待更新'} ${paymentCurrency[paymentAsset].label}`
}

/** The middle of a mobile number stays hidden; any other phone is shown as it is. */
export const maskedPhone = (phone: string) => phone.replace(/^(\d{3})\d{4}(\d{4})$/, '$1****$2')
