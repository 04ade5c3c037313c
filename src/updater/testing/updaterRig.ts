import { createPackageInstaller, type NativeAppInstaller } from '#/platform/updates/packageInstaller'
import type { ResourceUpdates } from '#/platform/updates/ResourceUpdates'
import { AppUpdater } from '../AppUpdater'

export const STORE_OFFER = {
  action: 'OPTIONAL_STORE_UPDATE',
  latestVersion: '1.1.0',
  latestVersionCode: 11,
  storeUrl: 'https://muhe.test/app',
}

const SHA = 'ab'.repeat(32)

export const PACKAGE_OFFER = {
  action: 'OPTIONAL_STORE_UPDATE',
  latestVersion: '1.1.0',
  latestVersionCode: 11,
  packageUrl: 'https://muhe.test/app.apk',
  packageSha256: SHA,
  packageSize: 1000,
}

export const RESOURCE_OFFER = {
  action: 'RESOURCE_UPDATE',
  releaseId: 'r8',
  latestVersion: '1.0.1',
  latestVersionCode: 10,
  runtimeVersion: '1.0.0',
  manifestVersion: '8',
  manifestSha256: SHA,
  manifestSignature: 'signed',
  signingKeyId: 'main',
  manifestUrl: 'https://muhe.test/manifest',
}

const resourcesOf = (manifestVersion: string) => ({ extra: { privateUpdate: { manifestVersion } } })

/** An updater on a phone whose every part the test holds; `linked: false` leaves the installer out. */
export const updaterRig = ({
  linked = true,
  ...change
}: { linked?: boolean; isEnabled?: boolean; restartCount?: number } = {}) => {
  const resources = {
    isEnabled: true,
    isEmbedded: false,
    manifest: resourcesOf('7'),
    runtimeVersion: '1.0.0',
    restartCount: 0,
    check: jest.fn<ReturnType<ResourceUpdates['check']>, []>(async () => ({
      available: true,
      manifest: resourcesOf('8'),
    })),
    fetch: jest.fn(async (onProgress: (fraction: number) => void) => {
      onProgress(0.5)
      return true
    }),
    reload: jest.fn(async () => undefined),
    ...change,
  }
  const native = {
    canRequestPackageInstalls: jest.fn(async (): Promise<boolean> => true),
    openInstallPermissionSettings: jest.fn(async () => undefined),
    verifyApk: jest.fn(async (..._facts: string[]) => undefined),
    installVerifiedApk: jest.fn(async (..._facts: string[]) => undefined),
  } satisfies NativeAppInstaller
  const stored = new Set<string>()
  const files = {
    cacheDirectory: 'file:///cache/',
    createFolder: async () => undefined,
    delete: async (uri: string) => void stored.delete(uri),
    download: jest.fn(async (_url: string, uri: string, onProgress: (written: number, expected: number) => void) => {
      stored.add(uri)
      onProgress(500, -1)
      return { uri, status: 200 }
    }),
  }
  const checkRelease = jest.fn(async (_request: object): Promise<unknown> => ({ action: 'NONE' }))
  const openUrl = jest.fn(async () => undefined)
  const notify = jest.fn()
  const updater = new AppUpdater({
    resources,
    installer: createPackageInstaller(linked ? native : null),
    files,
    installedVersionCode: 10,
    appVersion: '1.0.0',
    embeddedConfig: undefined,
    checkRelease,
    getInstallationId: async () => 'device_1',
    openUrl,
    notify,
  })
  const phases: string[] = []
  updater.subscribe(() => {
    const { phase } = updater.getSnapshot()
    if (phases.at(-1) !== phase) phases.push(phase)
  })
  /** One check that is answered with the given decision. */
  const decide = async (decision: unknown, manual = false) => {
    checkRelease.mockResolvedValueOnce(decision)
    await updater.checkForUpdates(manual)
  }
  return { updater, resources, native, files, stored, checkRelease, openUrl, notify, phases, decide }
}
