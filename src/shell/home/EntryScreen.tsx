import { router, useLocalSearchParams } from 'expo-router'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useSessionValue } from '#/core/session/useAppSession'
import type { AppPath, HomeTab } from '#/ui/appPaths'
import { HomeAnnouncementDialog } from '../announcements/HomeAnnouncementDialog'
import { currentHomeTab, HOME_TAB_PATH } from '../navigation/homeTab'
import { PageColumn } from '../navigation/PageColumn'
import { firstParam } from '../navigation/params'
import { openPath } from '../navigation/paths'
import { HomeTabScreen } from './HomeTabScreen'
import { SPORT_NAV_HEIGHT, SportBottomNavigation } from './SportBottomNavigation'

const showTab = (tab: HomeTab) => router.setParams({ tab })

const navigate = (path: AppPath) => {
  if (path.startsWith(HOME_TAB_PATH)) showTab(currentHomeTab(path.slice(HOME_TAB_PATH.length)))
  else openPath(path)
}

/** The home screen: the route alone decides which tab it shows. */
export const EntryScreen = () => {
  const tab = currentHomeTab(firstParam(useLocalSearchParams().tab))
  const insets = useSafeAreaInsets()
  const userId = useSessionValue(session => session.user?.id)

  return (
    <PageColumn>
      <HomeTabScreen tab={tab} bottomInset={SPORT_NAV_HEIGHT + insets.bottom} onNavigate={navigate} />
      <SportBottomNavigation activeTab={tab} onChange={showTab} />
      {tab === 'sport' && userId !== undefined && <HomeAnnouncementDialog viewerKey={String(userId)} />}
    </PageColumn>
  )
}
