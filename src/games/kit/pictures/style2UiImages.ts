import type { ImageRequireSource } from 'react-native'

const picture = (source: ImageRequireSource) => source

/** The escape game's present art; its controls also serve the other games. */
export const style2UiImages = {
  title: picture(require('@assets/game/ri-ded-aziri/style2/ui/title.png')),
  participate: picture(require('@assets/game/ri-ded-aziri/style2/ui/participate.png')),
  betPanel: picture(require('@assets/game/ri-ded-aziri/style2/ui/bet-panel.png')),
  balancePanel: picture(require('@assets/game/ri-ded-aziri/style2/ui/balance.png')),
  back: picture(require('@assets/game/ri-ded-aziri/style2/ui/back.png')),
  stone: picture(require('@assets/game/ri-ded-aziri/style2/ui/gem.png')),
  recordButton: picture(require('@assets/game/ri-ded-aziri/style2/ui/records-button.png')),
  rankingButton: picture(require('@assets/game/ri-ded-aziri/style2/ui/ranking-button.png')),
  recentButton: picture(require('@assets/game/ri-ded-aziri/style2/ui/recent-button.png')),
  countdown: picture(require('@assets/game/ri-ded-aziri/style2/ui/countdown.png')),
  resultPanel: picture(require('@assets/game/ri-ded-aziri/style2/ui/result-panel.png')),
  rulesIcon: picture(require('@assets/game/ri-ded-aziri/style2/ui/help.png')),
  betMenu: picture(require('@assets/game/ri-ded-aziri/style2/ui/bet-menu.png')),
  betMenuArrow: picture(require('@assets/game/ri-ded-aziri/style2/ui/arrow.png')),
  stakeSelectedTop: picture(require('@assets/game/ri-ded-aziri/style2/ui/stake-selected-top.png')),
  stakeSelectedMiddle: picture(require('@assets/game/ri-ded-aziri/style2/ui/stake-selected-middle.png')),
  /** By room. */
  roomSelections: [
    picture(require('@assets/game/ri-ded-aziri/style2/ui/room-selected-1.png')),
    picture(require('@assets/game/ri-ded-aziri/style2/ui/room-selected-2.png')),
    picture(require('@assets/game/ri-ded-aziri/style2/ui/room-selected-3.png')),
    picture(require('@assets/game/ri-ded-aziri/style2/ui/room-selected-4.png')),
    picture(require('@assets/game/ri-ded-aziri/style2/ui/room-selected-5.png')),
    picture(require('@assets/game/ri-ded-aziri/style2/ui/room-selected-6.png')),
    picture(require('@assets/game/ri-ded-aziri/style2/ui/room-selected-7.png')),
    picture(require('@assets/game/ri-ded-aziri/style2/ui/room-selected-8.png')),
  ],
}
