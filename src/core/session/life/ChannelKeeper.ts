import { Runs } from '#/core/async/Runs'
import type { WebsocketProtocol } from '#/core/backend/codec/frame'
import { BackendError, maintenanceMessage } from '#/core/backend/errors'
import type { RealtimeHandlers } from '#/core/backend/realtime/Connection'
import { apiLog, failureForLog } from '#/core/backend/startupLog'
import { type Timer, wait } from '#/platform/clock'
import type { Lifecycle } from '#/platform/appState'

import type { SessionState } from '../AppSession'
import type { Profile } from '../profile/Profile'
import { refreshIdentity } from '../profile/verifyFaceIdentity'
import type { PushDispatcher } from '../pushes/PushDispatcher'
import { isSessionError, OtherAccountError } from '../sessionErrors'
import { applyBootstrapSnapshot, congVeinProducts } from '../snapshot/applyBootstrapSnapshot'
import { readSnapshot } from '../snapshot/normalize'
import { resumeServerClock } from '../snapshot/serverClock'
import type { BootstrapSnapshot } from '../types'
import type { SessionCore, SessionMark } from './SessionCore'
import type { SessionEnd } from './SessionEnd'
import type { TokenRenewal } from './TokenRenewal'

const FIRST_DELAY_MS = 1000
const MAX_DELAY_MS = 30_000
const HEALTH_CHECK_MS = 2000
const CONFIG_SAVE_DELAY_MS = 180

/** What the server decided for good; asking again by itself would not change it. */
const FINAL_CODES = new Set(['UNAUTHORIZED', 'FORBIDDEN', 'INVALID_ARGUMENT', 'CONFIGURATION_ERROR', 'PROTOCOL_ERROR'])

export const mayBeTriedAgain = (failure: unknown) => !(failure instanceof BackendError && FINAL_CODES.has(failure.code))

/** Keeps the realtime channel of the signed-in session open: connects, reconnects, and checks it after a pause. */
export class ChannelKeeper {
  /** The epoch whose channel has delivered its snapshot. */
  private readyEpoch: number | null = null
  private inFlight: Promise<void> | null = null
  private reconnectTimer: Timer | null = null
  private configTimer: Timer | null = null
  private attempts = 0
  private readonly foregroundChecks = new Runs()
  private previousState: Lifecycle = 'active'
  private stopWatching = () => {}

  constructor(
    private readonly core: SessionCore,
    private readonly profile: Profile,
    private readonly pushes: PushDispatcher,
    private readonly tokens: TokenRenewal,
    private readonly sessionEnd: SessionEnd,
  ) {
    core.epochStarted.subscribe(() => {
      this.readyEpoch = null
      this.inFlight = null
      this.attempts = 0
      this.cancelReconnect()
    })
  }

  /** The channel of the present session is open and has delivered its snapshot. */
  get isReady() {
    return this.readyEpoch === this.core.epoch && this.core.services.client.isReady()
  }

  start() {
    const { appState } = this.core.services.device
    this.previousState = appState.current
    this.core.services.client.setAppActive(this.core.isActive)
    this.stopWatching = appState.subscribe(this.followAppState)
  }

  stop() {
    this.stopWatching()
    this.core.services.device.clock.clear(this.configTimer)
    this.cancelReconnect()
    this.foregroundChecks.cancel()
    this.readyEpoch = null
    this.inFlight = null
    this.core.services.client.close()
  }

  retry = async () => {
    this.attempts = 0
    this.cancelReconnect()
    await this.connect()
  }

  /** The only way in which the channel is opened; callers during an attempt share it. */
  connect = async (): Promise<void> => {
    if (this.inFlight) {
      apiLog('ws-connect-deduplicated')
      return this.inFlight
    }
    if (this.isReady) return apiLog('ws-connect-reused')
    if (!this.core.isActive) {
      this.core.publish({ connectionState: 'offline' })
      return apiLog('ws-connect-deferred', { reason: 'background' })
    }
    const attempt = this.attempt().finally(() => {
      if (this.inFlight === attempt) this.inFlight = null
    })
    this.inFlight = attempt
    return attempt
  }

  private async attempt() {
    const { core } = this
    const { storage, api } = core.services
    if (!core.held) return
    const mark = core.mark()
    this.cancelReconnect()
    core.publish({ connectionState: 'connecting' })
    try {
      core.publish(congVeinProducts(await mark.still(storage.loadCongVeinConfig())) ?? {})
      // Another call's trouble may make the client drop its configuration before the socket opens.
      const { websocketProtocol } = await mark.still(api.discover())
      const ticket = await this.getTicket(mark)
      this.pushes.hold()
      await this.openSocket(mark, ticket, websocketProtocol)
    } catch (failure) {
      if (mark.ended) return
      await this.fail(failure)
      throw failure
    }
  }

