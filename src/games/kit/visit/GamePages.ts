import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import type { GameEvent } from '#/core/session/types'
import type { AppSessionSource } from '#/core/session/useAppSession'
import type { Clock, Timer } from '#/platform/clock'

import type { GameSession } from '../page/GameSession'
import { asRecord, type LooseRecord } from '../page/looseValues'
import {
  GAME_PAGE_FALLBACK_COOLDOWN_MS,
  GAME_SERVICE_UNAVAILABLE,
  type GamePageEntryReason,
} from '../page/recoverGameError'

export interface GamePagesState {
  /** The page is the server's latest, as far as this screen knows. */
  isReady: boolean
  /** A change may have been missed, so nothing is staked before a new page has come. */
  isOutOfStep: boolean
  /** Why no page has come. */
  error: string | null
}

/** What one game makes of its pages. */
export interface PageRules {
  gameCode: string
  /** How many pushes may wait for a page. */
  maxQueued: number
  /** False for a page that is older than what is shown; fails for what is no page. */
  take: (page: LooseRecord) => boolean
  receive: (event: GameEvent) => void
  errorText: (failure: unknown) => string
  /** The game can go on with the page it has when no new one comes. */
  goesOn?: () => boolean
  /** A page was taken; the pushes that waited for it follow. */
  onPage: () => void
}

/** A busy server is asked less and less often. */
const LONGEST_PAUSE_MS = 16_000
const OUT_OF_STEP = '游戏状态正在同步，请稍候。'

/** Who stands on each game's page. A goodbye that comes late must not send a newer visit away. */
const visits = new WeakMap<AppSessionSource, Map<string, GamePages>>()

const visitsOf = (source: AppSessionSource) => {
  const known = visits.get(source) ?? new Map<string, GamePages>()
  visits.set(source, known)
  return known
}

/**
 * Enters a game's page on the server, and again whenever what is shown may be out of date. As long as the line stands, a
 * page that did not come is asked for again.
 */
export class GamePages extends Store<GamePagesState> {
  readonly gameCode: string
  private readonly runs = new Runs()
  private hasEntered = false
  private lastFallbackAt = -Infinity
  private fallback: Timer | null = null
  private queue: GameEvent[] = []
  private hasLostPushes = false
  private onItsWay: Promise<LooseRecord | null> | null = null
  /** How often entering has failed since the last page came. */
  private failures = 0

  constructor(
    private readonly clock: Clock,
    private readonly session: GameSession,
    private readonly rules: PageRules,
  ) {
    super({ isReady: false, isOutOfStep: false, error: null })
    this.gameCode = rules.gameCode
  }

  /** The channel is new or gone: what was pushed before belongs to the old one. */
  restart() {
    this.runs.cancel()
    this.onItsWay = null
    this.failures = 0
    this.queue = []
    this.hasLostPushes = false
    this.set({ isReady: false })
  }

  /** The user waits for the page, and is told why nothing comes. */
  enter = () => {
    this.set({ error: this.session.isReady ? null : GAME_SERVICE_UNAVAILABLE })
    return this.load(this.hasEntered ? 'RECONNECT' : 'ENTER')
  }

  /** Never fails; null when no new page was taken. Whoever asks while a page is on its way gets that one. */
  load = async (reason: GamePageEntryReason): Promise<LooseRecord | null> => {
    const { clock, session } = this
    if (!session.isReady || !session.isCurrent) return null
    if (this.onItsWay) return this.onItsWay
    if (reason === 'SNAPSHOT_FALLBACK') {
      const now = clock.monotonic()
      const pauseMs = this.lastFallbackAt + GAME_PAGE_FALLBACK_COOLDOWN_MS - now
      if (pauseMs > 0) {
        this.scheduleFallback(pauseMs)
        return null
      }
      this.lastFallbackAt = now
    }
    const page = this.fetch(reason)
    this.onItsWay = page
    await page
    if (this.onItsWay === page) this.onItsWay = null
    return page
  }

  private async fetch(reason: GamePageEntryReason) {
    const { session, rules } = this
    const run = this.runs.start()
    this.visits.set(this.gameCode, this)
    this.set({ isReady: false })
    try {
      const reply = await session.state.enterGamePage(rules.gameCode, reason)
      this.hasEntered = true
      if (!this.visits.has(this.gameCode)) this.leave()
      if (run.stale || !session.isCurrent) return null
      const page = asRecord(reply) ?? {}
      if (!rules.take(page)) {
        this.goWithout(OUT_OF_STEP)
        return null
      }
      this.cancelFallback()
      this.failures = 0
      this.set({ isReady: true, isOutOfStep: false, error: null })
      rules.onPage()
      this.deliverQueue()
      return page
    } catch (failure) {
      if (!run.stale) this.goWithout(rules.errorText(failure))
      return null
    }
  }

  private goWithout(error: string) {
    const isReady = this.rules.goesOn?.() ?? false
    this.set({ isReady, error })
    if (isReady) this.deliverQueue()
    this.scheduleFallback(Math.min(LONGEST_PAUSE_MS, GAME_PAGE_FALLBACK_COOLDOWN_MS * 2 ** this.failures++))
  }

  private deliverQueue() {
    const { queue, hasLostPushes } = this
    this.queue = []
    this.hasLostPushes = false
    queue.forEach(this.rules.receive)
    if (hasLostPushes) this.scheduleFallback()
  }

  /** Pushes that come while a page is on its way are laid over it. */
  receive = (event: GameEvent) => {
    if (this.state.isReady) return this.rules.receive(event)
    this.queue.push(event)
    if (this.queue.length <= this.rules.maxQueued) return
    this.queue.shift()
    this.hasLostPushes = true
  }

  /** The remedy for every gap and doubt: a whole page, soon, however many ask. */
  scheduleFallback = (delayMs = GAME_PAGE_FALLBACK_COOLDOWN_MS) => {
    this.fallback ??= this.clock.setTimeout(() => {
      this.fallback = null
      void this.load('SNAPSHOT_FALLBACK')
    }, delayMs)
  }

  cancelFallback = () => {
    this.clock.clear(this.fallback)
    this.fallback = null
  }

  /** Nothing is staked until a page has come. */
  resynchronise = () => {
    this.set({ isOutOfStep: true })
    return this.load('RECONNECT')
  }

  fail = (failure: unknown) => this.set({ error: this.rules.errorText(failure) })

  private get visits() {
    return visitsOf(this.session.source)
  }

  /** Once; the server also notices by itself when the channel ends. */
  private leave() {
    const { gameCode, visits, session, hasEntered } = this
    if (visits.get(gameCode) === this) visits.delete(gameCode)
    this.hasEntered = false
    if (!hasEntered || visits.has(gameCode) || !session.isSameUser) return
    const left = session.state.leaveGamePage(gameCode).catch(() => undefined)
    // A busy server is told twice, the second time perhaps after the user has come back. A page on its way tells nothing
    // of that: it may have been written before.
    void left.then(() => visits.get(gameCode)?.onItsWay).then(() => visits.get(gameCode)?.scheduleFallback())
  }

  close = () => {
    this.restart()
    this.cancelFallback()
    this.leave()
  }
}
