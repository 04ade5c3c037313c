import { CODES } from '#/core/backend/commands/codes'
import { lookThroughActivities } from '#/core/commerce/activityItems'
import type { Request } from '#/core/commerce/pages'
import { id, rowOf, text, type RecordId, type Row } from '#/core/commerce/values'

/**
 * Fills in the pictures that cloud participations lack: a picture belongs to the item whose round the row is about.
 * `pictures` keeps what was found by group id, and an empty text for what a whole search did not find; `groups` holds
 * rounds that the caller has already read.
 */
export const resolveEntryImages = async (
  request: Request,
  rows: readonly Row[],
  pictures = new Map<RecordId, string>(),
  groups: ReadonlyMap<RecordId, unknown> = new Map(),
): Promise<Row[]> => {
  // Pictures of the retired kind live nowhere else.
  const lacking = rows.filter(({ kind, image_url }) => kind === 'CLOUD' && !text(image_url))
  const unknown = new Set(lacking.map(row => id(row.group_id)).filter(groupId => !pictures.has(groupId)))
  const waiting = new Map<RecordId, RecordId[]>()
  // A round that can't be read only leaves its picture out.
  await Promise.allSettled(
    [...unknown].map(async groupId => {
      const group = groups.get(groupId) ?? (await request(CODES.purchaseRound, { id: groupId }))
      const itemId = id(rowOf(group).item_id)
      waiting.set(itemId, [...(waiting.get(itemId) ?? []), groupId])
    }),
  )

  const keep = (itemId: RecordId, picture: string) => {
    for (const groupId of waiting.get(itemId) ?? []) pictures.set(groupId, picture)
    waiting.delete(itemId)
  }
  const look = (items: Row[]) => {
    for (const item of items) if (text(item.image_url)) keep(id(item.id), text(item.image_url))
    return waiting.size > 0 ? 'more' : 'enough'
  }
  if (waiting.size > 0) {
    // The rows are worth showing without their pictures.
    const isWhole = await lookThroughActivities(request, 'CLOUD', look).catch(() => false)
    if (isWhole) for (const itemId of [...waiting.keys()]) keep(itemId, '')
  }
  return rows.map(row => (text(row.image_url) ? row : { ...row, image_url: pictures.get(id(row.group_id)) ?? '' }))
}