  private async fail(failure: unknown) {
    this.lose()
    if (isSessionError(failure)) {
      await this.sessionEnd.terminate('登录状态已失效，请重新登录', 'realtime authorization failed')
      return
    }
    this.core.publish({ connectionState: 'offline' })
    // Maintenance ends by itself, and nobody tells the app when.
    if (!mayBeTriedAgain(failure) && !maintenanceMessage(failure)) return
    this.leaveSource('realtime connection failed')
    this.scheduleReconnect()
  }

  private lose() {
    if (this.readyEpoch === this.core.epoch) this.readyEpoch = null
    this.pushes.hold()
  }

  /** Skipping the only source there is would leave nothing to ask. */
  private leaveSource(reason: string) {
    const { api, device } = this.core.services
    const hasOthers = new Set(device.bootstrapUrls).size > 1
    api.invalidateDiscovery(reason, hasOthers ? api.bootstrapSource : null)
  }

  private async getTicket(mark: SessionMark) {
    const { core } = this
    const { api } = core.services
    const accessToken = core.held?.accessToken ?? ''
    try {
      return await mark.still(api.getWsTicket(accessToken))
    } catch (failure) {
      if (mark.ended || !isSessionError(failure)) throw failure
    }
    return mark.still(api.getWsTicket(await this.tokens.renew(mark, accessToken)))
  }

  private async openSocket(
    mark: SessionMark,
    firstTicket: Awaited<ReturnType<typeof this.getTicket>>,
    protocol: WebsocketProtocol,
  ) {
    const { core } = this
    const { api, client } = core.services
    const tried = new Set<string>()
    let ticket = firstTicket
    api.applyTicketEndpoints(ticket)
    for (;;) {
      const endpoint = api.wsEndpoint
      tried.add(endpoint)
      try {
        const handlers = this.handlersOf(mark)
        return await mark.still(client.connect(endpoint, ticket.ticket, protocol, handlers))
      } catch (failure) {
        const hasNext = !mark.ended && mayBeTriedAgain(failure) && api.rotateWsEndpoint('websocket connection failed')
        if (!hasNext) throw failure
        ticket = await this.getTicket(mark)
        api.applyTicketEndpoints(ticket)
        if (tried.has(api.wsEndpoint)) throw failure
      }
    }
  }

  private handlersOf(mark: SessionMark): RealtimeHandlers {
    const { clock } = this.core.services.device
    const askedAt = clock.monotonic()
    return {
      onReady: reply => {
        if (!mark.ended) this.handleReady(mark, readSnapshot(reply), clock.monotonic() - askedAt)
      },
      onPush: push => {
        if (!mark.ended && this.core.held) this.pushes.dispatch(push)
      },
      onClose: () => {
        if (!mark.ended && this.core.held) this.handleClose()
      },
    }
  }

  private readInitialHome({ home }: BootstrapSnapshot): SessionState['initialHome'] {
    const { core } = this
    const { features, device } = core.services
    if (core.verified || !features.readMovementHome) return null
    try {
      return { receivedAt: device.clock.monotonic(), data: features.readMovementHome(home) }
    } catch {
      // The reader's own text speaks of a refresh, which nobody can do before the session stands.
      throw new BackendError('首页数据未同步完整，请重新登录', 'PROTOCOL_ERROR')
    }
  }

  private handleReady(mark: SessionMark, received: BootstrapSnapshot, wayMs: number) {
    const { core } = this
    const { storage } = core.services
    if (!core.held) return
    if (core.userId !== null && core.userId !== String(received.user.id)) throw new OtherAccountError()
    const initialHome = this.readInitialHome(received)
    core.held = { ...core.held, userId: received.user.id }
    this.readyEpoch = mark.epoch
    const snapshot = applyBootstrapSnapshot(core, received, 'server', wayMs)
    this.attempts = 0
    const { id: userId, userNo = '', nickname = '' } = snapshot.user
    core.held = { ...core.held, userId, userNo, nickname }
    storage.saveSession(core.held).catch((failure: unknown) => {
      apiLog('session-save-failed', { error: failureForLog(failure) })
    })
    core.publish(congVeinProducts(snapshot.congVeinConfig) ?? {})
    this.pushes.release()
    core.publish({ connectionState: 'ready', ...(initialHome && { initialHome }) })
    core.refreshLifestyle()
    core.saveSnapshot()
    this.saveCongVeinConfig(mark, snapshot)
    apiLog('session-ready')
    if (!snapshot.home) this.readIdentity()
  }

