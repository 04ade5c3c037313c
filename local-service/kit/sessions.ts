import { randomBytes } from 'node:crypto'
import type { Clock } from './clock'
import { refuse } from './refusal'
import { DAY, isoTime, MINUTE, SECOND } from './time'

const ACCESS_MS = 30 * MINUTE
const REFRESH_MS = 30 * DAY
const TICKET_MS = 30 * SECOND

interface Grant {
  userId: number
  deviceId: string
  expiresAt: number
}

const newToken = () => randomBytes(24).toString('base64url')

/** Who is signed in: access tokens, refresh tokens and the tickets that open a socket once. */
export class Sessions {
  private readonly access = new Map<string, Grant>()
  private readonly refreshes = new Map<string, Grant>()
  private readonly tickets = new Map<string, Grant>()

  constructor(private readonly clock: Clock) {}

  open(userId: number, deviceId: string) {
    const accessToken = newToken()
    const refreshToken = newToken()
    const accessExpiresAt = this.clock.now() + ACCESS_MS
    const refreshExpiresAt = this.clock.now() + REFRESH_MS
    this.access.set(accessToken, { userId, deviceId, expiresAt: accessExpiresAt })
    this.refreshes.set(refreshToken, { userId, deviceId, expiresAt: refreshExpiresAt })
    return {
      accessToken,
      accessExpiresAt: isoTime(accessExpiresAt),
      refreshToken,
      refreshExpiresAt: isoTime(refreshExpiresAt),
    }
  }

  /** The old token stays valid, since the app may never see this reply. */
  refresh(refreshToken: string, deviceId: string) {
    const grant = this.valid(this.refreshes, refreshToken)
    if (grant.deviceId !== deviceId) refuse('UNAUTHORIZED', '登录已失效，请重新登录')
    return { userId: grant.userId, tokens: this.open(grant.userId, deviceId) }
  }

  userOf(accessToken: string) {
    return this.valid(this.access, accessToken).userId
  }

  /** The same for those who needn't be signed in. */
  holder(accessToken: string): number | undefined {
    return this.access.get(accessToken)?.userId
  }

  /** Ends the session on the device of this token. */
  close(accessToken: string) {
    const { userId, deviceId } = this.valid(this.access, accessToken)
    for (const grants of [this.access, this.refreshes, this.tickets]) {
      for (const [token, grant] of grants) {
        if (grant.userId === userId && grant.deviceId === deviceId) grants.delete(token)
      }
    }
  }

  newTicket(accessToken: string) {
    const { userId, deviceId } = this.valid(this.access, accessToken)
    const ticket = newToken()
    // Real time, since the socket follows at once even while the clock stands still or jumps.
    this.tickets.set(ticket, { userId, deviceId, expiresAt: Date.now() + TICKET_MS })
    return ticket
  }

  useTicket(ticket: string): number | undefined {
    const grant = this.tickets.get(ticket)
    this.tickets.delete(ticket)
    return grant && grant.expiresAt > Date.now() ? grant.userId : undefined
  }

  private valid(grants: Map<string, Grant>, token: string): Grant {
    const grant = grants.get(token)
    return grant && grant.expiresAt > this.clock.now() ? grant : refuse('UNAUTHORIZED', '登录已失效，请重新登录')
  }
}
