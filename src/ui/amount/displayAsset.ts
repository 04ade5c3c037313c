/*
 * Names the assets that have a picture, gives their Chinese labels, and turns a raw amount into
 * display text.
 */
import { type AmountText, formatCandyAmount } from '#/core/backend/walletAmounts'
import { assetPictures } from '../pictures'

export type DisplayAsset = keyof typeof assetPictures

export type ShownAmount = AmountText | number | null | undefined

export const assetLabels: Record<DisplayAsset, string> = {
  equity: '股权',
  candy: '糖果',
  coupon: '购物券',
  gold: '金币',
}

const isMissing = (value: ShownAmount): value is null | undefined | '' => value == null || value === ''

/**
 * Null, undefined and the empty text give null, leaving the placeholder to the caller; 0 is shown.
 */
export const shownAmount = (asset: DisplayAsset, value: ShownAmount): string | null => {
  if (isMissing(value)) return null
  return asset === 'candy' ? formatCandyAmount(value) : String(value)
}
