/*
 * Keeps the sound of the race in step with three conditions: the audio is prepared, the app is in
 * front, and the user wants sound. `follow` is the one place that compares them with what is
 * running; `open`, `update` and each change of the app state lead there. Music has a single
 * looping player, and each cue has a small set of voices that are loaded ahead. Loading and
 * playing take time, so after each wait the code asks again whether the sound is still wanted,
 * using runs that a stop makes stale.
 */
import { Runs } from '#/core/async/Runs'
import type { AppLifecycle } from '#/platform/appState'
import type { SoundSource } from '#/platform/audio'
import type { Clock } from '#/platform/clock'

import { createGameAudioPlayer, type GameAudioPlayer } from './gameAudioPlayer'

const MUSIC_VOLUME = 0.22
/** A cue that comes later would only confuse. */
const LATEST_MS = 1000

const cues = {
  button: { source: require('@assets/game/voro-dur-odo-deru-dir/audio/button.wav'), volume: 0.5, voices: 3 },
  result: { source: require('@assets/game/voro-dur-odo-deru-dir/audio/result.wav'), volume: 0.65, voices: 1 },
  countdown: { source: require('@assets/game/vedo-dov-ez-ar/audio/countdown.wav'), volume: 0.5, voices: 1 },
}
type Cue = keyof typeof cues
const cueNames = Object.keys(cues) as Cue[]

interface Voice {
  player: GameAudioPlayer
  /** Asked to play, and not done with it yet. */
  pending: boolean
}

interface Wanted {
  /** Any sound at all. */
  enabled: boolean
  music: boolean
}

const silence = (player: GameAudioPlayer) => {
  try {
    player.release()
  } catch {
    // It makes no sound any more, which is all that was wanted.
  }
}

/** The music and the cues of the race. Everything that fails stays silent. */
export class RaceSounds {
  private wanted: Wanted = { enabled: false, music: false }
  private isReady = false
  private stopWatching: (() => void) | null = null
  private music: GameAudioPlayer | null = null
  private isMusicStarting = false
  private readonly musicStarts = new Runs()
  private readonly voices: Record<Cue, Voice[]> = { button: [], result: [], countdown: [] }
  /** Ends with every full stop. */
  private readonly silences = new Runs()
  private silenceRun = this.silences.start()

  constructor(
    private readonly musicSource: SoundSource,
    private readonly appState: AppLifecycle,
    private readonly clock: Clock,
    private readonly create: (source: SoundSource) => GameAudioPlayer = createGameAudioPlayer,
  ) {}

  open = async (prepare: () => Promise<unknown>) => {
    // Watching starts before the preparation ends, but `isReady` is still false then, so `follow`
    // can only stop things.
    const stop = this.appState.subscribe(this.follow)
    this.stopWatching = stop
    try {
      await prepare()
    } catch {
      return
    }
    // `close` has cleared the field, or another `open` has put its own function there, while this
    // one was preparing; either way this call must not switch the sound on.
    if (this.stopWatching !== stop) return
    this.isReady = true
    this.follow()
  }

  close = () => {
    this.stopWatching?.()
    this.stopWatching = null
    this.isReady = false
    this.stopAll()
  }

  update = (wanted: Wanted) => {
    this.wanted = wanted
    this.follow()
  }

  playButton = () => void this.play('button')
  playResult = () => void this.play('result')
  playCountdown = () => void this.play('countdown')

  private get mayPlay() {
    return this.isReady && this.appState.current === 'active' && this.wanted.enabled
  }

  private get mayPlayMusic() {
    return this.mayPlay && this.wanted.music
  }

  private follow = () => {
    // A full stop releases the players instead of pausing them, so the next permitted `follow`
    // creates them anew.
    if (!this.mayPlay) return this.stopAll()
    if (this.mayPlayMusic) void this.startMusic()
    else this.stopMusic()
    try {
      // Loaded ahead, so that a cue sounds when it is due.
      for (const cue of cueNames) while (this.voices[cue].length < cues[cue].voices) this.addVoice(cue)
    } catch {
      // The next change tries again.
    }
  }

  private async startMusic() {
    // `follow` runs at every change, also while the music is loading or playing, and must not
    // start it twice.
    if (this.isMusicStarting || this.music?.playing) return
    this.isMusicStarting = true
    const start = this.musicStarts.start()
    try {
      const music = (this.music ??= this.create(this.musicSource))
      music.loop = true
      music.volume = MUSIC_VOLUME
      await music.whenLoaded()
      // The music may have been stopped, or stopped and started again, during the load; only the
      // latest start goes on to play.
      if (start.stale || !this.mayPlayMusic) return
      await music.play()
      // A stop can also fall into the wait for `play`. It has then replaced or cleared
      // `this.music`, and this older player has to fall silent.
      if (!this.mayPlayMusic || this.music !== music) music.pause()
    } catch {
      // Silent until it is switched off and on again.
    } finally {
      // After a stop the flag may belong to a newer start, which a stale one must not unlock.
      if (!start.stale) this.isMusicStarting = false
    }
  }

  private stopMusic() {
    this.musicStarts.cancel()
    this.isMusicStarting = false
    if (this.music) silence(this.music)
    this.music = null
  }

  private stopAll() {
    this.stopMusic()
    // Makes cues that are still loading or seeking stale, even if sound is allowed again before
    // they get there.
    this.silenceRun = this.silences.start()
    // `splice(0)` empties the list while handing out its voices, so no released player is found by
    // a later cue.
    for (const cue of cueNames) for (const { player } of this.voices[cue].splice(0)) silence(player)
  }

  private addVoice(cue: Cue): Voice {
    const player = this.create(cues[cue].source)
    player.loop = false
    player.volume = cues[cue].volume
    const voice = { player, pending: false }
    this.voices[cue].push(voice)
    return voice
  }

  private async play(cue: Cue) {
    if (!this.mayPlay) return
    const { silenceRun, clock } = this
    const asked = clock.monotonic()
    // Exactly 1000 ms after the request still counts, 1001 ms does not.
    const isDue = () => this.mayPlay && !silenceRun.stale && clock.monotonic() - asked <= LATEST_MS
    let voice: Voice | undefined
    try {
      const own = this.voices[cue]
      // `pending` covers the time between the request and the sound, when `playing` is still
      // false; without it quick taps would all take the same voice.
      voice = own.find(({ pending, player }) => !pending && !player.playing)
      if (!voice && own.length < cues[cue].voices) voice = this.addVoice(cue)
      // All voices are busy and the set is full, so the cue is dropped rather than cutting off one
      // that sounds.
      if (!voice) return
      voice.pending = true
      const { player } = voice
      await player.whenLoaded()
      // A voice is used again and again, so it goes back to its beginning first.
      if (isDue()) await player.seekTo(0)
      if (isDue()) await player.play()
      // Lateness is not asked here: a cue that started in time may play to its end, and only a
      // stop silences it.
      if (!this.mayPlay || silenceRun.stale) player.pause()
    } catch {
      // A missed cue is no reason to disturb the race.
    }
    // Stands after the `catch`, so a voice whose load or start failed is free again too.
    if (voice) voice.pending = false
  }
}
