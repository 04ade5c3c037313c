import { type SpineAssetEntry, style2SpineAssets } from '#/games/kit/pictures/spineAssets'
import type { RigFile } from '#/games/kit/skeleton/document'

export interface CombatRigAsset extends SpineAssetEntry {
  skin: string
}

const rig = ({ atlas, json }: RigFile, texture: number, skin = 'default'): CombatRigAsset => ({
  atlas,
  json,
  texture,
  skin,
})

export const combatSpineAssets = {
  holy: rig(
    require('@assets/game/rivaderozari-zudezozid/combat/spine/holy/holy.rig.json'),
    require('@assets/game/rivaderozari-zudezozid/combat/spine/holy/holy.png'),
  ),
  night: rig(
    require('@assets/game/rivaderozari-zudezozid/combat/spine/night/night.rig.json'),
    require('@assets/game/rivaderozari-zudezozid/combat/spine/night/night.png'),
  ),
  holySkill: rig(
    require('@assets/game/rivaderozari-zudezozid/combat/spine/holySkill/holySkill.rig.json'),
    require('@assets/game/rivaderozari-zudezozid/combat/spine/holySkill/holySkill.png'),
  ),
  nightSkill: rig(
    require('@assets/game/rivaderozari-zudezozid/combat/spine/nightSkill/nightSkill.rig.json'),
    require('@assets/game/rivaderozari-zudezozid/combat/spine/nightSkill/nightSkill.png'),
  ),
  hit: rig(
    require('@assets/game/rivaderozari-zudezozid/combat/spine/hit/hit.rig.json'),
    require('@assets/game/rivaderozari-zudezozid/combat/spine/hit/hit.png'),
  ),
  result: rig(
    require('@assets/game/rivaderozari-zudezozid/combat/spine/result/result.rig.json'),
    require('@assets/game/rivaderozari-zudezozid/combat/spine/result/result.png'),
  ),
  countdown: rig(
    require('@assets/game/rivaderozari-zudezozid/combat-v2/spine/countdown/countdown.rig.json'),
    require('@assets/game/rivaderozari-zudezozid/combat-v2/spine/countdown/countdown.png'),
    '倒计时',
  ),
  fighting: rig(
    require('@assets/game/rivaderozari-zudezozid/combat/spine/fighting/fighting.rig.json'),
    require('@assets/game/rivaderozari-zudezozid/combat/spine/fighting/fighting.png'),
    '争霸',
  ),
  /** The spectators are the players of the escape game. */
  crowd: { ...style2SpineAssets.player, skin: 'default' },
} satisfies Record<string, CombatRigAsset>

export type RigName = keyof typeof combatSpineAssets
