/*
 * Loads announcements page by page into a store that a screen can subscribe to. refresh and
 * loadMore share one load, which starts a new run, so that a reply to an earlier one is dropped
 * when it arrives. A failure writes the error but leaves notices, offset and hasMore alone, so
 * paging can go on from there.
 */
import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { noticeError } from '#/core/notices'
import type { AppSession } from '#/core/session/AppSession'
import { type Notice, readNoticePage } from './protocol'

const PAGE_SIZE = 20
export const OFFLINE = '网络连接恢复后可加载公告'

interface NoticeListState {
  notices: readonly Notice[]
  hasMore: boolean
  refreshing: boolean
  loadingMore: boolean
  error: string | null
}

/** A notice that comes again keeps its place and takes its new form. */
const merge = (held: readonly Notice[], fresh: readonly Notice[]) => [
  ...new Map([...held, ...fresh].map(notice => [notice.id, notice])).values(),
]

/** The notices of one user in one session, page by page. */
export class NoticeList extends Store<NoticeListState> {
  private readonly loads = new Runs()
  private nextOffset = 0

  constructor(private readonly getNotices: AppSession['getNotices']) {
    super({ notices: [], hasMore: false, refreshing: true, loadingMore: false, error: null })
  }

  goOffline = () => this.set({ refreshing: false, loadingMore: false, error: OFFLINE })

  /** The page lost focus: what is under way no longer counts. */
  cancel = () => this.loads.cancel()

  refresh = () => this.load(true)

  loadMore = async () => {
    // Without this check loadMore would start a run of its own and make a refresh under way stale.
    if (!this.state.refreshing && !this.state.loadingMore) await this.load(false)
  }

  private async load(reset: boolean) {
    const run = this.loads.start()
    this.set({ refreshing: reset, loadingMore: !reset, error: null })
    try {
      const reply = await this.getNotices(reset ? 0 : this.nextOffset, PAGE_SIZE)
      if (run.stale) return
      const { notices, end, hasMore } = readNoticePage(reply)
      // Taken from the reply's offset + limit, not from the count of notices, as rows without an
      // id are dropped: 0 + 20 gives 20 even if 19 are kept.
      this.nextOffset = end
      this.set({ notices: merge(reset ? [] : this.state.notices, notices), hasMore })
    } catch (failure) {
      if (!run.stale) this.set({ error: noticeError(failure) })
    }
    // A stale run must leave the flags alone, for they belong to the newer load.
    if (!run.stale) this.set({ refreshing: false, loadingMore: false })
  }
}
