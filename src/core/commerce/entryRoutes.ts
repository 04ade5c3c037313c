import { isRecord } from '#/core/read/fields'
import { id, rowOf, text, type RecordId } from './values'

/** What a participation's own page needs to open its round without searching every list. */
export interface EntryRoute {
  readonly groupId: RecordId
  readonly itemId?: RecordId
  readonly productName?: string
  readonly image?: string
}

const MOST_ROUTES = 128

let ownerKey: string | undefined
let routes = new Map<RecordId, EntryRoute>()

/** The routes remembered in this session; another one begins with none. */
export const entryRoutesFor = (sessionKey: string): ReadonlyMap<RecordId, EntryRoute> => {
  if (sessionKey !== ownerKey) {
    ownerKey = sessionKey
    routes = new Map()
  }
  return routes
}

export const rememberEntry = (sessionKey: string, entryId: RecordId, route: EntryRoute) => {
  entryRoutesFor(sessionKey)
  routes.set(entryId, route)
  const [oldest] = routes.keys()
  if (routes.size > MOST_ROUTES && oldest !== undefined) routes.delete(oldest)
}

/** Takes the route from the reply to a participation, with the item that was joined when the caller knows it. */
export const rememberReceipt = (sessionKey: string, receipt: unknown, item?: unknown) => {
  const { entryId, groupId, group } = rowOf(receipt)
  const joined = isRecord(item) ? item : undefined
  if (!joined && rowOf(group).kind !== 'CLOUD') return
  try {
    rememberEntry(sessionKey, id(entryId), {
      groupId: id(groupId),
      ...(joined && { itemId: id(joined.id), productName: text(joined.product_name), image: text(joined.image_url) }),
    })
  } catch {
    // Without its route the page still finds the round, only slower.
  }
}
