import { failureOutcome } from '#/core/backend/failureOutcome'
import { StoredJournal } from '#/core/journal/StoredJournal'
import { isRecord, isWhole } from '#/core/read/fields'
import { parseInstant } from '#/core/time/instant'
import type { KeyValueStore } from '#/platform/storage'

import { tribeFailure, type TribeFailure } from './failures'
import { type TribeOperation, type TribeOperationInput, validateTribeOperationInput } from './operation'

/** Whose operations they are: one backend's user. */
export interface TribeScope {
  environment: string
  userId: string
}

export interface TribeJournalEntry extends Pick<TribeOperationInput, 'fireTradeAmountUnit' | 'claimMode'> {
  schemaVersion: 1
  scope: TribeScope
  payload: TribeOperation
  createdAt: string
  /** The server has refused for good; only the entry's removal is left. */
  rejectedCode?: string
  rejectedDetail?: TribeFailure
}

/** The server did not carry the operation out, and never will. Any other failure leaves its outcome open. */
export const isDefiniteRefusal = (code: unknown): code is string => failureOutcome({ code }) === 'refused'

export const isRequestId = (value: unknown): value is string =>
  typeof value === 'string' && /^[A-Za-z0-9_-]{8,80}$/.test(value)

/** The same list of addresses names the same backend, however it is written. */
export const tribeEnvironment = (bootstrapUrls: readonly string[]) =>
  [...new Set(bootstrapUrls.map(url => url.trim()).filter(Boolean))].sort().join(',')

export const tribeOperationStorageKey = ({ environment, userId }: TribeScope) =>
  `@halvane/tribe/pending/v1/${encodeURIComponent(environment)}/${encodeURIComponent(userId)}`

/** What older clients asked for can't be asked for again; support must look what came of it. */
export const legacyTribeOperationMessage = (entry: TribeJournalEntry): string | null => {
  const { payload, rejectedCode, fireTradeAmountUnit, claimMode } = entry
  if (rejectedCode) return null
  if (payload.action === 'BUY_FIRE' && !fireTradeAmountUnit) return '旧版购买结果待核对，请联系客服'
  if (payload.action === 'CLAIM_HIDE' && !claimMode) return '旧领取结果待核对，请联系客服'
  return null
}

const broken = (): never => {
  throw new Error('Not an entry of this journal')
}

const readEntry = (stored: unknown, scope: TribeScope): TribeJournalEntry => {
  if (!isRecord(stored) || !isRecord(stored.scope) || !isRecord(stored.payload)) return broken()
  const { schemaVersion, createdAt, rejectedCode, rejectedDetail } = stored
  const { requestId, configVersion, ...asked } = stored.payload
  const { fireTradeAmountUnit, claimMode } = stored as Partial<TribeJournalEntry>
  const isOwn = stored.scope.environment === scope.environment && stored.scope.userId === scope.userId
  if (schemaVersion !== 1 || !isOwn || !isRequestId(requestId)) return broken()
  if (typeof createdAt !== 'string' || Number.isNaN(parseInstant(createdAt))) return broken()
  if (rejectedCode !== undefined && !isDefiniteRefusal(rejectedCode)) return broken()
  if (configVersion !== undefined && !isWhole(configVersion)) return broken()
  const input = { ...asked, configVersion, fireTradeAmountUnit, claimMode } as TribeOperationInput
  const rejection = tribeFailure(rejectedCode, rejectedDetail)
  return {
    schemaVersion,
    scope,
    payload: {
      ...validateTribeOperationInput(input),
      requestId,
      ...(configVersion !== undefined && { configVersion }),
    },
    createdAt,
    ...(fireTradeAmountUnit && { fireTradeAmountUnit }),
    ...(claimMode && { claimMode }),
    ...(rejectedCode !== undefined && { rejectedCode }),
    ...(rejection && { rejectedDetail: rejection.failure }),
  }
}

/** Whether two entries are one operation: sent again, it must be exactly what was sent first. */
export const isSameOperation = (one: TribeJournalEntry, other: TribeJournalEntry) => {
  const asked = ({ payload, fireTradeAmountUnit, claimMode }: TribeJournalEntry) =>
    JSON.stringify([Object.entries(payload).sort(), fireTradeAmountUnit, claimMode])
  return asked(one) === asked(other)
}

export const JOURNAL_UNREADABLE = '未完成操作的本地记录无法读取，请保留数据并联系客服核对'

/** Holds the one operation that awaits its confirmation, or none. */
export const tribeJournal = (storage: KeyValueStore, scope: TribeScope) =>
  new StoredJournal<TribeJournalEntry>(storage, tribeOperationStorageKey(scope), {
    read: content => (content === null ? [] : [readEntry(content, scope)]),
    write: ([entry]) => entry,
    unread: '无法读取本地未完成操作，请重试后再提交',
    unreadable: JOURNAL_UNREADABLE,
    unsaved: '无法保存操作记录，本次请求尚未发送。请重试原操作',
  })
