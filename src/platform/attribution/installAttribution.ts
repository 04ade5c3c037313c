import { type Clock, deviceClock } from '../clock'
import { extractOpenInstallInviteCode } from './inviteCode'
import { type OpeninstallModule, openinstallModule } from './openinstallModule'

const WAIT_SECONDS = 1
const LOOKUP_LIMIT_MS = 1250

/** Reads once who invited the user. Nothing here fails: sign-in goes on without a code. */
export class InstallAttribution {
  private initialized = false
  private lookup: Promise<string | null> | null = null

  constructor(
    private readonly sdk: OpeninstallModule,
    private readonly clock: Clock,
  ) {}

  /** The SDK may see this device only after the user has agreed to the privacy policy. */
  initializeAfterConsent = (): boolean => {
    if (this.initialized) return true
    try {
      this.sdk.init()
      this.initialized = true
    } catch {
      // The next call tries again.
    }
    return this.initialized
  }

  getInviteCode = async (): Promise<string | null> => {
    if (!this.initializeAfterConsent()) return null
    this.lookup ??= this.lookUp()
    return this.lookup
  }

  reportRegistration = () => {
    if (!this.initialized) return
    try {
      this.sdk.reportRegister()
    } catch {
      // Statistics must not stand in the way of a new user.
    }
  }

  private lookUp = () =>
    new Promise<string | null>(resolve => {
      const settle = (code: string | null) => {
        this.clock.clear(timer)
        resolve(code)
      }
      const timer = this.clock.setTimeout(() => resolve(null), LOOKUP_LIMIT_MS)
      try {
        this.sdk.getInstall(WAIT_SECONDS, install => {
          const hasData = typeof install === 'object' && install !== null && 'data' in install
          settle(hasData ? extractOpenInstallInviteCode(install.data) : null)
        })
      } catch {
        settle(null)
      }
    })
}

const installAttribution = new InstallAttribution(openinstallModule, deviceClock)

export const initializeOpenInstallAfterConsent = installAttribution.initializeAfterConsent
export const getOpenInstallInviteCode = installAttribution.getInviteCode
export const reportOpenInstallRegistration = installAttribution.reportRegistration
