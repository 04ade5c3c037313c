import type { ImageRequireSource } from 'react-native'

import type { SkeletonDocument } from '../skeleton/document'

/** One kind of figure: its bones and movements, and the page with its pieces. */
export interface SpineAssetEntry {
  atlas: string
  json: SkeletonDocument
  texture: ImageRequireSource & number
}

const entry = (rig: { atlas: string; json: SkeletonDocument }, texture: number): SpineAssetEntry => ({
  ...rig,
  texture,
})

/** The escape game's first art. Of it only the warning is still seen. */
export const riDedAziriSpineAssets = {
  player: entry(
    require('@assets/game/ri-ded-aziri/doomsday/spine/player.rig.json'),
    require('@assets/game/ri-ded-aziri/doomsday/spine/player.png'),
  ),
  ghost: entry(
    require('@assets/game/ri-ded-aziri/doomsday/spine/ghost.rig.json'),
    require('@assets/game/ri-ded-aziri/doomsday/spine/ghost.png'),
  ),
  warning: entry(
    require('@assets/game/ri-ded-aziri/doomsday/spine/warning.rig.json'),
    require('@assets/game/ri-ded-aziri/doomsday/spine/warning.png'),
  ),
}

/** The escape game's present art; its players also fill the stands of the arena. */
export const style2SpineAssets = {
  player: entry(
    require('@assets/game/ri-ded-aziri/style2/spine/player.rig.json'),
    require('@assets/game/ri-ded-aziri/style2/spine/player.png'),
  ),
  ghost: entry(
    require('@assets/game/ri-ded-aziri/style2/spine/ghost.rig.json'),
    require('@assets/game/ri-ded-aziri/style2/spine/ghost.png'),
  ),
  damage: entry(
    require('@assets/game/ri-ded-aziri/style2/spine/damage.rig.json'),
    require('@assets/game/ri-ded-aziri/style2/spine/damage.png'),
  ),
  warning: riDedAziriSpineAssets.warning,
}
