import { openSound, type SoundPlayer, type SoundSource } from '#/platform/audio'

/** One sound of a screen. Silent before `open` and after `release`, so that a late cue plays into nothing. */
export class GameSound implements SoundPlayer {
  private player: SoundPlayer | null = null

  constructor(private readonly source: SoundSource) {}

  get loop() {
    return this.player?.loop ?? false
  }
  set loop(loop) {
    if (this.player) this.player.loop = loop
  }
  get volume() {
    return this.player?.volume ?? 1
  }
  set volume(volume) {
    if (this.player) this.player.volume = volume
  }
  get playing() {
    return this.player?.playing ?? false
  }

  open = () => void (this.player ??= openSound(this.source))
  play = async () => this.player?.play()
  pause = () => this.player?.pause()
  seekTo = async (seconds: number) => this.player?.seekTo(seconds)

  release = () => {
    this.player?.release()
    this.player = null
  }
}

/** Silence never fails. */
export const pauseGameAudio = (player: Pick<SoundPlayer, 'pause'>) => {
  try {
    player.pause()
  } catch {
    // The system has taken the player away already.
  }
}
