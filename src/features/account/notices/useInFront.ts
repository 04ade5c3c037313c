import { useScreenFocused } from '#/platform/screenFocus'
import { useAppActive } from '#/platform/useAppActive'

/** The user has this page before them: it is the top one, and the app is open. */
export const useInFront = () => {
  const focused = useScreenFocused()
  const active = useAppActive()
  return focused && active
}
