import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { displayMessage } from '#/core/backend/errors'

export interface RowsPage<Row> {
  items: Row[]
  /** Of all pages; `hasMore` where the server only says whether there is another. */
  total?: number
  hasMore?: boolean
  /** Where the server began, if it says so; else where it was asked to. */
  offset?: number
}

interface State<Row, Page> {
  /** The last reply; none before the first. */
  page: Page | null
  rows: readonly Row[]
  hasMore: boolean
  loading: boolean
  loadingMore: boolean
  error: string | null
  moreError: string | null
}

/** A list that the server gives page by page. A row that an insertion pushed into the next page is shown once. */
export class PagedRows<Row, Page extends RowsPage<Row> = RowsPage<Row>> extends Store<State<Row, Page>> {
  private readonly runs = new Runs()
  private next = 0

  constructor(
    private readonly load: (offset: number, last: Page | null) => Promise<Page>,
    readonly keyOf: (row: Row) => string,
  ) {
    super({ page: null, rows: [], hasMore: false, loading: false, loadingMore: false, error: null, moreError: null })
  }

  /** Loads what is missing, or all of it anew; returns what ends the work. */
  open = (isOutdated: boolean) => {
    if (isOutdated || !this.state.page) void this.refresh()
    return this.cancel
  }

  private cancel = () => {
    this.runs.cancel()
    this.set({ loading: false, loadingMore: false })
  }

  refresh = async () => {
    const run = this.runs.start()
    this.set({ loading: true, loadingMore: false, error: null, moreError: null })
    try {
      const page = await this.load(0, null)
      if (!run.stale) this.show(page, 0, [])
    } catch (failure) {
      if (!run.stale) this.set({ loading: false, error: displayMessage(failure) })
    }
  }

  loadMore = async () => {
    const { page, hasMore, loading, loadingMore } = this.state
    if (!hasMore || loading || loadingMore) return
    const run = this.runs.start()
    this.set({ loadingMore: true, moreError: null })
    try {
      const more = await this.load(this.next, page)
      if (!run.stale) this.show(more, this.next, this.state.rows)
    } catch (failure) {
      if (!run.stale) this.set({ loadingMore: false, moreError: displayMessage(failure) })
    }
  }

  private show(page: Page, asked: number, before: readonly Row[]) {
    const { items, total = 0, hasMore, offset = asked } = page
    const rows = [...new Map([...before, ...items].map(row => [this.keyOf(row), row])).values()]
    this.next = offset + items.length
    this.set({
      page,
      rows,
      // A page that leads no further would come again and again.
      hasMore: items.length > 0 && this.next > asked && (hasMore ?? this.next < total),
      loading: false,
      loadingMore: false,
    })
  }

  /** Puts a row's newer state in its place; nothing happens where it isn't listed. */
  replace = (row: Row) => {
    const key = this.keyOf(row)
    this.set({ rows: this.state.rows.map(held => (this.keyOf(held) === key ? row : held)) })
  }

  /** For a row that has left the server's list too. */
  remove = (row: Row) => {
    const key = this.keyOf(row)
    const rows = this.state.rows.filter(held => this.keyOf(held) !== key)
    // The server's list has moved up as well.
    this.next -= this.state.rows.length - rows.length
    this.set({ rows })
  }
}
