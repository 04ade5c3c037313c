/*
 * Starts and pauses one looping player according to the screen's wishes, the app state and pauses
 * made by hand. `open` subscribes to the app and prepares the audio; `update` and the subscription
 * then lead to `resume` or `pause`. Each start passes through `play`, which checks the conditions
 * before and after waiting for the player.
 */
import { Runs } from '#/core/async/Runs'
import type { AppLifecycle } from '#/platform/appState'
import type { SoundPlayer } from '#/platform/audio'

import { pauseGameAudio } from './GameSound'

interface Wanted {
  /** The screen wants music now. */
  enabled: boolean
  focused: boolean
}

/** A looping track that plays while its screen wants it, is in front and the app is open. */
export class BackgroundMusic {
  private wanted: Wanted = { enabled: false, focused: true }
  private isAudioReady = false
  /**
   * Set by each pause and cleared only by `resume` or `open`.
   */
  private isPaused = false
  private isStarting = false
  /**
   * Lets a start notice that a pause has cancelled it.
   */
  private readonly starts = new Runs()
  /**
   * Also marks the music as open: while null, nothing may play.
   */
  private stopWatching: (() => void) | null = null

  constructor(
    private readonly player: SoundPlayer,
    private readonly volume: number,
    private readonly appState: AppLifecycle,
  ) {}

  open = async (prepare: () => Promise<unknown>) => {
    this.isPaused = false
    // Opening again keeps the one subscription instead of adding another.
    this.stopWatching ??= this.appState.subscribe(state => (state === 'active' ? this.resume() : this.pause()))
    // A phone that refuses the setting still plays.
    await prepare().catch(() => undefined)
    this.isAudioReady = true
    await this.play()
  }

  close = () => {
    this.stopWatching?.()
    this.stopWatching = null
    this.pause()
  }

  /** Whatever comes true resumes, whatever ends pauses. */
  update = (wanted: Wanted) => {
    const before = this.wanted
    this.wanted = wanted
    // Only changes count, so repeating the same wishes does not undo a pause. If one wish ends as
    // the other begins, the pause wins.
    const hasEnded = (before.enabled && !wanted.enabled) || (before.focused && !wanted.focused)
    const hasBegun = (!before.enabled && wanted.enabled) || (!before.focused && wanted.focused)
    if (hasEnded) this.pause()
    else if (hasBegun) this.resume()
  }

  pause = () => {
    this.isPaused = true
    // Frees the way for a new start at once, even if the old one is still pending.
    this.isStarting = false
    this.starts.cancel()
    pauseGameAudio(this.player)
  }

  private resume() {
    this.isPaused = false
    void this.play()
  }

  private get mayPlay() {
    const { enabled, focused } = this.wanted
    const isOpen = this.stopWatching !== null && this.appState.current === 'active'
    return this.isAudioReady && isOpen && !this.isPaused && focused && enabled
  }

  private async play() {
    if (!this.mayPlay || this.isStarting || this.player.playing) return
    this.isStarting = true
    const start = this.starts.start()
    try {
      this.player.loop = true
      this.player.volume = this.volume
      await this.player.play()
      // A pause may have come while the player was getting ready, too early to stop it, so the
      // conditions are checked again.
      if (!this.mayPlay) pauseGameAudio(this.player)
    } catch {
      // Stays silent; the next resume tries again.
    }
    // A cancelled start must not clear the flag, which may by now belong to a newer one.
    if (!start.stale) this.isStarting = false
  }
}
