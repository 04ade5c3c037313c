import { Store } from '#/core/async/Store'
import { apiLog, beginStartupStage } from '#/core/backend/startupLog'
import { compareDecimalVersions, readManifestVersion, readUpdateChannel } from '#/core/release/manifest'
import type { ResourceUpdates } from '#/platform/updates/ResourceUpdates'
import { nativeUpdateMessage } from './NativeUpdateError'
import { type PackageDevice, PackageUpdate } from './PackageUpdate'
import {
  admitStoreDecision,
  hasAndroidPackagePayload,
  httpsUrl,
  readReleaseDecision,
  type ReleaseDecision,
  validateResourceDecision,
} from './releaseDecision'
import { idleUpdater, isLocked, type UpdateNoticeKey, type UpdatePhase, type UpdaterState } from './updaterState'

export interface UpdaterServices extends PackageDevice {
  resources: ResourceUpdates
  appVersion: string
  /** The configuration built into the package. */
  embeddedConfig: unknown
  checkRelease(request: object): Promise<unknown>
  getInstallationId(): Promise<string>
  openUrl(url: string): Promise<unknown>
  notify(notice: UpdateNoticeKey): void
}

/** The release that runs, as far as new resources must fit it. */
interface RunningRelease {
  runtimeVersion: string
  manifestVersion: string
}

type EndStage = ReturnType<typeof beginStartupStage>

// Asking again now would pull the rug from under what runs.
const undisturbed: readonly UpdatePhase[] = [
  'downloading',
  'restarting',
  'native-downloading',
  'native-verifying',
  'native-installing',
]

/** Asks the service which release it wants, and carries that out. */
export class AppUpdater extends Store<UpdaterState> {
  private readonly packages: PackageUpdate
  private inFlightCheck: Promise<void> | null = null

  constructor(private readonly services: UpdaterServices) {
    super(idleUpdater)
    this.packages = new PackageUpdate(services, change => {
      // The installer may still answer for an offer that the user has put aside.
      if (this.state.decision) this.set(change)
    })
  }

  private get canCheckUnasked() {
    return this.services.resources.isEnabled && !this.packages.busy && !undisturbed.includes(this.state.phase)
  }

  checkAtStart = async () => {
    const { restartCount } = this.services.resources
    if (!this.canCheckUnasked) return
    if (restartCount > 0) {
      const reason = 'The check already ran before the scripts restarted.'
      return beginStartupStage('update-check', { trigger: 'startup', restartCount })('skipped', { reason })
    }
    return this.checkForUpdates(false, true)
  }

  returnToForeground = async () => {
    if (this.state.phase === 'native-permission') return this.packages.resume()
    if (this.canCheckUnasked) return this.checkForUpdates(false)
  }

  /** Settles when the check ends, however it ends. Who comes while one runs joins it. */
  checkForUpdates = (manual = true, startup = false): Promise<void> => {
    if (this.inFlightCheck) {
      apiLog('ota-check-deduplicated', { manual, startup })
      return this.inFlightCheck
    }
    this.inFlightCheck = this.runReleaseCheck(manual, startup).finally(() => (this.inFlightCheck = null))
    return this.inFlightCheck
  }

  private async runReleaseCheck(manual: boolean, startup: boolean) {
    const { resources, notify } = this.services
    if (!resources.isEnabled) {
      if (manual) notify('latest')
      return
    }
    const trigger = startup ? 'startup' : manual ? 'manual' : 'retry'
    const endStage = beginStartupStage('update-check', { trigger, restartCount: resources.restartCount })
    const held = isLocked(this.state.decision) ? this.state.decision : null
    let action = 'UNKNOWN'
    this.set({ phase: 'checking' })
    try {
      const running = this.readRunningRelease()
      const decision = readReleaseDecision(await this.askForDecision(running))
      action = decision.action
      const error = await this.carryOut(decision, running, manual, endStage)
      endStage(error ? 'failed' : 'success', error ? { action, error } : { action })
    } catch (failure) {
      const error = failure instanceof Error ? failure.message : 'Unknown OTA failure'
      this.failReleaseCheck(held, error, manual)
      endStage('failed', { action, error })
    }
  }

  private readRunningRelease(): RunningRelease {
    const { manifest, runtimeVersion } = this.services.resources
    if (!runtimeVersion) throw new Error('Missing runtime version.')
    return { runtimeVersion, manifestVersion: readManifestVersion(manifest, this.embeddedConfig) }
  }

  /** Describes what runs only while nothing newer has replaced it. */
  private get embeddedConfig() {
    return this.services.resources.isEmbedded ? this.services.embeddedConfig : undefined
  }

