import { Runs } from '#/core/async/Runs'
import { SerialQueue } from '#/core/async/SerialQueue'
import { Store } from '#/core/async/Store'
import { errorCode } from '#/core/journal/codedError'
import type { AppSession } from '#/core/session/AppSession'
import { sessionChanged } from '#/core/session/sessionErrors'
import type { AppSessionSource } from '#/core/session/useAppSession'
import { parseInstant } from '#/core/time/instant'
import type { Timer } from '#/platform/clock'
import type { Device } from '#/platform/device'

import type { RetiredSession } from '../session/retiredSession'
import type { TribeAction } from './actions'
import type { TribeAssetCode } from './fieldRules'
import { tribeEnvironment, tribeOperationStorageKey } from './journal'
import { TribeOperationError, type TribeOperationInput } from './operation'
import { NO_OPERATION, TribeOperationController, type TribeOperationState } from './OperationController'
import type { TribePage, TribePageKind, TribePages } from './pages'
import type { TribeReceipt } from './receipts'
import { isSettling, nextTribeRead } from './schedule'
import { projectTribeWallets } from './wallets'

export interface TribeState {
  /** The last good page of each kind, with the session's balances where those are newer. */
  pages: Partial<TribePages>
  loading: Partial<Record<TribePageKind, boolean>>
  errors: Partial<Record<TribePageKind, string | null>>
  workshopReceivedAt?: number
  operation: TribeOperationState
}

const NOTHING: TribeState = {
  pages: {},
  loading: {},
  errors: {},
  workshopReceivedAt: undefined,
  operation: NO_OPERATION,
}

const READ_ERRORS = new Map([
  ['UNAUTHORIZED', '登录状态已更新，请重新打开页面'],
  ['STALE_REQUEST', '登录状态已更新，请重新打开页面'],
  ['TRIBE_PROTOCOL_ERROR', '部落数据暂时无法读取，请稍后刷新'],
])

const ignored = () => undefined

/** One signed-in user's stay. */
interface Stay {
  /** Sign-ins of one user follow one another here, so that none touches the journal before the last one let go. */
  key: string
  operations: TribeOperationController
  restored: Promise<void>
}

const stays = new SerialQueue()

/** Claims move hides between pages that need not be on the screen. */
const pagesChangedBy = (action: TribeAction | undefined, receipt: TribeReceipt | null): TribePageKind[] => {
  if (action === 'CLAIM_CAMP') return ['camp']
  if (action !== 'CLAIM_HIDE') return []
  const contribution = receipt?.action === 'CLAIM_HIDE' ? (receipt.claimedContributionHide ?? 'unknown') : '0'
  return /[^0.]/.test(contribution) ? ['workshop', 'camp'] : ['workshop']
}

/**
 * The tribe of the signed-in user. Whoever signs in gets back the operation that was left unconfirmed; pages are read
 * only while a screen shows them.
 */
export class Tribe extends Store<TribeState> {
  private session
  private visitor: string | null = null
  private stay: Stay | null = null
  /** In the foreground and connected: pages are kept fresh. */
  private isAwake = false
  private readonly shown = new Map<TribePageKind, number>()
  private readonly reads = new Map<TribePageKind, Promise<void>>()
  private readonly runs = new Map<TribePageKind, Runs>()
  private readonly arrivals = new Map<TribePageKind, { serverTime: number; receivedAt: number }>()
  private readonly settlementReads = new Map<TribePageKind, number>()
  private timers: Timer[] = []

  constructor(
    private readonly source: AppSessionSource,
    private readonly device: Pick<Device, 'appState' | 'clock' | 'storage' | 'bootstrapUrls'>,
    /** The commands and their readers: they come with the first page or action, and so never at a start. */
    private readonly load: () => Promise<{ retiredSession: (session: AppSession) => RetiredSession }>,
  ) {
    super(NOTHING)
    this.session = source.getSnapshot()
  }

  /** Follows the session and the app; returns the function that ends it. */
  start = () => {
    const ends = [this.source.subscribe(this.follow), this.device.appState.subscribe(this.follow)]
    this.follow()
    return () => {
      ends.forEach(end => end())
      this.visitor = null
      this.leave()
    }
  }

  private api = async () => {
    const { session } = this
    return (await this.load()).retiredSession(session)
  }

  protected override set(change: Partial<TribeState>) {
    super.set(change)
    this.schedule()
  }

  private follow = () => {
    const { wallets } = this.session
    const session = this.source.getSnapshot()
    this.session = session
    const userId = session.hasSession && session.user ? String(session.user.id) : null
    const visitor = userId && `${session.sessionEpoch}:${userId}`
    if (visitor !== this.visitor) {
      this.visitor = visitor
      this.leave()
      if (userId) this.enter(userId)
    }
    if (session.wallets !== wallets) this.set({ pages: this.projected(this.state.pages) })
    const isAwake = this.device.appState.current === 'active' && session.connectionState === 'ready'
    if (isAwake === this.isAwake) return
    this.isAwake = isAwake
    this.reads.clear()
    if (isAwake) {
      this.settlementReads.clear()
      this.readShown()
    }
    this.schedule()
  }

