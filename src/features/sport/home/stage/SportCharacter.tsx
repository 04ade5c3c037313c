import { useEffect, useState } from 'react'
import { Animated, Easing, StyleSheet, View } from 'react-native'

import { nativeAnimations } from '#/platform/nativeAnimations'
import { useReducedMotion } from '#/ui/feedback/useReducedMotion'
import { Picture } from '#/ui/picture/Picture'
import { mascotPicture, sleepingMascotPicture } from '#/ui/pictures'

const STEP_PAIR_MS = 1100
const BREATH_MS = 3600

/** Points of one round of a smooth wave, for a value that runs from 0 to 1 at an even pace. */
const wave = (at: (turn: number) => number) => {
  const inputRange = Array.from({ length: 17 }, (_, point) => point / 16)
  return { inputRange, outputRange: inputRange.map(share => Number(at(share * 2 * Math.PI).toFixed(3))) }
}

/** The picture's ground line, where the soles stand. */
const GROUND = '94.3%'

// Weight goes from foot to foot; between two steps the body is at its highest.
const sway = wave(turn => Math.sin(turn) * 3)
const hop = wave(turn => -Math.abs(Math.cos(turn)) * 9)
const shadow = wave(turn => 1 - Math.abs(Math.cos(turn)) * 0.12)
const breath = wave(turn => 1 + Math.sin(turn) * 0.012)

export interface SportCharacterProps {
  active: boolean
  level?: number
}

/** The partner: walks once activated, sleeps until then. */
export const SportCharacter = ({ active, level = 1 }: SportCharacterProps) => {
  const reduced = useReducedMotion()
  const [phase] = useState(() => new Animated.Value(0))

  useEffect(() => {
    if (reduced) return phase.setValue(0)
    const duration = active ? STEP_PAIR_MS : BREATH_MS
    const walk = Animated.loop(
      Animated.timing(phase, { toValue: 1, duration, easing: Easing.linear, useNativeDriver: nativeAnimations }),
    )
    walk.start()
    return () => walk.stop()
  }, [active, phase, reduced])

  const degrees = { ...sway, outputRange: sway.outputRange.map(angle => `${angle}deg`) }
  const motion = active
    ? [{ translateY: phase.interpolate(hop) }, { rotate: phase.interpolate(degrees) }]
    : [{ scaleY: phase.interpolate(breath) }]
  return (
    <View
      style={styles.area}
      pointerEvents="none"
      accessible
      accessibilityRole="image"
      accessibilityLabel={active ? `Lv.${level} 运动伙伴` : '等待激活的沉睡伙伴'}
    >
      <View style={styles.square}>
        <Animated.View
          style={[
            styles.shadow,
            active ? styles.narrow : styles.wide,
            active && { transform: [{ scaleX: phase.interpolate(shadow) }] },
          ]}
        />
        <Animated.View style={[StyleSheet.absoluteFill, { transformOrigin: `50% ${GROUND}`, transform: motion }]}>
          <Picture
            source={active ? mascotPicture : sleepingMascotPicture}
            style={StyleSheet.absoluteFill}
            contentFit="contain"
            transition={0}
          />
        </Animated.View>
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  area: { flex: 1, alignSelf: 'stretch', alignItems: 'center', justifyContent: 'flex-end' },
  square: { height: '100%', maxWidth: '100%', aspectRatio: 1 },
  shadow: {
    position: 'absolute',
    top: '92%',
    height: '4.5%',
    borderRadius: '50%',
    backgroundColor: 'rgba(91, 63, 168, 0.16)',
  },
  narrow: { left: '30%', right: '30%' },
  wide: { left: '12%', right: '4%' },
})
