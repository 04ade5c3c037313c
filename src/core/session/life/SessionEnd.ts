import { apiLog } from '#/core/backend/startupLog'

import type { SessionCore } from './SessionCore'

/** Ends a session on this device, whatever the server says to it. */
export class SessionEnd {
  constructor(private readonly core: SessionCore) {}

  /** The server refused the session, or it could not be made to work. */
  terminate = async (loginMessage: string, reason: string) => {
    if (!this.core.held) return
    apiLog('session-terminated', { reason })
    await this.end(loginMessage)
  }

  logout = async () => {
    const accessToken = this.core.held?.accessToken
    try {
      await this.end(null)
    } finally {
      // Signing out is complete without the server, which may be out of reach.
      if (accessToken) await this.core.services.api.logout(accessToken).catch(() => undefined)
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
