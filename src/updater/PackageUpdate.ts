/*
 * Takes a release decision through admission, download and verification to the system's installer,
 * and reports each step as a partial state change through the show callback. The file that passed
 * verification is remembered, so a missing permission or an installer that failed to open needs no
 * second download. A start sets it, resume and retry launch it again, and reset or a failed
 * relaunch forgets it. Failures end in the error phase, with one text for the log and another for
 * the user.
 */
import { apiLog } from '#/core/backend/startupLog'
import type { PackageFiles } from '#/platform/updates/packageFiles'
import type { PackageFile, PackageInstaller } from '#/platform/updates/packageInstaller'
import { NativeUpdateError, nativeUpdateMessage } from './NativeUpdateError'
import { type AndroidPackageMetadata, readAndroidPackageMetadata, type ReleaseDecision } from './releaseDecision'
import type { UpdaterState } from './updaterState'

export interface PackageDevice {
  installer: PackageInstaller
  files: PackageFiles
  /**
   * Without this number no offer is admitted, as nothing can be shown to be newer.
   */
  installedVersionCode: number | undefined
}

/**
 * Anything can be thrown, so a value that is no Error is logged under the given text.
 */
const textOf = (failure: unknown, unknown: string) => (failure instanceof Error ? failure.message : unknown)

/** The way of a new package to the system's installer: download, verification, the user's permission. */
export class PackageUpdate {
  private running = false
  /** Stays for another attempt, which then needs no download. */
  private verified: PackageFile | null = null

  constructor(
    private readonly device: PackageDevice,
    private readonly show: (change: Partial<UpdaterState>) => void,
  ) {}

  get busy() {
    return this.running
  }

  reset() {
    this.verified = null
  }

  /**
   * A call during a run is dropped and resolves at once. No await stands between the test and the
   * set, so two calls in a row cannot both pass, and finally frees the flag even when the run
   * throws.
   */
  private async exclusively(run: () => Promise<void>) {
    if (this.running) return
    this.running = true
    try {
      await run()
    } finally {
      this.running = false
    }
  }

  private fail(event: string, error: string, nativeError: string) {
    apiLog(event, { error })
    this.show({ nativeError, phase: 'native-update-error' })
  }

  start = (decision: ReleaseDecision) =>
    this.exclusively(async () => {
      this.show({ nativeError: null })
      try {
        const offer = this.admit(decision)
        // Version and digest must both match for the file to be reused: build 11 with another
        // digest is downloaded again. With no file the version compares as undefined, which
        // differs too.
        if (this.verified?.versionCode !== offer.versionCode || this.verified.packageSha256 !== offer.packageSha256) {
          this.verified = await this.download(offer)
        }
        // The file is recorded before the launch, so a launch that fails here leaves it for retry.
        await this.launchVerifiedInstaller(this.verified)
      } catch (failure) {
        const message = nativeUpdateMessage(failure, '安装包更新失败，请稍后重试')
        this.fail('native-app-update-failed', textOf(failure, 'Unknown native update failure'), message)
      }
    })

  /**
   * Throws unless the offer is strictly newer: with 10 installed, 11 passes, while 10 and 9 are
   * refused.
   */
  private admit(decision: ReleaseDecision) {
    const { installer, installedVersionCode } = this.device
    if (!installer.isNativeAppInstallerLinked()) throw new NativeUpdateError('当前版本需要从下载页完成更新')
    const offer = readAndroidPackageMetadata(decision)
    if (installedVersionCode === undefined || offer.versionCode <= installedVersionCode) {
      throw new NativeUpdateError('更新版本信息无效，请稍后重试')
    }
    return offer
  }

  /** Leaves a verified file, or none. */
  private async download({ packageUrl, ...offer }: AndroidPackageMetadata): Promise<PackageFile> {
    const { files, installer } = this.device
    if (!files.cacheDirectory) throw new NativeUpdateError('设备暂时无法保存安装包，请稍后重试')
    // No slash is put in between, so the cache directory has to end with one.
    const folder = `${files.cacheDirectory}native-updates`
    const uri = `${folder}/app-${offer.versionCode}.apk`
    try {
      await files.createFolder(folder)
      // The name depends on the version code alone, so an earlier file of the same version would
      // be in the way.
      await files.delete(uri)
      this.show({ progress: 0, phase: 'native-downloading' })
      const file = await files.download(packageUrl, uri, (written, expected) => {
        // Without a usable size from the server the offer's size is the measure. The clamp below
        // keeps 1200 of 1000 bytes at 1.
        const total = expected > 0 ? expected : offer.packageSize
        this.show({ progress: Math.min(1, Math.max(0, written / total)) })
      })
      // A download can complete with an error status, its body saved as the file, so the status
      // decides.
      if (!file || file.status < 200 || file.status > 299) {
        throw new NativeUpdateError('安装包下载失败，请检查网络后重试')
      }
      this.show({ progress: 1, phase: 'native-verifying' })
      const downloaded = { ...offer, fileUri: file.uri }
      await installer.verifyAndroidApk(downloaded)
      return downloaded
    } catch (failure) {
      // The download's own failure is the one to tell.
      await files.delete(uri).catch(() => undefined)
      throw failure
    }
  }

  /**
   * A missing permission is no failure: the method returns normally, the file stays recorded, and
   * resume comes back here to ask again.
   */
  private async launchVerifiedInstaller(file: PackageFile) {
    const { installer } = this.device
    if (!(await installer.canRequestPackageInstalls())) return this.show({ phase: 'native-permission' })
    this.show({ phase: 'native-installing' })
    await installer.installVerifiedAndroidApk(file)
  }

  /**
   * Unlike start, this neither admits nor downloads, and a failure costs the recorded file.
   */
  private async relaunch(file: PackageFile, event: string, unknown: string) {
    this.show({ nativeError: null })
    try {
      await this.launchVerifiedInstaller(file)
    } catch (failure) {
      // The system may have cleared the file away, so another attempt fetches it anew.
      this.verified = null
      this.fail(event, textOf(failure, unknown), '无法打开系统安装器，请稍后重试')
    }
  }

  requestInstallPermission = async () => {
    try {
      await this.device.installer.openInstallPermissionSettings()
    } catch (failure) {
      const message = '无法打开安装授权设置，请手动在系统设置中允许安装应用'
      this.fail('native-app-install-permission-failed', textOf(failure, 'Unknown permission failure'), message)
    }
  }

  /** The user comes back from the system's settings, perhaps with the permission. */
  resume = () =>
    this.exclusively(async () => {
      // Returning to the app before a package was verified has nothing to continue.
      if (!this.verified) return
      await this.relaunch(this.verified, 'native-app-install-launch-failed', 'Unknown installer failure')
    })

  /**
   * With a verified file the decision is not looked at. With neither file nor decision nothing
   * happens.
   */
  retry = async (decision: ReleaseDecision | null) => {
    if (this.verified) {
      await this.relaunch(this.verified, 'native-app-install-retry-failed', 'Unknown installer retry failure')
    } else if (decision) await this.start(decision)
  }
}
