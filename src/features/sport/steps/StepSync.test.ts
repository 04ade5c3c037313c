/*
 * Drives the real `StepSync`, and the reading and uploading beneath it, with only the edges faked:
 * the phone's step module, the server's `request`, the clock and the app state. Each test scripts
 * the phone, calls `start` to hand over inputs and let the first pass finish, and then looks at
 * the uploads and the published state. Later passes come from advancing the manual clock by the
 * 60-second interval, from bringing the app back to the front, or from `sync.request`, which
 * stands for a press.
 */
import { codedError } from '#/core/journal/codedError'
import { beijingDateTime } from '#/core/time/beijing'
import { ManualClock, settle } from '#/platform/testing/ManualClock'
import { ScriptedAppState } from '#/platform/testing/ScriptedAppState'
import type { StepSource, SystemStepsSample, SystemStepsStatus } from '#/platform/steps/StepSource'

import { StepSync, type StepSyncInputs } from './StepSync'

/**
 * The reading methods that may prompt are left out, because `StepSync` reads with `allowPrompt:
 * false` and asks for access in a step of its own.
 */
const mockPhone = {
  getStatus: jest.fn<Promise<SystemStepsStatus>, []>(),
  requestAccess: jest.fn<Promise<SystemStepsStatus>, [boolean, boolean]>(),
  openPermissionSettings: jest.fn(async () => {}),
  readTodayIfAuthorized: jest.fn<Promise<SystemStepsSample>, [string]>(),
  readCounterIfAuthorized: jest.fn<Promise<SystemStepsSample>, [string]>(),
} satisfies StepSource

jest.mock('#/platform/steps/systemSteps', () => ({
  // Jest lifts `jest.mock` above the imports, so the factory can run before `mockPhone` has its
  // value. The getter puts off the lookup until a step function is called.
  get systemSteps() {
    return mockPhone
  },
}))

const TODAY = '2026-03-02'

// Noon in Beijing.
const rig = () => {
  const clock = new ManualClock(Date.parse(`${TODAY}T04:00:00Z`))
  const appState = new ScriptedAppState()
  // `aheadMs` shifts the server's time against the phone's, and `hasZone` decides whether that
  // time names its zone.
  const server = { steps: 3000, businessDate: TODAY, aheadMs: 0, hasZone: true }
  const uploads: unknown[] = []
  // Answers every code in the form of the movement home. An upload also replaces the server's
  // count, so that the next pass compares against it.
  const request = jest.fn(async (code: string, data?: object) => {
    if (code === '210103') {
      uploads.push(data)
      server.steps = (data as SystemStepsSample).steps
    }
    const now = clock.now() + server.aheadMs
    const serverTime = server.hasZone ? new Date(now).toISOString() : beijingDateTime(now)
    return { steps: server.steps, businessDate: server.businessDate, serverTime }
  })
  const sample = (change: Partial<SystemStepsSample> = {}): SystemStepsSample => ({
    date: TODAY,
    steps: 5000,
    source: 'ANDROID_HEALTH',
    sampledAt: new Date(clock.now()).toISOString(),
    ...change,
  })
  const sync = new StepSync({ clock, appState })
  const inputs: StepSyncInputs = {
    enabled: true,
    sessionKey: 'a:1',
    accountKey: `account of ${expect.getState().currentTestName}`,
    businessDate: TODAY,
    request,
    refresh: jest.fn(async () => {}),
  }
  const start = async (change: Partial<StepSyncInputs> = {}) => {
    // Goes through `update`, so a call that changes neither `enabled` nor `sessionKey` keeps the
    // running watch and starts no pass.
    sync.update({ ...inputs, ...change })
    await settle()
  }
  return { clock, appState, server, uploads, request, sample, sync, inputs, start }
}

beforeEach(() => {
  jest.resetAllMocks()
  mockPhone.getStatus.mockResolvedValue('ready')
  mockPhone.requestAccess.mockResolvedValue('permission-required')
})

test('uploads what the phone counted, and nothing that the server already has', async () => {
  const { clock, uploads, sample, sync, inputs, start } = rig()
  mockPhone.readTodayIfAuthorized.mockImplementation(async () => sample())
  await start()
  const { date, steps, source, sampledAt } = sample()
  expect(uploads).toEqual([{ date, steps, source, sampledAt }])
  expect(sync.getSnapshot()).toMatchObject({ status: 'ready', sample: { businessDate: TODAY, kind: 'confirmed' } })
  expect(inputs.refresh).toHaveBeenCalledTimes(1)

  // The server now holds 5000 and the phone still counts 5000, so nothing is uploaded. The home is
  // refreshed all the same, since a pass without an upload is a good pass too.
  await clock.advance(60_000)
  expect(uploads).toHaveLength(1)
  expect(inputs.refresh).toHaveBeenCalledTimes(2)
})

