import { router } from 'expo-router'

/** One screen back; a page that was opened by a link leads to the profile tab. */
export const leavePage = () => {
  if (router.canGoBack()) router.back()
  else router.replace('/?tab=profile')
}
