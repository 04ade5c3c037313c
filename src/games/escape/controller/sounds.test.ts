/*
 * Runs the game's sounds against scripted players and a screen that can be sent away, checking
 * which cue plays and from where. Starting is asynchronous, so what plays is read only after
 * settle.
 */
import { settle } from '#/platform/testing/ManualClock'
import { ScriptedSound } from '#/platform/testing/ScriptedSound'

import { type Cue, EscapeSounds } from './EscapeSounds'

/**
 * The cast in openSounds hides a missing cue from the compiler, so a new Cue has to be added here
 * by hand.
 */
const cues: Cue[] = ['click', 'countdown', 'doorClose', 'killRoom', 'avoid', 'killed']

const openSounds = () => {
  const players = Object.fromEntries(cues.map(cue => [cue, new ScriptedSound()])) as Record<Cue, ScriptedSound>
  const screen = { isAway: false }
  // The screen is passed as a function, so a test can change isAway later and still be heard.
  return { players, screen, sounds: new EscapeSounds(() => screen.isAway, players) }
}

// Position is 10.5 seconds less the time left: 5000 ms gives 5.5, 3000 ms gives 7.5. Above 5000 ms
// it is too early, and 250 ms is too late.
test.each([
  [5000, 5.5],
  [3000, 7.5],
  [5001, null],
  [250, null],
])('with %d ms left the countdown starts at %p', async (remainingMs, position) => {
  const { players, sounds } = openSounds()
  sounds.followCountdown(true, remainingMs)
  await settle()
  expect([players.countdown.playing, players.countdown.position]).toEqual([position !== null, position ?? 0])
})

test('the countdown stops with the stakes and starts once', async () => {
  const { players, sounds } = openSounds()
  sounds.followCountdown(true, 4000)
  sounds.followCountdown(false, 3000)
  await settle()
  expect(players.countdown.playing).toBe(false)
  sounds.followCountdown(true, 2000)
  // A second start would have moved the position to 9.5; 8.5 belongs to the call with 2000 ms.
  sounds.followCountdown(true, 1000)
  await settle()
  expect(players.countdown.position).toBe(8.5)
})

test('a cue that starts after the screen has gone is silenced', async () => {
  const { players, screen, sounds } = openSounds()
  // The screen goes away during the start itself, after any check made beforehand.
  players.doorClose.start = () => void (screen.isAway = true)
  sounds.followPhase('warning', null)
  await settle()
  expect(players.doorClose.playing).toBe(false)
  players.click.start = () => Promise.reject(new Error('refused'))
  screen.isAway = false
  sounds.click()
  await settle()
})

test('who only watched hears the blow and nothing of their own', async () => {
  const { players, sounds } = openSounds()
  sounds.followPhase('result', null)
  await settle()
  expect(cues.filter(cue => players[cue].playing)).toEqual(['killRoom'])
})
