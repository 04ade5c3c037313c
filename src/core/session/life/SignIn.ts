import { BackendError } from '#/core/backend/errors'
import { apiLog, failureForLog } from '#/core/backend/startupLog'
import type { StoredSession } from '#/core/backend/storage/BackendStorage'
import { isRecord } from '#/core/read/fields'
import type { Lifecycle } from '#/platform/appState'

import { applyTeamCounts } from '../profile/applyTeamCounts'
import { readInviteShareInfo } from '../profile/inviteShare'
import { readTeamCounts } from '../profile/teamCounts'
import { applyBootstrapSnapshot, congVeinProducts } from '../snapshot/applyBootstrapSnapshot'
import { readSnapshot } from '../snapshot/normalize'
import type { UserProfile } from '../types'
import type { SessionCore, SessionMark } from './SessionCore'
import type { SessionEnd } from './SessionEnd'
import type { Verification } from './Verification'

const userFromSession = ({ userId, userNo, nickname }: StoredSession): UserProfile | null =>
  userId == null || !userNo ? null : { id: userId, userNo, nickname: nickname?.trim() || '会员' }

/** The ways in which a session begins: from the device at start-up, or with a phone number and an SMS code. */
export class SignIn {
  constructor(
    private readonly core: SessionCore,
    private readonly verification: Verification,
    private readonly sessionEnd: SessionEnd,
  ) {}

  private hold(session: StoredSession) {
    const { core } = this
    core.held = session
    applyTeamCounts(core, session.teamCounts, core.epoch)
    core.publish({ hasSession: true, user: userFromSession(session) })
  }

  restore = async (known: StoredSession | null = null) => {
    const { core } = this
    const mark = core.mark()
    try {
      const stored = known ?? (await mark.still(core.services.storage.loadSession()))
      if (!stored) return core.publish({ connectionState: 'guest' })
      this.hold(stored)
      await this.showCached(mark, stored)
      await this.verification.run()
    } catch (failure) {
      if (mark.ended) return
      if (!core.held) return core.publish({ connectionState: 'guest' })
      await this.sessionEnd.giveUp(failure, 'stored session initialization failed')
    }
  }

  /** Who comes back to the app need not sign in again if the stored session works by now. */
  resume = (state: Lifecycle) => {
    const { core } = this
    const { setAside } = core
    if (state !== 'active' || !setAside || core.signInBegun) return
    core.setAside = null
    core.publish({ connectionState: 'restoring', loginMessage: null })
    // Its tokens may be renewed at this moment, so it is held without a wait.
    void this.restore(setAside)
  }

  /** The user sees the last known state while the channel opens. */
  private async showCached(mark: SessionMark, { userId }: StoredSession) {
    const { core } = this
    if (userId == null) return
    const cached = await mark.still(core.services.storage.loadBootstrapSnapshot(userId))
    if (!cached) return
    try {
      const snapshot = applyBootstrapSnapshot(core, readSnapshot(cached), 'device')
      core.publish(congVeinProducts(snapshot.congVeinConfig) ?? {})
    } catch (failure) {
      // The server's own snapshot is on its way, and takes the place of a copy that can't be shown.
      apiLog('bootstrap-cache-unreadable', { error: failureForLog(failure) })
    }
  }

  login = async (phone: string, smsCode: string, inviteCode?: string | null) => {
    const { core } = this
    const { api, storage, reportRegistration } = core.services
    core.publish({ loginMessage: null })
    core.signInBegun = true
    const before = core.mark()
    apiLog('login-authentication-start')
    const deviceId = await storage.getDeviceId()
    const reply = await before.still(api.login(phone, smsCode, deviceId, inviteCode))
    const { newUser, accessToken, accessExpiresAt, refreshToken, refreshExpiresAt, userId, userNo, nickname } = reply
    apiLog('login-authentication-succeeded', { newUser })
    if (newUser) reportRegistration()

    const tokens = { accessToken, accessExpiresAt, refreshToken, refreshExpiresAt }
    const teamCounts = readTeamCounts(reply.teamCounts) ?? undefined
    const session: StoredSession = { ...tokens, userId, userNo, nickname, teamCounts }
    const replaced = core.setAside?.userId
    core.held = null
    core.startEpoch('sign-in', { hasSession: false })
    // A cache that stays is read again only by its own user.
    if (replaced !== userId) storage.clearBootstrapSnapshot(replaced).catch(() => undefined)
    const mark = core.mark()
    await mark.still(this.store(session))
    this.hold(session)
    core.publish({ inviteShare: readInviteShareInfo(reply) })
    api.applyLoginEndpoints(reply)
    await this.verification.run()
  }

  private async store(session: StoredSession) {
    try {
      await this.core.services.storage.saveSession(session)
    } catch (failure) {
      apiLog('login-session-save-failed', { errorType: failure instanceof Error ? failure.name : 'unknown' })
      throw new BackendError('无法安全保存登录状态，请重启应用后重试', 'SESSION_STORAGE_ERROR')
    }
  }

  cancelAccount = async () => {
    const { core } = this
    const reply = await core.services.client.commands.cancelAccount()
    if (!isRecord(reply) || reply.status !== 'CANCELLED') {
      throw new BackendError('账号注销结果无法确认，请稍后重试', 'PROTOCOL_ERROR')
    }
    await this.sessionEnd.terminate('账号已注销，当前手机号无法再次登录或注册', 'account-cancelled')
    return reply
  }
}
