import { StyleSheet, useWindowDimensions } from 'react-native'

import { useVodCanvasScale } from '../canvas/canvasScale'
import { SceneText, type SceneTextProps } from './SceneText'

const SMALLEST_DP = 12

/**
 * Scene text that has to be read: on a small canvas, or for a user who wants larger letters, it grows beyond its size, so
 * give it room. `maxFontSizeMultiplier` bounds how far it follows the system.
 */
export const ReadableText = ({ size, style, maxFontSizeMultiplier, ...text }: SceneTextProps) => {
  const { fontScale } = useWindowDimensions()
  const smallest = (SMALLEST_DP * Math.min(fontScale, maxFontSizeMultiplier ?? fontScale)) / useVodCanvasScale()
  const growth = Math.max(1, smallest / size)
  const { lineHeight } = StyleSheet.flatten(style) ?? {}
  return (
    <SceneText
      {...text}
      size={size * growth}
      style={[style, lineHeight !== undefined && { lineHeight: lineHeight * growth }]}
    />
  )
}
