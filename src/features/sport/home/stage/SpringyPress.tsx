/*
 * Wraps a pressable around an animated view whose scale follows the finger: it shrinks to 0.93
 * without a bounce on press-in, together with a haptic signal, and bounces back to 1 on release.
 */
import { type ReactNode, useState } from 'react'
import { Animated, Pressable, type PressableProps, type StyleProp, type ViewStyle } from 'react-native'

import { nativeAnimations } from '#/platform/nativeAnimations'
import { haptics } from '#/platform/haptics'

const PRESSED_SCALE = 0.93

interface Props extends Omit<PressableProps, 'style' | 'children' | 'onPressIn' | 'onPressOut'> {
  style?: StyleProp<ViewStyle>
  children: ReactNode
}

/** Gives way under the finger and springs back. */
export const SpringyPress = ({ style, children, ...pressable }: Props) => {
  // The lazy initializer keeps one animated value across renders; a new one each time would cut
  // off a spring that is still moving.
  const [scale] = useState(() => new Animated.Value(1))
  const spring = (toValue: number, bounciness: number) =>
    Animated.spring(scale, { toValue, bounciness, speed: 40, useNativeDriver: nativeAnimations }).start()
  return (
    <Pressable
      accessibilityRole="button"
      {...pressable}
      onPressIn={() => {
        haptics.press()
        spring(PRESSED_SCALE, 0)
      }}
      onPressOut={() => spring(1, 14)}
    >
      <Animated.View style={[style, { transform: [{ scale }] }]}>{children}</Animated.View>
    </Pressable>
  )
}
