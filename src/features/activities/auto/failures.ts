import { maintenanceMessage } from '#/core/backend/errors'
import { errorCode } from '#/core/journal/codedError'
import { isUncertainResult, type LiveQueryResult } from '#/core/session/lifestyle'

const HIDING = new Set(['FORBIDDEN', 'UNAUTHORIZED', 'STALE_REQUEST', 'COMMAND_NOT_FOUND'])

/** The data of a query, unless the user may no longer see it. */
export const visibleData = <T>({ data, errorCode: code }: Pick<LiveQueryResult<T>, 'data' | 'errorCode'>) =>
  code && HIDING.has(code) ? undefined : data

type Failure = Pick<LiveQueryResult<unknown>, 'error' | 'errorCode'>

/** What the user reads when `subject` could not be loaded. */
export const queryError = ({ error, errorCode: code }: Failure, subject: string, isReady: boolean) => {
  if (!error) return undefined
  const notice = maintenanceMessage(error)
  if (notice) return notice
  if (code === 'UNAUTHORIZED' || code === 'STALE_REQUEST') return '登录状态已更新，请重新进入页面。'
  if (!isReady || code === 'TIMEOUT' || code === 'NETWORK_ERROR') return '连接暂不可用，请检查网络后重试。'
  if (code === 'NOT_FOUND') return '商品不存在或暂时无法查看，请返回商品列表。'
  if (code === 'FORBIDDEN' || code === 'COMMAND_NOT_FOUND') return 'AI 购暂时无法查看，请稍后重试。'
  return `${subject}暂时未能更新，请重新加载。`
}

const SIGNED_OUT = '登录状态已更新，请重新进入页面。'
const operationErrors: Partial<Record<string, string>> = {
  CONFLICT: '规则已更新，请查看最新规则后重新确认持续扣费。',
  NOT_FOUND: '该商品已不存在，请返回商品列表。',
  INVALID_ARGUMENT: '商品暂未开放或状态已变化，请刷新后查看。',
  FORBIDDEN: '当前账号暂不可参与，请恢复账号状态后再试。',
  ALREADY_RUNNING: '本款已在自动参与，请查看最新进度。',
  LOCAL_STORAGE_ERROR: '暂时无法保存操作凭据，本次尚未提交，请稍后重试。',
  STALE_REQUEST: SIGNED_OUT,
  UNAUTHORIZED: SIGNED_OUT,
}

/** What the user reads when a start, a pause or the check of an earlier one failed. */
export const operationError = (failure: unknown) => {
  const notice = maintenanceMessage(failure)
  if (isUncertainResult(failure)) {
    return `${notice ? `${notice}。` : ''}操作结果待确认，请先核对原操作，确认前不能再次修改参与状态。`
  }
  return notice ?? operationErrors[errorCode(failure)] ?? '暂时未能确认操作，请刷新状态后重试。'
}
