/*
 * Checks how invite codes are read from the many forms they come in, and how the lookup behaves
 * with a scripted SDK and a clock turned by hand. The script notes each call and keeps the
 * callback, so a test decides when the answer comes; it must start a lookup before it answers.
 */
import { ManualClock, settle } from '../testing/ManualClock'
import { InstallAttribution } from './installAttribution'
import { extractOpenInstallInviteCode } from './inviteCode'

// Text and numbers differ: '512' is a bare code, while the number 512 is none unless it stands in
// a record. A fraction such as 12.5 is refused, the last of repeated parameters wins, and
// 'code:512' parses as an address without the parameter.
test.each([
  ['{"inviteCode":"AB12"}', 'AB12'],
  ['{"inviteCode":512}', '512'],
  ['{"inviteCode":12.5}', null],
  ['"AB12"', 'AB12'],
  [{ inviteCode: ' AB12 ' }, 'AB12'],
  [{ inviteCode: '  ' }, null],
  ['a=1&inviteCode=AB12', 'AB12'],
  ['?inviteCode=old&inviteCode=AB12', 'AB12'],
  ['#inviteCode=AB12', 'AB12'],
  ['muhe://invite?inviteCode=AB12', 'AB12'],
  ['https://muhe.test/AB12', null],
  ['code:512', null],
  ['other=AB12', null],
  [' AB12 ', 'AB12'],
  ['512', '512'],
  ['AB 12', null],
  ['AB/12', null],
  ['', null],
  [512, null],
  [['AB12'], null],
  [null, null],
])('finds in %j the invite code %j', (data, code) => {
  expect(extractOpenInstallInviteCode(data)).toBe(code)
})

const scriptedSdk = () => {
  const calls: string[] = []
  const sdk = {
    calls,
    // Does nothing until `getInstall` puts the SDK's callback in its place.
    answer: (_install: unknown) => undefined as void,
    fails: false,
    init: () => {
      calls.push('init')
      if (sdk.fails) throw new Error('no SDK')
    },
    getInstall: (wait: number, callback: (install: unknown) => void) => {
      calls.push(`getInstall ${wait}`)
      sdk.answer = callback
    },
    reportRegister: () => void calls.push('reportRegister'),
  }
  return sdk
}

test('touches the SDK only when asked after consent, and asks it once in a process', async () => {
  const sdk = scriptedSdk()
  const attribution = new InstallAttribution(sdk, new ManualClock())
  attribution.reportRegistration()
  expect(sdk.calls).toEqual([])

  // Two lookups that overlap and a third after the answer share one promise, so `getInstall` is
  // noted once.
  const lookups = [attribution.getInviteCode(), attribution.getInviteCode()]
  await settle()
  sdk.answer({ data: { inviteCode: 'AB12' } })
  expect(await Promise.all([...lookups, attribution.getInviteCode()])).toEqual(['AB12', 'AB12', 'AB12'])
  attribution.reportRegistration()
  expect(sdk.calls).toEqual(['init', 'getInstall 1', 'reportRegister'])
})

test('gives no code when the SDK is slow or absent', async () => {
  const clock = new ManualClock()
  const slow = scriptedSdk()
  const attribution = new InstallAttribution(slow, clock)
  const lookup = attribution.getInviteCode()
  // Reaches the lookup's limit exactly. The answer that follows comes too late, and the second
  // call gets the same kept null.
  await clock.advance(1250)
  slow.answer({ data: 'AB12' })
  expect([await lookup, await attribution.getInviteCode()]).toEqual([null, null])

  const absent = Object.assign(scriptedSdk(), { fails: true })
  const retried = new InstallAttribution(absent, clock)
  await expect(retried.getInviteCode()).resolves.toBeNull()
  // A failed `init` is not remembered, so this call tries it again; `getInstall` is never reached.
  await expect(retried.getInviteCode()).resolves.toBeNull()
  expect(absent.calls).toEqual(['init', 'init'])
})