  private enter(userId: string) {
    const environment = tribeEnvironment(this.device.bootstrapUrls)
    if (!environment) {
      return this.set({ operation: { ...NO_OPERATION, error: '当前服务配置不可用，请稍后重新进入' } })
    }
    const scope = { environment, userId }
    const isCurrent = () => this.stay?.operations === operations
    const operations = new TribeOperationController({
      scope,
      storage: this.device.storage,
      execute: async operation => {
        const { tribe } = await this.api()
        if (!isCurrent()) throw sessionChanged()
        return tribe.executeTribeOperation(operation)
      },
    })
    operations.subscribe(() => isCurrent() && this.set({ operation: operations.getSnapshot() }))
    const key = tribeOperationStorageKey(scope)
    const restore = async () => {
      // Asked for at once: a moment later this stay may have ended, and would wait for itself.
      await stays.settled(key)
      if (!isCurrent()) return
      try {
        await operations.restore()
      } catch {
        // The journal stays as it is; the next action reads it again.
        const operation = { ...this.state.operation, error: '操作记录恢复失败，请点击重试', restored: false }
        if (isCurrent()) this.set({ operation })
      }
      if (isCurrent()) this.readShown(kind => !this.runs.has(kind))
    }
    this.stay = { key, operations, restored: restore() }
  }

  private leave() {
    const { stay } = this
    this.stay = null
    this.abandonReads()
    for (const kept of [this.runs, this.arrivals, this.settlementReads]) kept.clear()
    this.set(NOTHING)
    if (!stay) return
    stay.operations.dispose()
    void stays.run(stay.key, () => stay.restored.then(stay.operations.waitForIdle))
  }

  /** What is on its way may be older than what an action has just changed. */
  private abandonReads() {
    this.runs.forEach(runs => runs.cancel())
    this.reads.clear()
    this.set({ loading: {} })
  }

  private readShown(isWanted: (kind: TribePageKind) => boolean = () => true) {
    return Promise.all([...this.shown.keys()].filter(isWanted).map(kind => this.refresh(kind)))
  }

  /** Reads one page now; without force it joins a read under way. A failure is told in `errors`. */
  refresh = (kind: TribePageKind, force = false): Promise<void> => {
    if (!this.stay || this.session.connectionState !== 'ready') return Promise.resolve()
    const underWay = this.reads.get(kind)
    if (underWay && !force) return underWay
    const read = this.read(kind).finally(() => {
      if (this.reads.get(kind) === read) this.reads.delete(kind)
    })
    this.reads.set(kind, read)
    return read
  }

  private async read(kind: TribePageKind) {
    const { session } = this
    const runs = this.runs.get(kind) ?? new Runs()
    this.runs.set(kind, runs)
    const run = runs.start()
    const isStale = () => run.stale || session.sessionEpoch !== session.getSessionEpoch()
    const setKind = (change: { loading: boolean; error: string | null }) =>
      this.set({
        loading: { ...this.state.loading, [kind]: change.loading },
        errors: { ...this.state.errors, [kind]: change.error },
      })
    setKind({ loading: true, error: null })
    try {
      const api = await this.api()
      const page = await api.tribe.getTribePage(kind)
      if (isStale()) return
      this.take(kind, page, api)
      setKind({ loading: false, error: null })
    } catch (failure) {
      if (!isStale()) setKind({ loading: false, error: READ_ERRORS.get(errorCode(failure)) ?? '更新失败，请重试' })
    }
  }

  private take(kind: TribePageKind, page: TribePage, api: RetiredSession) {
    const receivedAt = this.device.clock.now()
    this.arrivals.set(kind, { serverTime: parseInstant(page.serverTime), receivedAt })
    if (!isSettling(page)) this.settlementReads.delete(kind)
    if (kind !== 'camp') {
      if (page.walletVersions) api.applyTribeBalances(page, page.walletVersions)
      else this.session.refreshWallets(true).catch(ignored)
    }
    const pages = this.projected({ ...this.state.pages, [kind]: page })
    this.set({ pages, ...(kind === 'workshop' && { workshopReceivedAt: receivedAt }) })
  }

  private projected(pages: Partial<TribePages>): Partial<TribePages> {
    const { wallets } = this.source.getSnapshot()
    const entries = Object.entries(pages) as [TribePageKind, TribePage][]
    const next = entries.map(([kind, page]) => [kind, kind === 'camp' ? page : projectTribeWallets(page, wallets)])
    return next.every(([, page], at) => page === entries[at]?.[1]) ? pages : Object.fromEntries(next)
  }

