/*
 * Gathers static pictures of one game in an object, so that screens refer to them by name or, for
 * the door signs, by position in the list.
 */
import type { ImageRequireSource } from 'react-native'

/**
 * Returns its argument unchanged and only gives the result of require a type. The require stays at
 * each call with a literal path, because Metro resolves it while bundling.
 */
const picture = (source: ImageRequireSource) => source

/** What is left in use of the escape game's first art. */
export const riDedAziriImages = {
  close: picture(require('@assets/game/ri-ded-aziri/doomsday/ui/close.png')),
  expandedBackground: picture(require('@assets/game/ri-ded-aziri/style2/ui/scene-original.png')),
  /** The signs over the doors, by room. */
  roomNames: [
    picture(require('@assets/game/ri-ded-aziri/doomsday/ui/room-office.png')),
    picture(require('@assets/game/ri-ded-aziri/doomsday/ui/room-storage.png')),
    picture(require('@assets/game/ri-ded-aziri/doomsday/ui/room-infirmary.png')),
    picture(require('@assets/game/ri-ded-aziri/doomsday/ui/room-lounge.png')),
    picture(require('@assets/game/ri-ded-aziri/doomsday/ui/room-lab.png')),
    picture(require('@assets/game/ri-ded-aziri/doomsday/ui/room-kitchen.png')),
    picture(require('@assets/game/ri-ded-aziri/doomsday/ui/room-restroom.png')),
    picture(require('@assets/game/ri-ded-aziri/doomsday/ui/room-comms.png')),
  ],
}
