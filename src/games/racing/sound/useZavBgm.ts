import { useEffect, useRef, useState } from 'react'

import { appState } from '#/platform/appState'
import { prepareGameAudio, type SoundSource } from '#/platform/audio'
import { deviceClock } from '#/platform/clock'

import { RaceSounds } from './RaceSounds'

/** The race's music for the life of the screen; returns what plays its cues. */
export const useZavBgm = (enabled: boolean, music: boolean, source: SoundSource) => {
  const [sounds] = useState(() => new RaceSounds(source, appState, deviceClock))
  useEffect(() => {
    void sounds.open(prepareGameAudio)
    return sounds.close
  }, [sounds])
  useEffect(() => sounds.update({ enabled, music }), [sounds, enabled, music])
  return sounds
}

interface CueInputs {
  roundId: string
  /** Seconds to the start while they are counted aloud, else 0. */
  countdown: number
  /** The round whose result stands. */
  resultRoundId: string | null
  active: boolean
}

/** What is due for a cue; each counts once, also when it could not be heard. */
export class CueMemory {
  private roundId = ''
  private lowest = Infinity
  private resultRoundId: string | null = null

  /** Whether the countdown and the result are due now. */
  take({ roundId, countdown, resultRoundId }: Omit<CueInputs, 'active'>) {
    if (roundId !== this.roundId) this.lowest = Infinity
    this.roundId = roundId
    const counts = roundId !== '' && countdown >= 1 && countdown <= 5 && countdown < this.lowest
    if (counts) this.lowest = countdown
    const isResult = resultRoundId !== null && resultRoundId !== this.resultRoundId
    if (isResult) this.resultRoundId = resultRoundId
    return { counts, isResult }
  }
}

export const useZavAudioCues = (
  { roundId, countdown, resultRoundId, active }: CueInputs,
  { playCountdown, playResult }: Pick<RaceSounds, 'playCountdown' | 'playResult'>,
) => {
  const memory = useRef<CueMemory>(null)
  useEffect(() => {
    const due = memory.current ?? new CueMemory()
    memory.current = due
    const { counts, isResult } = due.take({ roundId, countdown, resultRoundId })
    if (counts && active) playCountdown()
    if (isResult && active) playResult()
  }, [roundId, countdown, resultRoundId, active, playCountdown, playResult])
}
