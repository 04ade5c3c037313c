import { Redirect } from 'expo-router'
import type { ComponentType } from 'react'

import { AvatarScreen } from './avatar/AvatarScreen'
import { IdentityScreen } from './IdentityScreen'
import { AnnouncementDetailScreen } from './notices/AnnouncementDetailScreen'
import { AnnouncementsScreen } from './notices/AnnouncementsScreen'
import type { PrototypeScreenKey } from './screenKeys'
import { SupportScreen } from './support/SupportScreen'

const InviterScreen = () => <Redirect href="/my-inviter" />

const screens: Partial<Record<PrototypeScreenKey, ComponentType>> = {
  support: SupportScreen,
  announcements: AnnouncementsScreen,
  'announcement-detail': AnnouncementDetailScreen,
  avatar: AvatarScreen,
  identity: IdentityScreen,
  inviter: InviterScreen,
}

/** Every page of the set by its key; each reads its own parameters. A page without a screen leads home. */
export const PrototypeScreen = ({ screen }: { screen: PrototypeScreenKey }) => {
  const Screen = screens[screen]
  return Screen ? <Screen /> : <Redirect href="/" />
}
