import { Redirect } from 'expo-router'
import type { ComponentType, ReactNode } from 'react'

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

/** The live pages of the set by their keys, each reading its own parameters; the children stand for every other page. */
export const PrototypeScreen = ({ screen, children }: { screen: PrototypeScreenKey; children: ReactNode }) => {
  const Screen = screens[screen]
  return Screen ? <Screen /> : children
}
