import { type ReactNode, useEffect, useState } from 'react'
import { Animated, Easing, type StyleProp, type ViewStyle } from 'react-native'

import { nativeAnimations } from '#/platform/nativeAnimations'
import { useReducedMotion } from '#/ui/feedback/useReducedMotion'

const HALF_CYCLE_MS = 1800

interface AnimatedLayerProps {
  children: ReactNode
  delay?: number
  distance?: number
  style?: StyleProp<ViewStyle>
}

/** Bobs for as long as it is shown; touches pass through it. */
export const AnimatedLayer = ({ children, delay = 0, distance = 4, style }: AnimatedLayerProps) => {
  const [rise] = useState(() => new Animated.Value(0))
  const isStill = useReducedMotion()
  useEffect(() => {
    if (isStill) return
    const move = (toValue: number) =>
      Animated.timing(rise, {
        toValue,
        duration: HALF_CYCLE_MS,
        easing: Easing.inOut(Easing.sin),
        useNativeDriver: nativeAnimations,
      })
    const bobbing = Animated.sequence([Animated.delay(delay), Animated.loop(Animated.sequence([move(1), move(0)]))])
    bobbing.start()
    return () => bobbing.stop()
  }, [rise, delay, isStill])

  const translateY = rise.interpolate({ inputRange: [0, 1], outputRange: [0, -distance] })
  return (
    <Animated.View pointerEvents="none" style={[style, { transform: [{ translateY }] }]}>
      {children}
    </Animated.View>
  )
}
