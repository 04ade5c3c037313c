import { maintenanceMessage } from '#/core/backend/errors'
import { errorCode } from '#/core/journal/codedError'

import type { LiveQueryResult } from './query/LiveQuery'
import { isUncertainResult } from './PendingOperations'

const SIGNED_OUT = '登录状态已更新，请重新进入页面。'
const OFFLINE = '连接暂不可用，请检查网络后重试。'

type TextsByCode = Partial<Record<string, string>>

const commonTexts: TextsByCode = {
  UNAUTHORIZED: SIGNED_OUT,
  STALE_REQUEST: SIGNED_OUT,
  TIMEOUT: OFFLINE,
  NETWORK_ERROR: OFFLINE,
}

const HIDING = new Set(['FORBIDDEN', 'UNAUTHORIZED', 'STALE_REQUEST', 'COMMAND_NOT_FOUND'])

/** The data of a query, unless the user may no longer see it. */
export const visibleData = <T>({ data, errorCode: code }: Pick<LiveQueryResult<T>, 'data' | 'errorCode'>) =>
  code && HIDING.has(code) ? undefined : data

export type QueryFailure = Pick<LiveQueryResult<unknown>, 'error' | 'errorCode'>

/** What the user reads when `subject` could not be loaded; `texts` are the feature's own, by error code. */
export const queryFailureText = (
  { error, errorCode: code = '' }: QueryFailure,
  subject: string,
  isReady: boolean,
  texts: TextsByCode,
) => {
  if (!error) return undefined
  const notice = maintenanceMessage(error)
  if (notice) return notice
  if (!isReady && commonTexts[code] !== SIGNED_OUT) return OFFLINE
  return texts[code] ?? commonTexts[code] ?? `${subject}暂时未能更新，请重新加载。`
}

interface OperationTexts {
  /** The outcome is open. */
  uncertain: string
  byCode: TextsByCode
  otherwise: string
}

/** What the user reads when an operation, or the check of an earlier one, failed. */
export const operationFailureText = (failure: unknown, { uncertain, byCode, otherwise }: OperationTexts) => {
  const notice = maintenanceMessage(failure)
  if (isUncertainResult(failure)) return `${notice ? `${notice}。` : ''}${uncertain}`
  const code = errorCode(failure)
  return notice ?? byCode[code] ?? (commonTexts[code] === SIGNED_OUT ? SIGNED_OUT : otherwise)
}
