import { type HomeTab, homeTabs } from '#/ui/appPaths'

// Names of earlier builds that links and notices may still carry.
const olderNames = new Map<string, HomeTab>([
  ['cards', 'entertainment'],
  ['world', 'entertainment'],
  ['lion', 'entertainment'],
  ['legacy-shop', 'shop'],
  ['legacy-profile', 'profile'],
  ['drama', 'incentive'],
  ['rental', 'blind-box'],
])

export const currentHomeTab = (tab: string | undefined): HomeTab =>
  homeTabs.find(key => key === tab) ?? olderNames.get(tab ?? '') ?? 'sport'

export const HOME_TAB_PATH = '/?tab='
