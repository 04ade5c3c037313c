type KnownErrorCode =
  | 'NETWORK_ERROR'
  | 'CONFIGURATION_ERROR'
  | 'PROTOCOL_ERROR'
  | 'UNAUTHORIZED'
  | 'FORBIDDEN'
  | 'INVALID_ARGUMENT'
  | 'DEVICE_STORAGE_ERROR'
  | 'SESSION_STORAGE_ERROR'
  | 'LOCAL_STORAGE_ERROR'
  | 'STALE_REQUEST'
  | 'PENDING_OPERATION'
  | 'RATE_LIMITED'
  | 'RESULT_UNKNOWN'
  | 'CONFLICT'
  | 'SERVER_BUSY'
  | 'INTERNAL_ERROR'
  | 'NOT_FOUND'
  | 'INSUFFICIENT_BALANCE'
  | 'INITIAL_SESSION_TIMEOUT'
  | 'NICKNAME_NOT_CONFIRMED'
  | 'CAPTCHA_REQUIRED'
  | 'CAPTCHA_INVALID'
  | 'CAPTCHA_EXPIRED'
  | 'CAPTCHA_UNAVAILABLE'
  | 'INVALID_DFJC_RESPONSE'

/** Open set: a server's code is carried through unchanged, and features add their own. */
export type BackendErrorCode = KnownErrorCode | (string & {})

export class BackendError extends Error {
  override readonly name = 'BackendError'

  constructor(
    message: string,
    readonly code: BackendErrorCode = 'NETWORK_ERROR',
    readonly traceId?: string,
    /** Present only when an HTTP server answered. */
    readonly status?: number,
    readonly data?: unknown,
  ) {
    super(message)
  }
}

/** The command never left the phone, so nothing can have come of it. */
export class NotSentError extends BackendError {}

/** Lives here and not with sign-in, because its message is shown to the user as it stands. */
export class CaptchaError extends Error {
  override readonly name: string = 'CaptchaError'
}

const MAX_NOTICE_LENGTH = 240
const MAINTENANCE = /(?:系统|服务|服务器)(?:正在)?维护|停服维护|\bmaintenance\b/i
// Marks of markup, stack traces and exception texts, which no user should read.
const TECHNICAL = /[\u0000-\u001f\u007f<>]|\b(?:stack|traceback|exception)\b|error\s*:|\bat\s+\S+:\d/i

const messageOf = (input: unknown) =>
  typeof input === 'object' && input !== null && 'message' in input ? input.message : input

export const maintenanceMessage = (input: unknown): string | null => {
  const text = messageOf(input)
  if (typeof text !== 'string' || text.length > MAX_NOTICE_LENGTH || TECHNICAL.test(text)) return null
  return MAINTENANCE.test(text) ? text.trim() : null
}

const backendMessage = ({ code, message }: BackendError) => {
  switch (code) {
    case 'CAPTCHA_REQUIRED':
      return '请重新获取验证码并完成安全验证'
    case 'CAPTCHA_UNAVAILABLE':
      return '安全验证暂不可用，请稍后重试'
    case 'CAPTCHA_INVALID':
    case 'CAPTCHA_EXPIRED':
      return message || '安全验证未通过或已失效，请重新获取验证码'
    case 'RATE_LIMITED':
      return message || '操作过于频繁，请稍后重试'
    case 'INVALID_ARGUMENT':
      return message || '请求参数不正确，请检查后重试'
    case 'UNAUTHORIZED':
      return message || '登录已失效'
    default:
      return message || '网络异常'
  }
}

/** The one text that a screen shows for a failure of any kind. */
export const displayMessage = (failure: unknown): string => {
  const notice = maintenanceMessage(failure)
  if (notice) return notice
  if (failure instanceof CaptchaError) return failure.message || '安全验证暂不可用，请稍后重试'
  return failure instanceof BackendError ? backendMessage(failure) : '网络连接失败，请稍后重试'
}

const answeredByServer = (failure: unknown) =>
  failure instanceof BackendError && failure.status !== undefined && failure.code !== 'NETWORK_ERROR'

/** Picks the failure that tells the user more from two of one request on different endpoints; the later one in doubt. */
export const preferredRequestError = (current: unknown, next: unknown): unknown => {
  if (maintenanceMessage(next)) return next
  if (maintenanceMessage(current)) return current
  return answeredByServer(current) && !answeredByServer(next) ? current : next
}
