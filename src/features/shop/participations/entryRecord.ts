/*
 * Loads one participation with its round and adds the order of a win or the plan of a historic
 * purchase. A participation remembered in this session is read from its round directly; otherwise
 * it is searched in the list of all participations and, if it is a cloud purchase, remembered for
 * the next read. Both ways return the same pair of row and group, which `entry` turns into the
 * record that `readEntryPage` completes. Calls sharing a session key share the remembered routes.
 */
import { CODES } from '#/core/backend/commands/codes'
import { entryRoutesFor, rememberEntry, type EntryRoute } from '#/core/commerce/entryRoutes'
import { rowOf, sameId, type Row } from '#/core/commerce/values'
import { codedError } from '#/core/journal/codedError'

import {
  cloudOwnEntry,
  entry,
  findRow,
  id,
  resolveEntryImages,
  text,
  type ParticipationEntry,
  type RecordId,
} from '../commerceReaders'
import type { EntrySource } from './entrySource'

export interface AccountEntry extends ParticipationEntry {
  /** The order of the prize. */
  readonly orderId?: RecordId
  /** What a historic purchase still pays out. */
  readonly planId?: RecordId
}

/** Reads the round that the participation was remembered with, which lists the user's own rows. */
const readRemembered = async ({ request, userId }: EntrySource, entryId: RecordId, route: EntryRoute) => {
  const group = rowOf(await request(CODES.purchaseRound, { id: route.groupId }))
  // A round that answers with another id, kind or item is not used at all, neither its rows nor
  // the search behind them. The item is compared when the route has one; routes remembered in this
  // module carry none.
  const isAsRemembered =
    sameId(group.id, route.groupId) &&
    group.kind === 'CLOUD' &&
    (route.itemId === undefined || sameId(group.item_id, route.itemId))

  // Finding the id is not enough: the row must also be a cloud purchase of this very round, or it
  // counts as not found.
  const findBeyondList = async () => {
    const row = await findRow(request, CODES.participations, 'id', entryId)
    return row?.kind === 'CLOUD' && sameId(row.group_id, group.id) ? row : undefined
  }
  const listed = isAsRemembered ? cloudOwnEntry(group, entryId, userId) : undefined
  // Searches further just when the round says that its list was cut short. With a complete list, a
  // missing row means that the entry is not the user's.
  const row = listed ?? (isAsRemembered && group.myEntriesTruncated === true ? await findBeyondList() : undefined)
  if (!row) throw codedError('NOT_FOUND', '未找到本期的个人参与信息，请返回云购页面刷新。')
  // Empty texts fall back to the route, since the round may list its rows without name and
  // picture.
  const named = {
    ...row,
    product_name: text(row.product_name) || route.productName,
    image_url: text(row.image_url) || route.image,
  }
  return { row: named as Row, group }
}

const readListed = async ({ request, sessionKey, pictures }: EntrySource, entryId: RecordId) => {
  const found = await findRow(request, CODES.participations, 'id', entryId)
  if (!found) throw codedError('NOT_FOUND', '未找到这条参与记录，请返回列表。')
  const groupId = id(found.group_id)
  const group = rowOf(await request(CODES.purchaseRound, { id: groupId }))
  // Stops before a row is joined with the counts and outcome of a different round.
  if (id(group.id) !== groupId) throw new Error('参与期次尚未同步，请刷新后重试。')
  // The group already read is handed over under its id. If no row comes back, the one found in the
  // list is used.
  const [row = found] = await resolveEntryImages(request, [found], pictures, new Map([[groupId, group]]))
  // Other kinds are not remembered, because `readRemembered` accepts cloud rounds alone and would
  // refuse them on the next read.
  if (row.kind === 'CLOUD') {
    rememberEntry(sessionKey, entryId, { groupId, productName: text(row.product_name), image: text(row.image_url) })
  }
  return { row, group }
}

/** A participation with what came of it: the order of a win, the plan of a historic purchase. */
export const readEntryPage = async (source: EntrySource, entryId: string | undefined): Promise<AccountEntry> => {
  if (!entryId) throw new Error('未指定参与记录，请返回列表。')
  const { request, sessionKey } = source
  const route = entryRoutesFor(sessionKey).get(entryId)
  const { row, group } = await (route ? readRemembered(source, entryId, route) : readListed(source, entryId))
  const read = entry(row, group)
  const { kind, status, myWon, winnerEntryId, product } = read

  // Another share of the same user may hold the win, and the order belongs to that one.
  const winner = myWon ? (winnerEntryId ?? entryId) : entryId
  const isSettledOld = kind === 'AI' && (status === 'won' || status === 'lost')
  // The two lookups don't depend on each other and run together; one that isn't needed yields
  // undefined without a request. If either fails, the whole read fails.
  const [order, plan] = await Promise.all([
    status === 'won' || myWon ? findRow(request, CODES.orders, 'entry_id', winner) : undefined,
    isSettledOld ? findRow(request, CODES.benefitPlans, 'entry_id', entryId) : undefined,
  ])
  // `orderId` and `planId` are left out entirely when nothing was found. A product without a
  // picture takes the one of the order, or an empty text if there is no order.
  return {
    ...read,
    product: product.image.uri ? product : { ...product, image: { uri: text(order?.image_url) } },
    ...(order && { orderId: id(order.id) }),
    ...(plan && { planId: id(plan.id) }),
  }
}
