/*
 * Loads the text of one announcement and publishes it with its loading and error state. load can
 * be called again for a retry or a reconnect; a reply counts if no later run or cancel came after
 * it started. A notice already held stays through a reload or an offline call, but a failed
 * request removes it.
 */
import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { noticeError } from '#/core/notices'
import type { AppSession } from '#/core/session/AppSession'
import { OFFLINE } from './NoticeList'
import { type NoticeDetail, readNoticeDetail } from './protocol'

interface NoticeReaderState {
  notice: NoticeDetail | null
  loading: boolean
  error: string | null
}

/** Opens one notice, which marks it as read. */
export class NoticeReader extends Store<NoticeReaderState> {
  private readonly loads = new Runs()

  constructor(
    private readonly getNoticeDetail: AppSession['getNoticeDetail'],
    private readonly id: string | null,
  ) {
    super({ notice: null, loading: true, error: null })
  }

  load = async (connected: boolean) => {
    // Both early exits come before a run is started, so nothing is asked of the server.
    if (this.id === null) return this.set({ loading: false, error: '公告信息无效' })
    if (!connected) return this.set({ loading: false, error: OFFLINE })
    const run = this.loads.start()
    this.set({ loading: true, error: null })
    try {
      const notice = readNoticeDetail(await this.getNoticeDetail({ id: this.id }))
      if (!run.stale) this.set({ notice, loading: false })
    } catch (failure) {
      if (!run.stale) this.set({ notice: null, loading: false, error: noticeError(failure) })
    }
  }

  cancel = () => this.loads.cancel()
}
