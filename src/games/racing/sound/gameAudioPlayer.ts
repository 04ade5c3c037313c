/*
 * Wraps a platform player so that its load can be awaited and its release can come at any moment.
 * The inner player is set to null on release; from then on the getters give neutral values,
 * setters and controls do nothing, and `whenLoaded` rejects.
 */
import { openSound, type SoundPlayer, type SoundSource, whenSoundLoaded } from '#/platform/audio'

/** A sound that can be waited for. After its release every call is harmless. */
export class GameAudioPlayer implements SoundPlayer {
  private player: SoundPlayer | null
  private loading: Promise<void> | null = null
  private cancelLoading: (() => void) | null = null

  constructor(
    source: SoundSource,
    open = openSound,
    private readonly whenReady = whenSoundLoaded,
  ) {
    this.player = open(source)
  }

  get playing() {
    return this.player?.playing ?? false
  }
  get volume() {
    return this.player?.volume ?? 0
  }
  set volume(volume) {
    if (this.player) this.player.volume = volume
  }
  get loop() {
    return this.player?.loop ?? false
  }
  set loop(loop) {
    if (this.player) this.player.loop = loop
  }

  whenLoaded = (): Promise<void> => {
    const { player } = this
    if (!player) return Promise.reject(new Error('Audio player was released'))
    // Callers share one promise, and its outcome stays: after a failed load each later call
    // rejects as well, until a new player is made.
    this.loading ??= new Promise((resolve, reject) => {
      const stop = this.whenReady(player, isPlayable =>
        isPlayable ? resolve() : reject(new Error('Audio source failed to load')),
      )
      // Once the load has ended this changes nothing more.
      this.cancelLoading = () => {
        stop()
        reject(new Error('Audio player was released'))
      }
    })
    return this.loading
  }

  play = async () => this.player?.play()
  pause = () => this.player?.pause()
  seekTo = async (seconds: number) => this.player?.seekTo(seconds)

  release = () => {
    const { player } = this
    if (!player) return
    // Cleared before anything that can throw, so a second release returns at once.
    this.player = null
    // Whoever still waits for the load gets a rejection instead of waiting forever.
    this.cancelLoading?.()
    // The platform player is released even if `pause` throws; the error still reaches the caller.
    try {
      player.pause()
    } finally {
      player.release()
    }
  }
}

export const createGameAudioPlayer = (source: SoundSource) => new GameAudioPlayer(source)
