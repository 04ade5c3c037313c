import { Emitter } from '#/core/async/Emitter'
import { SerialQueue } from '#/core/async/SerialQueue'
import { device } from '#/platform/device'
import type { PersistentStore } from '#/platform/storage'

export type QueryDependency = string | number | boolean | null | undefined

export const liveQueryKey = (cacheKey: string, dependencies: readonly QueryDependency[]): string =>
  // An empty list stands for undefined, which JSON would turn into null.
  JSON.stringify([cacheKey, ...dependencies.map(value => (value === undefined ? [] : value))])

interface WriteToken {
  readonly account: string
  readonly key: string
  readonly address: string
  readonly isDropped: () => boolean
}

const DEVICE_PREFIX = 'muhe.live-query.v1:'

const addressOf = (...parts: string[]) => JSON.stringify(parts)
// Without the session, so that a restart finds it again.
const deviceKey = (account: string, key: string) => DEVICE_PREFIX + addressOf(account, key)

/** The last value of every cached query: in memory for each account and session, on the device for each account. */
export class LiveQueryCache {
  private readonly values = new Map<string, unknown>()
  private readonly drops = new Map<string, number>()
  private clears = 0
  private current = ''
  private readonly dropped = new Emitter<[key?: string, errorCode?: string]>()
  private readonly deviceSteps = new SerialQueue()

  constructor(private readonly storage: PersistentStore) {}

  /** Called with the key and code of a dropped entry, with nothing when every entry went. */
  subscribe = this.dropped.subscribe

  peek = (account: string, session: string, key: string): unknown => this.values.get(addressOf(account, session, key))

  activate(account: string, session: string) {
    const current = addressOf(account, session)
    if (current === this.current) return
    this.current = current
    this.values.clear()
  }

  begin(account: string, session: string, key: string): WriteToken {
    const address = addressOf(account, session, key)
    const { clears } = this
    const drops = this.drops.get(address)
    const isDropped = () => clears !== this.clears || drops !== this.drops.get(address)
    return { account, key, address, isDropped }
  }

  write(token: WriteToken | undefined, data: unknown, persist = false) {
    if (!token || token.isDropped()) return
    this.values.set(token.address, data)
    if (!persist) return
    void this.onDevice(async () => {
      if (!token.isDropped()) await this.storage.set(deviceKey(token.account, token.key), JSON.stringify({ data }))
    })
  }

  async hydrate(account: string, session: string, key: string): Promise<unknown> {
    const { isDropped } = this.begin(account, session, key)
    const text = await this.onDevice(() => this.storage.get(deviceKey(account, key)))
    if (!text || isDropped()) return undefined
    try {
      return (JSON.parse(text) as { data?: unknown }).data
    } catch {
      // Unreadable counts as absent: the fetch brings the value.
      return undefined
    }
  }

  drop(account: string, session: string, key: string, errorCode?: string) {
    const address = addressOf(account, session, key)
    this.values.delete(address)
    this.drops.set(address, (this.drops.get(address) ?? 0) + 1)
    void this.onDevice(() => this.storage.delete(deviceKey(account, key)))
    this.dropped.emit(key, errorCode)
  }

  clear() {
    this.values.clear()
    this.drops.clear()
    this.clears++
    void this.onDevice(async () => {
      for (const key of await this.storage.keys(DEVICE_PREFIX)) await this.storage.delete(key)
    })
    this.dropped.emit()
  }

  // A cache only saves time, so a failing device is no failure here.
  private onDevice = <T>(step: () => Promise<T>): Promise<T | undefined> =>
    this.deviceSteps.run('', step).catch(() => undefined)
}

export const liveQueryCache = new LiveQueryCache(device.storage)

/** At sign-in, sign-out and a forced end: nothing read for one user stays, in memory or on the device. */
export const clearLiveQueryCache = () => liveQueryCache.clear()
