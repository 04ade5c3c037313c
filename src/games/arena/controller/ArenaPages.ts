import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import type { GameEvent } from '#/core/session/types'
import type { GameSession } from '#/games/kit/page/GameSession'
import {
  GAME_PAGE_FALLBACK_COOLDOWN_MS,
  GAME_SERVICE_UNAVAILABLE,
  type GamePageEntryReason,
} from '#/games/kit/page/recoverGameError'
import type { Clock, Timer } from '#/platform/clock'

import { isTransportPageSnapshot, type TransportPage } from '../model/page'
import { TRANSPORT_GAME_CODE } from '../model/sides'
import type { ArenaRound } from './ArenaRound'
import { transportErrorMessage } from './transportErrorMessage'

export interface PagesState {
  isLoading: boolean
  /** The server counts this screen as open. */
  hasEntered: boolean
  /** Why there is no page yet. */
  error: string | null
}

const MAX_QUEUED = 200

/** Enters the arena on the server, and again whenever what is shown may be out of date. */
export class ArenaPages extends Store<PagesState> {
  private readonly runs = new Runs()
  private lastFallbackAt = -Infinity
  private fallback: Timer | null = null
  /** Pushes that came while a page was on its way. */
  private queue: GameEvent[] = []

  constructor(
    private readonly clock: Clock,
    private readonly session: GameSession,
    private readonly round: ArenaRound,
    /** A page has come; what was uncertain until now is in it. */
    private readonly onPage: () => void,
  ) {
    super({ isLoading: true, hasEntered: false, error: null })
  }

  /** For a user who waits, who is told why nothing comes. */
  enter = () => this.load(this.state.hasEntered ? 'RECONNECT' : 'ENTER', true)

  /** Never fails; null when no page was taken. */
  load = async (reason: GamePageEntryReason, isAwaited = false): Promise<TransportPage | null> => {
    if (!this.session.isReady) {
      if (isAwaited) this.set({ error: GAME_SERVICE_UNAVAILABLE })
      return null
    }
    if (reason === 'SNAPSHOT_FALLBACK') {
      const now = this.clock.monotonic()
      if (now - this.lastFallbackAt < GAME_PAGE_FALLBACK_COOLDOWN_MS) return null
      this.lastFallbackAt = now
    }
    const run = this.runs.start()
    this.set({ isLoading: true, ...(isAwaited && { error: null }) })
    try {
      const page = await this.session.state.enterGamePage(TRANSPORT_GAME_CODE, reason)
      this.set({ hasEntered: true })
      if (run.stale || !this.session.isCurrent) return null
      if (!isTransportPageSnapshot(page)) throw new Error('The reply is no page of the arena')
      this.round.receivePage(page)
      this.set({ isLoading: false, error: null })
      this.onPage()
      this.queue.splice(0).forEach(this.round.receive)
      return page
    } catch (failure) {
      if (run.stale) return null
      const isMissed = isAwaited || !this.round.getSnapshot().page
      this.set({ isLoading: false, ...(isMissed && { error: transportErrorMessage(failure) }) })
      return null
    }
  }

  receive = (event: GameEvent) => {
    if (!this.state.isLoading && this.round.getSnapshot().page) return this.round.receive(event)
    this.queue = [...this.queue, event].slice(-MAX_QUEUED)
  }

  /** The remedy for every gap and doubt: a whole page, soon, however many ask. */
  scheduleFallback = () => {
    this.fallback ??= this.clock.setTimeout(() => {
      this.fallback = null
      void this.load('SNAPSHOT_FALLBACK')
    }, GAME_PAGE_FALLBACK_COOLDOWN_MS)
  }

  cancelFallback = () => {
    this.clock.clear(this.fallback)
    this.fallback = null
  }

  fail = (failure: unknown) => this.set({ error: transportErrorMessage(failure) })

  /** Once; the server also notices by itself when the channel ends. */
  leave = () => {
    if (!this.state.hasEntered) return
    this.set({ hasEntered: false })
    void this.session.state.leaveGamePage(TRANSPORT_GAME_CODE).catch(() => undefined)
  }

  close() {
    this.runs.cancel()
    this.cancelFallback()
    this.leave()
  }
}
