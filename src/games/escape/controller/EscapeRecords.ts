import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'

import { VOD_GAME_CODE } from '../model/page'
import { mapVodRecords, type VodRecentGhostRoom, type VodRoundRecord } from '../model/records'
import { roomNames } from '../model/rooms'
import type { EscapeSession } from './EscapeSession'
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
  private offset = 0

  constructor(
    private readonly session: EscapeSession,
    private readonly newestFinishedPeriod: () => string,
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

  private read = async (offset: number) => {
    const reply = await this.session.call(session => session.getGameRecords(VOD_GAME_CODE, offset, PAGE))
    return mapVodRecords(reply, this.newestFinishedPeriod())
  }

  load = async () => {
    const run = this.runs.start()
    this.set({ loading: true, error: null, loadingMore: false, loadMoreError: null })
    try {
      const { history, killedCounts, recentGhostRooms, rawCount } = await this.read(0)
      if (run.stale) return
      this.offset = rawCount
      this.set({ history, killedCounts, recentRounds: recentGhostRooms, hasMore: rawCount === PAGE })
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
      const { history, rawCount } = await this.read(this.offset)
      if (run.stale) return
      this.offset += rawCount
      // A round that goes over the edge of a page comes twice.
      const byId = new Map([...this.state.history, ...history].map(record => [record.id, record]))
      this.set({ history: [...byId.values()], hasMore: rawCount === PAGE })
    } catch (failure) {
      if (!run.stale) this.set({ loadMoreError: vodErrorMessage(failure) })
    }
    if (!run.stale) this.set({ loadingMore: false })
  }

  /** Shows a round as soon as its result is known. */
  put(record: VodRoundRecord) {
    this.set({ history: [record, ...this.state.history.filter(({ id }) => id !== record.id)] })
  }

  close = () => this.runs.cancel()
}
