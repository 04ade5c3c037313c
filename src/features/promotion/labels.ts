import type { DisplayAsset } from '#/ui/amount/displayAsset'

import type { PromotionAsset, PromotionKind, PromotionPeriod, PromotionSource } from './filters'
import type { PromotionIncome } from './protocol'

export const promotionAssetLabels: Record<PromotionAsset, string> = { EQUITY: '股权', CANDY: '糖果', COUPON: '购物券' }

export const promotionDisplayAssets: Record<PromotionAsset, DisplayAsset> = {
  EQUITY: 'equity',
  CANDY: 'candy',
  COUPON: 'coupon',
}

export const promotionSourceOptions = [
  { value: '', label: '全部' },
  { value: 'MOVEMENT', label: '运动' },
  { value: 'BLIND_BOX', label: '糖盒' },
  { value: 'AI', label: 'AI购' },
] as const satisfies { value: PromotionSource | ''; label: string }[]

/** How income is summed up on the overview and for a friend. */
export const promotionPeriodOptions = [
  { value: 'today', label: '今日' },
  { value: 'yesterday', label: '昨日' },
  { value: 'cumulative', label: '累计' },
] as const satisfies { value: keyof PromotionIncome; label: string }[]

export const datePeriodOptions = [
  { value: 'ALL', label: '全部' },
  { value: 'TODAY', label: '今日' },
  { value: 'YESTERDAY', label: '昨日' },
  { value: 'WEEK', label: '近7天' },
  { value: 'MONTH', label: '近30天' },
  { value: 'CUSTOM', label: '自定义' },
] as const satisfies { value: PromotionPeriod; label: string }[]

export const rewardKindOptions = [
  { value: '', label: '全部' },
  { value: 'DIRECT', label: '直推' },
  { value: 'INDIRECT', label: '间推' },
  { value: 'TEAM', label: '团队极差' },
  { value: 'PEER', label: '同级' },
] as const satisfies { value: PromotionKind | ''; label: string }[]
