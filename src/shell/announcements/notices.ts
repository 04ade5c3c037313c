import { noticeId } from '#/core/notices'
import { isRecord } from '#/core/read/fields'

export interface PopupNotice {
  id: number | string
  title: string
  content: string
  unread: true
  publishedAt?: string
}

const isPopupNotice = (value: unknown): value is PopupNotice =>
  isRecord(value) && value.unread === true && typeof value.title === 'string' && typeof value.content === 'string'

export const unreadPopupNotices = (reply: unknown, acknowledged: ReadonlySet<string>): PopupNotice[] => {
  if (!Array.isArray(reply)) throw new Error('Invalid notice response')
  const seen = new Set<string>()
  return reply.filter((notice: unknown): notice is PopupNotice => {
    const id = isRecord(notice) ? noticeId(notice.id) : null
    if (id === null || seen.has(id)) return false
    seen.add(id)
    return !acknowledged.has(id) && isPopupNotice(notice)
  })
}

/** The notice on screen stays there while the server still lists it. */
export const mergePopupNotices = (queue: readonly PopupNotice[], fresh: PopupNotice[]): PopupNotice[] => {
  const shown = queue[0] && noticeId(queue[0].id)
  const kept = fresh.find(notice => noticeId(notice.id) === shown)
  return kept ? [kept, ...fresh.filter(notice => notice !== kept)] : fresh
}