const WRONG_CLOCK = '系统采样时间与服务端时间不一致或已过期，请开启手机自动日期与时间后重新同步。'
const OTHER_DAY = '业务日期已变化，请重新同步今日步数。'
const UNUSABLE = '系统返回的步数数据暂时无法使用，请稍后重试。'

// Each row changes the sample or the server and names the refusal, or null for a sample that is
// taken. The clock limit is inclusive: 600,000 ms apart passes, 660,000 ms does not. A time that
// can't be read fails the same comparison.
test.each<[string, Partial<SystemStepsSample>, { aheadMs?: number; hasZone?: boolean }, string | null]>([
  ['a server that names no zone, but means Beijing', {}, { hasZone: false }, null],
  ['ten minutes beside the server', {}, { aheadMs: 600_000 }, null],
  ['eleven minutes beside the server', {}, { aheadMs: 660_000 }, WRONG_CLOCK],
  ['no time at all', { sampledAt: 'noon' }, {}, WRONG_CLOCK],
  ['another day', { date: '2026-03-01' }, {}, OTHER_DAY],
  ['more steps than a day holds', { steps: 200_001 }, {}, UNUSABLE],
  ['half a step', { steps: 12.5 }, {}, UNUSABLE],
])('judges a sample with %s', async (_, change, server, refusal) => {
  const test = rig()
  Object.assign(test.server, server)
  mockPhone.readTodayIfAuthorized.mockImplementation(async () => test.sample(change))
  await test.start()
  expect(test.sync.getSnapshot().status).toBe(refusal ? 'retry' : 'ready')
  expect(test.uploads).toHaveLength(refusal ? 0 : 1)
  // The first pass started by itself and swallowed its failure; only a requested pass rejects with
  // the text.
  if (refusal) await expect(test.sync.request(false)).rejects.toThrow(refusal)
})

test('books no steps that were read while the day changed', async () => {
  const { server, uploads, sample, sync, start } = rig()
  mockPhone.readTodayIfAuthorized.mockImplementation(async () => {
    // The day turns during the phone's read, between the two reads of the home. The first says 2
    // March and the second 3 March, so the sample is refused although its own date matches the
    // first.
    server.businessDate = '2026-03-03'
    return sample()
  })
  await start()
  expect(uploads).toEqual([])
  expect(sync.getSnapshot().status).toBe('retry')
})

test('asks for access by itself once for each account, then only on a press', async () => {
  const { clock, sync, inputs, start } = rig()
  mockPhone.getStatus.mockResolvedValue('permission-required')
  await start()
  await clock.advance(60_000)
  // Switching off and on under a new session makes a new watch with a first pass of its own. The
  // account is the same, so the question is still not repeated.
  await start({ enabled: false })
  await start({ sessionKey: 'a:2' })
  expect(mockPhone.requestAccess.mock.calls).toEqual([[true, false]])
  expect(sync.getSnapshot()).toMatchObject({ key: 'a:2', status: 'permission-required' })

  await sync.request(false)
  expect(mockPhone.requestAccess).toHaveBeenLastCalledWith(false, false)

  // The third call is the automatic question for the second account; the first two were the
  // automatic one and the press for the first account.
  await start({ sessionKey: 'b:3', accountKey: `${inputs.accountKey} B` })
  expect(mockPhone.requestAccess).toHaveBeenCalledTimes(3)
})

// The first pass only learns of the refusal. The press then goes straight to the settings without
// asking for the status or reaching the server.
test('a press opens the settings once access is refused for good', async () => {
  const { request, sync, start } = rig()
  mockPhone.getStatus.mockResolvedValue('permission-denied')
  await start()
  await sync.request(false)
  expect(mockPhone.openPermissionSettings).toHaveBeenCalledWith(false)
  expect(request).not.toHaveBeenCalled()
})

test('the step counter is asked for and read alone when the user chose it', async () => {
  const { sample, sync, start } = rig()
  mockPhone.readTodayIfAuthorized.mockRejectedValue(codedError('ERR_STEPS_COUNTER_OPTION', ''))
  await start()
  expect(sync.getSnapshot().status).toBe('counter-permission-required')

  mockPhone.requestAccess.mockResolvedValue('ready')
  // This sample names the health source, which is not accepted when the counter alone was asked
  // for, even though the read itself succeeded.
  mockPhone.readCounterIfAuthorized.mockResolvedValue(sample())
  await expect(sync.request(true)).rejects.toThrow('系统步数暂时无法读取')
  expect(mockPhone.requestAccess).toHaveBeenCalledWith(false, true)

  mockPhone.readCounterIfAuthorized.mockResolvedValue(sample({ source: 'ANDROID_SENSOR' }))
  await sync.request(true)
  expect(sync.getSnapshot().status).toBe('ready')
})

