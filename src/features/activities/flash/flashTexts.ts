import { decimalUnits } from '#/core/backend/strictDecimals'
import type { FlashActivity, FlashItem } from '#/core/commerce/flashActivity'
import {
  canBuyFlashProduct,
  type FlashSalePhase,
  formatFlashSaleCountdown,
  formatFlashSaleRemaining,
  getFlashSaleStock,
} from '#/core/commerce/flashSaleRules'
import { isAmount } from '#/core/read/fields'

export const stockText = (item: FlashItem) => {
  const { remaining } = getFlashSaleStock(item)
  if (remaining === null) return '库存待公布'
  return remaining === 0 ? '已抢完' : `剩余 ${remaining} 件`
}

const phaseLabels: Partial<Record<FlashSalePhase, string>> = {
  ended: '已结束',
  scheduled: '即将开始',
  closed: '暂不可购',
}

const isNotOne = (limit: number | undefined) => limit !== undefined && limit !== 1

/** What the item's button says; it can be pressed only when the item can be bought. */
export const actionLabel = (item: FlashItem, phase: FlashSalePhase, isOffered: boolean) => {
  const { purchased, state, canBuy, buttonText, remainingPurchases, purchaseLimit, quantityPerOrder } = item
  const { remaining } = getFlashSaleStock(item)
  if (purchased) return '已购买'
  const ofPhase = phaseLabels[phase]
  if (ofPhase) return ofPhase
  if (state === 'SOLD_OUT' || remaining === 0) return '已抢完'
  if (remaining === null) return '库存待公布'
  if (!canBuy || state !== 'OPEN') return buttonText || '暂不可购'
  if ([remainingPurchases, purchaseLimit, quantityPerOrder].some(isNotOne)) return '暂不可购'
  if (!canBuyFlashProduct(item)) return '价格待公布'
  return isOffered ? buttonText || '马上抢' : '购买暂未开放'
}

const countdownLabels: Partial<Record<FlashSalePhase, string>> = {
  ended: '本场已结束',
  closed: '本场暂未开放',
  active: '本场还剩',
}

const targetOf = (
  { countdownType, countdownAt, startsAt, endsAt }: FlashActivity,
  phase: FlashSalePhase,
  now: number,
) => {
  if (countdownType === 'NONE') return undefined
  if (countdownAt != null) return countdownAt
  if (phase === 'active') return endsAt
  return phase === 'scheduled' && now < startsAt ? startsAt : undefined
}

const DAY = 86_400_000

/** The line above the items: a clock on the last day, words before it. */
export const countdownOf = (sale: FlashActivity, phase: FlashSalePhase, now: number) => {
  const label = countdownLabels[phase] ?? '距开始'
  const target = phase === 'ended' ? undefined : targetOf(sale, phase, now)
  if (target === undefined) return { label }
  const left = target - now
  return left > 0 && left < DAY
    ? { label, clock: formatFlashSaleCountdown(left).split(':') }
    : { label, text: formatFlashSaleRemaining(left) }
}

/** A percentage that can be drawn: digits with at most two decimals, from 0 to 100. */
export const soldPercentOf = ({ soldPercent }: FlashItem) =>
  soldPercent !== undefined && /^\d+(?:\.\d{1,2})?$/.test(soldPercent) && Number(soldPercent) <= 100
    ? Number(soldPercent)
    : undefined

/** What the item costs elsewhere, when that is more. */
export const dearerPrice = ({ referencePrice, referencePriceAsset, price }: FlashItem) =>
  referencePriceAsset === 'CANDY' &&
  isAmount(referencePrice) &&
  isAmount(price) &&
  decimalUnits(referencePrice) > decimalUnits(price)
    ? referencePrice
    : undefined

export const featuredLabel = (item: FlashItem, phase: FlashSalePhase) => {
  if (item.purchased) return '已购买'
  if (phase === 'active' && canBuyFlashProduct(item)) return '抢购中'
  if (phase === 'scheduled') return '即将开始'
  return phase === 'ended' ? '已结束' : '本场主推'
}
