import { held } from '#/platform/testing/held'
import { settle } from '#/platform/testing/ManualClock'
import { PACKAGE_OFFER, RESOURCE_OFFER, STORE_OFFER, updaterRig } from './testing/updaterRig'
import { blocksApp } from './updaterState'

const SAFE_MODE = { action: 'SAFE_MODE', message: ' 今晚维护 ' }
const FORCED = { ...PACKAGE_OFFER, action: 'FORCE_STORE_UPDATE' }

test('a check says what runs, and a current app goes on', async () => {
  const { updater, checkRelease, notify } = updaterRig()
  await updater.checkForUpdates()
  expect(checkRelease).toHaveBeenCalledWith({
    platform: 'ANDROID',
    channel: 'production',
    appVersion: '1.0.0',
    versionCode: 10,
    runtimeVersion: '1.0.0',
    manifestVersion: '7',
    installationId: 'device_1',
  })
  expect(updater.getSnapshot().phase).toBe('idle')
  expect(notify.mock.calls).toEqual([['latest']])
})

test('a failed check disturbs nobody who did not ask', async () => {
  const { updater, checkRelease, notify } = updaterRig()
  checkRelease.mockRejectedValue(new Error('offline'))
  await updater.checkForUpdates(false)
  expect(notify).not.toHaveBeenCalled()
  await updater.checkForUpdates()
  expect(notify.mock.calls).toEqual([['failed']])
  expect(updater.getSnapshot().phase).toBe('idle')
})

test('one check runs at a time', async () => {
  const { updater, checkRelease } = updaterRig()
  const answer = held<unknown>()
  checkRelease.mockReturnValueOnce(answer.promise)
  const checks = [updater.checkForUpdates(false), updater.checkForUpdates()]
  answer.resolve({ action: 'NONE' })
  await Promise.all(checks)
  expect(checkRelease).toHaveBeenCalledTimes(1)
})

test.each([SAFE_MODE, FORCED])('$action holds the app until the service says otherwise', async decision => {
  const { updater, checkRelease, decide } = updaterRig()
  await decide(decision)
  await settle()
  const { phase } = updater.getSnapshot()
  updater.dismissDecision()
  checkRelease.mockRejectedValueOnce(new Error('offline'))
  const recheck = updater.checkForUpdates(false)
  expect(blocksApp(updater.getSnapshot())).toBe(true)
  await recheck
  expect(blocksApp(updater.getSnapshot())).toBe(true)
  if (phase === 'safe-mode') expect(updater.getSnapshot()).toMatchObject({ phase, decision: { message: '今晚维护' } })
  await decide({ action: 'NONE' })
  expect(blocksApp(updater.getSnapshot())).toBe(false)
})

test('a postponed offer comes again when the user returns to the app', async () => {
  const { updater, checkRelease, decide } = updaterRig({ linked: false })
  await decide(STORE_OFFER)
  updater.dismissDecision()
  expect(updater.getSnapshot()).toMatchObject({ phase: 'idle', decision: null })
  checkRelease.mockResolvedValueOnce(STORE_OFFER)
  await updater.returnToForeground()
  expect(updater.getSnapshot().phase).toBe('native-update')
})

test.each([
  ['a version that is installed already', { ...STORE_OFFER, latestVersionCode: 10 }, '更新版本信息无效，请稍后重试'],
  ['a version code as text', { ...STORE_OFFER, latestVersionCode: '11' }, '更新版本信息无效，请稍后重试'],
  ['a page without encryption', { ...STORE_OFFER, storeUrl: 'http://muhe.test' }, '更新地址暂不可用，请稍后重试'],
  ['a package that is null', { ...STORE_OFFER, packageUrl: null }, '更新信息暂不可用，请稍后重试'],
  ['a must without a package', { ...STORE_OFFER, action: 'FORCE_STORE_UPDATE' }, '更新信息暂不可用，请稍后重试'],
  ['a broken digest', { ...PACKAGE_OFFER, packageSha256: 'abc' }, '更新信息暂不可用，请稍后重试'],
])('an offer with %s is refused', async (_what, decision, nativeError) => {
  const { updater, decide } = updaterRig()
  await decide(decision)
  expect(updater.getSnapshot()).toMatchObject({ phase: 'native-update-error', nativeError })
})

