import { CODES } from '#/core/backend/commands/codes'
import { decimalText, decimalUnits } from '#/core/backend/strictDecimals'
import { lookThroughActivities } from '#/core/commerce/activityItems'
import type { Request } from '#/core/commerce/pages'
import { count, money, rowOf, sameId, text, type Row } from '#/core/commerce/values'
import type { PendingOperation } from '#/core/session/lifestyle'

const activityItem = async (request: Request, kind: 'FLASH' | 'CLOUD', itemId: unknown): Promise<Row> => {
  let found: Row | undefined
  await lookThroughActivities(request, kind, items => {
    found = items.find(item => sameId(item.id, itemId))
    return found ? 'enough' : 'more'
  })
  return rowOf(found)
}

const purchaseCost = async (request: Request, { productId, itemId, quantity }: Row) => {
  const [goods, sold] = await Promise.all([
    request(CODES.product, { id: productId }).then(rowOf),
    itemId ? activityItem(request, 'FLASH', itemId) : undefined,
  ])
  const pieces = count(quantity)
  const total = decimalText(decimalUnits(money((sold ?? goods).price)) * BigInt(pieces))
  return `核对原商品订单\n${text(goods.name)} × ${pieces}\n若上次未成交，将按现价支付\n${total} ${sold ? '糖果' : '购物券'}`
}

const joinCost = async (request: Request, { itemId, amount }: Row) => {
  const item = await activityItem(request, 'CLOUD', itemId)
  const cost = money(amount ?? item.price)
  return `核对原参与订单\n${text(item.product_name) || '糖果云购'}\n若上次未参与，将支付\n${cost} 糖果`
}

const costs: Record<string, typeof purchaseCost | undefined> = {
  [CODES.buyProduct]: purchaseCost,
  [CODES.joinCloudPurchase]: joinCost,
}

/** What the trade password pays for if the operation has not happened yet; undefined when that can't be read. */
export const recheckCost = async (request: Request, { code, data }: PendingOperation): Promise<string | undefined> =>
  // The panel then names the operation without its present price.
  costs[code]?.(request, data).catch(() => undefined)
