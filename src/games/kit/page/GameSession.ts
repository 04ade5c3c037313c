import { codedError } from '#/core/journal/codedError'
import type { AppSession } from '#/core/session/AppSession'
import type { ServerClock } from '#/core/session/types'
import type { AppSessionSource } from '#/core/session/useAppSession'
import { parseInstant } from '#/core/time/instant'
import type { Clock } from '#/platform/clock'

/** The session as one visit of a game may use it: once the screen or the user has gone, every call fails as stale. */
export class GameSession {
  private readonly epoch: number
  private isOpen = true
  /** The server's time as it was known when the app last came back. */
  private knownOnReturn: ServerClock | null = null

  constructor(
    readonly source: AppSessionSource,
    private readonly clock: Clock,
  ) {
    this.epoch = source.getSnapshot().sessionEpoch
  }

  get state(): AppSession {
    return this.source.getSnapshot()
  }

  subscribe = (listener: () => void) => this.source.subscribe(listener)

  get isReady() {
    return this.state.connectionState === 'ready'
  }

  get userId(): string | undefined {
    const { user } = this.state
    return user ? String(user.id) : undefined
  }

  /** The user who came is still signed in, whether or not the screen is there. */
  get isSameUser() {
    return this.state.getSessionEpoch() === this.epoch
  }

  get isCurrent() {
    return this.isOpen && this.isSameUser
  }

  /** Rounds end by the server's clock; the phone's own may be minutes wrong, and put right at any time. */
  serverNow = (): number => {
    const { serverClock } = this.state
    const at = parseInstant(serverClock?.serverTime, '+08:00')
    if (!serverClock || !Number.isFinite(at)) return this.clock.now()
    const { receivedAt, monotonicAt } = serverClock
    const mayHaveSlept = serverClock === this.knownOnReturn
    return at + Math.max(0, mayHaveSlept ? this.clock.now() - receivedAt : this.clock.monotonic() - monotonicAt)
  }

  /** The monotonic clock rests with the phone: until the server has told its time anew, the other one counts. */
  wake = () => void (this.knownOnReturn = this.state.serverClock)

  open = () => void (this.isOpen = true)
  close = () => void (this.isOpen = false)

  assertCurrent = () => {
    if (!this.isCurrent) throw codedError('STALE_REQUEST', '登录状态已更新，请重新进入游戏。')
  }

  /** What the server's clock showed when the phone's showed this. */
  serverTimeOf = (phoneTime: number) => phoneTime + this.serverNow() - this.clock.now()

  call = async <T>(send: (session: AppSession) => Promise<T>): Promise<T> => {
    this.assertCurrent()
    const reply = await send(this.state)
    this.assertCurrent()
    return reply
  }
}
