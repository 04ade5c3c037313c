import type { ImageRequireSource } from 'react-native'

const picture = (source: ImageRequireSource) => source

/** Goes on around the canvas, so every game gives it to its canvas too. */
export const vodRankingBackground = picture(require('@assets/game/shared-ranking/background.png'))

export const rankingPictures = {
  title: picture(require('@assets/game/shared-ranking/title.png')),
  tabs: {
    current: picture(require('@assets/game/shared-ranking/current.png')),
    previous: picture(require('@assets/game/shared-ranking/previous.png')),
  },
  avatarBase: picture(require('@assets/game/shared-ranking/avatar-base.png')),
  avatarFrame: picture(require('@assets/game/shared-ranking/avatar-frame.png')),
  unranked: picture(require('@assets/game/shared-ranking/unranked.png')),
  valuePanel: picture(require('@assets/game/shared-ranking/value-panel.png')),
  selfRow: picture(require('@assets/game/shared-ranking/row-self.png')),
  normalRow: picture(require('@assets/game/shared-ranking/row-normal.png')),
}

/** The first three, by rank. */
export const topRankPictures = new Map([
  [
    1,
    {
      row: picture(require('@assets/game/shared-ranking/row-first.png')),
      medal: picture(require('@assets/game/ri-ded-aziri/doomsday/ranking/medal-first.png')),
    },
  ],
  [
    2,
    {
      row: picture(require('@assets/game/shared-ranking/row-second.png')),
      medal: picture(require('@assets/game/ri-ded-aziri/doomsday/ranking/medal-second.png')),
    },
  ],
  [
    3,
    {
      row: picture(require('@assets/game/shared-ranking/row-third.png')),
      medal: picture(require('@assets/game/ri-ded-aziri/doomsday/ranking/medal-third.png')),
    },
  ],
])
