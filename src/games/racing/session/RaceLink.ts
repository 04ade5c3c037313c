import { type Run, Runs } from '#/core/async/Runs'
import { SerialQueue } from '#/core/async/SerialQueue'
import { Store } from '#/core/async/Store'
import type { Clock } from '#/platform/clock'
import type { KeyValueStore } from '#/platform/storage'

import type { RacingApi } from '../protocol/racingApi'
import { dfjcUserId } from '../protocol/raceFields'
import type { DfjcWallet } from '../protocol/state'
import { type DfjcSessionState, initialState, nothingLoading } from './DfjcSessionState'

export interface RaceSessionOptions {
  api: RacingApi
  userId: string
  /** Names the backend, so that each has orders of its own. */
  backendKey: string
  isSessionCurrent: () => boolean
  storage: KeyValueStore
  requestId: () => string
  /** Hands a newer balance to the rest of the app. */
  applyWallet: (wallet: DfjcWallet) => void
  readWallets: () => Promise<DfjcWallet[]>
  clock: Clock
}

/** The one list of the configured addresses, whatever their order. */
export const backendKeyOf = (urls: string) =>
  urls
    .split(',')
    .map(url => url.trim())
    .filter(Boolean)
    .sort()
    .join(',')

export const dfjcPendingKey = (backendKey: string, userId: string) =>
  `dfjc:orders:v2:${encodeURIComponent(backendKey)}:${encodeURIComponent(userId)}`

/** The session that was opened last for each user and backend. */
const activeDfjcSessions = new Map<string, RaceLink>()
/** Entering and leaving of one user take turns, across sessions. */
const pageSteps = new SerialQueue()

/** Tells whether the activation in which a step began still goes on. */
export type IsAlive = () => boolean

/**
 * What the parts of a race session share: its published state, and whether it still counts. A step asks `mark()` before it
 * waits, and publishes nothing once the answer is no.
 */
export class RaceLink extends Store<DfjcSessionState> {
  readonly key: string
  isActive = false
  /** The game page was entered during this activation. */
  isEntered = false
  private readonly activations = new Runs()
  private activation: Run = this.activations.start()

  constructor(readonly options: RaceSessionOptions) {
    super(initialState)
    this.key = dfjcPendingKey(options.backendKey, options.userId)
  }

  publish = (change: Partial<DfjcSessionState>) =>
    this.set(change.notice ? { ...change, noticeNo: this.state.noticeNo + 1 } : change)

  get isAlive() {
    return this.isActive && this.options.isSessionCurrent() && activeDfjcSessions.get(this.key) === this
  }

  mark(): IsAlive {
    const { activation } = this
    return () => !activation.stale && this.isAlive
  }

  /** Ends every step under way and begins anew. */
  switchTo(isActive: boolean) {
    this.isActive = isActive
    this.isEntered = false
    this.activation = this.activations.start()
    this.set({
      status: isActive ? 'connecting' : 'offline',
      error: '',
      pending: false,
      pendingAssets: {},
      retryOrder: null,
      panelLoading: nothingLoading,
    })
    if (isActive) activeDfjcSessions.set(this.key, this)
    else if (activeDfjcSessions.get(this.key) === this) activeDfjcSessions.delete(this.key)
    else return false
    return true
  }

  enterPage = (isAlive: IsAlive) =>
    pageSteps.run(this.key, async () => {
      if (!isAlive()) return null
      const sentAt = this.options.clock.now()
      return { reply: await this.options.api.enterDfjc(), sentAt }
    })

  /** Unless somebody has come back by the time that it is its turn. */
  leavePage() {
    const leave = async () => {
      if (this.options.isSessionCurrent() && !activeDfjcSessions.has(this.key)) await this.options.api.leaveDfjc()
    }
    // A page that was not left costs some pushes that nobody hears.
    void pageSteps.run(this.key, leave).catch(() => undefined)
  }

  /** The server's time, as well as it is known. */
  serverNow = () => this.options.clock.now() + this.state.clockOffset

  /** What names nobody is the user's own. */
  isOwn = (userId: unknown) => userId === undefined || dfjcUserId(userId) === this.options.userId
}
