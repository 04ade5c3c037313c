import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { maintenanceMessage } from '#/core/backend/errors'
import { isRecord } from '#/core/read/fields'
import type { AppSession } from '#/core/session/AppSession'
import { serverNow } from '#/core/session/snapshot/serverClock'
import type { Timer } from '#/platform/clock'
import type { Device } from '#/platform/device'

import { gameWeekStart, nextGameWeek } from './week'
import {
  type GameWeeklyRanking,
  latestRankingPool,
  matchesRankingRequest,
  normalizeRankingNumbers,
  rankingBusyMessage,
  rankingIsBusy,
} from './weeklyRanking'

/** This week, last week. */
export type RankingPeriod = 1 | 2

type SessionPart = Pick<
  AppSession,
  | 'connectionState'
  | 'sessionEpoch'
  | 'getSessionEpoch'
  | 'serverClock'
  | 'weeklyRewardRevision'
  | 'getGameWeeklyRanking'
  | 'retryRealtime'
>

/** What one render of the game's screen asks for. */
export interface RankingInputs extends SessionPart {
  userId: string | null
  gameCode: string
  active: boolean
  /** A new value loads again. */
  refreshKey: unknown
  pollCurrent: boolean
  pollPending: boolean
  /** Last week is always read along with this week. */
  readsBothWeeks?: boolean
  /** A text of the game's own for a failure. */
  failureText?: (failure: unknown) => string
}

/** What is held counts only for the game, session, user and week that it was read for. */
interface Held {
  key: string
  reply: GameWeeklyRanking
}

interface RankingState {
  period: RankingPeriod
  weekStart: number
  isForeground: boolean
  results: Partial<Record<RankingPeriod, Held>>
  pool: Held | null
  loading: boolean
  error: string | null
}

const BUSY_POLL_MS = 10_000
const POOL_POLL_MS = 10_000
const PENDING_POLL_MS = 15_000
// The server's week must have turned when the new one is asked for.
const AFTER_MIDNIGHT_MS = 50
const PERIODS: readonly RankingPeriod[] = [1, 2]

const OFFLINE = '网络尚未连接，恢复后将自动更新排行榜'
const FAILED = '排行榜暂时无法更新，请重试'

const rankingKey = (inputs: RankingInputs, weekStart: number) =>
  [inputs.gameCode, inputs.sessionEpoch, inputs.userId, weekStart].join(':')

const isAvailable = (inputs: RankingInputs, { isForeground }: RankingState) =>
  inputs.active &&
  isForeground &&
  inputs.connectionState === 'ready' &&
  inputs.userId !== null &&
  inputs.sessionEpoch === inputs.getSessionEpoch()

const replyOf = (held: Held | null | undefined, key: string) => (held?.key === key ? held.reply : null)

const withPool = (reply: GameWeeklyRanking, pool: GameWeeklyRanking | null): GameWeeklyRanking => {
  if (!pool || latestRankingPool([pool, reply]) !== pool) return reply
  const { poolAmount, poolVersion, poolUpdatedAt } = pool
  return { ...reply, poolAmount, poolVersion, poolUpdatedAt }
}

/** What the screen shows; nothing of another game, user or week is shown for a moment. */
export const rankingView = (state: RankingState, inputs: RankingInputs) => {
  const key = rankingKey(inputs, state.weekStart)
  const available = isAvailable(inputs, state)
  const pool = replyOf(state.pool, key)
  const reply = available ? replyOf(state.results[state.period], key) : null
  return {
    data: reply?.rewardModel ? withPool(reply, pool) : reply,
    poolAmount: available ? pool?.poolAmount : undefined,
    rewardModel: pool?.rewardModel,
    loading: state.loading,
    error: inputs.active && inputs.connectionState !== 'ready' ? OFFLINE : state.error,
    periodType: state.period,
  }
}

interface Poll {
  everyMs: number
  timer: Timer
}

