/*
 * Checks when the schedule loads the updater and what it then calls, on a hand-driven clock and a
 * scripted app state.
 */
import { ManualClock, settle } from '#/platform/testing/ManualClock'
import { ScriptedAppState } from '#/platform/testing/ScriptedAppState'
import { UpdateSchedule } from './UpdateSchedule'

const setUp = () => {
  const clock = new ManualClock()
  const appState = new ScriptedAppState()
  const updater = { checkAtStart: jest.fn(), returnToForeground: jest.fn(), checkForUpdates: jest.fn() }
  const load = jest.fn(async () => ({ updater }))
  return { clock, appState, updater, load, schedule: new UpdateSchedule({ clock, appState }, load) }
}

test('the updater is loaded and asks once, shortly after the start', async () => {
  const { clock, schedule, load, updater } = setUp()
  // Started and ended at once, so its timer must be gone when 2000 ms have passed.
  schedule.start()()
  await clock.advance(2_000)
  expect(load).not.toHaveBeenCalled()
  schedule.start()
  // 1199 ms is one short of the delay. The start after the check must not ask again.
  await clock.advance(1_199)
  expect(load).not.toHaveBeenCalled()
  await clock.advance(1)
  schedule.start()
  await clock.advance(2_000)
  expect(updater.checkAtStart).toHaveBeenCalledTimes(1)
})

test('each return to the app is told, and one that could not load the updater is made up for', async () => {
  const { appState, schedule, load, updater } = setUp()
  schedule.start()
  load.mockRejectedValueOnce(new Error('offline'))
  // Two returns count: the first meets the failed load, the second loads anew. The last active
  // follows another active and is none.
  for (const state of ['background', 'active', 'inactive', 'active', 'active'] as const) {
    appState.change(state)
    await settle()
  }
  expect(updater.returnToForeground).toHaveBeenCalledTimes(1)
})
