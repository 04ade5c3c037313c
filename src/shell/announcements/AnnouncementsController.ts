import { BackendError } from '#/core/backend/errors'
import { apiLog } from '#/core/backend/startupLog'
import { Runs } from '#/core/async/Runs'
import { Store } from '#/core/async/Store'
import { noticeError, noticeId } from '#/core/notices'
import { mergePopupNotices, type PopupNotice, unreadPopupNotices } from './notices'

interface NoticeRequests {
  getHomePopupNotices(): Promise<unknown>
  getNoticeDetail(notice: { id: PopupNotice['id'] }): Promise<unknown>
}

interface AnnouncementsState {
  queue: readonly PopupNotice[]
  busy: boolean
  error: string
}

const isGone = (error: unknown) => error instanceof BackendError && error.code === 'NOT_FOUND'

/** The unread notices of one user in one session; the head of the queue is on screen until it is acknowledged. */
export class AnnouncementsController extends Store<AnnouncementsState> {
  private readonly handled = new Set<string>()
  private readonly loads = new Runs()
  private readonly acknowledgements = new Runs()

  /** `putAside` holds the notices that the user closed unacknowledged; it outlives this stay on the tab. */
  constructor(
    private readonly requests: NoticeRequests,
    private readonly putAside = new Set<string>(),
  ) {
    super({ queue: [], busy: false, error: '' })
  }

  load = async () => {
    const run = this.loads.start()
    try {
      const reply = await this.requests.getHomePopupNotices()
      if (run.stale) return
      const fresh = unreadPopupNotices(reply, new Set([...this.handled, ...this.putAside]))
      this.show(mergePopupNotices(this.state.queue, fresh))
    } catch (error) {
      if (run.stale) return
      const code = error instanceof BackendError ? error.code : 'CLIENT_ERROR'
      apiLog('home-popup-notices-load-failed', { code })
    }
  }

  /** The home screen lost focus: an outstanding reply no longer counts. */
  cancelLoad = () => this.loads.cancel()

  acknowledge = async () => {
    const notice = this.state.queue[0]
    if (!notice || this.state.busy) return
    const run = this.acknowledgements.start()
    this.set({ busy: true, error: '' })
    try {
      await this.requests.getNoticeDetail({ id: notice.id })
      if (!run.stale) this.drop(notice)
    } catch (error) {
      if (run.stale) return
      if (isGone(error)) {
        this.drop(notice)
        void this.load()
      } else if (this.isOnScreen(notice)) this.set({ error: noticeError(error) })
    } finally {
      if (!run.stale) this.set({ busy: false })
    }
  }

  /** A notice whose acknowledgement keeps failing can be put aside until the next session. */
  dismiss = () => {
    const notice = this.state.queue[0]
    if (!notice || this.state.busy) return
    if (!this.state.error) return void this.acknowledge()
    this.putAside.add(String(notice.id))
    this.drop(notice)
  }

  dispose = () => {
    this.loads.cancel()
    this.acknowledgements.cancel()
  }

  private drop(notice: PopupNotice) {
    const id = noticeId(notice.id)
    if (id) this.handled.add(id)
    this.show(this.state.queue.filter(other => noticeId(other.id) !== id))
  }

  private isOnScreen({ id }: PopupNotice) {
    const [shown] = this.state.queue
    return shown !== undefined && noticeId(shown.id) === noticeId(id)
  }

  /** An error goes with the notice that it is about. */
  private show(queue: readonly PopupNotice[]) {
    const stays = queue[0] !== undefined && this.isOnScreen(queue[0])
    this.set({ queue, error: stays ? this.state.error : '' })
  }
}
