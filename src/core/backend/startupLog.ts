import { isRecord } from '#/core/read/fields'
import { CODES } from './commands/codes'
import { createId } from './createId'

type Fields = Record<string, unknown>
/** A function is called only when the log is on, so costly fields cost nothing otherwise. */
type LazyFields = Fields | (() => Fields)
type Write = (event: string, fields: Fields) => void

/** Both are off in the app as delivered; the build inlines the settings. */
export const isDebugEnabled = process.env.EXPO_PUBLIC_DEBUG_LOG === '1'
/** Adds whole user snapshots to the log. */
export const isVerboseDebugEnabled = isDebugEnabled && process.env.EXPO_PUBLIC_DEBUG_LOG_VERBOSE === '1'

/** One for each start of the app; ties the start-up stages together. */
export const traceId = createId('startup')

const REDACTED = '[REDACTED]'
const SECRET_KEYS = new Set([
  'authorization',
  'accesstoken',
  'refreshtoken',
  'ticket',
  'phone',
  'deviceid',
  'installationid',
  'debugcode',
  'tradepassword',
  'oldtradepassword',
  'smscode',
  'realname',
  'cardnumber',
  'idnumber',
  'metainfo',
  'certifyid',
  'captchaverifyparam',
  'securitytoken',
  'devicetoken',
  'recipientname',
  'recipientphone',
  'region',
  'detailaddress',
])

export const redact = (value: unknown): unknown => {
  if (Array.isArray(value)) return value.map(redact)
  if (!isRecord(value)) return value
  return Object.fromEntries(
    Object.entries(value).map(([key, member]) => [key, SECRET_KEYS.has(key.toLowerCase()) ? REDACTED : redact(member)]),
  )
}

export const createEventLog = (enabled: boolean, write: Write) => {
  const apiLog = (event: string, fields: LazyFields = {}) => {
    if (enabled) write(event, redact(typeof fields === 'function' ? fields() : fields) as Fields)
  }

  /** Starts a timed stage and returns the function that ends it; only its first call counts. */
  const beginStartupStage = (stage: string, fields: Fields = {}) => {
    const startedAt = Date.now()
    let ended = false
    apiLog('startup-stage-start', { traceId, stage, startedAt, ...fields })
    return (outcome = 'success', endFields: Fields = {}) => {
      if (ended) return
      ended = true
      const endedAt = Date.now()
      const durationMs = endedAt - startedAt
      apiLog('startup-stage-end', { traceId, stage, outcome, startedAt, endedAt, durationMs, ...endFields })
    }
  }

  return { apiLog, beginStartupStage }
}

export const { apiLog, beginStartupStage } = createEventLog(isDebugEnabled, (event, fields) =>
  console.info(`[api] ${event}`, JSON.stringify(fields)),
)

const hideCode = (value: unknown) => (isRecord(value) && 'code' in value ? { ...value, code: REDACTED } : value)

const countOf = (value: unknown) => (Array.isArray(value) ? value.length : 0)

/** Stands for a user snapshot, which is long and personal. */
export const summarizeBootstrapData = (data: unknown): Fields => {
  if (!isRecord(data)) return { valid: false }
  const config = data.congVeinConfig
  return {
    valid: true,
    fields: Object.keys(data),
    hasDownloadUrl: typeof data.downloadUrl === 'string' && data.downloadUrl !== '',
    hasUser: Boolean(data.user),
    wallets: countOf(data.wallets),
    cards: countOf(data.cards),
    mines: countOf(data.mines),
    storeManagers: countOf(data.storeManagers),
    hasStoreManager: Boolean(data.storeManager),
    pendingPickupOrderBadge: data.pendingPickupOrderBadge,
    internalTestActivityVisible: data.internalTestActivityVisible,
    hasSummary: Boolean(data.summary),
    hasCongVeinSummary: Boolean(data.congVeinSummary),
    congVeinConfig: isRecord(config) ? { version: config.version, products: countOf(config.data) } : null,
  }
}

const dataForLog = (code: unknown, data: unknown) => {
  switch (code) {
    case CODES.redeemActivationCode:
      return hideCode(data)
    case CODES.activationCodes:
      return Array.isArray(data) ? data.map(hideCode) : data
    case CODES.activationStock:
      return isRecord(data) && Array.isArray(data.rows) ? { ...data, rows: data.rows.map(hideCode) } : data
    case CODES.userSnapshot:
      return isVerboseDebugEnabled ? data : summarizeBootstrapData(data)
    default:
      return data
  }
}

/** Activation codes are goods of the service and never reach the log. */
export const commandForLog = <Command extends { code?: unknown; data?: unknown }>(command: Command): Command => {
  const data = dataForLog(command.code, command.data)
  return data === command.data ? command : { ...command, data }
}

const readableBody = (body: unknown): unknown => {
  if (body == null) return undefined
  if (typeof body !== 'string') return '[MULTIPART_BODY]'
  try {
    return JSON.parse(body)
  } catch {
    // Nobody knows what a text of another form holds.
    return '[TEXT_BODY]'
  }
}

export const failureForLog = (failure: unknown) => (failure instanceof Error ? failure.message : 'unknown')

/** The form in which an HTTP request's body is logged. */
export const requestBodyForLog = (url: string, body: unknown): unknown => {
  const readable = readableBody(body)
  return /\/api\/v1\/auth\/sms\/login$/i.test(url) ? hideCode(readable) : readable
}
