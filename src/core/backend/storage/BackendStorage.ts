import { SerialQueue } from '#/core/async/SerialQueue'
import { SingleFlight } from '#/core/async/SingleFlight'
import { isRecord } from '#/core/read/fields'
import type { Device } from '#/platform/device'

import { createId } from '../createId'
import { uniqueEndpoints } from '../endpoints'
import { BackendError } from '../errors'
import type { Tokens } from '../http/replies'
import { apiLog } from '../startupLog'
import { configNamespace } from './configNamespace'

/** The signed-in session as kept on the device: the tokens and who they belong to. */
export interface StoredSession extends Tokens {
  userId: number | string
  userNo: string
  nickname: string
  teamCounts?: unknown
}

/** What the cache looks at; the rest of the user snapshot passes through as it is. */
export interface CachedSnapshot {
  user: { id: number | string; phone?: unknown }
  wallets?: unknown
}

export interface CongVeinConfig {
  version: number
  data?: unknown[] | null
}

export interface EndpointCache {
  schemaVersion: 1
  sourceUrl: string
  apiEndpoints: readonly string[]
  wsEndpoints: readonly string[]
  savedAt: string
}

const DEVICE_ID = 'muhe-app.device-id.v1'
const ENDPOINT_CACHE = 'muhe-app.endpoint-cache.v1'
const SESSION = 'session'
const SNAPSHOTS = 'snapshots'

const isTexts = (value: unknown): value is string[] =>
  Array.isArray(value) && value.every(entry => typeof entry === 'string')

/** What the backend client keeps on the device. Caches that can't be read count as absent; the session's failures don't. */
export class BackendStorage {
  private readonly writes = new SerialQueue()
  private readonly sessionKey: string
  private readonly snapshotPrefix: string
  private readonly congVeinKey: string

  constructor(private readonly device: Pick<Device, 'secureStore' | 'storage' | 'clock' | 'bootstrapUrls'>) {
    const namespace = configNamespace(device.bootstrapUrls)
    this.sessionKey = `muhe-app.session.v2.${namespace}`
    this.snapshotPrefix = `muhe-app.bootstrap-snapshot.v2.${namespace}.`
    this.congVeinKey = `halvane.cong-vein-config.v2.${namespace}`
  }

  private readCache = async (key: string): Promise<unknown> => {
    try {
      const text = await this.device.storage.get(key)
      return text ? JSON.parse(text) : null
    } catch {
      // A cache only saves time.
      return null
    }
  }

  async loadSession(): Promise<StoredSession | null> {
    await this.writes.settled(SESSION)
    const text = await this.device.secureStore.get(this.sessionKey)
    return text ? (JSON.parse(text) as StoredSession) : null
  }

  saveSession(session: StoredSession) {
    const text = JSON.stringify(session)
    return this.writes.run(SESSION, () => this.device.secureStore.set(this.sessionKey, text))
  }

  clearSession = () => this.writes.run(SESSION, () => this.device.secureStore.delete(this.sessionKey))

  private readonly deviceId = new SingleFlight(async () => {
    const { secureStore } = this.device
    try {
      const held = await secureStore.get(DEVICE_ID)
      if (held) return held
      const id = createId('device')
      await secureStore.set(DEVICE_ID, id)
      return id
    } catch (failure) {
      apiLog('device-id-storage-failed', { errorType: failure instanceof Error ? failure.name : 'unknown' })
      throw new BackendError('无法读取设备安全信息，请重启应用后重试', 'DEVICE_STORAGE_ERROR')
    }
  })

  /** The one identifier of this installation; made on first use and kept across sign-outs. */
  getDeviceId = () => this.deviceId.run()

  async loadBootstrapSnapshot(userId: number | string): Promise<CachedSnapshot | null> {
    await this.writes.settled(SNAPSHOTS)
    const record = await this.readCache(this.snapshotPrefix + userId)
    if (!isRecord(record) || record.schemaVersion !== 1 || !isRecord(record.snapshot)) return null
    const { user, wallets } = record.snapshot
    if (!isRecord(user) || user.id !== userId || !Array.isArray(wallets)) return null
    return { ...record.snapshot, user: { ...user, id: userId } }
  }

  /** The user's phone number never reaches the unencrypted store. */
  saveBootstrapSnapshot(snapshot: CachedSnapshot) {
    const { phone: _phone, ...user } = snapshot.user
    const cachedAt = new Date(this.device.clock.now()).toISOString()
    const text = JSON.stringify({ schemaVersion: 1, cachedAt, snapshot: { ...snapshot, user } })
    return this.writes.run(SNAPSHOTS, () => this.device.storage.set(this.snapshotPrefix + user.id, text))
  }

  async clearBootstrapSnapshot(userId?: number | string) {
    if (userId === undefined) return
    await this.writes.run(SNAPSHOTS, () => this.device.storage.delete(this.snapshotPrefix + userId))
  }

  async loadCongVeinConfig(): Promise<CongVeinConfig | null> {
    const config = await this.readCache(this.congVeinKey)
    if (!isRecord(config) || !Number.isFinite(config.version) || !Array.isArray(config.data)) return null
    return { ...config, version: config.version as number, data: config.data }
  }

  async saveCongVeinConfig(config: CongVeinConfig) {
    if (config.data == null) return
    await this.device.storage.set(this.congVeinKey, JSON.stringify(config))
  }

  async loadEndpointCache(): Promise<EndpointCache | null> {
    const cache = await this.readCache(ENDPOINT_CACHE)
    if (!isRecord(cache) || cache.schemaVersion !== 1) return null
    const { sourceUrl, apiEndpoints, wsEndpoints, savedAt } = cache
    if (typeof sourceUrl !== 'string' || !isTexts(apiEndpoints) || !isTexts(wsEndpoints)) return null
    return {
      schemaVersion: 1,
      sourceUrl,
      apiEndpoints: uniqueEndpoints(apiEndpoints),
      wsEndpoints: uniqueEndpoints(wsEndpoints),
      savedAt: typeof savedAt === 'string' ? savedAt : '',
    }
  }

  async saveEndpointCache(cache: EndpointCache) {
    try {
      await this.device.storage.set(ENDPOINT_CACHE, JSON.stringify(cache))
    } catch (failure) {
      apiLog('endpoint-cache-save-failed', { error: failure instanceof Error ? failure.message : 'unknown' })
    }
  }
}
