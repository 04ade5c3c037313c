import { isRecord } from '#/core/read/fields'
import type { Device } from '#/platform/device'
import type { FormPart, UploadFile } from '#/platform/fetch'

import { CAPTCHA_UNAVAILABLE, parseSmsCaptchaConfig, validCaptchaProof } from '../captcha'
import { Discovery } from '../discovery'
import { endpointUrl, sameOrigin } from '../endpoints'
import { BackendError, CaptchaError, displayMessage, maintenanceMessage, preferredRequestError } from '../errors'
import { apiLog, beginStartupStage } from '../startupLog'
import type { BackendStorage } from '../storage/BackendStorage'
import { type ApiEnvelope, type ApiRequest, isTransportFailure } from './exchange'
import {
  readAvatarReply,
  readFeedbackReply,
  readLoginReply,
  readRefreshReply,
  readSmsReply,
  readTicketReply,
  type RefreshReply,
  type TicketReply,
} from './replies'

/** Three pictures of 5 MB take that long at 2 Mbit/s. */
const UPLOAD_LIMIT_MS = 60_000

const UNCACHED = { method: 'GET', cache: 'no-store' } as const

const bearer = (accessToken: string | undefined): Record<string, string> =>
  accessToken ? { Authorization: `Bearer ${accessToken}` } : {}

const jsonPost = (body: object, accessToken?: string): ApiRequest => ({
  method: 'POST',
  headers: {
    'Content-Type': 'application/json;charset=UTF-8',
    Accept: 'application/json',
    ...bearer(accessToken),
  },
  body: JSON.stringify(body),
})

const noEndpoint = () => new BackendError('服务地址尚未加载', 'CONFIGURATION_ERROR')

/** The backend's HTTP side: its endpoints, the sign-in calls, the ticket of the realtime channel, and uploads. */
export class BackendApi extends Discovery {
  /**
   * Set by the session: exchanges its tokens, once for all who ask, and gives the new access token. Authenticated calls
   * use it when theirs has expired; the ticket's caller renews by itself.
   */
  renewAccessToken: ((refusedToken: string) => Promise<string>) | null = null

  private ticketRequest: { accessToken: string; reply: Promise<TicketReply> } | null = null
  private readonly refreshes = new Map<string, Promise<RefreshReply>>()

  constructor(
    protected override readonly device: Pick<
      Device,
      'fetch' | 'clock' | 'bootstrapUrls' | 'appVersion' | 'captchaLocalHttpAllowed'
    >,
    storage: Pick<BackendStorage, 'loadEndpointCache' | 'saveEndpointCache'>,
  ) {
    super(device, storage)
  }

  /** Leaves an API endpoint that failed, unless another call has left it already. */
  private async leaveEndpoint(failedBase: string, reason: string) {
    if (this.apiBaseUrl === failedBase && !this.rotateApiEndpoint(reason)) {
      this.invalidateDiscovery(reason, this.bootstrapSource)
    }
    await this.discover()
  }

  /** Tries each distinct endpoint at most once, however many configurations discovery yields meanwhile. */
  private async withFailover<T>(path: string, reason: string, attempt: (url: string) => Promise<T>): Promise<T> {
    await this.discover()
    if (!this.apiBaseUrl) throw noEndpoint()
    const tried = new Set<string>()
    let kept: unknown
    for (let base = this.apiBaseUrl; base && !tried.has(base); base = this.apiBaseUrl) {
      tried.add(base)
      try {
        return await attempt(endpointUrl(base, path))
      } catch (failure) {
        if (!isTransportFailure(failure)) throw failure
        kept = preferredRequestError(kept, failure)
      }
      try {
        await this.leaveEndpoint(base, reason)
      } catch (failure) {
        kept = preferredRequestError(kept, failure)
        break
      }
    }
    throw kept
  }

  /** An access token can expire while the realtime channel stays up: renews it once and repeats the call once. */
  private async withToken<T>(accessToken: string, call: (accessToken: string) => Promise<T>): Promise<T> {
    try {
      return await call(accessToken)
    } catch (failure) {
      const expired = failure instanceof BackendError && failure.code === 'UNAUTHORIZED'
      if (!expired || !this.renewAccessToken) throw failure
      return call(await this.renewAccessToken(accessToken))
    }
  }

  async postApiEnvelope(path: string, body: object, accessToken?: string, failover = false): Promise<ApiEnvelope> {
    const request = jsonPost(body, accessToken)
    const attempt = (url: string) => this.requestApiEnvelope(url, request, !!accessToken)
    if (failover) return this.withFailover(path, `request failed: ${path}`, attempt)
    await this.discover()
    return attempt(endpointUrl(this.apiEndpoint, path))
  }

  postEnvelope = this.postApiEnvelope

  async post(path: string, body: object, accessToken?: string, failover = false): Promise<unknown> {
    return (await this.postApiEnvelope(path, body, accessToken, failover)).data
  }

  postForm(path: string, form: FormPart[], accessToken: string): Promise<unknown> {
    return this.withToken(accessToken, async token => {
      await this.discover()
      const headers = { Accept: 'application/json', ...bearer(token) }
      const request = { method: 'POST', headers, body: form } as const
      const url = endpointUrl(this.apiEndpoint, path)
      const limit = form.some(({ value }) => typeof value !== 'string') ? UPLOAD_LIMIT_MS : undefined
      return (await this.requestApiEnvelope(url, request, true, limit)).data
    })
  }

