import { type AudioPlayer, createAudioPlayer, setAudioModeAsync } from 'expo-audio'

/** What `require` gives for a packaged sound. */
export type SoundSource = number

export interface SoundPlayer {
  loop: boolean
  /** 0 to 1. */
  volume: number
  readonly playing: boolean
  /** A browser starts later, or refuses before the user has touched the page. */
  play(): void | Promise<void>
  pause(): void
  seekTo(seconds: number): Promise<void>
  release(): void
}

class DeviceSound implements SoundPlayer {
  readonly player: AudioPlayer

  constructor(source: SoundSource) {
    this.player = createAudioPlayer(source)
  }

  get loop() {
    return this.player.loop
  }
  set loop(loop) {
    this.player.loop = loop
  }
  get volume() {
    return this.player.volume
  }
  set volume(volume) {
    this.player.volume = volume
  }
  get playing() {
    return this.player.playing
  }

  play = () => this.player.play()
  pause = () => this.player.pause()
  seekTo = (seconds: number) => this.player.seekTo(seconds)

  release = () => {
    // The package keeps a table of all players, which a release alone does not leave.
    this.player.remove()
    this.player.release()
  }
}

export const openSound = (source: SoundSource): SoundPlayer => new DeviceSound(source)

/**
 * Games are heard on a silenced phone and beside other apps. They fall silent by themselves when the app is left: the
 * package would play the rest of each sound on the return.
 */
export const prepareGameAudio = (): Promise<void> =>
  setAudioModeAsync({ playsInSilentMode: true, shouldPlayInBackground: true, interruptionMode: 'mixWithOthers' })

/** Calls back once: true when the sound can be played, false when it never will be. Returns what ends the wait. */
export const whenSoundLoaded = (sound: SoundPlayer, tell: (isPlayable: boolean) => void): (() => void) => {
  const { player } = sound as DeviceSound
  const inspect = () => {
    const { error, isLoaded } = player.currentStatus
    const isKnown = Boolean(error) || isLoaded || player.isLoaded
    if (isKnown) tell(!error)
    return isKnown
  }
  if (inspect()) return () => undefined
  const updates = player.addListener('playbackStatusUpdate', () => void (inspect() && updates.remove()))
  return () => updates.remove()
}