  /** Marks a page as shown; returns the function that marks it hidden again. */
  activate = (kind: TribePageKind) => {
    const screens = this.shown.get(kind) ?? 0
    this.shown.set(kind, screens + 1)
    this.settlementReads.delete(kind)
    if (screens === 0) void this.refresh(kind)
    this.schedule()
    return () => {
      const left = (this.shown.get(kind) ?? 1) - 1
      if (left > 0) return void this.shown.set(kind, left)
      this.shown.delete(kind)
      this.reads.delete(kind)
      this.schedule()
    }
  }

  private schedule() {
    const { clock } = this.device
    this.timers.forEach(clock.clear)
    this.timers = []
    const { pages, loading, errors, operation } = this.state
    if (!this.isAwake || !this.stay || operation.busy) return
    for (const kind of this.shown.keys()) {
      const [page, arrival] = [pages[kind], this.arrivals.get(kind)]
      if (!page || !arrival || loading[kind] || errors[kind]) continue
      const heldMs = Math.max(0, clock.now() - arrival.receivedAt)
      const retries = this.settlementReads.get(kind) ?? 0
      const { delayMs, isRetry } = nextTribeRead(page, arrival.serverTime + heldMs, retries)
      const read = () => {
        this.settlementReads.set(kind, isRetry ? retries + 1 : 0)
        void this.refresh(kind)
      }
      // Every new balance schedules anew: a wait that began again with each would never end.
      this.timers.push(clock.setTimeout(read, isRetry ? Math.max(1, delayMs - heldMs) : delayMs))
    }
  }

  /** Carries out an action. Null when it failed: `operation` then tells why, and whether it is still pending. */
  execute = (input: TribeOperationInput) => this.act(operations => operations.submit(input), input.action)

  /** Sends the unconfirmed operation again, if there is one. */
  retryPending = () => this.act(async operations => (operations.getSnapshot().pending ? operations.retry() : null))

  private async act(
    carryOut: (operations: TribeOperationController) => Promise<TribeReceipt | null>,
    asked?: TribeAction,
  ): Promise<TribeReceipt | null> {
    const { stay, session } = this
    if (!stay || session.connectionState !== 'ready') {
      this.set({ operation: { ...this.state.operation, error: '连接恢复后可继续操作' } })
      return null
    }
    const { operations } = stay
    if (operations.getSnapshot().busy) return null
    this.abandonReads()
    const isCurrent = () => this.stay === stay && session.sessionEpoch === session.getSessionEpoch()
    let receipt: TribeReceipt | null = null
    let failure: unknown = null
    try {
      if (!operations.getSnapshot().restored) await operations.restore()
      asked ??= operations.getSnapshot().pending?.payload.action
      receipt = await carryOut(operations)
    } catch (error) {
      failure = error
    }
    if (!isCurrent()) return null
    await this.settle(asked, receipt, failure)
    return isCurrent() ? receipt : null
  }

  /** Reads again what an action has changed, or may have. */
  private async settle(action: TribeAction | undefined, receipt: TribeReceipt | null, failure: unknown) {
    if (receipt?.walletVersions) (await this.api()).applyTribeBalances(receipt.balances, receipt.walletVersions)
    this.abandonReads()
    if (!failure) {
      const shown = Object.entries(this.state.pages).filter(([kind]) => this.shown.has(kind as TribePageKind))
      this.set({ pages: Object.fromEntries(shown) })
    }
    const reason = failure instanceof TribeOperationError ? failure.failure : null
    const areCardsOld = failure
      ? reason?.recovery === 'cards' || reason?.reason === 'CARD_NOT_PICKED_UP'
      : action === 'ACTIVATE'
    const kinds = new Set([...this.shown.keys(), ...pagesChangedBy(action, receipt)])
    await Promise.all([
      ...[...kinds].map(kind => this.refresh(kind)),
      this.session.refreshWallets(true).catch(ignored),
      areCardsOld &&
        this.api()
          .then(({ refreshCards }) => refreshCards())
          .catch(ignored),
    ])
  }

  loadFriends = async (type: 1 | 2, offset = 0, limit = 20) =>
    (await this.api()).tribe.getTribeFriends(type, offset, limit)
  loadRecords = async (offset = 0, limit = 20) => (await this.api()).tribe.getTribeRecords(offset, limit)
  loadLedger = async (assetCode?: TribeAssetCode, offset = 0, limit = 20) =>
    (await this.api()).tribe.getTribeLedger({ assetCode, offset, limit })

  loadBonfireHistory = async (offset = 0, limit = 20) => {
    const history = await (await this.api()).tribe.getTribeBonfireHistory({ offset, limit })
    await this.session.refreshWallets(true).catch(ignored)
    return history
  }
}
