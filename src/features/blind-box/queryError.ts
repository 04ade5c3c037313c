import { maintenanceMessage } from '#/core/backend/errors'
import type { LiveQueryResult } from '#/core/session/lifestyle'

const HIDING = new Set(['FORBIDDEN', 'UNAUTHORIZED', 'STALE_REQUEST', 'COMMAND_NOT_FOUND'])
const SIGNED_OUT = new Set(['UNAUTHORIZED', 'STALE_REQUEST'])
const OFFLINE = new Set(['NETWORK_ERROR', 'TIMEOUT'])
const CLOSED = new Set(['FORBIDDEN', 'COMMAND_NOT_FOUND'])

type Failure = Pick<LiveQueryResult<unknown>, 'error' | 'errorCode'>

/** What the user reads when `subject` could not be loaded. */
export const queryError = ({ error, errorCode = '' }: Failure, subject = '资料', isReady = true) => {
  if (!error) return undefined
  const notice = maintenanceMessage(error)
  if (notice) return notice
  if (SIGNED_OUT.has(errorCode)) return '登录状态已更新，请重新进入页面。'
  if (!isReady) return '连接暂不可用，请检查网络后重试。'
  if (OFFLINE.has(errorCode)) return '连接暂不可用，恢复后自动刷新。'
  if (errorCode === 'NOT_FOUND') return `${subject}不存在或暂时无法查看，请返回刷新。`
  if (CLOSED.has(errorCode)) return '盲盒暂时无法查看，请稍后重试。'
  return `${subject}暂时未能更新，请重新加载。`
}

/** The data of a query, unless the user may no longer see it. */
export const visibleData = <T>({ data, errorCode }: LiveQueryResult<T>) =>
  errorCode && HIDING.has(errorCode) ? undefined : data