  private saveCongVeinConfig(mark: SessionMark, { congVeinConfig }: BootstrapSnapshot) {
    const { device, storage } = this.core.services
    const { version, data } = congVeinConfig ?? {}
    if (typeof version !== 'number' || !Array.isArray(data)) return
    device.clock.clear(this.configTimer)
    this.configTimer = device.clock.setTimeout(() => {
      if (mark.ended) return
      storage.saveCongVeinConfig({ ...congVeinConfig, version, data }).catch((failure: unknown) => {
        apiLog('cong-vein-cache-save-failed', { error: failureForLog(failure) })
      })
    }, CONFIG_SAVE_DELAY_MS)
  }

  /** Only the newer form of the snapshot tells whether the user is verified. */
  private readIdentity() {
    const take = (identity: unknown) => {
      const { user } = this.core.published
      const isVerified =
        typeof identity === 'object' && identity !== null && 'verified' in identity && identity.verified
      if (user) this.core.publish({ user: { ...user, identityVerified: isVerified === true } })
    }
    refreshIdentity(this.core).then(take, (failure: unknown) => {
      apiLog('identity-initial-sync-failed', { error: failureForLog(failure) })
    })
  }

  private handleClose() {
    const reason = 'websocket closed unexpectedly'
    this.lose()
    this.core.publish({ connectionState: 'offline' })
    if (!this.core.services.api.rotateWsEndpoint(reason)) this.leaveSource(reason)
    this.scheduleReconnect()
  }

  private cancelReconnect() {
    this.core.services.device.clock.clear(this.reconnectTimer)
    this.reconnectTimer = null
  }

  private scheduleReconnect() {
    const { core, attempts } = this
    // Before the first connection has delivered, its verification alone decides what is tried again.
    if (core.disposed || !core.held || !core.verified || this.reconnectTimer !== null) return
    if (!core.isActive) return apiLog('ws-reconnect-deferred', { reason: 'background' })
    this.attempts++
    const delayMs = Math.min(MAX_DELAY_MS, FIRST_DELAY_MS * 2 ** attempts)
    apiLog('ws-reconnect-scheduled', { attempt: this.attempts, delayMs })
    this.reconnectTimer = core.services.device.clock.setTimeout(() => {
      this.reconnectTimer = null
      // Its own failure path has arranged the next attempt.
      this.connect().catch(() => undefined)
    }, delayMs)
  }

  private followAppState = (nextState: Lifecycle) => {
    const { core, previousState } = this
    this.previousState = nextState
    core.services.client.setAppActive(nextState === 'active')
    if (nextState !== 'active') {
      this.foregroundChecks.cancel()
      this.cancelReconnect()
      return apiLog('ws-background-paused', { previousState, nextState })
    }
    if (previousState === 'active' || core.disposed || !core.held) return
    apiLog('ws-foreground-check', { previousState })
    const { serverClock } = core.published
    if (serverClock) core.publish({ serverClock: resumeServerClock(serverClock, core.services.device.clock) })
    this.attempts = 0
    this.cancelReconnect()
    this.checkChannel().catch((failure: unknown) => {
      apiLog('ws-foreground-reconnect-failed', { error: failureForLog(failure) })
    })
  }

  /** Until the server tells its time, the phone's clock alone says how long the pause was, and anyone can set that. */
  private async readProfile(isWanted: () => boolean) {
    for (let delayMs = FIRST_DELAY_MS; isWanted(); delayMs = Math.min(MAX_DELAY_MS, delayMs * 2)) {
      try {
        await this.profile.refresh(true)
        return
      } catch (failure) {
        apiLog('foreground-profile-refresh-failed', { error: failureForLog(failure) })
        if (!mayBeTriedAgain(failure)) return
      }
      await wait(this.core.services.device.clock, delayMs)
    }
  }

  /** A socket that slept may look open and be dead. */
  private async checkChannel() {
    const { core } = this
    const { client, api } = core.services
    const mark = core.mark()
    const check = this.foregroundChecks.start()
    if (client.isReady()) {
      try {
        await client.checkHealth(HEALTH_CHECK_MS)
        if (check.stale || mark.ended || !client.isReady()) return
        core.publish({ connectionState: 'ready' })
        apiLog('ws-foreground-healthy')
        return void this.readProfile(() => !check.stale && !mark.ended && client.isReady())
      } catch (failure) {
        const isReplaced = failure instanceof BackendError && failure.code === 'STALE_REQUEST'
        if (check.stale || mark.ended || isReplaced) return
        apiLog('ws-foreground-health-failed', { error: failureForLog(failure) })
        this.readyEpoch = null
        client.close()
        api.invalidateDiscovery('foreground health check failed')
      }
    }
    await this.connect()
  }
}
