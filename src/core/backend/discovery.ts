import { SingleFlight } from '#/core/async/SingleFlight'
import { fields, isRecord } from '#/core/read/fields'
import type { Device } from '#/platform/device'

import type { WebsocketProtocol } from './codec/frame'
import { type Endpoints, normalizeLoopbackEndpoints, uniqueEndpoints } from './endpoints'
import { BackendError, displayMessage, preferredRequestError } from './errors'
import { createExchange, isTransportFailure, type RequestApiEnvelope } from './http/exchange'
import { apiLog, beginStartupStage } from './startupLog'
import type { BackendStorage } from './storage/BackendStorage'

export interface BootstrapConfig extends Endpoints {
  configVersion?: unknown
  websocketProtocol: WebsocketProtocol
}

const DISCOVERY_TIMEOUT_MS = 3000

const configurationError = (message: string) => new BackendError(message, 'CONFIGURATION_ERROR')
const incomplete = () => configurationError('服务端启动配置不完整')

const endpointList = (value: unknown) =>
  Array.isArray(value) && value.every(entry => typeof entry === 'string') ? uniqueEndpoints(value) : []

const readConfig = (data: unknown, sourceUrl: string): BootstrapConfig => {
  const row = fields(data, incomplete)
  const apiEndpoints = endpointList(row.record.apiEndpoints)
  const wsEndpoints = endpointList(row.record.wsEndpoints)
  if (!apiEndpoints.length || !wsEndpoints.length) throw incomplete()
  const websocketProtocol = row.object('websocketProtocol', protocol => ({
    wireVersion: protocol.integer('wireVersion', 2, 2),
    compressions: endpointList(protocol.record.compressions),
    compressionThresholdBytes: protocol.integer('compressionThresholdBytes'),
    compressionMinSavingPercent: protocol.measure('compressionMinSavingPercent'),
    maxDecompressedBytes: protocol.integer('maxDecompressedBytes'),
    maxWireMessageBytes: protocol.integer('maxWireMessageBytes'),
    heartbeatIntervalSeconds: protocol.optional('heartbeatIntervalSeconds', protocol.measure),
    idleTimeoutSeconds: protocol.optional('idleTimeoutSeconds', protocol.measure),
  }))
  const endpoints = normalizeLoopbackEndpoints({ apiEndpoints, wsEndpoints }, sourceUrl)
  return { ...endpoints, configVersion: row.record.configVersion, websocketProtocol }
}

/** A list of endpoints, best first, and the one in use. It never wraps round: its end means to discover anew. */
class EndpointList {
  list: readonly string[] = []
  index = 0

  get current() {
    return this.list[this.index]
  }

  restart(list: readonly string[]) {
    this.list = uniqueEndpoints(list)
    this.index = 0
  }

  /** Takes a new list without leaving an endpoint that works. */
  replace(list: readonly string[]) {
    const { current } = this
    this.restart(list)
    this.index = Math.max(0, current === undefined ? 0 : this.list.indexOf(current))
  }

  rotate() {
    if (this.index >= this.list.length - 1) return false
    this.index++
    return true
  }
}

/** Finds the backend's endpoints through the configured bootstrap URLs, and walks along them when one fails. */
export class Discovery {
  protected readonly requestApiEnvelope: RequestApiEnvelope
  private bootstrap: BootstrapConfig | null = null
  private source: string | null = null
  private excludedSource: string | null = null
  private readonly api = new EndpointList()
  private readonly ws = new EndpointList()
  private readonly search = new SingleFlight(() => this.findBackend())

  constructor(
    protected readonly device: Pick<Device, 'fetch' | 'clock' | 'bootstrapUrls'>,
    private readonly storage: Pick<BackendStorage, 'loadEndpointCache' | 'saveEndpointCache'>,
  ) {
    this.requestApiEnvelope = createExchange(device)
  }

  /** Nothing while no configuration is held: every HTTP call then discovers first. */
  protected get apiBaseUrl() {
    return this.bootstrap ? this.api.current : undefined
  }

  get apiEndpoint() {
    if (!this.apiBaseUrl) throw configurationError('服务地址尚未加载')
    return this.apiBaseUrl
  }

  get wsEndpoint() {
    if (!this.ws.current) throw configurationError('实时服务地址尚未加载')
    return this.ws.current
  }

  get wsEndpointsList() {
    return [...this.ws.list]
  }

  get websocketProtocol() {
    if (!this.bootstrap) throw configurationError('服务配置尚未加载')
    return this.bootstrap.websocketProtocol
  }