/** Keeps both weeks of a game's ranking current for as long as its screen wants them. */
export class WeeklyRankingLoader extends Store<RankingState> {
  private inputs: RankingInputs | null = null
  /** What the last automatic loads were for. */
  private loadedFor: readonly unknown[] = []
  private readonly runs = { 1: new Runs(), 2: new Runs() }
  private readonly inFlight = new Set<RankingPeriod>()
  /** By period, the tab that was shown when the server had no time. */
  private readonly busyOn = new Map<RankingPeriod, string>()
  private readonly polls = new Map<RankingPeriod, Poll>()
  private serverTime: { at: number; receivedAt: number } | null = null
  private rollover: Timer | null = null
  private stopWatching: (() => void) | null = null

  constructor(private readonly device: Pick<Device, 'clock' | 'appState'>) {
    super({
      period: 1,
      weekStart: gameWeekStart(device.clock.now()),
      isForeground: device.appState.current === 'active',
      results: {},
      pool: null,
      loading: false,
      error: null,
    })
  }

  /** Takes what the newest render asks for. */
  update = (inputs: RankingInputs) => {
    const before = this.inputs
    this.inputs = inputs
    this.stopWatching ??= this.device.appState.subscribe(state => {
      const isForeground = state === 'active'
      if (isForeground && this.state.isForeground) this.loadAll()
      else this.change({ isForeground })
    })
    const isSameOwner = before && rankingKey(before, 0) === rankingKey(inputs, 0)
    if (!isSameOwner) {
      this.serverTime = null
      this.set({ results: {}, loading: false, error: null })
    }
    this.follow()
  }

  /** The screen has gone; an `update` begins again. */
  close = () => {
    this.inputs = null
    this.loadedFor = []
    this.cancelLoads()
    this.stopWatching?.()
    this.stopWatching = null
    this.stopPolls()
    this.device.clock.clear(this.rollover)
  }

  setPeriodType = (period: RankingPeriod) => this.change({ period })

  /** Without a connection this looks for one; the ranking then follows by itself. */
  refresh = () => {
    if (this.inputs?.connectionState === 'ready') void this.load(this.state.period)
    // The screen keeps saying that there is no connection.
    else void this.inputs?.retryRealtime().catch(() => undefined)
  }

  private change(change: Partial<RankingState>) {
    this.set(change)
    this.follow()
  }

  private get key() {
    return this.inputs ? rankingKey(this.inputs, this.state.weekStart) : ''
  }

  private get tab() {
    return `${this.key}:${this.state.period}`
  }

  private get available() {
    return this.inputs !== null && isAvailable(this.inputs, this.state)
  }

  private result = (period: RankingPeriod) => replyOf(this.state.results[period], this.key)

  /** Brings loads, polls and the turn of the week in line with what is asked for and held. */
  private follow() {
    const { inputs } = this
    if (!inputs || !this.keepWeek()) return
    const { getGameWeeklyRanking, refreshKey, weeklyRewardRevision } = inputs
    const wanted = [this.available, this.tab, getGameWeeklyRanking, refreshKey, weeklyRewardRevision]
    if (wanted.some((part, at) => !Object.is(part, this.loadedFor[at]))) {
      this.loadedFor = wanted
      this.cancelLoads()
      this.stopPolls()
      if (this.available) this.loadAll()
      else this.set({ loading: false, error: null })
    }
    for (const period of PERIODS) this.keepPolling(period)
  }

  private loadAll() {
    const { period } = this.state
    void this.load(period)
    const concernsLastWeek =
      this.inputs?.gameCode === 'VAV' ||
      this.inputs?.readsBothWeeks === true ||
      (this.inputs?.weeklyRewardRevision ?? 0) > 0 ||
      replyOf(this.state.pool, this.key) !== null
    if (period === 1 && concernsLastWeek) void this.load(2)
  }

  private async load(period: RankingPeriod, isQuiet = false) {
    const { inputs } = this
    if (!inputs || !this.available || (isQuiet && this.inFlight.has(period))) return
    const { key } = this
    const run = this.runs[period].start()
    const isCurrent = () => !run.stale && this.available && this.key === key
    // A quiet answer may get lost, and the user has been told that the app goes on asking.
    if (!isQuiet) this.busyOn.delete(period)
    this.inFlight.add(period)
    if (!isQuiet && period === this.state.period) this.set({ loading: true, error: null })
    try {
      const reply = await inputs.getGameWeeklyRanking(inputs.gameCode, period)
      if (isCurrent()) this.accept(period, reply)
    } catch (failure) {
      if (isCurrent()) this.fail(period, failure, isQuiet)
    }
    if (run.stale) return
    this.inFlight.delete(period)
    if (isCurrent() && period === this.state.period) this.set({ loading: false })
    this.follow()
  }

