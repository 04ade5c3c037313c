import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { LAST_OFFSET } from '#/core/read/offsetPage'

import { type AutoCatalogue, mergeRows } from '../protocol'

/** Where the next page begins; undefined at the end of the list. */
export const nextOffset = ({ offset, limit, total }: AutoCatalogue) =>
  offset + limit < total && offset + limit <= LAST_OFFSET ? offset + limit : undefined

interface MorePages {
  /** The first page that the rest continues. */
  head?: AutoCatalogue
  page?: AutoCatalogue
  loading: boolean
  error?: string
}

/** The pages that the user has loaded beyond the first one. A newer first page starts the list again. */
export class CataloguePages extends Store<MorePages> {
  private readonly runs = new Runs()

  constructor() {
    super({ loading: false })
  }

  pageFrom = (head: AutoCatalogue | undefined) => (head && this.state.head === head ? this.state.page : head)

  loadMore = async (head: AutoCatalogue, load: (offset: number) => Promise<AutoCatalogue>) => {
    const shown = this.pageFrom(head) ?? head
    const offset = nextOffset(shown)
    if (offset === undefined || (this.state.head === head && this.state.loading)) return
    const run = this.runs.start()
    this.set({ head, page: shown, loading: true, error: undefined })
    try {
      const next = await load(offset)
      if (run.stale) return
      this.set({ page: { ...next, rows: mergeRows([...shown.rows, ...next.rows]) }, loading: false })
    } catch {
      // The button stays and tries again; why it failed shows on the next full read.
      if (!run.stale) this.set({ loading: false, error: '更多商品暂时无法读取，请重试。' })
    }
  }

  /** The list, its session or its screen has changed: a page still under way no longer fits. */
  cancel = () => {
    this.runs.cancel()
    this.set({ loading: false })
  }
}
