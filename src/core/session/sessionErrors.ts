import { BackendError } from '../backend/errors'

export const INCOMPLETE = '连接未完成，请重新登录'
const WRONG_ACCOUNT = '用户资料与当前账号不匹配'
export const REOPEN_PAGE = '登录状态已更新，请重新打开页面'

export const signedOut = () => new BackendError('登录状态已失效，请重新登录', 'UNAUTHORIZED')
export const sessionChanged = (message = '登录状态已更新') => new BackendError(message, 'STALE_REQUEST')
/** A reply that does not say whose it is. */
export const unknownAccount = () => new BackendError(WRONG_ACCOUNT, 'PROTOCOL_ERROR')

/** What came belongs to another user than the one who is signed in. */
export class OtherAccountError extends BackendError {
  constructor() {
    super(WRONG_ACCOUNT, 'PROTOCOL_ERROR')
  }
}

/** The server no longer accepts the session. */
export const isSessionError = (failure: unknown): boolean =>
  failure instanceof BackendError && failure.code === 'UNAUTHORIZED'
