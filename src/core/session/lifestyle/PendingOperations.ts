import { writeCommand } from '#/core/backend/codec/commandText'
import { maintenanceMessage } from '#/core/backend/errors'
import { mayHaveHappened } from '#/core/backend/failureOutcome'
import { codedError, errorCode } from '#/core/journal/codedError'
import { type JournalFormat, StoredJournal, withoutCredentials } from '#/core/journal/StoredJournal'
import { fields } from '#/core/read/fields'
import type { Clock } from '#/platform/clock'
import type { KeyValueStore } from '#/platform/storage'

import { paymentRequiresTradePassword } from '../moneyCommands'
import type { TradePasswordCredentials } from '../tradePassword'
import { tradePasswordError, validTradePassword } from '../tradePasswordProtocol'

export interface PendingOperation {
  readonly scope: string
  readonly code: string
  /** The data as it was sent, without passwords and SMS codes. */
  readonly data: Record<string, unknown>
  readonly requestId: string
  readonly createdAt: string
}

type SendCommand = (code: string, data: Record<string, unknown>) => Promise<unknown>

/** The outcome is open: offer to check the earlier operation ("核对原操作") instead of a new one. */
export const isUncertainResult = (error: unknown): boolean =>
  ['RESULT_UNKNOWN', 'PENDING_OPERATION'].includes(errorCode(error))

interface Entry extends PendingOperation {
  /** The server refused every send so far, for the password alone: the entry only waits for the next one. */
  readonly isRefused?: boolean
}

const format: JournalFormat<Entry> = {
  read: content => {
    if (content === null) return []
    if (!Array.isArray(content)) throw new Error('No list of operations')
    return content.map((entry: unknown) => {
      const row = fields(entry, field => new Error(`Invalid operation: ${field}`))
      return {
        scope: row.text('scope'),
        code: row.text('code'),
        data: row.object('data', data => data.record),
        requestId: row.filledText('requestId'),
        createdAt: row.text('createdAt'),
        isRefused: row.optional('isRefused', row.boolean),
      }
    })
  },
  unreadable: '未确认操作暂时无法读取，请重试',
  unsaved: '未确认操作暂时无法保存，请重试',
}

const fingerprintOf = (code: string, data: Record<string, unknown>) =>
  JSON.stringify([code, Object.entries(data).sort(([a], [b]) => (a < b ? -1 : 1))])

const earlierOperationOpen = () => codedError('PENDING_OPERATION', '请先确认上次操作结果，再提交新操作')

const assertTradePassword = (password: string | undefined) => {
  if (validTradePassword(password)) return
  const refusal = (reason: string) => ({ field: 'tradePassword', reason })
  throw password
    ? codedError('INVALID_ARGUMENT', '交易密码须为 6 位数字', refusal('TRADE_PASSWORD_FORMAT'))
    : codedError('FORBIDDEN', '请输入交易密码', refusal('TRADE_PASSWORD_REQUIRED'))
}

/**
 * The operations of one account whose outcome is not known. Each is written down before it is sent, at most one for
 * each scope, and goes exactly when the server has confirmed it or nothing can have moved under its request id. Until
 * then its scope takes only the same operation again, which goes out under the same request id.
 */
export class PendingOperations {
  private readonly journal: StoredJournal<Entry>
  private readonly inFlight = new Map<string, { fingerprint: string; result: Promise<unknown> }>()

  constructor(
    storage: KeyValueStore,
    storageKey: string,
    private readonly clock: Pick<Clock, 'now'>,
  ) {
    this.journal = new StoredJournal(storage, storageKey, format)
  }

  pending = (prefix = ''): Promise<PendingOperation[]> =>
    this.journal.locked(async (entries, save) => {
      const open = entries.filter(({ isRefused }) => !isRefused)
      // Nothing came of a refused payment, so it may go; should this write fail, the next look repeats it.
      if (open.length < entries.length) await save(open).catch(() => undefined)
      return open.filter(({ scope }) => scope.startsWith(prefix))
    })

