import type { Tokens } from '#/core/backend/http/replies'

import { applyTeamCounts } from '../profile/applyTeamCounts'
import { readInviteShareInfo } from '../profile/inviteShare'
import { isSessionError, sessionChanged } from '../sessionErrors'
import type { SessionCore, SessionMark } from './SessionCore'
import type { SessionEnd } from './SessionEnd'

const tokensOf = ({ accessToken, accessExpiresAt, refreshToken, refreshExpiresAt }: Tokens): Tokens => ({
  accessToken,
  accessExpiresAt,
  refreshToken,
  refreshExpiresAt,
})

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
      const { refreshToken: spent } = core.held
      const reply = await api.refresh(spent, deviceId)
      if (mark.ended) {
        await this.keepForLater(spent, tokensOf(reply))
        throw sessionChanged()
      }
      // Of two that shared the exchange, the first has written its result down.
      if (core.held.accessToken === refusedToken) {
        this.exchanged.add(refusedToken)
        core.held = { ...core.held, ...tokensOf(reply) }
        core.publish({ inviteShare: readInviteShareInfo(reply) })
        applyTeamCounts(core, reply.teamCounts, mark.epoch)
        await mark.still(storage.saveSession(core.held))
      }
    }
    return core.held?.accessToken ?? refusedToken
  }

  /** A session that was given up during its exchange would otherwise be tried again with a token that is spent. */
  private async keepForLater(spent: string, tokens: Tokens) {
    const { core } = this
    const place = core.setAside ? 'setAside' : 'held'
    const session = core[place]
    if (session?.refreshToken !== spent) return
    core[place] = { ...session, ...tokens }
    await core.services.storage.saveSession(core[place])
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
