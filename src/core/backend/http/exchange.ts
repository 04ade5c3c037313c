import { isRecord } from '#/core/read/fields'
import type { Device } from '#/platform/device'
import type { HttpRequest } from '#/platform/fetch'
import { UnknownPicture } from '#/platform/photos/withoutNotes'

import { parseLosslessJson } from '../codec/losslessJson'
import { BackendError } from '../errors'
import { apiLog, requestBodyForLog } from '../startupLog'

export interface ApiEnvelope {
  success: true
  code?: unknown
  message?: unknown
  data?: unknown
}

export type ApiRequest = Omit<HttpRequest, 'signal'>

/** One exchange with its JSON envelope. A refusal carries the server's code, text, status and data. */
export type RequestApiEnvelope = (
  url: string,
  request: ApiRequest,
  authenticated?: boolean,
  timeoutMs?: number,
) => Promise<ApiEnvelope>

const textOr = (value: unknown, otherwise: string) => (typeof value === 'string' && value ? value : otherwise)

export const createExchange =
  ({ fetch, clock }: Pick<Device, 'fetch' | 'clock'>): RequestApiEnvelope =>
  async (url, request, authenticated = false, timeoutMs = 10_000) => {
    const { method } = request
    const abort = new AbortController()
    const timer = clock.setTimeout(() => abort.abort(), timeoutMs)
    const startedAt = clock.monotonic()
    apiLog('request', () => ({ method, url, body: requestBodyForLog(url, request.body), authenticated }))
    try {
      const { status, text } = await fetch(url, { ...request, signal: abort.signal })
      const body = parseLosslessJson(text)
      apiLog('response', () => ({ method, url, status, durationMs: clock.monotonic() - startedAt, body }))
      if (body === null) throw new SyntaxError('The reply is empty')
      const envelope = isRecord(body) ? body : {}
      if (status >= 200 && status < 300 && envelope.success === true) return { ...envelope, success: true }
      const message = textOr(envelope.message, '服务请求失败')
      throw new BackendError(message, textOr(envelope.code, 'NETWORK_ERROR'), undefined, status, envelope.data)
    } catch (failure) {
      if (failure instanceof BackendError) throw failure
      if (failure instanceof UnknownPicture) throw new BackendError('请选择 JPG 或 PNG 图片', 'INVALID_ARGUMENT')
      const message = abort.signal.aborted ? '请求超时，请稍后重试' : '网络连接失败，请稍后重试'
      apiLog('failure', () => ({ method, url, durationMs: clock.monotonic() - startedAt, error: message }))
      throw new BackendError(message)
    } finally {
      clock.clear(timer)
    }
  }

/** Another endpoint may do better: this one gave no answer, or failed by itself. A refusal is final everywhere. */
export const isTransportFailure = (failure: unknown) =>
  !(failure instanceof BackendError) || failure.status === undefined || failure.status >= 500