  /** A second call for the same operation shares the first one's outcome: a double tap sends one command. */
  async execute(
    send: SendCommand,
    code: string,
    data: Record<string, unknown>,
    scope: string,
    credentials?: TradePasswordCredentials,
  ): Promise<unknown> {
    const isPayment = paymentRequiresTradePassword(code)
    if (isPayment) assertTradePassword(credentials?.tradePassword)
    const operation = { scope, code, data: withoutCredentials(data) }
    const fingerprint = fingerprintOf(code, operation.data)
    const running = this.inFlight.get(scope)
    if (running) {
      if (running.fingerprint === fingerprint) return running.result
      throw earlierOperationOpen()
    }
    const secrets = isPayment && credentials ? { tradePassword: credentials.tradePassword } : {}
    const result = this.perform(send, operation, fingerprint, secrets)
    this.inFlight.set(scope, { fingerprint, result })
    const settled = () => void this.inFlight.delete(scope)
    result.then(settled, settled)
    return result
  }

  /** The user can see what became of the operation, so nothing is left to check. */
  async settle({ scope, requestId }: PendingOperation): Promise<void> {
    await this.inFlight.get(scope)?.result.catch(() => undefined)
    await this.remove(requestId)
  }

  private async perform(
    send: SendCommand,
    operation: Pick<PendingOperation, 'scope' | 'code' | 'data'>,
    fingerprint: string,
    secrets: Partial<TradePasswordCredentials>,
  ) {
    const { entry, isFirst } = await this.writeDown(operation, fingerprint)
    const { requestId } = entry
    try {
      const reply = await send(entry.code, { ...entry.data, requestId, ...secrets })
      await this.remove(requestId)
      return reply
    } catch (error) {
      if (tradePasswordError(error)) {
        if (isFirst) await this.markRefused(requestId)
        throw error
      }
      if (!mayHaveHappened(error, isFirst)) {
        await this.remove(requestId)
        throw error
      }
      if (errorCode(error) === 'DUPLICATE_BUSINESS') {
        throw codedError('PENDING_OPERATION', '原操作凭据与服务端记录不一致，请核对记录或联系客服，勿重复支付')
      }
      const notice = maintenanceMessage(error)
      throw codedError('RESULT_UNKNOWN', notice ?? '操作结果待确认，请使用原操作重试确认，勿重复支付')
    }
  }

  /** `isFirst`: nothing can have moved under the entry's request id yet. */
  private writeDown = (operation: Pick<PendingOperation, 'scope' | 'code' | 'data'>, fingerprint: string) =>
    this.journal.locked(async (entries, save) => {
      const held = entries.find(({ scope }) => scope === operation.scope)
      const isSame = held && fingerprintOf(held.code, held.data) === fingerprint
      if (held && !held.isRefused) {
        if (!isSame) throw earlierOperationOpen()
        return { entry: held, isFirst: false }
      }
      const now = this.clock.now()
      const requestId = isSame ? held.requestId : `mh-${now.toString(36)}-${Math.random().toString(36).slice(2, 14)}`
      const entry = { ...operation, requestId, createdAt: new Date(now).toISOString() }
      // What can't be written as a command can't be sent, now or later, and must not block its scope.
      writeCommand({ code: entry.code, type: 'REQUEST', data: { ...entry.data, requestId } })
      await save([...entries.filter(other => other !== held), entry], '无法保存操作凭据，本次尚未提交，请重试')
      return { entry, isFirst: true }
    })

  private markRefused = (requestId: string) =>
    this.journal
      .locked((entries, save) =>
        save(entries.map(entry => (entry.requestId === requestId ? { ...entry, isRefused: true } : entry))),
      )
      .catch(() => {
        // Without the mark it stays listed, and checking it is safe.
      })

  private remove = (requestId: string) =>
    this.journal.locked((entries, save) => save(entries.filter(entry => entry.requestId !== requestId)))
}
