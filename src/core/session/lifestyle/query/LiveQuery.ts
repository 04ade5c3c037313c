import { Emitter } from '#/core/async/Emitter'
import { type Run, Runs } from '#/core/async/Runs'
import { maintenanceMessage } from '#/core/backend/errors'
import { errorCode, failureText } from '#/core/journal/codedError'
import type { Device } from '#/platform/device'

import type { LifestyleApi } from '../LifestyleApi'
import { keepEqual } from './keepEqual'
import type { LiveQueryCache } from './liveQueryCache'

export interface LiveQueryOptions<T = unknown> {
  /** Shown from the first render on, until the cache or a read knows better. */
  initialData?: T
  /** Shares the last value with every query of the same key and dependencies, so that a screen opens with it. */
  cacheKey?: string
  /** With a cache key: keeps the value over restarts of the app. */
  persist?: boolean
  /** 60,000 when not given; 0 turns polling off. */
  pollMs?: number
  /** False: no new read after every change of the account. */
  refreshOnRevision?: boolean
}

export interface LiveQueryResult<T> {
  readonly data: T | undefined
  readonly loading: boolean
  /** Nothing to show yet, and something is on its way. */
  readonly initialLoading: boolean
  /** The user pulled to refresh. */
  readonly refreshing: boolean
  readonly error: string | undefined
  readonly errorCode: string | undefined
  /** Pull to refresh: reads, or reconnects first. Never rejects. */
  readonly refresh: () => Promise<void>
  /** Reads quietly. Never rejects. */
  readonly revalidate: () => Promise<void>
}

/** What one render of the screen asks for. */
export interface LiveQueryInputs<T> extends LiveQueryOptions<T> {
  api: LifestyleApi
  isFocused: boolean
  /** From `liveQueryKey`. */
  key: string
  fetch: () => Promise<T>
}

interface LiveQueryState<T> {
  /** The session and query that the rest belongs to. */
  owner: string
  data: T | undefined
  loading: boolean
  hydrating: boolean
  refreshing: boolean
  error?: string
  errorCode?: string
}

const DEFAULT_POLL_MS = 60_000
// With one of these the server says that there is nothing to see, or no longer for this user.
const DEFINITE_FAILURES = new Set(['NOT_FOUND', 'FORBIDDEN', 'UNAUTHORIZED', 'STALE_REQUEST'])
export const isDefiniteFailure = (code: string | undefined) => code !== undefined && DEFINITE_FAILURES.has(code)
const ownerOf = ({ api, key }: LiveQueryInputs<unknown>) => JSON.stringify([api.sessionKey, key])

const cacheAddress = ({ api, cacheKey, key }: LiveQueryInputs<unknown>) =>
  cacheKey && api.cacheAccountKey !== undefined ? ([api.cacheAccountKey, api.sessionKey, key] as const) : undefined

/** What this render shows: a state that belongs to another session or other dependencies is not shown for a moment. */
export const liveQueryState = <T>(
  state: LiveQueryState<T> | null,
  inputs: LiveQueryInputs<T>,
  cache: LiveQueryCache,
): LiveQueryState<T> => {
  const owner = ownerOf(inputs)
  if (state?.owner === owner) return state
  const address = cacheAddress(inputs)
  const data = (address && (cache.peek(...address) as T | undefined)) ?? inputs.initialData
  const hydrating = address !== undefined && inputs.persist === true && data === undefined
  return { owner, data, loading: true, hydrating, refreshing: false }
}

/**
 * Keeps the result of one read current while its screen is seen. Every render hands over what it asks for; what that
 * changes decides whether to read again. Only the newest read counts.
 */
export class LiveQuery<T> {
  private state: LiveQueryState<T> | null = null
  private inputs: LiveQueryInputs<T> | null = null
  private readonly changed = new Emitter()
  private readonly runs = new Runs()
  private reading: Run | null = null
  private stopListening = () => {}
  private stopWatching = () => {}

  constructor(
    private readonly cache: LiveQueryCache,
    private readonly device: Pick<Device, 'clock' | 'appState'>,
  ) {}

  subscribe = this.changed.subscribe
  getSnapshot = () => this.state

  update = (inputs: LiveQueryInputs<T>) => {
    const previous = this.inputs
    this.inputs = inputs
    const isSameQuery = previous !== null && ownerOf(previous) === ownerOf(inputs)
    const isSameCache = isSameQuery && String(cacheAddress(previous)) === String(cacheAddress(inputs))
    if (!isSameCache || previous.persist !== inputs.persist) this.listenToCache(inputs)
    const isCurrent =
      isSameCache &&
      previous.api.ready === inputs.api.ready &&
      previous.isFocused === inputs.isFocused &&
      (previous.api.revision === inputs.api.revision || inputs.refreshOnRevision === false)
    if (!isCurrent || previous.pollMs !== inputs.pollMs) this.watch(inputs)
    if (isCurrent) return
    this.runs.cancel()
    if (inputs.api.ready) return void this.revalidate()
    const notice = maintenanceMessage(this.currentState(inputs).error)
    this.set(inputs, { loading: false, error: notice ?? '连接暂不可用，恢复后自动刷新' })
  }