test.each([true, false])('a refused offer is asked for anew, with an installer or without (%s)', async linked => {
  const { updater, decide, checkRelease } = updaterRig({ linked })
  await decide({ ...STORE_OFFER, storeUrl: 'http://muhe.test' })
  checkRelease.mockResolvedValueOnce(STORE_OFFER)
  await updater.retryNativeUpdate()
  expect(updater.getSnapshot().phase).toBe('native-update')
})

test('without an installer the download page opens, and says when it cannot', async () => {
  const { updater, decide, openUrl, notify } = updaterRig({ linked: false })
  await decide({ ...PACKAGE_OFFER, storeUrl: ' https://muhe.test/app ' })
  await updater.openNativeUpdate()
  expect(openUrl).toHaveBeenCalledWith('https://muhe.test/app')
  openUrl.mockRejectedValueOnce(new Error('no browser'))
  await updater.openNativeUpdate()
  expect(notify.mock.calls).toEqual([['open-store-failed']])
})

describe('new resources', () => {
  test('are fetched and started', async () => {
    const { decide, phases, resources, updater } = updaterRig()
    await decide(RESOURCE_OFFER)
    expect(phases).toEqual(['checking', 'downloading', 'restarting'])
    expect(resources.reload).toHaveBeenCalledTimes(1)
    expect(blocksApp(updater.getSnapshot())).toBe(true)
  })

  test.each([
    ['no newer than what runs', { manifestVersion: '7' }],
    ['made for another build', { runtimeVersion: '1.0.1' }],
    ['without a signature', { manifestSignature: ' ' }],
    ['with a digest that is none', { manifestSha256: ` ${RESOURCE_OFFER.manifestSha256}` }],
    ['that nobody can audit', { manifestUrl: 'http://muhe.test/manifest' }],
  ])('%s are not even asked for', async (_what, change) => {
    const { decide, resources, phases } = updaterRig()
    await decide({ ...RESOURCE_OFFER, ...change })
    expect(resources.check).not.toHaveBeenCalled()
    expect(phases).toEqual(['checking', 'idle'])
  })

  test('of another version than announced never start', async () => {
    const { decide, resources, updater } = updaterRig()
    await decide({ ...RESOURCE_OFFER, manifestVersion: '9' })
    expect(resources.fetch).not.toHaveBeenCalled()
    expect(updater.getSnapshot().phase).toBe('idle')
  })

  test('that the phone has no use for count as being up to date', async () => {
    const { decide, resources, notify } = updaterRig()
    resources.check.mockResolvedValueOnce({ available: false, unwanted: true })
    await decide(RESOURCE_OFFER, true)
    expect(notify.mock.calls).toEqual([['latest']])
  })

  test('that fail to come give way to the safe mode that stood before', async () => {
    const { decide, resources, updater } = updaterRig()
    await decide(SAFE_MODE)
    resources.fetch.mockRejectedValueOnce(new Error('disk full'))
    await decide(RESOURCE_OFFER)
    expect(updater.getSnapshot().phase).toBe('safe-mode')
  })
})

test('a start after new resources were applied does not ask again, a return does', async () => {
  const { updater, checkRelease } = updaterRig({ restartCount: 1 })
  await updater.checkAtStart()
  expect(checkRelease).not.toHaveBeenCalled()
  await updater.returnToForeground()
  expect(checkRelease).toHaveBeenCalledTimes(1)
})

test('a build without an update service asks nothing', async () => {
  const { updater, checkRelease, notify } = updaterRig({ isEnabled: false })
  await updater.checkAtStart()
  await updater.returnToForeground()
  await updater.checkForUpdates()
  expect(checkRelease).not.toHaveBeenCalled()
  expect(notify.mock.calls).toEqual([['latest']])
})
