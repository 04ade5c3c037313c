/*
 * Checks what the server says about the trade password before the app uses it. The status and
 * receipt readers are strict and throw one fixed message for a malformed reply. The error reader
 * is lenient: it needs a known reason, but leaves out details that it can't use. Both sides hold
 * attempts to the same limit and lock ends to the same check.
 */
import { fields, isRecord, isWhole } from '#/core/read/fields'
import { parseInstant } from '#/core/time/instant'

const TRADE_PASSWORD_ATTEMPTS = 5

export const validTradePassword = (value: unknown): value is string =>
  typeof value === 'string' && /^[0-9]{6}$/.test(value)

export interface TradePasswordStatus {
  configured: boolean
  length: 6
  /** Wrong entries that the server still accepts before it locks the password. */
  remainingAttempts: number
  /** End of the lock, null while there is none. */
  lockedUntil: string | null
}

export interface TradePasswordSmsReceipt {
  requestNo: string
  provider: string
  expiresInSeconds: number
}

/**
 * Judges the form only. "2026-13-02T12:15:00Z" matches and is refused afterwards, because its
 * month yields no moment.
 */
const DEADLINE = /^\d{4}-\d{2}-\d{2}T\d{2}:\d{2}:\d{2}(?:\.\d+)?(?:Z|[+-]\d{2}:\d{2})?$/

/** The moment that a lock ends; the server means Beijing time where it names no zone. */
export const lockEnd = (deadline: string): number =>
  // Digits past the nanosecond say nothing about a lock.
  parseInstant(deadline.replace(/(\.\d{9})\d+/, '$1'), '+08:00')

const isDeadline = (value: unknown): value is string =>
  typeof value === 'string' && DEADLINE.test(value) && !Number.isNaN(lockEnd(value))

const isAttempts = (value: unknown): value is number => isWhole(value, 0, TRADE_PASSWORD_ATTEMPTS)

export const readTradePasswordStatus = (reply: unknown): TradePasswordStatus => {
  const invalid = () => new Error('交易密码状态暂未同步，请重试')
  const row = fields(reply, invalid)
  const configured = row.boolean('configured')
  const length = row.oneOf('length', [6])
  const remainingAttempts = row.integer('remainingAttempts', 0, TRADE_PASSWORD_ATTEMPTS)
  // Taken raw, because null and a missing field differ here: null means no lock, while undefined
  // fails the check below and refuses the reply.
  const { lockedUntil } = row.record
  if (lockedUntil !== null && !isDeadline(lockedUntil)) throw invalid()
  const isUntouched = remainingAttempts === TRADE_PASSWORD_ATTEMPTS && lockedUntil === null
  // The fields must agree with one another. A password that isn't configured has all 5 attempts
  // and no lock, so 4 attempts refuse the reply; a lock requires 0 attempts. The reverse isn't
  // demanded: 0 attempts without a lock end pass for a configured password.
  if ((!configured && !isUntouched) || (lockedUntil !== null && remainingAttempts !== 0)) throw invalid()
  return { configured, length, remainingAttempts, lockedUntil }
}

export const readTradePasswordSms = (reply: unknown): TradePasswordSmsReceipt => {
  const row = fields(reply, () => new Error('短信发送回执暂不完整，请稍后重试'))
  return {
    requestNo: row.filledText('requestNo'),
    provider: row.filledText('provider'),
    expiresInSeconds: row.integer('expiresInSeconds', 1),
  }
}

const REASON_MESSAGES = {
  TRADE_PASSWORD_NOT_SET: '请先设置交易密码',
  TRADE_PASSWORD_REQUIRED: '请输入交易密码',
  TRADE_PASSWORD_INCORRECT: '交易密码错误',
  TRADE_PASSWORD_LOCKED: '交易密码已锁定，请稍后重试或通过短信重置',
  TRADE_PASSWORD_FORMAT: '交易密码须为 6 位数字',
} as const

export type TradePasswordReason = keyof typeof REASON_MESSAGES

export interface TradePasswordErrorInfo {
  reason: TradePasswordReason
  message: string
  remainingAttempts?: number
  lockedUntil?: string | null
}

/**
 * Looks at own keys only, so an inherited name such as "toString" is no reason.
 */
const isReason = (value: unknown): value is TradePasswordReason =>
  typeof value === 'string' && Object.hasOwn(REASON_MESSAGES, value)

/** What a refusal for the trade password says; null for every other failure. */
export const tradePasswordError = (error: unknown): TradePasswordErrorInfo | null => {
  if (!isRecord(error) || !isRecord(error.data)) return null
  const { message } = error
  const { reason, remainingAttempts, lockedUntil } = error.data
  if (!isReason(reason)) return null
  // Spreading false adds nothing, so an unusable detail is absent from the result rather than
  // undefined. With 7 attempts the field is missing; a null lock end stays, as the statement that
  // there is no lock.
  return {
    reason,
    message: typeof message === 'string' && message.trim() ? message : REASON_MESSAGES[reason],
    ...(isAttempts(remainingAttempts) && { remainingAttempts }),
    ...((lockedUntil === null || isDeadline(lockedUntil)) && { lockedUntil }),
  }
}
