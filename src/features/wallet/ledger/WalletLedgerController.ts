/*
 * Turns activation, filter choices, wallet pushes and paging into page requests, and publishes the
 * result as one state for its subscribers. First pages go through refresh and later ones through
 * more; both take a run from the same Runs and drop their answer once it is stale. A push notes
 * which rows of its business number are already held, then a timed refresh looks for a new one and
 * repeats with growing delays. Nothing is requested until setActive(true); going inactive or
 * changing the filter discards runs, timer and awaited changes.
 */
import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { LAST_OFFSET } from '#/core/read/offsetPage'
import type { WalletChange } from '#/core/session/types'
import type { Clock, Timer } from '#/platform/clock'

import {
  type CurrencyOption,
  mergeLedgerRows,
  readWalletLedgerPage,
  type WalletLedgerFilter,
  type WalletLedgerRequest,
  type WalletLedgerRow,
} from './walletLedger'

const PAGE_SIZE = 20
/** After a push the ledger row may come a little later than the balance. */
const SETTLE_MS = 300
/**
 * Multiplied by the number of the retry: 600 ms before the first, 1200 ms before the second.
 */
const RETRY_STEP_MS = 600
const MOST_RETRIES = 2
/**
 * Bounds the awaited map when many different operations are pushed.
 */
const MOST_TARGETS = 100

export interface WalletLedgerState extends WalletLedgerFilter {
  rows: WalletLedgerRow[]
  currencyOptions?: CurrencyOption[]
  loading: boolean
  loadingMore: boolean
  hasMore: boolean
  /** Counts the rows as the server sent them, not as they are shown. */
  nextOffset: number
  error?: string
  moreError?: string
}

/**
 * Leaves out the rows, so a refresh of the same filter keeps the old ones visible; emptyLedger
 * adds an empty list for a new filter.
 */
const loadingAnew = {
  loading: true,
  loadingMore: false,
  hasMore: false,
  nextOffset: 0,
  error: undefined,
  moreError: undefined,
}

const emptyLedger = ({ assetCode, direction }: WalletLedgerFilter): WalletLedgerState => ({
  assetCode,
  direction,
  rows: [],
  currencyOptions: undefined,
  ...loadingAnew,
})

/** The ledger of one asset and direction, page by page; it reloads after a wallet change until that change shows up. */
export class WalletLedgerController extends Store<WalletLedgerState> {
  private readonly loads = new Runs()
  private active = false
  private reload: Timer | null = null
  private retries = 0
  /** By the business number of an awaited change: the rows of that number which were there before. */
  private readonly awaited = new Map<string, ReadonlySet<string>>()

  constructor(
    private readonly request: (request: WalletLedgerRequest) => Promise<unknown>,
    private readonly clock: Pick<Clock, 'setTimeout' | 'clear'>,
  ) {
    super(emptyLedger({ assetCode: 'CANDY', direction: 'IN' }))
  }

  setActive = (active: boolean) => {
    // A repeated value must not restart the load or forget awaited changes.
    if (active === this.active) return
    this.active = active
    this.forget()
    if (active) void this.refresh()
    else this.set({ loading: false, loadingMore: false })
  }

  setFilter = ({ assetCode, direction }: WalletLedgerFilter) => {
    if (assetCode === this.state.assetCode && direction === this.state.direction) return
    this.forget()
    this.set(emptyLedger({ assetCode, direction }))
    if (this.active) void this.refresh()
  }

  walletChanged = ({ assetCode, businessNo }: WalletChange) => {
    if (!this.active || assetCode !== this.state.assetCode) return
    // Taken before any reload, while the state still shows the rows from before the change.
    if (businessNo) this.expect(businessNo)
    this.retries = 0
    // An answer already under way may predate the change. Dropping it also means that its loading
    // flags must be set anew below.
    this.loads.cancel()
    this.set({ loading: true, loadingMore: false, hasMore: false })
    this.schedule(SETTLE_MS)
  }

  refresh = async () => {
    if (!this.active) return
    this.cancelReload()
    const load = this.loads.start()
    this.set(loadingAnew)
    try {
      const { rows, currencyOptions, hasMore } = await this.page(0)
      if (load.stale) return
      // Merging into an empty list removes ids repeated within the page, while nextOffset counts
      // them: rows 1, 2, 2 show two entries and give offset 3.
      this.set({ rows: mergeLedgerRows([], rows), currencyOptions, loading: false, hasMore, nextOffset: rows.length })
      for (const { businessNo, id } of rows) {
        // The comparison with false matters: undefined means that nobody awaits this number, true
        // that the row was there before. Only an unknown id under an awaited number ends the wait.
        if (this.awaited.get(businessNo)?.has(id) === false) this.awaited.delete(businessNo)
      }
    } catch {
      // Whatever failed, the offered step is the same.
      if (load.stale) return
      this.set({ loading: false, error: '收支记录暂时未能更新，请重试。' })
    }
    // Reached after a failure too, so a failed reload uses up a retry while changes are awaited.
    // Once the retries are spent, the remaining changes are given up.
    if (this.awaited.size > 0 && this.retries < MOST_RETRIES) this.schedule(RETRY_STEP_MS * ++this.retries)
    else this.awaited.clear()
  }

  more = async () => {
    const { loading, loadingMore, hasMore, nextOffset } = this.state
    // A pending reload will replace the first page, so a page appended now would be lost or
    // misplaced.
    if (!this.active || loading || loadingMore || !hasMore || this.reload) return
    const load = this.loads.start()
    this.set({ loadingMore: true, moreError: undefined })
    try {
      const page = await this.page(nextOffset)
      if (load.stale) return
      // Advances by the rows received, duplicates included; otherwise the next request would
      // overlap this page. Past LAST_OFFSET no further page is offered, since the reader would
      // refuse it.
      const next = page.offset + page.rows.length
      this.set({
        rows: mergeLedgerRows(this.state.rows, page.rows),
        nextOffset: next,
        loadingMore: false,
        hasMore: page.hasMore && next <= LAST_OFFSET,
      })
    } catch {
      if (!load.stale) this.set({ loadingMore: false, moreError: '更多记录暂时无法读取，请重试。' })
    }
  }

  private async page(offset: number) {
    const { assetCode, direction } = this.state
    const request = { assetCode, direction, offset, limit: PAGE_SIZE }
    return readWalletLedgerPage(await this.request(request), request)
  }

  private expect(businessNo: string) {
    const held = this.state.rows.filter(row => row.businessNo === businessNo)
    this.awaited.set(businessNo, new Set(held.map(({ id }) => id)))
    // A Map iterates in insertion order, so the first key is the oldest. Pushing a known number
    // again renews its set of ids but keeps its place.
    const [oldest] = this.awaited.keys()
    if (this.awaited.size > MOST_TARGETS && oldest !== undefined) this.awaited.delete(oldest)
  }

  /** A reload that is already due keeps its time. */
  private schedule(delayMs: number) {
    // The ??= evaluates the right side only when no timer is held, so a second push cannot
    // postpone the reload or start another timer.
    this.reload ??= this.clock.setTimeout(() => {
      this.reload = null
      void this.refresh()
    }, delayMs)
  }

  private cancelReload() {
    this.clock.clear(this.reload)
    this.reload = null
  }

  private forget() {
    this.loads.cancel()
    this.cancelReload()
    this.awaited.clear()
    this.retries = 0
  }
}