  async getSmsCaptchaConfig() {
    await this.discover()
    const base = this.apiEndpoint
    const { code, message, data } = await this.requestApiEnvelope(endpointUrl(base, '/api/v1/auth/captcha/config'), {
      ...UNCACHED,
      headers: { Accept: 'application/json', 'Cache-Control': 'no-store', Pragma: 'no-cache' },
    })
    if (code !== 'OK') throw new CaptchaError(maintenanceMessage(message) ?? CAPTCHA_UNAVAILABLE)
    return parseSmsCaptchaConfig(data, base, this.device.captchaLocalHttpAllowed())
  }

  async sendSms(phone: string, deviceId: string, captchaVerifyParam?: string) {
    if (captchaVerifyParam !== undefined && !validCaptchaProof(captchaVerifyParam)) {
      throw new BackendError('安全验证凭证格式不正确，请重新验证', 'INVALID_ARGUMENT')
    }
    return readSmsReply(await this.post('/api/v1/auth/sms/send', { phone, deviceId, captchaVerifyParam }))
  }

  async login(phone: string, code: string, deviceId: string, inviteCode?: string | null) {
    const { appVersion } = this.device
    if (!appVersion) throw new BackendError('无法读取当前应用版本', 'CONFIGURATION_ERROR')
    const body = { phone, code, inviteCode: inviteCode?.trim() || null, deviceId, os: 'ANDROID', appVersion }
    return readLoginReply(await this.post('/api/v1/auth/sms/login', body, undefined, true))
  }

  /** A refresh token serves once, so callers that hold the same one share its exchange. */
  refresh(refreshToken: string, deviceId: string): Promise<RefreshReply> {
    const running = this.refreshes.get(refreshToken)
    if (running) return running
    const reply = this.post('/api/v1/auth/token/refresh', { refreshToken, deviceId })
      .then(readRefreshReply)
      .finally(() => this.refreshes.delete(refreshToken))
    this.refreshes.set(refreshToken, reply)
    return reply
  }

  async getWsTicket(accessToken: string): Promise<TicketReply> {
    while (this.ticketRequest) {
      const running = this.ticketRequest
      const sameAccessToken = running.accessToken === accessToken
      apiLog('ws-ticket-deduplicated', { sameAccessToken })
      if (sameAccessToken) return running.reply
      await running.reply.catch(() => undefined)
    }
    const request = { accessToken, reply: this.requestTicket(accessToken) }
    this.ticketRequest = request
    try {
      return await request.reply
    } finally {
      if (this.ticketRequest === request) this.ticketRequest = null
    }
  }

  private async requestTicket(accessToken: string) {
    const endStage = beginStartupStage('ws-ticket')
    try {
      const reply = readTicketReply(await this.post('/api/v1/auth/ws-ticket', {}, accessToken, true))
      endStage()
      return reply
    } catch (failure) {
      endStage('failed', { error: displayMessage(failure) })
      throw failure
    }
  }

  logout = (accessToken: string) => this.post('/api/v1/auth/logout', {}, accessToken)

  async uploadAvatar(accessToken: string, file: UploadFile) {
    return readAvatarReply(await this.postForm('/api/v1/user/avatar', [{ name: 'file', value: file }], accessToken))
  }

  async submitFeedback(accessToken: string, problemType: string, problemText: string, images: UploadFile[] = []) {
    const form: FormPart[] = [
      { name: 'problemType', value: problemType },
      { name: 'problemText', value: problemText },
      ...images.map(value => ({ name: 'images', value })),
    ]
    return readFeedbackReply(await this.postForm('/api/v1/feedback', form, accessToken))
  }

  async checkAppRelease(request: object): Promise<Record<string, unknown>> {
    const { data, message } = await this.postEnvelope('/api/v1/app/releases/check', request, undefined, true)
    const release = isRecord(data) ? data : {}
    return { ...release, message: release.message ?? message }
  }

  async getStoreProducts(accessToken: string): Promise<unknown[]> {
    if (!accessToken.trim()) throw new BackendError('登录已失效，请重新登录', 'UNAUTHORIZED')
    const attempt = async (url: string, token: string) => {
      const headers = { Accept: 'application/json', ...bearer(token), 'Cache-Control': 'no-store' }
      const { data } = await this.requestApiEnvelope(url, { ...UNCACHED, headers }, true)
      if (Array.isArray(data)) return data as unknown[]
      throw new BackendError('商品信息暂时无法读取，请稍后重试', 'PROTOCOL_ERROR', undefined, 200)
    }
    return this.withToken(accessToken, token =>
      this.withFailover('/api/v1/store/products', 'store product query failed', url => attempt(url, token)),
    )
  }

  feedbackImageUrl(path: string) {
    if (/^https?:\/\//i.test(path)) return path
    return endpointUrl(this.apiEndpoint, path.startsWith('/') ? path : `/${path}`)
  }

  /** The headers to load a picture with: the access token goes to the API's own origin and nowhere else. */
  imageHeaders = (url: string, accessToken: string): Record<string, string> =>
    this.apiBaseUrl && sameOrigin(url, this.apiBaseUrl) ? bearer(accessToken) : {}
}
