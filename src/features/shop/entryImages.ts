import type { Request } from '#/core/commerce/pages'
import { count, id, items, rowOf, text, type RecordId, type Row } from '#/core/commerce/values'

const PAGE_SIZE = 50

/** What answered, in order; a failure only leaves a picture out. */
const answered = async <T>(asked: Promise<T>[]) =>
  (await Promise.allSettled(asked)).flatMap(result => (result.status === 'fulfilled' ? [result.value] : []))

/** Looks for the pictures of waiting items in all activities of a kind, newest page first, until none waits. */
const searchActivities = async (request: Request, kind: string, waiting: Set<RecordId>, found: (item: Row) => void) => {
  for (let offset = 0; waiting.size > 0; offset += PAGE_SIZE) {
    const page = rowOf(await request('220103', { kind, offset }))
    const rows: unknown[] = Array.isArray(page.rows) ? page.rows : []
    const activities = await answered(rows.map(async row => request('220104', { id: id(rowOf(row).id) })))
    for (const item of activities.flatMap(items).map(rowOf)) {
      if (text(item.image_url)) found(item)
    }
    if (rows.length < PAGE_SIZE || offset + rows.length >= count(page.total)) return
  }
}

/**
 * Fills in the pictures that participation rows lack: a picture belongs to the item whose round the row is about.
 * `pictures` keeps what was found by group id; `groups` holds rounds that the caller has already read.
 */
export const resolveEntryImages = async (
  request: Request,
  rows: readonly Row[],
  pictures = new Map<RecordId, string>(),
  groups: ReadonlyMap<RecordId, unknown> = new Map(),
): Promise<Row[]> => {
  const lacking = rows.filter(row => !text(row.image_url) && !pictures.has(id(row.group_id)))
  const groupsByItem = new Map<RecordId, RecordId[]>()
  await answered(
    [...new Set(lacking.map(row => id(row.group_id)))].map(async groupId => {
      const group = groups.get(groupId) ?? (await request('220107', { id: groupId }))
      const itemId = id(rowOf(group).item_id)
      groupsByItem.set(itemId, [...(groupsByItem.get(itemId) ?? []), groupId])
    }),
  )

  const waiting = new Set(groupsByItem.keys())
  const keep = (item: Row) => {
    const itemId = id(item.id)
    if (!waiting.delete(itemId)) return
    for (const groupId of groupsByItem.get(itemId) ?? []) pictures.set(groupId, text(item.image_url))
  }
  for (const kind of new Set(lacking.map(row => text(row.kind)))) {
    // Pictures of the retired kind live nowhere else.
    if (kind === 'AI') continue
    try {
      await searchActivities(request, kind, waiting, keep)
    } catch {
      // The rows are worth showing without their pictures.
    }
  }
  return rows.map(row => (text(row.image_url) ? row : { ...row, image_url: pictures.get(id(row.group_id)) ?? '' }))
}
