import { BackendError } from '#/core/backend/errors'
import { mayHaveHappened } from '#/core/backend/failureOutcome'
import { isRecord } from '#/core/read/fields'
import { parseInstant } from '#/core/time/instant'

import type { SessionCore } from '../life/SessionCore'
import { REOPEN_PAGE, sessionChanged } from '../sessionErrors'
import { validateAccountNickname } from './nickname'
import type { Profile } from './Profile'

interface Save {
  epoch: number
  userId: string
  isBusy: boolean
  /** Nobody knows whether the server took it. */
  isUncertain: boolean
}

interface SavedNickname {
  nickname: string
  updatedAt: string
}

const isConfirmed = (reply: unknown, nickname: string): reply is SavedNickname =>
  isRecord(reply) && reply.nickname === nickname && !Number.isNaN(parseInstant(reply.updatedAt, '+08:00'))

/** Saves a nickname. One whose outcome stayed open is looked up before anything else is sent. */
export class NicknameSaver {
  private latest: Save | null = null

  constructor(
    private readonly core: SessionCore,
    private readonly profile: Profile,
  ) {
    // The user has seen the server's nickname since.
    profile.wasRead.subscribe(() => {
      if (this.latest && this.isPresent(this.latest) && !this.latest.isBusy) this.latest = null
    })
  }

  private isPresent = ({ epoch, userId }: Save) => epoch === this.core.epoch && userId === this.core.userId

  save = async (text: string): Promise<SavedNickname> => {
    const nickname = validateAccountNickname(text)
    const { core, latest } = this
    const { epoch, userId } = core
    if (core.disposed || userId === null) throw new BackendError('登录已失效，请重新登录', 'UNAUTHORIZED')
    const earlier = latest && this.isPresent(latest) ? latest : null
    if (earlier?.isBusy) throw new BackendError('昵称正在保存，请稍候', 'RATE_LIMITED')
    const save: Save = { epoch, userId, isBusy: true, isUncertain: false }
    this.latest = save
    try {
      return earlier?.isUncertain ? await this.lookUp(save, nickname) : await this.send(save, nickname)
    } finally {
      save.isBusy = false
      if (this.latest === save && !save.isUncertain) this.latest = null
    }
  }

  private async send(save: Save, nickname: string) {
    const { core, profile } = this
    const mark = core.mark()
    const assertCurrent = () => {
      if (mark.stale) throw sessionChanged(REOPEN_PAGE)
    }
    let reply: unknown
    try {
      reply = await core.services.client.commands.updateNickname(nickname)
    } catch (failure) {
      assertCurrent()
      if (!mayHaveHappened(failure, true)) throw failure
      return this.lookUp(save, nickname)
    }
    assertCurrent()
    if (!isConfirmed(reply, nickname)) return this.lookUp(save, nickname)
    profile.change({ nickname, updatedAt: reply.updatedAt })
    core.refreshLifestyle()
    // The server has confirmed the name; the rest of the profile can come later.
    await profile.refresh(true).catch(() => undefined)
    assertCurrent()
    return reply
  }

  private async lookUp(save: Save, nickname: string): Promise<SavedNickname> {
    const { core, profile } = this
    const mark = core.mark()
    save.isUncertain = true
    core.profileWrites++
    const read = await profile.refresh(true).catch(() => null)
    if (mark.stale) throw sessionChanged(REOPEN_PAGE)
    if (!read) throw new BackendError('暂未确认保存结果，请先重新读取昵称', 'RESULT_UNKNOWN')
    save.isUncertain = false
    core.refreshLifestyle()
    if (read.user.nickname !== nickname) {
      throw new BackendError('已读取最新资料，本次昵称未确认保存，请检查后重新保存', 'NICKNAME_NOT_CONFIRMED')
    }
    return { nickname, updatedAt: read.user.updatedAt ?? '' }
  }
}