  /** The screen has gone; an `update` opens the query again. */
  close = () => {
    this.inputs = null
    this.runs.cancel()
    this.stopListening()
    this.stopWatching()
  }

  revalidate = async (): Promise<void> => {
    const inputs = this.inputs
    if (!inputs?.api.ready || !this.isSeen(inputs) || !this.isOfSession(inputs)) return
    const run = this.runs.start()
    this.reading = run
    const address = cacheAddress(inputs)
    const token = address && this.cache.begin(...address)
    const isOvertaken = () => run.stale || !this.isOfSession(inputs)
    this.set(inputs, { loading: true })
    try {
      const reply = await inputs.fetch()
      if (isOvertaken()) return
      const data = keepEqual(this.currentState(inputs).data, reply)
      this.cache.write(token, data, inputs.persist)
      this.set(inputs, { data, loading: false, hydrating: false, error: undefined, errorCode: undefined })
    } catch (failure) {
      if (isOvertaken()) return
      const code = errorCode(failure) || undefined
      const isDefinite = isDefiniteFailure(code)
      // The drop tells every query of this entry, this one too, so the error's own text is set after it.
      if (isDefinite && address) this.cache.drop(...address, code)
      this.set(inputs, {
        ...(isDefinite && { data: undefined, hydrating: false }),
        loading: false,
        error: failureText(failure, '暂时无法读取数据，请重试'),
        errorCode: code,
      })
    } finally {
      if (this.reading === run) this.reading = null
    }
  }

  /** Waits for a read under way: overtaken at every interval, one that takes longer would never show anything. */
  private poll = () => {
    if (!this.reading || this.reading.stale) void this.revalidate()
  }

  refresh = async (): Promise<void> => {
    const inputs = this.inputs
    if (!inputs || !this.isSeen(inputs)) return
    this.set(inputs, { loading: true, refreshing: true })
    try {
      // After a reconnect the query reads when the channel is ready.
      await (inputs.api.ready ? this.revalidate() : inputs.api.reconnect())
    } catch (failure) {
      this.set(inputs, { loading: false, error: failureText(failure, '暂时无法重新连接，请稍后重试') })
    } finally {
      this.set(inputs, { refreshing: false })
    }
  }

  private currentState = (inputs: LiveQueryInputs<T>) => liveQueryState(this.state, inputs, this.cache)

  /** Does nothing once the screen asks for another query. */
  private set(inputs: LiveQueryInputs<T>, change: Partial<LiveQueryState<T>>) {
    if (!this.inputs || ownerOf(this.inputs) !== ownerOf(inputs)) return
    this.state = { ...this.currentState(inputs), ...change }
    this.changed.emit()
  }

  private isSeen = ({ isFocused }: LiveQueryInputs<T>) => isFocused && this.device.appState.current === 'active'

  private isOfSession({ api }: LiveQueryInputs<T>) {
    try {
      api.assertSession()
      return true
    } catch {
      return false
    }
  }

  /** Reads on returning to the app and at every interval, for as long as the screen is in front. */
  private watch({ isFocused, pollMs = DEFAULT_POLL_MS }: LiveQueryInputs<T>) {
    this.stopWatching()
    this.stopWatching = () => {}
    if (!isFocused) return
    const { appState, clock } = this.device
    const stopLifecycle = appState.subscribe(state => {
      if (state === 'active') void this.revalidate()
      else this.runs.cancel()
    })
    const timer = pollMs > 0 ? clock.setInterval(this.poll, pollMs) : null
    this.stopWatching = () => {
      stopLifecycle()
      clock.clear(timer)
    }
  }

  private listenToCache(inputs: LiveQueryInputs<T>) {
    this.stopListening()
    this.stopListening = () => {}
    const address = cacheAddress(inputs)
    if (!address) return
    const [account, session, key] = address
    this.cache.activate(account, session)
    const stop = this.cache.subscribe((droppedKey, code) => {
      if (droppedKey !== undefined && droppedKey !== key) return
      this.runs.cancel()
      const notice = code !== undefined && { errorCode: code, error: '资料的状态或查看权限已变化，请重新加载。' }
      this.set(inputs, { data: undefined, loading: false, hydrating: false, refreshing: false, ...notice })
    })
    let isListening = true
    this.stopListening = () => {
      isListening = false
      stop()
    }
    if (!inputs.persist) return
    this.set(inputs, { hydrating: true })
    void this.cache.hydrate(account, session, key).then(kept => {
      if (!isListening || !this.isOfSession(inputs)) return
      const { data } = this.currentState(inputs)
      this.set(inputs, { data: data === undefined ? (kept as T | undefined) : data, hydrating: false })
    })
  }
}
