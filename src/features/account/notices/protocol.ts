/*
 * Turns untyped server replies into the notices that the list and the detail page show. A broken
 * page or detail throws, whereas a faulty row in a page is left out or filled with defaults, so
 * one bad row does not cost the whole page.
 */
import { noticeId } from '#/core/notices'
import { fields, isRecord } from '#/core/read/fields'

export interface Notice {
  id: string
  title: string
  summary: string
  /**
   * Passed on unchecked; the screens give it to noticeDate for display.
   */
  publishedAt: unknown
  unread: boolean
}

export interface NoticeDetail {
  title: string
  content: string
  publishedAt: unknown
}

const invalid = (field: string) => new Error(`Invalid notice reply: ${field}`)
const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

/** A row without an id could not be opened, so it is left out. */
const readNotice = (row: unknown): Notice[] => {
  const id = isRecord(row) ? noticeId(row.id) : null
  if (!isRecord(row) || id === null) return []
  const { title, summary, publishedAt, unread } = row
  // Anything but a literal true counts as read.
  return [{ id, title: textOf(title), summary: textOf(summary), publishedAt, unread: unread === true }]
}

export const readNoticePage = (reply: unknown) => {
  const page = fields(reply, invalid)
  const { items } = page.record
  if (!Array.isArray(items)) throw invalid('items')
  const end = page.integer('offset') + page.integer('limit', 1)
  // An empty page ends the list even below the total; otherwise loading more could go on without
  // gaining anything.
  return { notices: items.flatMap(readNotice), end, hasMore: items.length > 0 && end < page.integer('total') }
}

export const readNoticeDetail = (reply: unknown): NoticeDetail => {
  const notice = fields(reply, invalid)
  const { publishedAt } = notice.record
  return { title: notice.text('title'), content: notice.text('content'), publishedAt }
}
