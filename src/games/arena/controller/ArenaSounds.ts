/*
 * Turns changes of the round's phase and of the countdown into short sounds, and a result into a
 * vibration as well. The last phase and the last second are kept, so a repeated update stays
 * silent. Cues go through one play method, which hands the silence check on to the replay.
 */
import { GameSound, pauseGameAudio } from '#/games/kit/sound/GameSound'
import { replaySound } from '#/games/kit/sound/replaySound'
import { haptics } from '#/platform/haptics'

import type { RoundState, TransportPhase } from './ArenaRound'

export const transportAudio = {
  background: require('@assets/game/rivaderozari-zudezozid/audio/street-combat-bgm-160kbps.ogg'),
  click: require('@assets/game/ri-ded-aziri/audio/click.wav'),
  countdown: require('@assets/game/vedo-dov-ez-ar/audio/countdown.wav'),
  attack: require('@assets/game/rivaderozari-zudezozid/audio/attack.wav'),
  attackHit: require('@assets/game/rivaderozari-zudezozid/audio/impact-thud.wav'),
  success: require('@assets/game/rivaderozari-zudezozid/audio/success.wav'),
  failure: require('@assets/game/rivaderozari-zudezozid/audio/failure.wav'),
}

/**
 * The background track has no player in this class, so it cannot be asked for as a cue.
 */
type Cue = Exclude<keyof typeof transportAudio, 'background'>

/** The seconds before the end that are heard. */
const COUNTED_SECONDS = 3

/** The cues of the game. None may sound once the screen is away, however long a player took to start. */
export class ArenaSounds {
  private phase: TransportPhase = 'waiting'
  private lastSecond = 0

  constructor(
    private readonly isSilent: () => boolean,
    private readonly players: Record<Cue, GameSound> = {
      click: new GameSound(transportAudio.click),
      countdown: new GameSound(transportAudio.countdown),
      attack: new GameSound(transportAudio.attack),
      attackHit: new GameSound(transportAudio.attackHit),
      success: new GameSound(transportAudio.success),
      failure: new GameSound(transportAudio.failure),
    },
  ) {}

  open = () => Object.values(this.players).forEach(player => player.open())
  close = () => Object.values(this.players).forEach(player => player.release())
  silence = () => Object.values(this.players).forEach(pauseGameAudio)

  play = (cue: Cue) => void replaySound(this.players[cue], this.isSilent)

  followRound = ({ phase, settlement }: RoundState) => {
    // A round's state also changes with stakes, pages and pauses; without this check the attack or
    // the result would sound again on those.
    if (phase === this.phase) return
    this.phase = phase
    if (phase === 'flight') this.play('attack')
    // The settlement is already there during the flight, but its outcome is not given away before
    // the result. Without a record there is neither sound nor vibration.
    const record = phase === 'result' ? settlement?.record : null
    if (!record) return
    this.play(record.won ? 'success' : 'failure')
    if (record.won) haptics.success()
    else haptics.warning()
  }

  /** Each second once; 0 while nothing is counted. */
  followCountdown(secondsLeft: number) {
    if (secondsLeft === this.lastSecond) return
    this.lastSecond = secondsLeft
    // Going 4, 3, 3, 2, 1, 0 sounds three times: at 3, 2 and 1.
    if (secondsLeft > 0 && secondsLeft <= COUNTED_SECONDS) this.play('countdown')
  }
}
