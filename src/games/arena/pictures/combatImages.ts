import type { ImageRequireSource } from 'react-native'

import { style2UiImages } from '#/games/kit/pictures/style2UiImages'

const picture = (source: ImageRequireSource) => source

/** The arena's pictures by what they are for. */
export const combatImages = {
  title: picture(require('@assets/game/rivaderozari-zudezozid/combat-v2/title.png')),
  background: picture(require('@assets/game/rivaderozari-zudezozid/combat-v2/background.webp')),
  back: style2UiImages.back,
  holyPortrait: picture(require('@assets/game/rivaderozari-zudezozid/combat-v2/blue-portrait.png')),
  nightPortrait: picture(require('@assets/game/rivaderozari-zudezozid/combat-v2/black-portrait.png')),
  mineMarker: picture(require('@assets/game/rivaderozari-zudezozid/combat/mineMarker.png')),
  win: picture(require('@assets/game/rivaderozari-zudezozid/combat-v2/win.png')),
  lose: picture(require('@assets/game/rivaderozari-zudezozid/combat-v2/lose.png')),
  recentRail: picture(require('@assets/game/rivaderozari-zudezozid/combat-v2/recent-rail.png')),
  recentToggle: picture(require('@assets/game/rivaderozari-zudezozid/combat-v2/recent-toggle.png')),
  selection: picture(require('@assets/game/rivaderozari-zudezozid/combat-v2/selection.png')),
  stakeBase: style2UiImages.betPanel,
  arrow: style2UiImages.betMenuArrow,
  resultBurst: picture(require('@assets/game/rivaderozari-zudezozid/combat/resultBurst.png')),
  resultHoly: picture(require('@assets/game/rivaderozari-zudezozid/combat/resultHoly.png')),
  resultNight: picture(require('@assets/game/rivaderozari-zudezozid/combat/resultNight.png')),
  resultWin: picture(require('@assets/game/rivaderozari-zudezozid/combat/resultWin.png')),
  resultSpectator: picture(require('@assets/game/rivaderozari-zudezozid/combat-v2/result-spectator.png')),
}

export const combatResultBackground = picture(
  require('@assets/game/rivaderozari-zudezozid/combat-v2/result-background.png'),
)

export const portraits = { holy: combatImages.holyPortrait, night: combatImages.nightPortrait }
export const winners = { holy: combatImages.resultHoly, night: combatImages.resultNight }
