import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import type { GameEvent } from '#/core/session/types'
import {
  GAME_PAGE_FALLBACK_COOLDOWN_MS,
  GAME_SERVICE_UNAVAILABLE,
  type GamePageEntryReason,
} from '#/games/kit/page/recoverGameError'
import type { Clock, Timer } from '#/platform/clock'

import { VOD_GAME_CODE, type VodPageSnapshot } from '../model/page'
import { asRecord } from '../model/readers'
import type { EscapeSession } from './EscapeSession'
import { vodErrorMessage } from './vodErrorMessage'

export interface PageLoaderState {
  /** The page is the server's latest, as far as this screen knows. */
  isReady: boolean
  /** A change may have been missed, so nothing is staked before a new page has come. */
  isOutOfStep: boolean
  error: string | null
}

interface Receiver {
  accept: (snapshot: VodPageSnapshot) => boolean
  receive: (event: GameEvent) => void
}

const MAX_QUEUED = 256

/** Enters the game's page on the server, and again whenever what is shown may be out of date. */
export class PageLoader extends Store<PageLoaderState> {
  private readonly runs = new Runs()
  private hasJoined = false
  private lastFallbackAt = -Infinity
  private fallback: Timer | null = null
  /** Pushes that came while no page was there to take them. */
  private queue: GameEvent[] = []
  private hasLostPushes = false

  constructor(
    private readonly clock: Clock,
    private readonly session: EscapeSession,
    private readonly receiver: Receiver,
  ) {
    super({ isReady: false, isOutOfStep: false, error: null })
  }

  /** The channel is new or gone: what was pushed before belongs to the old one. */
  restart() {
    this.runs.cancel()
    this.queue = []
    this.hasLostPushes = false
    this.set({ isReady: false })
  }

  /** For a user who waits: says why when there is no connection. */
  enter = (): Promise<VodPageSnapshot | null> => {
    if (this.session.isReady) {
      this.set({ error: null })
      return this.load(this.hasJoined ? 'RECONNECT' : 'ENTER')
    }
    this.set({ error: GAME_SERVICE_UNAVAILABLE })
    return Promise.resolve(null)
  }

  /** Never fails; null when no new page was taken. */
  load = async (reason: GamePageEntryReason): Promise<VodPageSnapshot | null> => {
    if (!this.session.isReady) return null
    if (reason === 'SNAPSHOT_FALLBACK') {
      const now = this.clock.monotonic()
      if (now - this.lastFallbackAt < GAME_PAGE_FALLBACK_COOLDOWN_MS) return null
      this.lastFallbackAt = now
    }
    const run = this.runs.start()
    this.set({ isReady: false })
    try {
      const reply = await this.session.call(session => session.enterGamePage(VOD_GAME_CODE, reason))
      if (run.stale) return null
      this.hasJoined = true
      const snapshot = asRecord(reply) ?? {}
      if (!this.receiver.accept(snapshot)) {
        this.set({ error: '游戏状态正在同步，请稍候。' })
        this.scheduleFallback()
        return null
      }
      this.cancelFallback()
      this.set({ error: null, isReady: true, isOutOfStep: false })
      this.deliverQueue()
      return snapshot
    } catch (failure) {
      if (!run.stale) this.set({ error: vodErrorMessage(failure) })
      return null
    }
  }

  private deliverQueue() {
    const { queue, hasLostPushes } = this
    this.queue = []
    this.hasLostPushes = false
    queue.forEach(this.receiver.receive)
    if (hasLostPushes) this.scheduleFallback()
  }

  receive = (event: GameEvent) => {
    if (this.state.isReady) return this.receiver.receive(event)
    this.queue.push(event)
    if (this.queue.length <= MAX_QUEUED) return
    this.queue.shift()
    this.hasLostPushes = true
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

  /** Loads until a page has come; until then nothing is staked. */
  resynchronise = () => {
    this.set({ isOutOfStep: true })
    return this.load('RECONNECT')
  }

  fail = (failure: unknown) => this.set({ error: vodErrorMessage(failure) })

  /** Once; the server also notices by itself when the channel ends. */
  leave = () => {
    if (!this.hasJoined) return
    this.hasJoined = false
    void this.session.state.leaveGamePage(VOD_GAME_CODE).catch(() => undefined)
  }

  close() {
    this.restart()
    this.cancelFallback()
    this.leave()
  }
}
