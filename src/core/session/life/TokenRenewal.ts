import { applyTeamCounts } from '../profile/applyTeamCounts'
import { readInviteShareInfo } from '../profile/inviteShare'
import { isSessionError, sessionChanged } from '../sessionErrors'
import type { SessionCore, SessionMark } from './SessionCore'
import type { SessionEnd } from './SessionEnd'

/** Exchanges an expired access token, once for everybody who found it expired. */
export class TokenRenewal {
  /** Access tokens that the present session has exchanged; a call can come back refused with one of them. */
  private readonly exchanged = new Set<string>()

  constructor(
    private readonly core: SessionCore,
    private readonly sessionEnd: SessionEnd,
  ) {
    core.services.api.renewAccessToken = this.renewForCall
    core.epochStarted.subscribe(() => this.exchanged.clear())
  }

  /** Gives the token that takes the place of the refused one. */
  async renew(mark: SessionMark, refusedToken: string): Promise<string> {
    const { core } = this
    const { api, storage } = core.services
    // A call of an earlier session must not be repeated in the name of the user who signed in since.
    if (core.held?.accessToken !== refusedToken && !this.exchanged.has(refusedToken)) throw sessionChanged()
    const deviceId = await mark.still(storage.getDeviceId())
    if (core.held?.accessToken === refusedToken) {
      const reply = await mark.still(api.refresh(core.held.refreshToken, deviceId))
      // Of two that shared the exchange, the first has written its result down.
      if (core.held.accessToken === refusedToken) {
        const { accessToken, accessExpiresAt, refreshToken, refreshExpiresAt } = reply
        this.exchanged.add(refusedToken)
        core.held = { ...core.held, accessToken, accessExpiresAt, refreshToken, refreshExpiresAt }
        core.publish({ inviteShare: readInviteShareInfo(reply) })
        applyTeamCounts(core, reply.teamCounts, mark.epoch)
        await mark.still(storage.saveSession(core.held))
      }
    }
    return core.held?.accessToken ?? refusedToken
  }

  private renewForCall = async (refusedToken: string) => {
    const mark = this.core.mark()
    try {
      return await this.renew(mark, refusedToken)
    } catch (failure) {
      if (!mark.ended && isSessionError(failure)) {
        await this.sessionEnd.terminate('登录状态已失效，请重新登录', 'token refresh refused')
      }
      throw failure
    }
  }
}
