import { createContext, use } from 'react'
import { useWindowDimensions } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { fitVodCanvas } from './canvasFit'

export const CanvasScaleContext = createContext<number | null>(null)

/** How many dp a unit of the canvas takes: of the canvas around, or of one that would fill the window. */
export const useVodCanvasScale = (): number => {
  const scale = use(CanvasScaleContext)
  const { width, height } = useWindowDimensions()
  const insets = useSafeAreaInsets()
  return scale ?? fitVodCanvas(width, height, insets).scale
}
