import { isRecord } from '#/core/read/fields'
import { beijingClock } from '#/core/time/beijing'
import { parseInstant } from '#/core/time/instant'

export interface PopupNotice {
  id: number | string
  title: string
  content: string
  unread: true
  publishedAt?: string
}

const MAX_ID = 9223372036854775807n

/** The notice's id as text; none for what is no positive whole number of 63 bits. */
export const noticeId = (value: unknown): string | null => {
  if (typeof value === 'number' && !Number.isSafeInteger(value)) return null
  const text = String(value ?? '')
  return /^[1-9]\d{0,18}$/.test(text) && BigInt(text) <= MAX_ID ? text : null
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

/** "2025年3月7日" */
export const noticeDate = (publishedAt: unknown): string => {
  const at = parseInstant(publishedAt, '+08:00')
  if (Number.isNaN(at)) return ''
  const { year, month, day } = beijingClock(at)
  return `${year}年${month}月${day}日`
}

const CLOSED = '公告服务暂未开放，请稍后再试'
const errorTexts = new Map<unknown, string>([
  ['UNKNOWN_COMMAND', CLOSED],
  ['UNSUPPORTED_COMMAND', CLOSED],
  ['COMMAND_NOT_FOUND', CLOSED],
  ['NOT_IMPLEMENTED', CLOSED],
  ['FORBIDDEN', CLOSED],
  ['NOT_FOUND', '公告已失效，请返回公告列表刷新'],
  ['UNAUTHORIZED', '登录已失效，请重新登录'],
])

export const noticeError = (error: unknown): string =>
  errorTexts.get(isRecord(error) ? error.code : undefined) ?? '公告暂时无法加载，请检查网络后重试'
