import { BackendError } from '../backend/errors'

export const REOPEN_PAGE = '登录状态已更新，请重新打开页面'

export const signedOut = () => new BackendError('登录状态已失效，请重新登录', 'UNAUTHORIZED')
export const sessionChanged = (message = '登录状态已更新') => new BackendError(message, 'STALE_REQUEST')
export const otherAccount = () => new BackendError('用户资料与当前账号不匹配', 'PROTOCOL_ERROR')

/** The server no longer accepts the session. */
export const isSessionError = (failure: unknown): boolean =>
  failure instanceof BackendError && failure.code === 'UNAUTHORIZED'
