import { router } from 'expo-router'
import type { AppPath, HomeTab } from '#/ui/appPaths'
import { currentHomeTab, HOME_TAB_PATH } from './homeTab'
import { lifestyleRoute } from './routeGate'

/** Closes what lies above the home screen and shows the tab there, so that no second home screen piles up. */
export const returnHome = (tab: HomeTab) => router.dismissTo({ pathname: '/', params: { tab } })

const homeTabOf = (path: string) =>
  path.startsWith(HOME_TAB_PATH) ? currentHomeTab(path.slice(HOME_TAB_PATH.length)) : null

/** Opens a path as screens write it above the present one; a home tab is returned to instead. */
export const openPath = (path: AppPath) => {
  const tab = homeTabOf(path)
  if (tab) returnHome(tab)
  else router.push(lifestyleRoute(path))
}

export const replacePath = (path: AppPath) => {
  const tab = homeTabOf(path)
  if (tab) returnHome(tab)
  else router.replace(lifestyleRoute(path))
}

/** One screen back, or to the page's natural parent when it was opened by a link. */
export const goBackOr = (parent: AppPath) => {
  if (router.canGoBack()) router.back()
  else replacePath(parent)
}
