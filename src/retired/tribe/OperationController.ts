import { Store } from '#/core/async/Store'
import { errorCode } from '#/core/journal/codedError'
import type { KeyValueStore } from '#/platform/storage'

import { tribeFailure, type TribeFailure } from './failures'
import { TribeProtocolError } from './fieldRules'
import {
  isDefiniteRefusal,
  isRequestId,
  isSameOperation,
  JOURNAL_UNREADABLE,
  legacyTribeOperationMessage,
  type TribeJournalEntry,
  tribeJournal,
  tribeOperationStorageKey,
  type TribeScope,
} from './journal'
import { assertMatchingReceipt } from './matchReceipt'
import {
  MODE_OUTDATED,
  type TribeOperation,
  TribeOperationError,
  type TribeOperationInput,
  UNIT_OUTDATED,
  validateTribeOperationInput,
} from './operation'
import type { TribeReceipt } from './receipts'

export interface TribeOperationState {
  /** The journal has been read. */
  restored: boolean
  busy: boolean
  /** Awaits its confirmation; nothing else is sent meanwhile. */
  pending: TribeJournalEntry | null
  error: string | null
  failure: TribeFailure | null
}

export const NO_OPERATION: TribeOperationState = {
  restored: false,
  busy: false,
  pending: null,
  error: null,
  failure: null,
}

interface Options {
  scope: TribeScope
  storage: KeyValueStore
  execute: (operation: TribeOperation) => Promise<TribeReceipt>
  createRequestId?: () => string
}

const FAILURES = {
  INVALID_SCOPE: '无法识别当前账户环境',
  SESSION_CHANGED: '会话已切换，请在当前账户重新查看操作结果',
  BUSY: '正在处理部落操作，请稍候',
  PENDING_OPERATION: '请先使用原请求确认未完成的操作，再发起新操作',
  INVALID_REQUEST_ID: '无法生成新的请求编号，请重新进入页面',
  NO_PENDING_OPERATION: '没有需要重试的部落操作',
  JOURNAL_CONFLICT: '存在另一笔未完成操作，请重新进入页面核对',
}

const failed = (code: keyof typeof FAILURES) => new TribeOperationError(code, FAILURES[code])

const GENERAL_TEXTS: Readonly<Record<string, string>> = {
  INVALID_ARGUMENT: '本次数量或操作条件不符合要求，请刷新后重新确认',
  FORBIDDEN: '部落操作已暂停，或当前账户尚不符合操作条件',
  CONFLICT: '配置或操作条件已更新，请刷新页面后重新确认',
  INSUFFICIENT_BALANCE: '可用资产、部落积分或部落池宝石不足，本次操作未完成',
  NOT_FOUND: '挂单已不存在，请刷新列表后重新选择',
  DUPLICATE_BUSINESS: '原请求编号存在其他操作，请保留未完成记录并联系客服核对',
}

const refusal = (code: string, data: unknown) => {
  const known = tribeFailure(code, data)
  const general = Object.hasOwn(GENERAL_TEXTS, code) ? GENERAL_TEXTS[code] : undefined
  const message = known?.message ?? general ?? '操作结果尚未确认，请使用原请求重试'
  return new TribeOperationError(code, message, known?.failure)
}

/** Any failure as the one that the user reads. */
export const safeError = (failure: unknown): TribeOperationError | TribeProtocolError => {
  if (failure instanceof TribeOperationError || failure instanceof TribeProtocolError) return failure
  return refusal(errorCode(failure) || 'UNCERTAIN_RESULT', (failure as { data?: unknown } | null)?.data)
}

let idsMade = 0
const randomPart = () => Math.random().toString(36).slice(2, 14)
const newRequestId = () =>
  `tribe-${Date.now().toString(36)}-${(++idsMade).toString(36)}-${randomPart()}-${randomPart()}`

/** The controller that owns each journal: an older one must not touch it any more. */
const owners = new Map<string, TribeOperationController>()

/**
 * Carries one action at a time from the user's wish to the server's receipt. The action is on the device before it is
 * sent, and stays there until the server has confirmed or refused it for good.
 */
export class TribeOperationController extends Store<TribeOperationState> {
  private readonly key: string
  private readonly journal: ReturnType<typeof tribeJournal>
  private readonly usedIds = new Set<string>()
  private lastRun: Promise<unknown> = Promise.resolve()

  constructor(private readonly options: Options) {
    super(NO_OPERATION)
    const { scope, storage } = options
    if (!scope.environment || !scope.userId) throw failed('INVALID_SCOPE')
    this.key = tribeOperationStorageKey(scope)
    this.journal = tribeJournal(storage, scope)
    owners.set(this.key, this)
  }

  dispose = () => void (this.isCurrent && owners.delete(this.key))

  /** Settles once the last run has, whatever its outcome. */
  waitForIdle = () => this.lastRun

  private get isCurrent() {
    return owners.get(this.key) === this
  }

  private assertCurrent() {
    if (!this.isCurrent) throw failed('SESSION_CHANGED')
  }

  protected override set(change: Partial<TribeOperationState>) {
    if (this.isCurrent) super.set(change)
  }

  restore = () => this.run(this.load)

  submit = (input: TribeOperationInput) =>
    this.run(async () => {
      await this.load()
      if (this.state.pending) throw failed('PENDING_OPERATION')
      const entry = this.newEntry(input)
      this.set({ pending: entry })
      return this.carryOut(entry)
    })

  /** Sends the pending operation again, unchanged. */
  retry = () =>
    this.run(async () => {
      await this.load()
      if (!this.state.pending) throw failed('NO_PENDING_OPERATION')
      return this.carryOut(this.state.pending)
    })

