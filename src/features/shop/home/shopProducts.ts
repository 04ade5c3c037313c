import { CODES } from '#/core/backend/commands/codes'
import { readPages } from '#/core/commerce/pages'
import type { Row } from '#/core/commerce/values'
import { isWhole } from '#/core/read/fields'
import type { LifestyleApi } from '#/core/session/lifestyle'

import { product, type ShopProduct } from '../commerceReaders'

export const shopSortCode = {
  recommended: 'DEFAULT',
  'price-asc': 'PRICE_ASC',
  'price-desc': 'PRICE_DESC',
  'sold-desc': 'SALES_DESC',
  'sold-asc': 'SALES_ASC',
} as const

export type ShopSort = keyof typeof shopSortCode

export interface ShopRow extends ShopProduct {
  readonly priceText: string
  readonly sold?: number
}

interface ShopList {
  readonly products: readonly ShopRow[]
  /** How many rows were asked for; more can be loaded while it is below `total`. */
  readonly limit: number
  readonly total: number
}

/** The last page that the server gives begins at row 1,000,000. */
export const MOST_PAGES = 20_001

const KEYWORD_LENGTH = 100

export const shopKeyword = (typed: string) => typed.trim().slice(0, KEYWORD_LENGTH)

export const soldOf = ({ sold }: Row) => (isWhole(sold) ? sold : undefined)

const shopRow = (row: Row): ShopRow => {
  const read = product(row)
  return { ...read, priceText: `${read.price} 购物券`, sold: soldOf(row) }
}

export const loadShop = async (
  request: LifestyleApi['request'],
  { keyword, sort, pages }: { keyword: string; sort: ShopSort; pages: number },
): Promise<ShopList> => {
  const { rows, limit, total } = await readPages(request, CODES.products, { keyword, sort: shopSortCode[sort] }, pages)
  return { products: rows.map(shopRow), limit, total }
}
