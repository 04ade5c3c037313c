import { CODES } from '#/core/backend/commands/codes'
import type { Request } from '#/core/commerce/pages'
import { beijingTime, id, rowOf, sameId, text, type RecordId, type Row } from '#/core/commerce/values'

/** Descriptions of the products that are on sale; one that can't be read is left out. */
export const flashDescriptions = async (request: Request, productIds: readonly RecordId[]) => {
  const descriptions = new Map<RecordId, string>()
  await Promise.allSettled(
    [...new Set(productIds)].map(async productId => {
      const product = rowOf(await request(CODES.product, { id: productId }))
      const description = text(product.description).trim()
      if (description && sameId(product.id, productId) && product.status === 'ACTIVE') {
        descriptions.set(productId, description)
      }
    }),
  )
  return descriptions
}

/** The session to show first: an open one, else the next to begin. */
export const preferredFlashActivity = (rows: readonly Row[]): RecordId | undefined => {
  const startOf = (row: Row) => beijingTime(row.startsAt ?? row.starts_at)
  const [next] = rows
    .filter(row => row.state === 'UPCOMING' && !Number.isNaN(startOf(row)))
    .sort((one, other) => startOf(one) - startOf(other))
  const preferred = rows.find(row => row.state === 'OPEN') ?? next ?? rows[0]
  return preferred && id(preferred.id)
}
