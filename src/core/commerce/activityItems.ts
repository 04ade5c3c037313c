import { CODES } from '#/core/backend/commands/codes'
import { PAGE_SIZE } from '#/core/read/offsetPage'
import type { Request } from './pages'
import { count, id, items, rowOf, type Row } from './values'

/**
 * An item is only found by reading the activities of its kind. Hands `look` the items of one page of activities after
 * the other, newest first, until it has seen enough. False when an activity on the way could not be read.
 */
export const lookThroughActivities = async (
  request: Request,
  kind: string,
  look: (items: Row[]) => 'enough' | 'more',
): Promise<boolean> => {
  let isComplete = true
  for (let offset = 0; ; offset += PAGE_SIZE) {
    const page = rowOf(await request(CODES.activities, { kind, offset }))
    const rows: unknown[] = Array.isArray(page.rows) ? page.rows : []
    const activities = await Promise.allSettled(
      rows.map(async row => request(CODES.activity, { id: id(rowOf(row).id) })),
    )
    if (activities.some(({ status }) => status === 'rejected')) isComplete = false
    const read = activities.flatMap(activity => (activity.status === 'fulfilled' ? items(activity.value) : []))
    const isLast = rows.length < PAGE_SIZE || offset + rows.length >= count(page.total)
    if (look(read.map(rowOf)) === 'enough' || isLast) return isComplete
  }
}
