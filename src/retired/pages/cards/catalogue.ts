import type { ImageRequireSource } from 'react-native'

import { isRecord, isWhole } from '#/core/read/fields'
import type { ServerRecord } from '#/core/session/types'
import { mascotPicture } from '#/ui/pictures'
import { formatAsset } from '../formats'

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

/** A store manager's stock of a product; null where the dashboard doesn't tell. */
export const cardProductInventory = (dashboard: ServerRecord | null, productCode: string) => {
  const { inventory, inventoryByProduct: products } = dashboard ?? {}
  const stockOf = (rows: unknown[]) =>
    rows.filter(isRecord).find(row => row.productCode === productCode)?.inventory ?? 0
  // A dashboard without the list counts the cards from before there were several kinds.
  const stock = Array.isArray(products) ? stockOf(products) : productCode === 'GEM_MINE' ? inventory : null
  return isWhole(stock) ? stock : null
}

const LARGEST_ISSUE = 100

/** How many cards a store manager may hand one player at once. */
export const cardIssueLimit = (
  productCode: string,
  isUncapped: boolean,
  playerLimit: number,
  inventory: number | null,
) => {
  const cap = isUncapped || productCode === 'BONFIRE' ? LARGEST_ISSUE : playerLimit
  return Math.max(0, Math.min(cap, inventory ?? 0))
}
