import { useScreenFocused } from './screenFocus'
import { useAppActive } from './useAppActive'

/** Whether the user has this screen before them: it is the top one, and the app is open. */
export const useInFront = () => {
  const isFocused = useScreenFocused()
  const isActive = useAppActive()
  return isFocused && isActive
}