test('the counter is read although the app lay behind the permission window', async () => {
  const { appState, sample, sync, start } = rig()
  mockPhone.readTodayIfAuthorized.mockRejectedValue(codedError('ERR_STEPS_COUNTER_OPTION', ''))
  await start()
  mockPhone.readCounterIfAuthorized.mockResolvedValue(sample({ source: 'ANDROID_SENSOR' }))
  // Puts the app in the background while the question is open, as a system window does. The pass
  // has to wait for the return instead of ending as unwanted.
  mockPhone.requestAccess.mockImplementation(async () => {
    appState.change('background')
    return 'ready'
  })
  const press = sync.request(true)
  await settle()
  // The return also notes a wish for another pass, because one is running. The good sync drops
  // that wish; otherwise a pass without the counter would follow, and its rejected health read
  // would take the status away from "ready".
  appState.change('active')
  await press
  expect(mockPhone.readCounterIfAuthorized).toHaveBeenCalledTimes(1)
  expect(sync.getSnapshot().status).toBe('ready')
})

// `problem` is either a status that the phone reports or, with the prefix ERR, the code with which
// its read fails. The last two columns are the published status and the start of the text that a
// press gets.
test.each<[string, SystemStepsStatus | string, string, string]>([
  ['a phone without steps', 'unavailable', 'unavailable', '此设备暂时无法读取系统步数。'],
  ['a missing provider', 'provider-required', 'unavailable', '请安装或更新健康连接'],
  ['a counter that has just begun', 'ERR_STEPS_SENSOR_BASELINE', 'ready', '已开启手机计步。'],
  ['a withdrawn permission', 'ERR_STEPS_PERMISSION', 'permission-required', '未获得健康连接步数权限。'],
  ['a code that nobody knows', 'ERR_STEPS_ODD', 'retry', '系统步数暂时无法读取'],
])('tells of %s', async (_, problem, status, text) => {
  const { sync, start } = rig()
  if (problem.startsWith('ERR')) mockPhone.readTodayIfAuthorized.mockRejectedValue(codedError(problem, 'native text'))
  else mockPhone.getStatus.mockResolvedValue(problem as SystemStepsStatus)
  await start()
  expect(sync.getSnapshot().status).toBe(status)
  await expect(sync.request(false)).rejects.toThrow(text)
  // A counter that has just begun rejects the press with an explanation, yet counts as "ready" and
  // leaves a sample. The other rows leave none.
  const isBaseline = problem === 'ERR_STEPS_SENSOR_BASELINE'
  expect(sync.getSnapshot().sample).toEqual(isBaseline ? { businessDate: TODAY, kind: 'baseline' } : null)
})

test('a pass that outlives the foreground shows nothing, and one more follows the return', async () => {
  const { appState, uploads, sample, sync, start } = rig()
  let answer = (_: SystemStepsSample) => {}
  // The first read stays open until the test calls `answer`; later reads return 6000 at once.
  mockPhone.readTodayIfAuthorized.mockImplementationOnce(() => new Promise(resolve => (answer = resolve)))
  mockPhone.readTodayIfAuthorized.mockImplementation(async () => sample({ steps: 6000 }))
  await start()
  appState.change('background')
  answer(sample())
  await settle()
  expect(uploads).toEqual([])
  // "syncing" was published before the app left. The outcome of the abandoned pass is not, so the
  // old status stands until the return.
  expect(sync.getSnapshot().status).toBe('syncing')

  appState.change('active')
  await settle()
  expect(uploads).toMatchObject([{ steps: 6000 }])
  expect(sync.getSnapshot().status).toBe('ready')
})

test('a source that never answers is given up, and asked again later', async () => {
  // The limit on an answer runs on the device's own clock, not on the manual one of the rig, so
  // Jest's timers have to move it. The 60-second interval still needs `clock.advance`.
  jest.useFakeTimers()
  const { clock, sample, sync, start } = rig()
  mockPhone.readTodayIfAuthorized.mockReturnValueOnce(new Promise(() => undefined))
  mockPhone.readTodayIfAuthorized.mockImplementation(async () => sample())
  await start()
  await jest.advanceTimersByTimeAsync(20_000)
  expect(sync.getSnapshot().status).toBe('retry')
  await clock.advance(60_000)
  expect(sync.getSnapshot().status).toBe('ready')
  jest.useRealTimers()
})

test('a failed question is told in words for the user', async () => {
  const { sync, start } = rig()
  // This status is never asked about automatically, so the first pass only shows it and the
  // rejected question comes from the press.
  mockPhone.getStatus.mockResolvedValue('counter-permission-required')
  await start()
  mockPhone.requestAccess.mockRejectedValue(codedError('ERR_STEPS_BUSY', 'Call to function has been rejected.'))
  await expect(sync.request(true)).rejects.toThrow('系统授权或步数同步正在进行')
})
