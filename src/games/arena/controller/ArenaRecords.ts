import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import type { GameSession } from '#/games/kit/page/GameSession'
import { asRecord } from '#/games/kit/page/looseValues'

import { mapTransportRecords, type TransportRecentResult, type TransportRecord } from '../model/results'
import { TRANSPORT_GAME_CODE } from '../model/sides'
import { transportErrorMessage } from './transportErrorMessage'

export interface RecordsState {
  history: readonly TransportRecord[]
  recent20: readonly TransportRecentResult[]
  recent100: readonly TransportRecentResult[]
  /** The first load has ended; the game is open even if that failed. */
  isLoaded: boolean
  loading: boolean
  loadingMore: boolean
  hasMore: boolean
  error: string | null
}

const PAGE = 20

/** What the user has played, and who has won lately. */
export class ArenaRecords extends Store<RecordsState> {
  private readonly runs = new Runs()
  private offset = 0
  private lastOffset = 0

  constructor(
    private readonly session: GameSession,
    /** Rows may confirm bets whose reply was lost. */
    private readonly confirmBets: (rows: readonly unknown[]) => Promise<void>,
  ) {
    super({
      history: [],
      recent20: [],
      recent100: [],
      isLoaded: false,
      loading: false,
      loadingMore: false,
      hasMore: false,
      error: null,
    })
  }

  load = () => this.read(0)

  loadMore = async () => {
    if (!this.state.loading && !this.state.loadingMore) await this.read(this.offset)
  }

  /** Repeats the load that failed. */
  retry = () => this.read(this.lastOffset)

  private async read(offset: number) {
    const run = this.runs.start()
    this.lastOffset = offset
    this.set({ loading: offset === 0, loadingMore: offset > 0, error: null })
    try {
      const reply = await this.session.call(session => session.getGameRecords(TRANSPORT_GAME_CODE, offset, PAGE))
      if (run.stale) return
      const { history, recent20, recent100 } = mapTransportRecords(reply)
      // A row moves on to the next page when a new one comes before it.
      const rows = new Map([...(offset ? this.state.history : []), ...history].map(record => [record.id, record]))
      this.set({ history: [...rows.values()], recent20, recent100, isLoaded: true })

      const own = asRecord(reply)?.myRecord
      if (!Array.isArray(own)) throw new Error('The records have no list')
      this.offset = offset + own.length
      this.set({ hasMore: own.length === PAGE })
      await this.confirmBets(own)
    } catch (failure) {
      if (!run.stale) this.set({ error: transportErrorMessage(failure), isLoaded: true })
    }
    if (!run.stale) this.set({ loading: false, loadingMore: false })
  }

  close = () => this.runs.cancel()
}
