import { Store } from '#/core/async/Store'
import { errorCode } from '#/core/journal/codedError'
import { parseInstant } from '#/core/time/instant'

import { takesStakes } from '../page/gamePage'
import type { GameSession } from '../page/GameSession'
import { asRecord, type LooseRecord, parseEndTime, parseJsonValue } from '../page/looseValues'
import type { GamePages } from '../visit/GamePages'
import type { CombatBetJournal, PendingGameBet } from './CombatBetJournal'
import type { GameBetInput } from './gameBet'

export interface OpenBetsState {
  /** Bets whose reply was lost, but for those of ended rounds that this visit has looked for in vain. */
  pending: readonly PendingGameBet[]
  isJournalRead: boolean
  isRecovering: boolean
  /** The stake is on its way to another place. */
  isSwitching: boolean
  /** What went wrong with a bet or its check. */
  notice: string
}

export const noOpenBets: OpenBetsState = {
  pending: [],
  isJournalRead: false,
  isRecovering: false,
  isSwitching: false,
  notice: '',
}

export interface GameBetServices {
  session: GameSession
  pages: GamePages
  journal: CombatBetJournal
  showToast: (message: string) => void
  refreshBalances: () => Promise<unknown>
  refreshRecords: () => Promise<unknown>
}

const RECORDS_PAGE = 100
const MOST_RECORDS = 2000
/** Between the phone writing a bet down and the server booking it, as the two clocks see it. */
const CLOCK_DOUBT_MS = 60_000

/** The open bet tells of itself, and what a check may cost. */
const OPEN_BET = new Set(['RESULT_UNKNOWN', 'PENDING_OPERATION'])

const asRow = (row: unknown) => asRecord(parseJsonValue(row))

/**
 * The user's stakes in a round game. Each is written down before it goes out; one whose reply was lost is looked for in
 * the server's records, and sent again under its own number while its round lasts.
 */
export abstract class GameBets<State extends OpenBetsState, Services extends GameBetServices> extends Store<State> {
  /** Bets of ended rounds that no record told of. They can't be sent any more, so the user may go on. */
  private readonly soughtInVain = new Set<string>()

  constructor(
    state: State,
    protected readonly services: Services,
  ) {
    super(state)
  }

  /** A bet of the round is on its way. */
  protected abstract readonly isSending: boolean
  /** What the user reads of bets that stay open after a check. */
  protected abstract readonly stillOpenText: string
  protected abstract readonly errorText: (failure: unknown) => string
  protected abstract submit(input: GameBetInput, isRetry?: boolean): Promise<void>

  private show(change: Partial<OpenBetsState>) {
    this.set(change as Partial<State>)
  }

  protected get isBusy() {
    return this.state.isRecovering || this.state.isSwitching
  }

  /** Says what failed, unless the user has gone. */
  protected tell = (failure: unknown) => {
    if (!this.services.session.isCurrent) return
    this.show({ notice: OPEN_BET.has(errorCode(failure)) ? '' : this.errorText(failure) })
  }

  open = () => void this.followJournal()

  /** An earlier visit may still be sending: such a bet is open until its reply has come. */
  private async followJournal() {
    await this.readJournal(true)
    await this.services.journal.whenSent()
    await this.readJournal()
  }

  /** Until the journal can be read, it may hold an open bet. */
  protected readJournal = async (includeSending = false) => {
    const { session, journal } = this.services
    try {
      const open = await journal.pending(includeSending)
      session.assertCurrent()
      const pending = open.filter(({ input }) => !this.soughtInVain.has(input.orderNo))
      this.show({ pending, isJournalRead: true })
      return open
    } catch (failure) {
      if (session.isCurrent) this.show({ isJournalRead: false })
      this.tell(failure)
      return null
    }
  }

  /** Lets go of the bets that the server's records show. */
  takeRecords = async (rows: readonly unknown[]) => {
    // What can't be let go of stays open, and the user can have it checked.
    const hasConfirmed = await this.services.journal.confirmRecords(rows).catch(() => false)
    if (hasConfirmed && (await this.readJournal())) this.show({ notice: '' })
  }

  /** Looks for bets whose reply was lost, and sends those again that can still count. */
  recoverPendingBet = async () => {
    const { session, pages, refreshBalances, refreshRecords } = this.services
    if (this.isBusy || this.isSending) return
    this.show({ isRecovering: true, notice: '' })
    try {
      const open = await this.readJournal()
      const page = await pages.load('RECONNECT')
      session.assertCurrent()
      if (!page) throw new Error('No page has come')
      if (open?.length) await this.check(open, page)
      await Promise.all([refreshBalances(), refreshRecords()])
    } catch (failure) {
      this.tell(failure)
    }
    if (!session.isCurrent) return
    await this.readJournal()
    this.show({ isRecovering: false })
  }

  private async check(open: readonly PendingGameBet[], page: LooseRecord) {
    const { session, pages, journal, showToast } = this.services
    const { rows, since } = await this.readRecords(Math.min(...open.map(this.bookedFrom)))
    await journal.confirmRecords(rows)

    const isOfRound = ({ input }: PendingGameBet) => input.roundNo === page.periodsNum
    const time = { status: Number(page.status), endTime: parseEndTime(page.endTime) }
    if (page.enabled !== false && takesStakes(time, session.serverNow())) {
      const again = (await journal.pending()).filter(isOfRound)
      for (const { input } of again) await this.submit(input, true)
      session.assertCurrent()
      if (again.length) await pages.load('SNAPSHOT_FALLBACK')
    }

    const ended = (await journal.pending()).filter(bet => !isOfRound(bet))
    const named = new Set(rows.map(row => asRow(row)?.orderNo))
    const neverCame = ended.filter(bet => this.bookedFrom(bet) > since && !named.has(bet.input.orderNo))
    for (const { input } of neverCame) await journal.clear(input.orderNo)
    for (const { input } of ended) this.soughtInVain.add(input.orderNo)
    const left = await journal.pending(true)
    session.assertCurrent()
    if (left.length) this.show({ notice: this.stillOpenText })
    else showToast(neverCame.length ? '原局已更新，未查询到该笔投入' : '上次投入已确认。')
  }

  /** No record of the bet is older, by the server's clock. */
  private bookedFrom = ({ createdAt }: PendingGameBet) => this.services.session.serverTimeOf(createdAt) - CLOCK_DOUBT_MS

  /** The user's bets, newest first, at least back to a moment; `since` tells from when on none is missing. */
  private async readRecords(from: number) {
    const { session, pages } = this.services
    const rows: unknown[] = []
    for (;;) {
      const offset = rows.length
      const reply = asRecord(await session.call(state => state.getGameRecords(pages.gameCode, offset, RECORDS_PAGE)))
      if (!Array.isArray(reply?.myRecord)) throw new Error('The records have no list')
      rows.push(...reply.myRecord)
      if (reply.myRecord.length < RECORDS_PAGE) return { rows, since: -Infinity }
      const since = parseInstant(asRow(rows.at(-1))?.createdAt, '+08:00')
      if (since < from || rows.length >= MOST_RECORDS) return { rows, since: since || Infinity }
    }
  }
}
