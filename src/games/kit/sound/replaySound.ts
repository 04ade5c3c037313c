import type { SoundPlayer } from '#/platform/audio'

import { pauseGameAudio } from './GameSound'

/** Plays a cue from its start. It may become unwanted while the player still gets ready; a game without sound goes on. */
export const replaySound = async (player: SoundPlayer, isUnwanted: () => boolean, fromSeconds = 0): Promise<void> => {
  if (isUnwanted()) return
  try {
    await player.seekTo(fromSeconds)
    if (isUnwanted()) return
    await player.play()
    if (isUnwanted()) pauseGameAudio(player)
  } catch {
    // Browsers refuse before the first touch, phones while another app holds the sound.
  }
}
