import type { ImageRequireSource } from 'react-native'

import { formatAsset } from '../formats'
import { mascotPicture } from '#/ui/pictures'

export type CardProductCode = 'GEM_MINE' | 'BONFIRE'

const products: Record<CardProductCode | 'unknown', { name: string; picture: ImageRequireSource }> = {
  GEM_MINE: { name: '琮狮闪卡', picture: require('@assets/images/card-lion-traveler-1034.webp') },
  BONFIRE: { name: '篝火卡', picture: require('@assets/images/product-campfire-card.jpg') },
  unknown: { name: '未知卡种', picture: mascotPicture },
}

/** Cards from before there were several kinds carry no code. */
export const cardProductCode = (code: string): CardProductCode | null => {
  const trimmed = code.trim() || 'GEM_MINE'
  return trimmed === 'GEM_MINE' || trimmed === 'BONFIRE' ? trimmed : null
}

export interface CardProduct {
  productCode: string
  productName: string
}

export const cardProductName = ({ productCode, productName }: CardProduct) =>
  productName.trim() || products[cardProductCode(productCode) ?? 'unknown'].name

export const cardProductPicture = ({ productCode }: CardProduct) =>
  products[cardProductCode(productCode) ?? 'unknown'].picture

/** Yuan with at least two places, nothing rounded or cut. */
export const formatStoreCnyAmount = (amount: string) => {
  const parts = /^0*(\d+)(?:\.(\d+))?$/.exec(amount.trim())
  if (!parts) return '—'
  const [, whole, fraction = ''] = parts
  return `${whole}.${fraction.replace(/0+$/, '').padEnd(2, '0')}`
}

/** What a bonfire card costs is only shown, never paid in the app. */
export const formatCardPrice = (productCode: string, amount: string) =>
  `¥${cardProductCode(productCode) === 'BONFIRE' ? formatStoreCnyAmount(amount) : formatAsset(amount, 2)}`