  private run = async <T>(task: () => Promise<T>): Promise<T> => {
    this.assertCurrent()
    if (this.state.busy) throw failed('BUSY')
    this.set({ busy: true, error: null, failure: null })
    const run = task()
    this.lastRun = run.catch(() => undefined)
    try {
      return await run
    } catch (failure) {
      const error = safeError(failure)
      this.set({ error: error.message, failure: error instanceof TribeOperationError ? error.failure : null })
      throw error
    } finally {
      this.set({ busy: false })
    }
  }

  /** One step on the journal; what the device fails at is told in the step's own words. */
  private step = async <T>(
    take: Parameters<typeof this.journal.locked<T>>[0],
    [code, message]: readonly [code: string, message?: string],
  ): Promise<T> => {
    try {
      const result = await this.journal.locked((entries, save) => {
        this.assertCurrent()
        return take(entries, save)
      })
      this.assertCurrent()
      return result
    } catch (failure) {
      this.assertCurrent()
      if (failure instanceof TribeOperationError) throw failure
      const text = failure instanceof Error ? failure.message : ''
      if (text === JOURNAL_UNREADABLE) throw new TribeOperationError('JOURNAL_INVALID', text)
      throw new TribeOperationError(code, message ?? text)
    }
  }

  private load = async () => {
    this.assertCurrent()
    if (this.state.restored) return
    const [pending = null] = await this.step(entries => entries, ['JOURNAL_READ_FAILED'])
    if (pending) this.usedIds.add(pending.payload.requestId)
    const rejection = pending?.rejectedCode ? refusal(pending.rejectedCode, pending.rejectedDetail) : null
    const error = rejection?.message ?? (pending && legacyTribeOperationMessage(pending))
    this.set({ restored: true, pending, error, failure: rejection?.failure ?? null })
  }

  private newEntry(input: TribeOperationInput): TribeJournalEntry {
    const { scope, createRequestId = newRequestId } = this.options
    const payload = validateTribeOperationInput(input)
    const { action, fireTradeAmountUnit, claimMode } = input
    if (action === 'BUY_FIRE' && !fireTradeAmountUnit) throw new TribeOperationError('INVALID_INPUT', UNIT_OUTDATED)
    if (action === 'CLAIM_HIDE' && !claimMode) throw new TribeOperationError('INVALID_INPUT', MODE_OUTDATED)
    const requestId = createRequestId()
    if (!isRequestId(requestId) || this.usedIds.has(requestId)) throw failed('INVALID_REQUEST_ID')
    this.usedIds.add(requestId)
    return {
      schemaVersion: 1,
      scope,
      payload: { ...payload, requestId },
      createdAt: new Date().toISOString(),
      ...(fireTradeAmountUnit && { fireTradeAmountUnit }),
      ...(claimMode && { claimMode }),
    }
  }

  private async carryOut(entry: TribeJournalEntry): Promise<TribeReceipt> {
    const legacy = legacyTribeOperationMessage(entry)
    if (legacy) {
      const isPurchase = entry.payload.action === 'BUY_FIRE'
      throw new TribeOperationError(isPurchase ? 'LEGACY_FIRE_PENDING' : 'LEGACY_CLAIM_PENDING', legacy)
    }
    await this.write(entry)
    if (entry.rejectedCode) {
      await this.remove(entry, '本次操作已被拒绝，本地记录尚未清理，请重试完成清理')
      throw refusal(entry.rejectedCode, entry.rejectedDetail)
    }
    const receipt = await this.send(entry)
    assertMatchingReceipt(entry, receipt)
    await this.remove(entry, '服务端已确认操作完成，本地记录尚未清理。请重试原请求完成核对，不会重复扣款')
    return receipt
  }

  private async send(entry: TribeJournalEntry) {
    try {
      const receipt = await this.options.execute(entry.payload)
      this.assertCurrent()
      return receipt
    } catch (failure) {
      this.assertCurrent()
      const error = safeError(failure)
      if (isDefiniteRefusal(error.code)) await this.forgetRefused(entry, error as TribeOperationError)
      throw error
    }
  }

  /** The refusal is written down first: should the removal fail, the next start knows that nothing is left to send. */
  private async forgetRefused(entry: TribeJournalEntry, { code, failure }: TribeOperationError) {
    const refused = { ...entry, rejectedCode: code, ...(failure && { rejectedDetail: failure }) }
    const uncleared = '服务端已拒绝本次操作，本地记录尚未清理。请重试完成清理'
    this.set({ pending: refused })
    await this.write(refused, ['JOURNAL_CLEAR_FAILED', uncleared])
    await this.remove(refused, uncleared)
  }

  private write(entry: TribeJournalEntry, unsaved?: readonly [string, string]) {
    const unsent = entry.rejectedCode
      ? '本次操作已被拒绝，无法更新本地记录，请重试完成清理'
      : '无法保存操作记录，本次请求尚未发送。请重试原操作'
    return this.step(
      ([stored], save) => {
        if (stored && !isSameOperation(stored, entry)) throw failed('JOURNAL_CONFLICT')
        return save([entry])
      },
      unsaved ?? ['JOURNAL_WRITE_FAILED', unsent],
    )
  }

  private async remove(entry: TribeJournalEntry, uncleared: string) {
    await this.step(
      async ([stored], save) => {
        if (!stored) return
        if (!isSameOperation(stored, entry)) throw new TribeOperationError('JOURNAL_CLEAR_FAILED', uncleared)
        await save([])
      },
      ['JOURNAL_CLEAR_FAILED', uncleared],
    )
    this.set({ pending: null })
  }
}
