/*
 * Runs the sound classes against scripted sounds, a clock moved by hand and a scripted app state,
 * so that loads, delays and trips to the background happen exactly when a test wants them. `setUp`
 * builds a `RaceSounds` with real `GameAudioPlayer` wrappers around scripted sounds and returns
 * the handles to steer and count them. Waits are passed with `settle`, which has to come before an
 * expectation about anything asynchronous.
 */
import type { SoundSource } from '#/platform/audio'
import { ManualClock, settle } from '#/platform/testing/ManualClock'
import { ScriptedAppState } from '#/platform/testing/ScriptedAppState'
import { ScriptedSound } from '#/platform/testing/ScriptedSound'

import { GameAudioPlayer } from './gameAudioPlayer'
import { RaceSounds } from './RaceSounds'
import { CueMemory } from './useZavBgm'

const MUSIC: SoundSource = 999

const setUp = async (prepare: () => Promise<unknown> = async () => undefined) => {
  // An entry is made when a player is first asked to load, not when it is created. Voices that
  // were only created ahead are therefore missing here.
  const made: { sound: ScriptedSound; isMusic: boolean; loaded: (isPlayable: boolean) => void }[] = []
  const autoLoad = { on: true }
  const create = (source: SoundSource) => {
    const sound = new ScriptedSound()
    return new GameAudioPlayer(
      source,
      () => sound,
      (_, tell) => {
        made.push({ sound, isMusic: source === MUSIC, loaded: tell })
        // Reports the load at once; with `on` set to false a test calls `loaded` itself, at the
        // time it chooses.
        if (autoLoad.on) tell(true)
        return () => undefined
      },
    )
  }
  const clock = new ManualClock()
  const appState = new ScriptedAppState()
  const sounds = new RaceSounds(MUSIC, appState, clock, create)
  void sounds.open(prepare)
  sounds.update({ enabled: true, music: true })
  await settle()
  const playing = (isMusic: boolean) => made.filter(one => one.isMusic === isMusic && one.sound.playing).length
  return { sounds, clock, appState, made, autoLoad, playing }
}

test('music plays softly in a loop, and starts anew after it was switched off', async () => {
  const { sounds, appState, made, playing } = await setUp()
  // One entry, the music, although five cue voices exist by now: nobody has waited for them yet.
  expect(made.map(({ sound }) => sound)).toMatchObject([{ playing: true, loop: true, volume: 0.22 }])
  sounds.update({ enabled: false, music: false })
  expect(made[0]?.sound.released).toBe(true)
  sounds.update({ enabled: true, music: true })
  await settle()
  expect(playing(true)).toBe(1)
  appState.change('background')
  expect(playing(true)).toBe(0)
  sounds.close()
  // After `close` the return to the foreground must wake nothing, and no listener may be left
  // behind.
  appState.change('active')
  await settle()
  expect([playing(true), appState.listenerCount]).toEqual([0, 0])
})

test('three quick taps sound together, a fourth is too many', async () => {
  const { sounds, playing } = await setUp()
  // The taps come without a pause between them, so the voices are told apart by `pending` alone;
  // the button has three.
  for (let taps = 0; taps < 4; taps++) sounds.playButton()
  await settle()
  expect(playing(false)).toBe(3)
})

test('a cue that would come too late stays out', async () => {
  const { sounds, clock, autoLoad, made, playing } = await setUp()
  autoLoad.on = false
  sounds.playCountdown()
  // One millisecond past the limit of 1000, and only then does the load end. The last entry made
  // is the countdown's voice.
  await clock.advance(1001)
  made.at(-1)?.loaded(true)
  await settle()
  expect(playing(false)).toBe(0)
})

test('a phone that refuses the audio mode stays silent', async () => {
  const { sounds, made } = await setUp(() => Promise.reject(new Error('refused')))
  sounds.playResult()
  await settle()
  // Not even a player is made, because without a finished preparation `play` returns before it
  // looks for a voice.
  expect(made).toEqual([])
})

test('a released player is harmless', async () => {
  const player = new GameAudioPlayer(
    MUSIC,
    () => new ScriptedSound(),
    () => () => undefined,
  )
  // The load is never reported here, so only the release can end this wait.
  const loading = player.whenLoaded()
  player.release()
  player.release()
  await expect(loading).rejects.toThrow('Audio player was released')
  await expect(player.whenLoaded()).rejects.toThrow('Audio player was released')
  // The volume is dropped without an error, and reading it gives 0.
  player.volume = 1
  expect([player.volume, player.loop, player.playing, await player.seekTo(3)]).toEqual([0, false, false, undefined])
})

test('each second and each result is told once', () => {
  const memory = new CueMemory()
  const take = (roundId: string, countdown: number, resultRoundId: string | null = null) =>
    Object.values(memory.take({ roundId, countdown, resultRoundId }))
  // The first value is the countdown cue, the second the result cue. In race 'a' the 3 sounds
  // once, then the 2; going back to 3 stays silent, while the 3 of race 'b' sounds again.
  expect([take('a', 0), take('a', 3), take('a', 3), take('a', 2), take('a', 3), take('b', 3)]).toEqual([
    [false, false],
    [true, false],
    [false, false],
    [true, false],
    [false, false],
    [true, false],
  ])
  expect([take('b', 0, 'b'), take('b', 0, 'b')]).toEqual([
    [false, true],
    [false, false],
  ])
})
