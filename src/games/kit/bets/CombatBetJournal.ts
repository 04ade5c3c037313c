import { failureOutcome } from '#/core/backend/failureOutcome'
import { codedError, errorCode } from '#/core/journal/codedError'
import { StoredJournal } from '#/core/journal/StoredJournal'
import { isRecord } from '#/core/read/fields'
import { bootstrapUrlsSetting } from '#/platform/buildSettings'
import { type Clock, deviceClock } from '#/platform/clock'
import { deviceStorage, type KeyValueStore } from '#/platform/storage'

import {
  firstAttemptRejections,
  type GameBetInput,
  type GameBetReceipt,
  gameBetReceiptConfirms,
  type GameBetRecord,
  gameBetRecordConfirms,
  isInput,
} from './gameBet'

export interface PendingGameBet {
  input: GameBetInput
  /** When it was written down, by the phone's clock. */
  createdAt: number
}

type Send = (input: GameBetInput) => Promise<unknown>

/** The games' own refusal: the page, the round or the stake has changed under the bet. */
export const BET_NOT_SENT = 'BET_NOT_SENT'

const STORAGE_TEXT = '本机投入记录暂时无法读写，请重试。'

const resultUnknown = (message: string) => codedError('RESULT_UNKNOWN', message)

const hasMovedNothing = (failure: unknown) => {
  const code = errorCode(failure)
  return failureOutcome(failure) === 'notSent' || code === BET_NOT_SENT || firstAttemptRejections.has(code)
}

const isPending = (entry: unknown, gameCode: string): entry is PendingGameBet =>
  isRecord(entry) && isInput(entry.input, gameCode) && Number.isFinite(entry.createdAt)

/**
 * Bets whose result nobody has confirmed yet. A bet is written down before it is sent, and stays until the server's
 * reply or its records confirm it, so that it can be sent again under the same order number without counting twice.
 */
export class CombatBetJournal {
  private readonly stored: StoredJournal<PendingGameBet>
  private readonly sending = new Map<string, Promise<GameBetReceipt>>()
  /** Bets that are decided, though the device did not let go of them; the next that it lets go of takes them along. */
  private readonly decided = new Set<string>()

  constructor(
    storage: KeyValueStore,
    key: string,
    private readonly gameCode = 'VAV',
    private readonly clock: Pick<Clock, 'now'> = deviceClock,
  ) {
    this.stored = new StoredJournal(storage, key, {
      unreadable: STORAGE_TEXT,
      unsaved: STORAGE_TEXT,
      write: entries => (entries.length ? entries : null),
      read: content => {
        // Earlier versions kept a single bet.
        const entries: unknown[] = Array.isArray(content) ? content : content === null ? [] : [content]
        return entries.map(entry => {
          if (!isPending(entry, gameCode)) throw new Error('Unknown bet in the journal')
          return entry
        })
      },
    })
  }

  /** In the order in which they were made. */
  pending = async (includeSending = false): Promise<PendingGameBet[]> => {
    const entries = (await this.stored.read()).filter(({ input }) => !this.decided.has(input.orderNo))
    return includeSending ? entries : entries.filter(({ input }) => !this.sending.has(input.orderNo))
  }

  /** When all bets that are on their way have their outcome. */
  whenSent = () => Promise.allSettled([...this.sending.values()])

  clear = (orderNo: string): Promise<void> =>
    this.stored.locked((entries, save) =>
      save(entries.filter(({ input }) => input.orderNo !== orderNo && !this.decided.has(input.orderNo))),
    )

  /** Lets go of what the server's records show; true when that was any. */
  confirmRecords = (records: readonly GameBetRecord[]): Promise<boolean> =>
    this.stored.locked(async (entries, save) => {
      const left = entries.filter(
        ({ input }) => this.sending.has(input.orderNo) || !records.some(record => gameBetRecordConfirms(input, record)),
      )
      if (left.length === entries.length) return false
      await save(left)
      return true
    })

  /** `retry` sends a bet again that is in the journal; a second call for an order that is on its way shares its result. */
  submit = (input: GameBetInput, send: Send, retry = false): Promise<GameBetReceipt> => {
    const onItsWay = this.sending.get(input.orderNo)
    if (onItsWay) return onItsWay
    if (!isInput(input, this.gameCode)) return Promise.reject(codedError('INVALID_ARGUMENT', '投入信息无效。'))
    const submission = this.carryOut(input, send, retry).finally(() => this.sending.delete(input.orderNo))
    this.sending.set(input.orderNo, submission)
    return submission
  }

  private async carryOut(given: GameBetInput, send: Send, retry: boolean): Promise<GameBetReceipt> {
    const input = await this.stored.locked(async (entries, save) => {
      const known = entries.find(entry => entry.input.orderNo === given.orderNo)
      if (retry !== Boolean(known)) throw codedError('PENDING_OPERATION', '请核对原投入。')
      if (!known) await save([...entries, { input: given, createdAt: this.clock.now() }])
      return known?.input ?? given
    })
    let reply: unknown
    try {
      reply = await send(input)
    } catch (failure) {
      // An earlier attempt may have arrived, so only the first one can be refused for good.
      if (retry || !hasMovedNothing(failure)) throw resultUnknown('投入结果待确认，请核对原投入。')
      await this.letGo(input.orderNo)
      throw failure
    }
    if (!gameBetReceiptConfirms(input, reply)) throw resultUnknown('请核对原投入。')
    await this.letGo(input.orderNo)
    return reply
  }

  /** What the server has decided stands, whatever the device says. */
  private letGo = (orderNo: string) => this.clear(orderNo).catch(() => void this.decided.add(orderNo))
}

const KEYS = { VOD: 'muhe.vod.pending.v1:', VAV: 'muhe.vav.pending.v1:' } as const
const journals = new Map<string, CombatBetJournal>()

/** One journal for each game and user for the life of the app, so that every screen knows which bets are on their way. */
export const betJournalOf = (gameCode: keyof typeof KEYS, userId: number | string | undefined) => {
  const key = `${KEYS[gameCode]}${bootstrapUrlsSetting}:${userId ?? 'signed-out'}`
  const journal = journals.get(key) ?? new CombatBetJournal(deviceStorage, key, gameCode)
  journals.set(key, journal)
  return journal
}
