import type { AppSessionSource } from '#/core/session/useAppSession'
import { parseInstant } from '#/core/time/instant'
import { GameSession } from '#/games/kit/page/GameSession'
import type { Clock } from '#/platform/clock'

export class EscapeSession extends GameSession {
  constructor(
    source: AppSessionSource,
    private readonly clock: Clock,
  ) {
    super(source)
  }

  /** Rounds end by the server's clock. */
  serverNow = (): number => {
    const { serverClock } = this.state
    const now = this.clock.now()
    const at = parseInstant(serverClock?.serverTime, '+08:00')
    return serverClock && Number.isFinite(at) ? at + Math.max(0, now - serverClock.receivedAt) : now
  }
}
