/*
 * Checks with a hand-moved clock and a scripted app state when the boundary timer rings, pauses
 * and ends.
 */
import { ManualClock } from '#/platform/testing/ManualClock'
import { ScriptedAppState } from '#/platform/testing/ScriptedAppState'

import { atDividendBoundary } from './boundaryTimer'
import { dividendWith } from './testing'

const MINUTE = 60_000

const start = (serverTime: string) => {
  const rig = { clock: new ManualClock(), appState: new ScriptedAppState(), reached: jest.fn() }
  return { ...rig, stop: atDividendBoundary(dividendWith('serverTime', serverTime), rig, rig.reached) }
}

test('rings right after midnight, counted from the arrival of the state', async () => {
  // Midnight is 100 ms away and the timer adds 250, hence 350.
  const { clock, reached } = start('2024-05-01T23:59:59.900+08:00')
  await clock.advance(349)
  expect(reached).not.toHaveBeenCalled()
  await clock.advance(1)
  expect(reached).toHaveBeenCalledTimes(1)
})

test('is silent in the background and waits for the rest afterwards', async () => {
  // Due after 10 minutes and 250 ms. The clock runs on in the background, so 4 + 4 + 2 minutes
  // stop just short of it. One more minute in the background passes it, and the return then waits
  // the minimum of 250 ms.
  const { clock, appState, reached, stop } = start('2024-05-01T23:50:00+08:00')
  await clock.advance(4 * MINUTE)
  appState.change('background')
  expect(clock.pendingTimers).toBe(0)
  await clock.advance(4 * MINUTE)
  appState.change('active')
  await clock.advance(2 * MINUTE)
  expect(reached).not.toHaveBeenCalled()
  appState.change('background')
  await clock.advance(MINUTE)
  appState.change('active')
  await clock.advance(249)
  expect(reached).not.toHaveBeenCalled()
  await clock.advance(1)
  expect(reached).toHaveBeenCalledTimes(1)
  stop()
  appState.change('active')
  expect(clock.pendingTimers).toBe(0)
})
