import { Emitter } from '#/core/async/Emitter'
import { Store } from '#/core/async/Store'
import type { BackendApi } from '#/core/backend/http/BackendApi'
import type { RealtimeClient } from '#/core/backend/realtime/RealtimeClient'
import { apiLog, failureForLog } from '#/core/backend/startupLog'
import type { BackendStorage, StoredSession } from '#/core/backend/storage/BackendStorage'
import type { Timer } from '#/platform/clock'
import type { Device } from '#/platform/device'
import type { FaceVerification } from '#/platform/face/faceVerification'

import type { SessionState } from '../AppSession'
import type { SessionFeatures } from '../features'
import { readInviteShareInfo } from '../profile/inviteShare'
import { initialRetiredState } from '../RetiredState'
import { sessionChanged } from '../sessionErrors'
import type { BootstrapSnapshot } from '../types'

export interface SessionServices {
  device: Pick<Device, 'clock' | 'appState' | 'bootstrapUrls'>
  api: BackendApi
  client: RealtimeClient
  storage: BackendStorage
  features: SessionFeatures
  face: Pick<FaceVerification, 'capability' | 'createMetaInfo' | 'wasLaunched' | 'launch' | 'clear'>
  /** Counts a new user for the install statistics. */
  reportRegistration: () => void
  clearLiveQueryCache: () => void
}

const SAVE_DELAY_MS = 180
const REFRESH_DELAY_MS = 100

const initialState: SessionState = {
  ...initialRetiredState,
  connectionState: 'restoring',
  hasSession: false,
  hasVerifiedSession: false,
  sessionEpoch: 0,
  loginMessage: null,
  user: null,
  inviteShare: readInviteShareInfo(),
  teamCounts: null,
  wallets: [],
  serverClock: null,
  officialQqGroup: null,
  customerServiceConversation: null,
  initialHome: null,
  lifestyleRevision: 0,
  weeklyRewardRevision: 0,
}

/** Taken before a wait; tells after it whether the session is still the one that the step began under. */
export interface SessionMark {
  readonly epoch: number
  /** Somebody signed in or out meanwhile, or the app is closing. */
  readonly ended: boolean
  /** As `ended`, or the session turned out to be another user's. */
  readonly stale: boolean
  /** Waits for a step; fails when the session ended meanwhile. */
  still<T>(step: Promise<T>, changed?: string): Promise<T>
}

/** What all parts of the session share: the published state, who is signed in, and the user snapshot last applied. */
export class SessionCore extends Store<SessionState> {
  /** Told at the start of every epoch; "end" also forgets what a sign-in would keep. */
  readonly epochStarted = new Emitter<[by: 'sign-in' | 'end']>()

  epoch = 0
  held: StoredSession | null = null
  /** A session that could not be made to work for the moment; it stays on the device, to be tried again. */
  setAside: StoredSession | null = null
  /** The user has turned to the sign-in form, and must not be taken away from it. */
  signInBegun = false
  /** The first connection of this session has delivered. Until then nothing reconnects by itself. */
  verified = false
  snapshot: BootstrapSnapshot | null = null
  /** Local writes, counted so that a slower read does not bring the old values back. */
  profileWrites = 0
  walletWrites = 0

  /** Another one for every start, so that steps of an earlier life find themselves stale. */
  private life: object | null = null
  private saveTimer: Timer | null = null
  private refreshTimer: Timer | null = null

  constructor(readonly services: SessionServices) {
    super(initialState)
  }

  get published() {
    return this.state
  }

  get disposed() {
    return this.life === null
  }

  get userId() {
    return this.held?.userId == null ? null : String(this.held.userId)
  }

  get isActive() {
    return this.services.device.appState.current === 'active'
  }

  publish = (change: Partial<SessionState>) => this.set(change)

  /** Begins from nothing, also when the app was taken down and is put up again. */
  start() {
    this.life = {}
    this.held = null
    this.setAside = null
    this.signInBegun = false
    this.verified = false
    this.snapshot = null
    this.set({ ...initialState, ...this.lasting(), connectionState: 'restoring' })
  }

  stop() {
    this.life = null
    const { clock } = this.services.device
    clock.clear(this.saveTimer)
    clock.clear(this.refreshTimer)
    this.refreshTimer = null
  }

  mark(): SessionMark {
    const { epoch, life, userId } = this
    const ended = () => this.life === null || this.life !== life || this.epoch !== epoch
    const isOther = () => this.userId !== userId
    return {
      epoch,
      get ended() {
        return ended()
      },
      get stale() {
        return ended() || isOther()
      },
      async still(step, changed) {
        const result = await step
        if (ended()) throw sessionChanged(changed)
        return result
      },
    }
  }

  /** From here on, whatever still waits belongs to the past. The epoch rises first: only stale waiters see the close. */
  startEpoch(by: 'sign-in' | 'end', change: Partial<SessionState>) {
    this.services.clearLiveQueryCache()
    this.epoch++
    this.verified = false
    this.setAside = null
    this.signInBegun = false
    this.snapshot = null
    this.services.device.clock.clear(this.saveTimer)
    this.services.client.close()
    this.epochStarted.emit(by)
    const forgotten =
      by === 'end'
        ? { ...initialState, ...this.lasting() }
        : { hasVerifiedSession: false, teamCounts: null, initialHome: null }
    this.set({ ...forgotten, ...change, sessionEpoch: this.epoch })
  }

  /** What belongs to no user. */
  private lasting() {
    const { connectionState, loginMessage, lifestyleRevision, tribeMarketRevision, congVeinProducts } = this.state
    const sessionEpoch = this.epoch
    return { connectionState, loginMessage, lifestyleRevision, tribeMarketRevision, congVeinProducts, sessionEpoch }
  }

  /** Changes the applied snapshot along with the published state, so that the next start shows it. */
  updateSnapshot(change: (snapshot: BootstrapSnapshot) => BootstrapSnapshot) {
    if (!this.snapshot) return
    this.snapshot = change(this.snapshot)
    this.saveSnapshot()
  }

  /** Writes once, shortly after the last of a burst of changes. */
  saveSnapshot() {
    const { clock } = this.services.device
    const mark = this.mark()
    clock.clear(this.saveTimer)
    this.saveTimer = clock.setTimeout(() => {
      this.saveTimer = null
      if (mark.ended || !this.snapshot) return
      this.services.storage.saveBootstrapSnapshot(this.snapshot).catch((failure: unknown) => {
        apiLog('bootstrap-cache-save-failed', { error: failureForLog(failure) })
      })
    }, SAVE_DELAY_MS)
  }

  /** Asks live queries to read again, once for a burst of calls. */
  refreshLifestyle = () => {
    if (this.refreshTimer !== null || this.disposed) return
    this.refreshTimer = this.services.device.clock.setTimeout(() => {
      this.refreshTimer = null
      if (!this.disposed) this.set({ lifestyleRevision: this.state.lifestyleRevision + 1 })
    }, REFRESH_DELAY_MS)
  }
}
