import { NotSentError } from '#/core/backend/errors'
import { codedError } from '#/core/journal/codedError'

import type { AppSession } from '../AppSession'
import { receiptCheck, type SessionFeatures } from '../features'
import { paymentRequiresTradePassword, paymentSummary } from '../moneyCommands'
import type { TradePassword, TradePasswordCredentials } from '../tradePassword'
import type { LifestyleApi } from './LifestyleApi'
import { isUncertainResult, type PendingOperations } from './PendingOperations'

interface LifestyleSource {
  readonly features: SessionFeatures
  getSnapshot(): AppSession
}

export interface LifestyleServices {
  /** The backend's address as configured; it separates the accounts of two backends. */
  backend: string
  journalOf(journalScope: string): PendingOperations
}

const SESSION_OVER = '登录状态已更新，请重新打开页面'

type Operations = Omit<LifestyleApi, 'cacheAccountKey' | 'sessionKey' | 'ready' | 'revision'>

const operationsOf = (
  session: AppSession,
  features: SessionFeatures,
  journal: PendingOperations,
  tradePassword: TradePassword | null,
): Operations => {
  const { sessionEpoch, getSessionEpoch, requestLifestyle, refreshLifestyle, retryRealtime } = session

  const isOver = () => getSessionEpoch() !== sessionEpoch
  const assertSession = () => {
    if (isOver()) throw codedError('STALE_REQUEST', SESSION_OVER)
  }

  const guarded = async <T>(step: () => Promise<T>) => {
    assertSession()
    const result = await step()
    assertSession()
    return result
  }

  const request: LifestyleApi['request'] = async (code, data = {}) => {
    const check = receiptCheck(features, code)
    const reply = await guarded(() => requestLifestyle(code, data))
    // A check that only refuses returns nothing; one that reads returns the receipt.
    return check?.(data, reply) ?? reply
  }

  /** A sign-out between the journal's entry and its command leaves nothing to check. */
  const sendJournalled: typeof request = async (code, data) => {
    if (isOver()) throw new NotSentError(SESSION_OVER, 'STALE_REQUEST')
    return request(code, data)
  }

  const mutate: LifestyleApi['mutate'] = async (code, data, scope, summary, assertCurrent) => {
    assertSession()
    // Refuses a command that could not be confirmed before it is written down.
    receiptCheck(features, code)
    const isPayment = paymentRequiresTradePassword(code)
    if (isPayment && !tradePassword) throw new Error('交易验证暂不可用，请重新打开页面')
    const execute = async (credentials?: TradePasswordCredentials) => {
      await assertCurrent?.()
      assertSession()
      return journal.execute(sendJournalled, code, data, scope, credentials)
    }
    try {
      const result =
        isPayment && tradePassword
          ? await tradePassword.confirmPayment(summary ?? paymentSummary(code, data), execute)
          : await execute()
      assertSession()
      refreshLifestyle()
      return result
    } catch (failure) {
      // A refusal settles the operation too, and whatever waited for it must look again.
      if (!isUncertainResult(failure)) refreshLifestyle()
      throw failure
    }
  }

  const getPending = (prefix?: string) => guarded(() => journal.pending(prefix))

  const openOperation = async (scope: string) => {
    const entry = (await getPending(scope)).find(pending => pending.scope === scope)
    if (!entry) throw new Error('未找到待确认操作，请刷新查看最新状态')
    return entry
  }

  return {
    assertSession,
    request,
    mutate,
    getPending,
    retryPending: async (scope, summary, assertCurrent) => {
      const { code, data } = await openOperation(scope)
      // Without a word on it the user would take the panel for a second payment.
      const asked = summary ?? `${paymentSummary(code, data)}\n若上次未成功，将重新提交`
      const assertOpen = async () => {
        await assertCurrent?.()
        // Settled while the user was asked, it would go out once more as a new one.
        await openOperation(scope)
      }
      return mutate(code, data, scope, asked, assertOpen)
    },
    settlePending: async operation => {
      await guarded(() => journal.settle(operation))
      refreshLifestyle()
    },
    reconnect: () => guarded(retryRealtime),
  }
}

/**
 * Gives the record for the session as it is now: the same one until a member changes, with the same operations until
 * the account or the epoch changes, so that screens can key their work on either.
 */
export const lifestyleReader = (
  source: LifestyleSource,
  tradePassword: TradePassword | null,
  { backend, journalOf }: LifestyleServices,
): (() => LifestyleApi) => {
  let operations: Operations | undefined
  let latest: LifestyleApi | undefined
  return () => {
    const session = source.getSnapshot()
    const userId = session.user?.id
    const journalScope = `${backend}:${userId ?? 'signed-out'}`
    const sessionKey = `${journalScope}:${session.sessionEpoch}`
    const ready = session.connectionState === 'ready'
    const revision = session.lifestyleRevision
    if (!operations || latest?.sessionKey !== sessionKey) {
      operations = operationsOf(session, source.features, journalOf(journalScope), tradePassword)
    } else if (latest.ready === ready && latest.revision === revision) {
      return latest
    }
    const cacheAccountKey = userId === undefined ? undefined : JSON.stringify([backend, String(userId)])
    latest = { ...operations, cacheAccountKey, sessionKey, ready, revision }
    return latest
  }
}
