import { GLView } from 'expo-gl'
import { PixelRatio, StyleSheet, View } from 'react-native'

import { useVodCanvasScale } from '../canvas/canvasScale'
import type { GlContext } from './StageRunner'

export interface GlSurfaceProps {
  /** In units of the canvas around it. */
  width: number
  height: number
  /** Every mounted surface has a context of its own; give the surface another key for a new one. */
  onContext: (gl: GlContext) => void
}

/** A transparent surface with as many pixels as the screen shows of it, which takes no touches. */
export const GlSurface = ({ width, height, onContext }: GlSurfaceProps) => {
  const scale = useVodCanvasScale()
  // A context keeps the size with which it was made.
  const pixels = [width, height].map(side => PixelRatio.getPixelSizeForLayoutSize(side * scale)).join(' × ')
  return (
    <View style={[styles.box, { width, height }]} aria-hidden importantForAccessibility="no-hide-descendants">
      <GLView
        key={pixels}
        msaaSamples={0}
        // In a browser it would take them in spite of the box.
        pointerEvents="none"
        onContextCreate={gl => onContext(gl as unknown as GlContext)}
        style={{
          width: width * scale,
          height: height * scale,
          transform: [{ scale: 1 / scale }],
          transformOrigin: 'top left',
        }}
      />
    </View>
  )
}

const styles = StyleSheet.create({ box: { pointerEvents: 'none' } })
