import type { ReactNode } from 'react'
import { Pressable, type PressableProps, StyleSheet, View } from 'react-native'

import { vodHitSlop } from './canvasFit'
import { useVodCanvasScale } from './canvasScale'

export interface CanvasPressProps extends Omit<PressableProps, 'style' | 'hitSlop' | 'children'> {
  left: number
  top: number
  width: number
  height: number
  children?: ReactNode
}

/** A control at its place on the canvas. It takes touches on at least 44 dp each way, also in the browser. */
export const CanvasPress = ({ left, top, width, height, children, ...pressable }: CanvasPressProps) => {
  const slop = vodHitSlop(width, height, useVodCanvasScale())
  return (
    <Pressable
      accessibilityRole="button"
      {...pressable}
      style={({ pressed }) => [
        styles.area,
        {
          left: left - slop.left,
          top: top - slop.top,
          width: width + 2 * slop.left,
          height: height + 2 * slop.top,
          paddingHorizontal: slop.left,
          paddingVertical: slop.top,
        },
        pressed && styles.pressed,
      ]}
    >
      <View style={{ width, height }}>{children}</View>
    </Pressable>
  )
}

const styles = StyleSheet.create({ area: { position: 'absolute' }, pressed: { opacity: 0.7 } })
