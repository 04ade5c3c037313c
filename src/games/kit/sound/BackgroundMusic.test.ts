/*
 * Checks when background music sounds and when it stays silent, with a scripted player and app
 * state in place of the real ones. Each test changes the app state or the screen's wishes, lets
 * pending promises settle and looks at the player. Held or failing starts show what happens when a
 * change overtakes a start.
 */
import { held } from '#/platform/testing/held'
import { settle } from '#/platform/testing/ManualClock'
import { ScriptedAppState } from '#/platform/testing/ScriptedAppState'
import { ScriptedSound } from '#/platform/testing/ScriptedSound'

import { BackgroundMusic } from './BackgroundMusic'

const setUp = async (prepare: () => Promise<unknown> = async () => undefined) => {
  const player = new ScriptedSound()
  const appState = new ScriptedAppState()
  const music = new BackgroundMusic(player, 0.36, appState)
  // Not awaited, since a test may hold the preparation open. The update that follows finds the
  // audio not ready, and `open` itself starts the music later.
  void music.open(prepare)
  music.update({ enabled: true, focused: true })
  await settle()
  return { player, appState, music }
}

test('plays in a loop once the phone is set up, also when that failed', async () => {
  const setting = held<void>()
  const { player } = await setUp(() => setting.promise)
  expect(player.playing).toBe(false)
  setting.reject(new Error('refused'))
  await settle()
  expect(player).toMatchObject({ playing: true, loop: true, volume: 0.36 })
})

test('follows the app, the screen and the wish for music', async () => {
  const { player, appState, music } = await setUp()
  appState.change('background')
  expect(player.playing).toBe(false)
  // The app comes back while the screen is not in front, so being active alone must not start the
  // track.
  music.update({ enabled: true, focused: false })
  appState.change('active')
  await settle()
  expect(player.playing).toBe(false)
  music.update({ enabled: true, focused: true })
  await settle()
  expect(player.playing).toBe(true)
  music.pause()
  // Nothing changes against the last update, so a pause made by hand stays in force.
  music.update({ enabled: true, focused: true })
  await settle()
  expect(player.playing).toBe(false)
})

test('a start that ends after the music was switched off stays silent', async () => {
  const { player, music } = await setUp()
  music.pause()
  const start = held<void>()
  player.start = () => start.promise
  music.update({ enabled: true, focused: false })
  music.update({ enabled: true, focused: true })
  // Comes while the start is still pending; the player has to be paused again once that start
  // resolves.
  music.update({ enabled: false, focused: true })
  start.resolve()
  await settle()
  expect(player.playing).toBe(false)
})

test('a start that failed is tried again at the next occasion only', async () => {
  const { player, appState, music } = await setUp()
  appState.change('background')
  player.start = () => Promise.reject(new Error('not allowed'))
  appState.change('active')
  await settle()
  expect(player.playing).toBe(false)
  // A start that would now succeed is not enough: nothing retries until the app returns to the
  // front.
  player.start = () => undefined
  await settle()
  expect(player.playing).toBe(false)
  appState.change('background')
  appState.change('active')
  await settle()
  expect(player.playing).toBe(true)
  music.close()
  // After closing, a return of the app reaches no listener.
  appState.change('active')
  expect([player.playing, appState.listenerCount]).toEqual([false, 0])
})
