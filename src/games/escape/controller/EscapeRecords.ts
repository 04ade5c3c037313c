import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'

import type { GameSession } from '#/games/kit/page/GameSession'
import { asRecord, type LooseRecord, parseJsonValue } from '#/games/kit/page/looseValues'

import { VOD_GAME_CODE } from '../model/page'
import { mapVodRecords, type VodRecentGhostRoom, type VodRoundRecord } from '../model/records'
import { roomNames } from '../model/rooms'
import { vodErrorMessage } from './vodErrorMessage'

export interface RecordsState {
  history: VodRoundRecord[]
  killedCounts: number[]
  recentRounds: VodRecentGhostRoom[]
  loading: boolean
  error: string | null
  loadingMore: boolean
  loadMoreError: string | null
  hasMore: boolean
}

const PAGE = 20

/** What the user has played, and where the killer has been. */
export class EscapeRecords extends Store<RecordsState> {
  private readonly runs = new Runs()
  /** The loaded bets by order number: a round is the sum of its own, and they may lie on two pages. */
  private readonly rows = new Map<unknown, unknown>()
  /** Rounds whose results came after the last load, the newest first. */
  private results: readonly VodRoundRecord[] = []
  private offset = 0

  constructor(
    private readonly session: GameSession,
    private readonly newestFinishedPeriod: () => string,
    /** Rows may confirm bets whose reply was lost. */
    private readonly confirmBets: (rows: readonly unknown[]) => Promise<void>,
  ) {
    super({
      history: [],
      killedCounts: roomNames.map(() => 0),
      recentRounds: [],
      loading: false,
      error: null,
      loadingMore: false,
      loadMoreError: null,
      hasMore: false,
    })
  }

  private async read(offset: number) {
    const reply = await this.session.call(session => session.getGameRecords(VOD_GAME_CODE, offset, PAGE))
    const own = asRecord(reply)?.myRecord
    return { page: asRecord(reply) ?? {}, own: Array.isArray(own) ? (own as unknown[]) : [] }
  }

  private take(page: LooseRecord, own: readonly unknown[]) {
    // A new bet moves the others on, so that some come again on the next page.
    for (const row of own) this.rows.set(asRecord(parseJsonValue(row))?.orderNo ?? row, row)
    this.offset += own.length
    const hasMore = own.length === PAGE
    const { history, ...results } = mapVodRecords(
      { ...page, myRecord: [...this.rows.values()] },
      this.newestFinishedPeriod(),
    )
    // The rest of the oldest round may lie on the next page.
    const isCut = hasMore && history.length > 1
    this.set({ history: this.withResults(isCut ? history.slice(0, -1) : history), hasMore })
    return results
  }

  private withResults(history: readonly VodRoundRecord[]) {
    const known = new Set(this.results.map(({ id }) => id))
    return [...this.results, ...history.filter(({ id }) => !known.has(id))]
  }

  load = async () => {
    const run = this.runs.start()
    this.set({ loading: true, error: null, loadingMore: false, loadMoreError: null })
    try {
      const { page, own } = await this.read(0)
      if (run.stale) return
      this.rows.clear()
      this.results = []
      this.offset = 0
      const { killedCounts, recentGhostRooms } = this.take(page, own)
      this.set({ killedCounts, recentRounds: recentGhostRooms })
      await this.confirmBets(own)
    } catch (failure) {
      if (!run.stale) this.set({ error: vodErrorMessage(failure) })
    }
    if (!run.stale) this.set({ loading: false })
  }

  loadMore = async () => {
    if (this.state.loading || this.state.loadingMore) return
    const run = this.runs.start()
    this.set({ loadingMore: true, loadMoreError: null })
    try {
      const { page, own } = await this.read(this.offset)
      if (run.stale) return
      this.take(page, own)
    } catch (failure) {
      if (!run.stale) this.set({ loadMoreError: vodErrorMessage(failure) })
    }
    if (!run.stale) this.set({ loadingMore: false })
  }

  /** Shows a round as soon as its result is known. */
  put(record: VodRoundRecord) {
    this.results = [record, ...this.results]
    this.set({ history: this.withResults(this.state.history) })
  }

  close = () => this.runs.cancel()
}
