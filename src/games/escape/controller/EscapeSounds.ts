import { Runs } from '#/core/async/Runs'
import { GameSound, pauseGameAudio } from '#/games/kit/sound/GameSound'
import { replaySound } from '#/games/kit/sound/replaySound'
import type { SoundPlayer } from '#/platform/audio'
import { haptics } from '#/platform/haptics'

import type { VodRoundRecord } from '../model/records'
import type { VodPhase } from '../model/timeline'
import { riDedAziriAudio } from './riDedAziriAudio'

export type Cue = 'click' | 'countdown' | 'doorClose' | 'killRoom' | 'avoid' | 'killed'

const COUNTDOWN_MS = 5000
/** With less left the clip would start after its end. */
const COUNTDOWN_LAST_MS = 250
/** This second of the clip stands for five seconds left. */
const COUNTDOWN_FROM_SECONDS = 5.5

/** The cues of the game. None of them may sound once the screen is away, however long a player took to start. */
export class EscapeSounds {
  private lastPhase: VodPhase = 'joining'
  private readonly countdown = new Runs()
  private isCounting = false

  constructor(
    private readonly isSilent: () => boolean,
    private readonly players: Record<Cue, SoundPlayer & { open?: () => void }> = {
      click: new GameSound(riDedAziriAudio.click),
      countdown: new GameSound(riDedAziriAudio.countdown),
      doorClose: new GameSound(riDedAziriAudio.doorClose),
      killRoom: new GameSound(riDedAziriAudio.killRoom),
      avoid: new GameSound(riDedAziriAudio.avoid),
      killed: new GameSound(riDedAziriAudio.killed),
    },
  ) {}

  open = () => Object.values(this.players).forEach(player => player.open?.())
  close = () => Object.values(this.players).forEach(player => player.release())
  silence = () => Object.values(this.players).forEach(pauseGameAudio)

  click = (feel?: 'select') => {
    void this.replaySound('click')
    if (feel) haptics.select()
  }

  private replaySound = (cue: Cue, seconds = 0, isUnwanted = () => false) =>
    replaySound(this.players[cue], () => this.isSilent() || isUnwanted(), seconds)

  /** Once for each change; one that came while the game stood still is not made up for. */
  followPhase(phase: VodPhase, settlement: VodRoundRecord | null) {
    if (phase === this.lastPhase) return
    this.lastPhase = phase
    if (phase === 'warning') void this.replaySound('doorClose')
    if (phase !== 'result') return
    void this.replaySound('killRoom')
    if (!settlement) return
    void this.replaySound(settlement.won ? 'avoid' : 'killed')
    if (settlement.won) haptics.success()
    else haptics.warning()
  }

  followCountdown(isBetting: boolean, remainingMs: number) {
    if (!isBetting) {
      if (this.isCounting) pauseGameAudio(this.players.countdown)
      this.isCounting = false
      this.countdown.cancel()
    } else if (!this.isCounting && remainingMs > COUNTDOWN_LAST_MS && remainingMs <= COUNTDOWN_MS) {
      this.isCounting = true
      const run = this.countdown.start()
      const seconds = COUNTDOWN_FROM_SECONDS + (COUNTDOWN_MS - remainingMs) / 1000
      void this.replaySound('countdown', seconds, () => run.stale)
    }
  }
}
