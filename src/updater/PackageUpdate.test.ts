/*
 * Drives a package from the release decision to the system's installer through the real updater,
 * with the device and the release check mocked by one rig. A test hands in a decision, presses as
 * a user would, then reads the recorded phases, the snapshot and the mock calls. Held promises
 * stop a download or the installer halfway, so that a test can act in between.
 */
import { held } from '#/platform/testing/held'
import { settle } from '#/platform/testing/ManualClock'
import { PACKAGE_OFFER, updaterRig } from './testing/updaterRig'

const FILE = 'file:///cache/native-updates/app-11.apk'
/**
 * The native calls take the version code and the size as strings.
 */
const FACTS = [FILE, PACKAGE_OFFER.packageSha256, '11', '1000']

// The digest comes in upper case with spaces around it, yet the installer must get it in the plain
// form of FACTS.
test('a package is downloaded, verified and handed to the installer', async () => {
  const { updater, decide, phases, native } = updaterRig()
  await decide({ ...PACKAGE_OFFER, packageSha256: ` ${PACKAGE_OFFER.packageSha256.toUpperCase()} ` })
  await updater.openNativeUpdate()
  expect(phases.slice(1)).toEqual(['native-update', 'native-downloading', 'native-verifying', 'native-installing'])
  expect(native.verifyApk).toHaveBeenCalledWith(...FACTS)
  expect(native.installVerifiedApk).toHaveBeenCalledWith(...FACTS)
})

// The second check fails and so brings no decision, which is why the count of downloads stays at
// one.
test('a required package is fetched without a press, once for each check that asks for it', async () => {
  const { updater, decide, files, checkRelease } = updaterRig()
  await decide({ ...PACKAGE_OFFER, action: 'FORCE_STORE_UPDATE' })
  await settle()
  expect(files.download).toHaveBeenCalledTimes(1)
  checkRelease.mockRejectedValueOnce(new Error('offline'))
  await updater.checkForUpdates(false)
  await settle()
  expect(files.download).toHaveBeenCalledTimes(1)
})

// The second press finds the first still running and is dropped, not queued. The return to the app
// must start neither a download nor another release check.
test('two presses start one download, which no return to the app disturbs', async () => {
  const { updater, decide, files, checkRelease } = updaterRig()
  await decide(PACKAGE_OFFER)
  const file = held<{ uri: string; status: number }>()
  files.download.mockImplementationOnce((_url, _uri, onProgress) => {
    // An expected size of -1 means the server gave none, so the offer's own 1000 bytes count: 250
    // / 1000 is 0.25.
    onProgress(250, -1)
    return file.promise
  })
  const presses = [updater.openNativeUpdate(), updater.openNativeUpdate()]
  await settle()
  expect(updater.getSnapshot().progress).toBe(0.25)
  await updater.returnToForeground()
  file.resolve({ uri: FILE, status: 200 })
  await Promise.all(presses)
  expect(files.download).toHaveBeenCalledTimes(1)
  expect(checkRelease).toHaveBeenCalledTimes(1)
})

test('nothing is left of a package that was refused by the server or by the verification', async () => {
  const { updater, decide, files, native, stored } = updaterRig()
  await decide(PACKAGE_OFFER)
  // The error page is stored like a package, so the refusal has to delete it too.
  files.download.mockImplementationOnce(async (_url, uri) => {
    stored.add(uri)
    return { uri, status: 404 }
  })
  await updater.openNativeUpdate()
  expect(updater.getSnapshot().nativeError).toBe('安装包下载失败，请检查网络后重试')
  native.verifyApk.mockRejectedValueOnce(new Error('digest differs'))
  await updater.retryNativeUpdate()
  expect(updater.getSnapshot().nativeError).toBe('安装包更新失败，请稍后重试')
  expect([...stored]).toEqual([])
  expect(native.installVerifiedApk).not.toHaveBeenCalled()
})

test('the installer opens by itself once the user has allowed it', async () => {
  const { updater, decide, native } = updaterRig()
  // The press and the first return use up the two refusals; opening the settings asks nothing. The
  // second return gets the rig's own answer.
  native.canRequestPackageInstalls.mockResolvedValueOnce(false).mockResolvedValueOnce(false)
  await decide(PACKAGE_OFFER)
  await updater.openNativeUpdate()
  await updater.requestInstallPermission()
  await updater.returnToForeground()
  expect(updater.getSnapshot().phase).toBe('native-permission')
  await updater.returnToForeground()
  expect(updater.getSnapshot().phase).toBe('native-installing')
  expect(native.installVerifiedApk).toHaveBeenCalledTimes(1)
})

// The first failure comes after verification, so the file is kept and the retry downloads nothing.
// The second failure happens in that retry, which forgets the file, so the last attempt downloads
// again.
test('an installer that failed to open is tried again with the same file, then with a new one', async () => {
  const { updater, decide, native, files } = updaterRig()
  native.installVerifiedApk.mockRejectedValueOnce(new Error('no installer')).mockRejectedValueOnce(new Error('no file'))
  await decide(PACKAGE_OFFER)
  await updater.openNativeUpdate()
  await updater.retryNativeUpdate()
  expect(updater.getSnapshot().phase).toBe('native-update-error')
  expect(files.download).toHaveBeenCalledTimes(1)
  await updater.retryNativeUpdate()
  expect(updater.getSnapshot().phase).toBe('native-installing')
  expect(files.download).toHaveBeenCalledTimes(2)
})

test('an installer that fails after the offer was postponed brings no dialog back', async () => {
  const { updater, decide, native } = updaterRig()
  const installer = held<undefined>()
  native.installVerifiedApk.mockReturnValueOnce(installer.promise)
  await decide(PACKAGE_OFFER)
  const update = updater.openNativeUpdate()
  await settle()
  updater.dismissDecision()
  // The rejection arrives when the offer is already gone, and the phase must stay idle instead of
  // turning into an error.
  installer.reject(new Error('no installer'))
  await update
  expect(updater.getSnapshot().phase).toBe('idle')
})
