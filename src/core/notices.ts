/*
 * Words a notice's date and its loading failures for the user, choosing the failure text by code
 * and never showing the failure's own message.
 */
import { isRecord } from './read/fields'
import { beijingClock } from './time/beijing'
import { parseInstant } from './time/instant'

/** "2025年3月7日", the day in Beijing; empty for what is no time. */
export const noticeDate = (publishedAt: unknown): string => {
  const at = parseInstant(publishedAt, '+08:00')
  if (Number.isNaN(at)) return ''
  const { year, month, day } = beijingClock(at)
  return `${year}年${month}月${day}日`
}

const CLOSED = '公告服务暂未开放，请稍后再试'
/**
 * Several codes share one text, since for the user they all mean that notices are not available
 * yet.
 */
const errorTexts = new Map<unknown, string>([
  ['UNKNOWN_COMMAND', CLOSED],
  ['UNSUPPORTED_COMMAND', CLOSED],
  ['COMMAND_NOT_FOUND', CLOSED],
  ['NOT_IMPLEMENTED', CLOSED],
  ['FORBIDDEN', CLOSED],
  ['NOT_FOUND', '公告已失效，请返回公告列表刷新'],
  ['UNAUTHORIZED', '登录已失效，请重新登录'],
])

/**
 * A failure that is no object is looked up as undefined, which has no entry, so it gets the
 * network text like any unlisted code.
 */
export const noticeError = (error: unknown): string =>
  errorTexts.get(isRecord(error) ? error.code : undefined) ?? '公告暂时无法加载，请检查网络后重试'

export { idText as noticeId } from './read/fields'
