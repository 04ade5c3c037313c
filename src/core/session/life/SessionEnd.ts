import { maintenanceMessage } from '#/core/backend/errors'
import { apiLog } from '#/core/backend/startupLog'
import type { StoredSession } from '#/core/backend/storage/BackendStorage'

import { INCOMPLETE, isSessionError, OtherAccountError } from '../sessionErrors'
import type { SessionCore } from './SessionCore'

/** Ends a session on this device, whatever the server says to it, or sets it aside for a better moment. */
export class SessionEnd {
  constructor(private readonly core: SessionCore) {}

  /** The session is over for good: refused, another user's, or without an account. */
  terminate = async (loginMessage: string, reason: string) => {
    if (!this.core.held) return
    apiLog('session-terminated', { reason })
    await this.end(loginMessage)
  }

  /** The session never came to work. A bad line says nothing about its tokens, so only another user's ends it. */
  giveUp = async (failure: unknown, reason: string) => {
    const { core } = this
    const { held } = core
    if (!held) return
    const loginMessage = maintenanceMessage(failure) ?? INCOMPLETE
    if (failure instanceof OtherAccountError) return this.terminate(loginMessage, reason)
    apiLog('session-set-aside', { reason })
    core.held = null
    core.startEpoch('end', { connectionState: 'guest', loginMessage })
    core.setAside = held
  }

  logout = async () => {
    const { held } = this.core
    try {
      await this.end(null)
    } finally {
      // Signing out is complete without the server, which may be out of reach.
      if (held) await this.endOnServer(held).catch(() => undefined)
    }
  }

  /** While the channel stays open nobody renews the access token, so it may have expired long ago. */
  private async endOnServer({ userId, accessToken, refreshToken }: StoredSession) {
    const { api, storage } = this.core.services
    const isBack = () => this.core.held?.userId === userId
    try {
      await api.logout(accessToken)
    } catch (failure) {
      // A sign-out that comes late would end the session that the same user has begun since.
      if (!isSessionError(failure) || isBack()) throw failure
      const renewed = await api.refresh(refreshToken, await storage.getDeviceId())
      if (!isBack()) await api.logout(renewed.accessToken)
    }
  }

  private async end(loginMessage: string | null) {
    const { core } = this
    const { storage } = core.services
    const userId = core.held?.userId
    core.held = null
    core.startEpoch('end', { connectionState: 'guest', loginMessage })
    try {
      await storage.clearSession()
    } finally {
      // A cache that stays is read again only by its own user.
      await storage.clearBootstrapSnapshot(userId).catch(() => undefined)
    }
  }
}
