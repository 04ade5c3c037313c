import { createContext, use } from 'react'
import { useWindowDimensions } from 'react-native'

/** What actions in a page's header are drawn in, so that they read on its ground; null elsewhere. */
export const HeaderInk = createContext<string | null>(null)

/** Whether the page's title needs the room of the icons beside it: on a narrow phone, or with large text. */
export const useCrowdedHeader = () => {
  const { width, fontScale } = useWindowDimensions()
  return use(HeaderInk) !== null && (width <= 340 || fontScale > 1.2)
}
