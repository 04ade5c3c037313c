import { useEffect, useState } from 'react'
import { Animated, Easing, StyleSheet, View } from 'react-native'

import { nativeAnimations } from '#/platform/nativeAnimations'
import { useInFront } from '#/platform/useInFront'
import { useReducedMotion } from '#/ui/feedback/useReducedMotion'
import { Picture } from '#/ui/picture/Picture'
import { mascotPicture, sleepingMascotPicture } from '#/ui/pictures'

// He stops after a while: a picture that never rests keeps the phone drawing, and its battery draining.
const WALK = { rounds: 18, roundMs: 1100 }
const SLEEP = { rounds: 6, roundMs: 3600 }
const POINTS = 16

/** Swings around `rest` as points for a value that runs from 0 to 1 at an even pace; begins and ends there. */
const swing = ({ rounds }: typeof WALK, rest: number, at: (turn: number) => number) => {
  const inputRange = Array.from({ length: rounds * POINTS + 1 }, (_, point) => point / (rounds * POINTS))
  const outputRange = inputRange.map(share => {
    const round = share * rounds
    return Number((rest + at(round * 2 * Math.PI) * Math.min(1, round, rounds - round)).toFixed(3))
  })
  return { inputRange, outputRange }
}

/** The picture's ground line, where the soles stand. */
const GROUND = '94%'

// Weight goes from foot to foot; between two steps the body is at its highest.
const sway = swing(WALK, 0, turn => Math.sin(turn) * 3)
const tilt = { ...sway, outputRange: sway.outputRange.map(angle => `${angle}deg`) }
const hop = swing(WALK, 0, turn => -Math.abs(Math.cos(turn)) * 9)
const shadow = swing(WALK, 1, turn => -Math.abs(Math.cos(turn)) * 0.12)
const breath = swing(SLEEP, 1, turn => Math.sin(turn) * 0.012)

export interface SportCharacterProps {
  active: boolean
  level?: number
}

/** The partner: walks once activated, sleeps until then. */
export const SportCharacter = ({ active, level = 1 }: SportCharacterProps) => {
  const reduced = useReducedMotion()
  const isSeen = useInFront()
  const [way] = useState(() => new Animated.Value(0))

  useEffect(() => {
    if (!isSeen) return
    way.setValue(0)
    if (reduced) return
    const { rounds, roundMs } = active ? WALK : SLEEP
    const walk = Animated.timing(way, {
      toValue: 1,
      duration: rounds * roundMs,
      easing: Easing.linear,
      useNativeDriver: nativeAnimations,
    })
    walk.start()
    return () => walk.stop()
  }, [active, isSeen, reduced, way])

  const motion = active
    ? [{ translateY: way.interpolate(hop) }, { rotate: way.interpolate(tilt) }]
    : [{ scaleY: way.interpolate(breath) }]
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
            active && { transform: [{ scaleX: way.interpolate(shadow) }] },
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
