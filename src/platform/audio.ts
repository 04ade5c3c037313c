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

export const openSound = (source: SoundSource): SoundPlayer => createAudioPlayer(source)

/** Games are heard on a silenced phone and beside other apps, but never from the background. */
export const prepareGameAudio = (): Promise<void> =>
  setAudioModeAsync({ playsInSilentMode: true, shouldPlayInBackground: false, interruptionMode: 'mixWithOthers' })

/** Calls back once: true when the sound can be played, false when it never will be. Returns what ends the wait. */
export const whenSoundLoaded = (sound: SoundPlayer, tell: (isPlayable: boolean) => void): (() => void) => {
  const player = sound as AudioPlayer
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