  private accept(period: RankingPeriod, answer: unknown) {
    const { key } = this
    const reply = isRecord(answer) && Array.isArray(answer.ranking) ? normalizeRankingNumbers(answer) : answer
    if (!matchesRankingRequest(reply, this.inputs?.gameCode ?? '', period)) throw new Error('Invalid ranking')
    this.busyOn.delete(period)
    this.serverTime = { at: reply.serverTime, receivedAt: this.device.clock.monotonic() }
    const weekStart = gameWeekStart(reply.serverTime)
    // Its week is not the one asked for: the new week is read from its beginning.
    if (weekStart !== this.state.weekStart) return this.change({ weekStart, period: 1 })
    const newest = latestRankingPool([replyOf(this.state.pool, key), reply])
    this.set({
      results: { ...this.state.results, [period]: { key, reply } },
      ...(newest && { pool: { key, reply: newest } }),
      ...(period === this.state.period && { error: null }),
    })
    // The escape game shows a reward of last week that is still to come, whichever week is open.
    const wantsLastWeek = reply.gameCode === 'VOD' && this.result(1)?.rewardModel && !this.result(2)
    if (wantsLastWeek) void this.load(2, true)
  }

  private fail(period: RankingPeriod, failure: unknown, isQuiet: boolean) {
    const notice = maintenanceMessage(failure)
    const isBusy = notice === null && rankingIsBusy(failure)
    if (isBusy) this.busyOn.set(period, this.tab)
    if (period !== this.state.period || (isQuiet && !isBusy)) return
    this.set({ error: notice ?? (isBusy ? rankingBusyMessage : (this.inputs?.failureText?.(failure) ?? FAILED)) })
  }

  private pollMs(period: RankingPeriod) {
    const isBusy = this.busyOn.get(period) === this.tab
    const reply = this.result(period)
    if (!this.available) return null
    if (period === 1) {
      const isMoving = isBusy || reply?.rewardModel === 'POOL_PERCENT'
      return this.inputs?.pollCurrent && isMoving ? POOL_POLL_MS : null
    }
    if (!this.inputs?.pollPending) return null
    return isBusy ? BUSY_POLL_MS : reply?.myReward?.status === 'PENDING' ? PENDING_POLL_MS : null
  }

  /** A wait begins when the load before it has ended. */
  private keepPolling(period: RankingPeriod) {
    const { clock } = this.device
    const poll = this.polls.get(period)
    const everyMs = this.pollMs(period)
    if (poll?.everyMs === everyMs) return
    clock.clear(poll?.timer)
    this.polls.delete(period)
    if (everyMs === null || this.inFlight.has(period)) return
    const timer = clock.setTimeout(() => {
      this.polls.delete(period)
      void this.load(period, true)
    }, everyMs)
    this.polls.set(period, { everyMs, timer })
  }

  /** The server's time, as well as it is known. */
  private now() {
    const { clock } = this.device
    if (this.serverTime) return this.serverTime.at + clock.monotonic() - this.serverTime.receivedAt
    return serverNow(this.inputs?.serverClock, clock)
  }

  /** Waits for the week to turn; false when it had turned already, and everything has been brought in line with it. */
  private keepWeek() {
    const { clock } = this.device
    clock.clear(this.rollover)
    this.rollover = null
    if (!this.available) return true
    const now = this.now()
    const weekStart = gameWeekStart(now)
    if (weekStart !== this.state.weekStart) {
      this.change({ weekStart, period: 1 })
      return false
    }
    const next = nextGameWeek(now)
    const turn = () => this.change({ weekStart: next, period: 1 })
    this.rollover = clock.setTimeout(turn, next - now + AFTER_MIDNIGHT_MS)
    return true
  }

  private cancelLoads() {
    for (const period of PERIODS) this.runs[period].cancel()
    this.inFlight.clear()
  }

  private stopPolls() {
    for (const { timer } of this.polls.values()) this.device.clock.clear(timer)
    this.polls.clear()
  }
}
