import { useEffect, useState } from 'react'

import { appState } from '#/platform/appState'
import { prepareGameAudio, type SoundSource } from '#/platform/audio'
import { useScreenFocused } from '#/platform/screenFocus'

import { BackgroundMusic } from './BackgroundMusic'
import { GameSound } from './GameSound'

/** A player for the life of the screen. */
export const useGameAudioPlayer = (source: SoundSource): GameSound => {
  const [player] = useState(() => new GameSound(source))
  useEffect(() => {
    player.open()
    return player.release
  }, [player])
  return player
}

/** Returns what silences the music until the screen, the app or `enabled` comes back. */
export const useGameBackgroundMusic = (player: GameSound, enabled: boolean, volume: number): (() => void) => {
  const focused = useScreenFocused()
  const [music] = useState(() => new BackgroundMusic(player, volume, appState))
  useEffect(() => {
    void music.open(prepareGameAudio)
    return music.close
  }, [music])
  useEffect(() => music.update({ enabled, focused }), [music, enabled, focused])
  return music.pause
}