  /** The bootstrap URL that served the held configuration. */
  get bootstrapSource() {
    return this.source
  }

  discover = async (): Promise<BootstrapConfig> => this.bootstrap ?? this.search.run()

  private async candidates() {
    const configured = uniqueEndpoints(this.device.bootstrapUrls)
    const excluded = this.excludedSource
    this.excludedSource = null
    const lastGood = (await this.storage.loadEndpointCache())?.sourceUrl
    // The excluded source comes last: should every other fail too, asking it again beats giving up.
    const rank = (url: string) => (url === excluded ? 1 : url === lastGood ? -1 : 0)
    return configured.sort((one, other) => rank(one) - rank(other))
  }

  private async findBackend(): Promise<BootstrapConfig> {
    const candidates = await this.candidates()
    const endStage = beginStartupStage('bootstrap', { candidateCount: candidates.length })
    try {
      if (!candidates.length) throw configurationError('尚未配置服务入口，请设置 EXPO_PUBLIC_BOOTSTRAP_URLS')
      const config = await this.askInTurn(candidates)
      const { configVersion } = config
      const found = { apiEndpoint: this.api.current, wsEndpoint: this.ws.current, configVersion }
      apiLog('bootstrap-ready', found)
      endStage('success', found)
      return config
    } catch (failure) {
      endStage('failed', { error: displayMessage(failure) })
      throw failure
    }
  }

  private async askInTurn(candidates: string[]) {
    let kept: unknown
    for (const url of candidates) {
      try {
        const request = { method: 'GET', headers: { Accept: 'application/json' } } as const
        const { data } = await this.requestApiEnvelope(url, request, false, DISCOVERY_TIMEOUT_MS)
        const config = readConfig(data, url)
        this.setBootstrap(config, url)
        return config
      } catch (failure) {
        apiLog('bootstrap-failed', { url, error: displayMessage(failure) })
        if (!isTransportFailure(failure)) throw failure
        kept = preferredRequestError(kept, failure)
      }
    }
    throw kept ?? new BackendError('无法连接服务入口')
  }

  setBootstrap(config: BootstrapConfig, sourceUrl?: string) {
    this.bootstrap = config
    this.api.restart(config.apiEndpoints)
    this.ws.restart(config.wsEndpoints)
    this.excludedSource = null
    if (!sourceUrl) return
    this.source = sourceUrl
    void this.storage.saveEndpointCache({
      schemaVersion: 1,
      sourceUrl,
      apiEndpoints: this.api.list,
      wsEndpoints: this.ws.list,
      savedAt: new Date(this.device.clock.now()).toISOString(),
    })
  }

  /** Drops the held configuration. The next discovery, and only that one, asks the excluded URL last. */
  invalidateDiscovery(reason: string, excludedUrl: string | null = null) {
    this.bootstrap = null
    this.source = null
    this.excludedSource = excludedUrl
    apiLog('bootstrap-invalidated', { reason })
  }

  private takeLists(reply: unknown, take: (endpoints: EndpointList, list: readonly string[]) => void) {
    if (!this.bootstrap || !isRecord(reply)) return
    const lists = { apiEndpoints: endpointList(reply.apiEndpoints), wsEndpoints: endpointList(reply.wsEndpoints) }
    const { apiEndpoints, wsEndpoints } = this.source ? normalizeLoopbackEndpoints(lists, this.source) : lists
    // A reply without a list leaves the held one in use.
    if (apiEndpoints.length) take(this.api, apiEndpoints)
    if (wsEndpoints.length) take(this.ws, wsEndpoints)
    this.bootstrap = { ...this.bootstrap, apiEndpoints: this.api.list, wsEndpoints: this.ws.list }
  }

  /** A sign-in starts both lists afresh. */
  applyLoginEndpoints = (reply: unknown) => this.takeLists(reply, (endpoints, list) => endpoints.restart(list))

  /** A ticket never moves the client off an endpoint that works. */
  applyTicketEndpoints = (reply: unknown) => this.takeLists(reply, (endpoints, list) => endpoints.replace(list))

  rotateApiEndpoint(reason: string) {
    const moved = this.api.rotate()
    if (moved) apiLog('api-endpoint-rotated', { reason, endpointIndex: this.api.index })
    return moved
  }

  rotateWsEndpoint(reason: string) {
    const moved = this.ws.rotate()
    if (moved) apiLog('ws-endpoint-rotated', { reason, endpointIndex: this.ws.index })
    return moved
  }
}
