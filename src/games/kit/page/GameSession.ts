import { codedError } from '#/core/journal/codedError'
import type { AppSession } from '#/core/session/AppSession'
import type { AppSessionSource } from '#/core/session/useAppSession'

/** The session as one visit of a game may use it: once the screen or the user has gone, every call fails as stale. */
export class GameSession {
  private readonly epoch: number
  private isOpen = true

  constructor(private readonly source: AppSessionSource) {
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

  get isCurrent() {
    return this.isOpen && this.state.getSessionEpoch() === this.epoch
  }

  open = () => void (this.isOpen = true)
  close = () => void (this.isOpen = false)

  assertCurrent = () => {
    if (!this.isCurrent) throw codedError('STALE_REQUEST', '登录状态已更新，请重新进入游戏。')
  }

  call = async <T>(send: (session: AppSession) => Promise<T>): Promise<T> => {
    this.assertCurrent()
    const reply = await send(this.state)
    this.assertCurrent()
    return reply
  }
}
