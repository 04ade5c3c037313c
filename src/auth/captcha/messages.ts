import { validCaptchaProof } from '#/core/backend/captcha'
import { isRecord } from '#/core/read/fields'

/** What the captcha page made and the server checks; it travels exactly as it came. */
export type CaptchaProof = string

export const CAPTCHA_MESSAGE = 'pelwyn-captcha'
export const MAX_MESSAGE_LENGTH = 100_000
export const PAGE_ERROR_CODES = ['CAPTCHA_UNAVAILABLE', 'CAPTCHA_DISABLED'] as const

type PageErrorCode = (typeof PAGE_ERROR_CODES)[number]

export type CaptchaMessage =
  | { event: 'ready' | 'cancel' }
  | { event: 'success'; captchaVerifyParam: CaptchaProof }
  | { event: 'error'; code?: string }

const parseJson = (text: string): unknown => {
  if (text.length > MAX_MESSAGE_LENGTH) return null
  try {
    return JSON.parse(text)
  } catch {
    // Anything may talk on a page's channel; what is no message is ignored.
    return null
  }
}

/** What a message says about one request; null for a message that breaks a rule or belongs to another request. */
export const parseCaptchaMessage = (message: unknown, requestId: string): CaptchaMessage | null => {
  const record = typeof message === 'string' ? parseJson(message) : message
  if (!isRecord(record) || record.type !== CAPTCHA_MESSAGE || record.requestId !== requestId) return null
  const { event, captchaVerifyParam, code } = record
  switch (event) {
    case 'ready':
    case 'cancel':
      return { event }
    case 'success':
      return validCaptchaProof(captchaVerifyParam) ? { event, captchaVerifyParam } : null
    case 'error':
      if (code === undefined) return { event }
      return typeof code === 'string' && /^[A-Z_]{1,64}$/.test(code) ? { event, code } : null
    default:
      return null
  }
}

/** A message as it travels from the page view to the dialog. */
export type TaggedCaptchaMessage = CaptchaMessage & { type: typeof CAPTCHA_MESSAGE; requestId: string }

export const tagCaptchaMessage = (message: CaptchaMessage, requestId: string): TaggedCaptchaMessage => ({
  type: CAPTCHA_MESSAGE,
  requestId,
  ...message,
})

const isPageErrorCode = (code: unknown): code is PageErrorCode => PAGE_ERROR_CODES.includes(code as PageErrorCode)

/** From the page itself only a result counts: it can neither cancel nor declare itself ready. */
export const parseNativeCaptchaMessage = (text: unknown, attemptId: string): TaggedCaptchaMessage | null => {
  const message = typeof text === 'string' ? parseCaptchaMessage(text, attemptId) : null
  const isResult = message?.event === 'success' || (message?.event === 'error' && isPageErrorCode(message.code))
  return message && isResult ? tagCaptchaMessage(message, attemptId) : null
}
