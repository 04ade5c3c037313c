import type { ComponentType } from 'react'

import { useSessionValue } from '#/core/session/useAppSession'
import type { PrototypeScreenKey } from '#/features/account/screenKeys'
import { FeedbackNewScreen } from './account/FeedbackNewScreen'
import { FeedbackScreen } from './account/FeedbackScreen'
import { NicknameScreen } from './account/NicknameScreen'
import { SettingsScreen } from './account/SettingsScreen'
import { SocialScreen } from './account/SocialScreen'
import { InboxScreen, UpdateScreen } from './account/StillPages'
import { AddressesScreen } from './addresses/AddressesScreen'
import { AddressFormScreen } from './addresses/AddressFormScreen'
import { OrdersScreen } from './cards/OrdersScreen'
import { BackpackScreen } from './gems/BackpackScreen'
import { GiftScreen } from './gems/GiftScreen'
import { GiftRecordsScreen, RecordsScreen } from './gems/RecordScreens'
import { StonesScreen } from './gems/StonesScreen'
import { ParkScreen } from './park/ParkScreen'
import { SpaceWorldScreen } from './park/SpaceWorldScreen'
import { TreeGameScreen } from './park/TreeGameScreen'
import { TreeGuideScreen } from './park/TreeGuideScreen'
import { ChannelScreen } from './people/ChannelScreen'
import { FriendsScreen } from './people/FriendsScreen'
import { IncomeScreen } from './people/IncomeScreen'
import { InviteCodeScreen } from './people/InviteCodeScreen'
import { ManagerScreen } from './people/ManagerScreen'
import { SharePosterScreen } from './people/SharePosterScreen'

/** The route's own, beside the page's key. */
export interface PageParams {
  team?: string
  tab?: string
  addressId?: string
}

const pages: Partial<Record<PrototypeScreenKey, ComponentType<{ params: PageParams }>>> = {
  park: ParkScreen,
  tree: TreeGameScreen,
  'tree-guide': TreeGuideScreen,
  'space-world': SpaceWorldScreen,
  income: IncomeScreen,
  channel: ChannelScreen,
  friends: FriendsScreen,
  manager: ManagerScreen,
  'invite-code': InviteCodeScreen,
  'share-poster': SharePosterScreen,
  stones: StonesScreen,
  backpack: BackpackScreen,
  gift: GiftScreen,
  'gift-records': GiftRecordsScreen,
  records: RecordsScreen,
  orders: OrdersScreen,
  addresses: AddressesScreen,
  'address-new': AddressFormScreen,
  social: SocialScreen,
  nickname: NicknameScreen,
  feedback: FeedbackScreen,
  'feedback-new': FeedbackNewScreen,
  inbox: InboxScreen,
  update: UpdateScreen,
  settings: SettingsScreen,
}

/** The closed pages of the set, kept behind the route gate. Nothing of one sign-in is shown in the next. */
export default function RetiredPage({ page, params }: { page: PrototypeScreenKey; params: PageParams }) {
  const epoch = useSessionValue(session => session.sessionEpoch)
  const Screen = pages[page] ?? ParkScreen
  return <Screen key={epoch} params={params} />
}
