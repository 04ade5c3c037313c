import { codedError } from '#/core/journal/codedError'
import type { AppSession } from '#/core/session/AppSession'
import { serverNow } from '#/core/session/snapshot/serverClock'
import type { AppSessionSource } from '#/core/session/useAppSession'
import type { Clock } from '#/platform/clock'

/** The session as one visit of a game may use it: once the screen or the user has gone, every call fails as stale. */
export class GameSession {
  private readonly epoch: number
  private isOpen = true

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

  /** Rounds end by the server's clock; the phone's own may be minutes wrong. */
  serverNow = () => serverNow(this.state.serverClock, this.clock)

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
