import type { SoundSource } from '#/platform/audio'

const sound = (source: SoundSource) => source

export const riDedAziriAudio = {
  avoid: sound(require('@assets/game/ri-ded-aziri/audio/avoid.wav')),
  background: sound(require('@assets/game/ri-ded-aziri/audio/bgm.ogg')),
  click: sound(require('@assets/game/ri-ded-aziri/audio/click.wav')),
  countdown: sound(require('@assets/game/ri-ded-aziri/audio/countdown.wav')),
  doorClose: sound(require('@assets/game/ri-ded-aziri/audio/door-close.wav')),
  ghostAttack: sound(require('@assets/game/ri-ded-aziri/audio/ghost-attack.wav')),
  killed: sound(require('@assets/game/ri-ded-aziri/audio/killed.wav')),
  killRoom: sound(require('@assets/game/ri-ded-aziri/audio/kill-room.wav')),
  selectRoom: sound(require('@assets/game/ri-ded-aziri/audio/select-room.wav')),
}
