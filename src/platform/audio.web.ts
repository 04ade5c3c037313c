/*
 * Plays packaged sounds through the browser's audio element and tells when one is ready or has
 * failed. `whenSoundLoaded` reaches for that element, so it takes only sounds opened by this
 * module's `openSound`.
 */
import { Asset } from 'expo-asset'

import type { SoundPlayer, SoundSource } from './audio'

/** The element itself, since its `play` tells when the browser refuses to begin. */
class BrowserSound implements SoundPlayer {
  readonly element: HTMLAudioElement

  constructor(source: SoundSource) {
    this.element = new Audio(Asset.fromModule(source).uri)
    this.element.preload = 'auto'
  }

  get loop() {
    return this.element.loop
  }
  set loop(loop) {
    this.element.loop = loop
  }
  get volume() {
    return this.element.volume
  }
  set volume(volume) {
    this.element.volume = volume
  }
  get playing() {
    return !this.element.paused
  }

  play = () => this.element.play()
  pause = () => this.element.pause()
  seekTo = async (seconds: number) => void (this.element.currentTime = seconds)

  release = () => {
    this.pause()
    // Pausing alone keeps the media; without a source, `load` makes the element let go of it and
    // end a running download.
    this.element.removeAttribute('src')
    this.element.load()
  }
}

export const openSound = (source: SoundSource): SoundPlayer => new BrowserSound(source)

/** A browser mixes by itself. */
export const prepareGameAudio = async () => undefined

export const whenSoundLoaded = (sound: SoundPlayer, tell: (isPlayable: boolean) => void): (() => void) => {
  const { element } = sound as BrowserSound
  // Serves as the listeners' options through its `signal` field, so one abort removes both and
  // only the first event is told.
  const events = new AbortController()
  const end = (isPlayable: boolean) => {
    events.abort()
    tell(isPlayable)
  }
  // A sound already known to be ready or broken is told before this function returns, so `tell`
  // cannot yet use the returned function.
  if (element.error || element.readyState >= HTMLMediaElement.HAVE_FUTURE_DATA) end(!element.error)
  else {
    element.addEventListener('canplay', () => end(true), events)
    element.addEventListener('error', () => end(false), events)
  }
  return () => events.abort()
}