  private async askForDecision({ runtimeVersion, manifestVersion }: RunningRelease) {
    const { resources, appVersion, installedVersionCode, getInstallationId, checkRelease } = this.services
    if (!appVersion) throw new Error('Missing native application version.')
    return checkRelease({
      platform: 'ANDROID',
      channel: readUpdateChannel(resources.manifest, this.embeddedConfig),
      appVersion,
      ...(installedVersionCode !== undefined && { versionCode: installedVersionCode }),
      runtimeVersion,
      manifestVersion,
      installationId: await getInstallationId(),
    })
  }

  private adopt(decision: ReleaseDecision | null, phase: UpdatePhase) {
    this.packages.reset()
    this.set({ ...idleUpdater, decision, phase })
  }

  /** Answers with the reason when the decision was refused, which the dialog then shows. */
  private async carryOut(decision: ReleaseDecision, running: RunningRelease, manual: boolean, endStage: EndStage) {
    switch (decision.action) {
      case 'NONE':
        this.adopt(null, 'idle')
        if (manual) this.services.notify('latest')
        return
      case 'SAFE_MODE':
        return this.adopt(decision, 'safe-mode')
      case 'RESOURCE_UPDATE':
        return this.applyResourceUpdate(decision, running, manual, endStage)
      default:
        return this.offerStoreUpdate(decision)
    }
  }

  /** Nothing when this phone can carry the offer out. */
  private refusalOf(decision: ReleaseDecision): Error | undefined {
    const { installer, installedVersionCode: installedCode } = this.services
    try {
      admitStoreDecision(decision, { installedCode, canInstall: installer.isNativeAppInstallerLinked() })
    } catch (failure) {
      return failure instanceof Error ? failure : new Error('Invalid native update decision')
    }
  }

  private offerStoreUpdate(decision: ReleaseDecision) {
    const refusal = this.refusalOf(decision)
    if (refusal) {
      this.adopt(decision, 'native-update-error')
      this.set({ nativeError: nativeUpdateMessage(refusal, '更新信息暂不可用，请稍后重试') })
      return refusal.message
    }
    this.adopt(decision, 'native-update')
    if (this.services.installer.isNativeAppInstallerLinked() && decision.action === 'FORCE_STORE_UPDATE')
      void this.packages.start(decision)
  }

  private async applyResourceUpdate(
    decision: ReleaseDecision,
    running: RunningRelease,
    manual: boolean,
    endStage: EndStage,
  ) {
    const { resources, notify } = this.services
    const wanted = validateResourceDecision(decision, running)
    this.set({ decision, phase: 'downloading', progress: 0 })
    const offer = await resources.check()
    if (!offer.available) {
      if (!offer.unwanted) throw new Error('Release decision and update source are not synchronized.')
      this.set(idleUpdater)
      if (manual) notify('latest')
      return
    }
    if (compareDecimalVersions(readManifestVersion(offer.manifest), wanted) !== 0) {
      throw new Error('Downloaded manifest does not match the release decision.')
    }
    const isNew = await resources.fetch(progress => this.set({ progress }))
    if (!isNew) throw new Error('No new update was downloaded.')
    this.set({ phase: 'restarting' })
    endStage('success', { action: decision.action, reloading: true })
    await resources.reload()
  }

  private failReleaseCheck(held: ReleaseDecision | null, error: string, manual: boolean) {
    if (held) {
      apiLog('ota-recheck-failed', { action: held.action, error })
      this.set({ decision: held, phase: held.action === 'SAFE_MODE' ? 'safe-mode' : 'native-update' })
      return
    }
    apiLog('ota-check-failed', { error })
    this.set(idleUpdater)
    if (manual) this.services.notify('failed')
  }

  /** Puts an offer aside until the next check brings it again. */
  dismissDecision = () => {
    if (this.state.phase !== 'safe-mode' && !isLocked(this.state.decision)) this.adopt(null, 'idle')
  }

  openNativeUpdate = async () => {
    const { decision } = this.state
    if (!decision) return
    const hasPackage = hasAndroidPackagePayload(decision) && this.services.installer.isNativeAppInstallerLinked()
    return hasPackage ? this.packages.start(decision) : this.openStoreUrl(decision)
  }

  private async openStoreUrl({ storeUrl }: ReleaseDecision) {
    const { openUrl, notify } = this.services
    if (typeof storeUrl !== 'string' || !storeUrl.trim()) return notify('missing-store-url')
    const url = httpsUrl(storeUrl)
    // The notice says all that there is to say.
    const opened =
      url !== null &&
      (await openUrl(url).then(
        () => true,
        () => false,
      ))
    if (!opened) notify('open-store-failed')
  }

  requestInstallPermission = () => this.packages.requestInstallPermission()

  retryNativeUpdate = () => {
    const { decision } = this.state
    // Only the service can mend an offer that was refused.
    return decision && this.refusalOf(decision) ? this.checkForUpdates(false) : this.packages.retry(decision)
  }
}
