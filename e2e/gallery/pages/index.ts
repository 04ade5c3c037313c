/*
 * Maps the page name in the gallery's address to the component that draws it.
 */
import type { ComponentType } from 'react'

import { Amounts } from './Amounts'
import { Boxes } from './Boxes'
import { Buttons } from './Buttons'
import { AccountPage, Clouds, Confirm, Danger, Headers, RaisedPage, Rules } from './Frames'
import { FailedRanking, FullRanking, GameWidgets, LoadingRanking, SettlingRanking } from './Games'
import { Lists } from './Lists'
import { Pictures } from './Pictures'
import { Retired } from './Retired'
import { Icons, States } from './States'

/**
 * The value type includes undefined, so whoever looks up a name has to deal with an unknown one.
 * The shoot script has its own list of names: a new page must be added there too to be pictured by
 * default, and 'retired' is not in it.
 */
export const pages: Record<string, ComponentType | undefined> = {
  buttons: Buttons,
  amounts: Amounts,
  lists: Lists,
  states: States,
  icons: Icons,
  headers: Headers,
  page: AccountPage,
  raised: RaisedPage,
  clouds: Clouds,
  rules: Rules,
  confirm: Confirm,
  danger: Danger,
  pictures: Pictures,
  boxes: Boxes,
  games: GameWidgets,
  ranking: FullRanking,
  settling: SettlingRanking,
  unranked: FailedRanking,
  rankingLoad: LoadingRanking,
  retired: Retired,
}
