import type { SoundPlayer } from '../audio'

/** A player that makes no sound and remembers what it was told. */
export class ScriptedSound implements SoundPlayer {
  loop = false
  volume = 1
  playing = false
  position = 0
  released = false
  /** Set it to decide how the next start goes. */
  start: () => void | Promise<void> = () => undefined

  play = async () => {
    await this.start()
    this.playing = true
  }
  pause = () => void (this.playing = false)
  seekTo = async (seconds: number) => void (this.position = seconds)
  release = () => {
    this.playing = false
    this.released = true
  }
}
