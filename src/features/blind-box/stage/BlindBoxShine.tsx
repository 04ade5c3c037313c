import { useEffect, useId, useState } from 'react'
import { Animated, Easing, StyleSheet, View } from 'react-native'
import Svg, { Defs, G, Image, LinearGradient, Mask, Rect, Stop } from 'react-native-svg'

import { nativeAnimations } from '#/platform/nativeAnimations'
import { useInFront } from '#/platform/useInFront'

import { useMotionSetting } from './useMotionSetting'

const BOX = { width: 154, height: 148 }
const START_MS = 600
const SWEEP_MS = 1000
const REST_MS = 4000
/** Where the band stands beside the picture, before a sweep and after it. */
const [BEFORE, BEHIND] = [-80, 190]

const Band = Animated.createAnimatedComponent(Rect)

/** A packaged picture, or a loaded one by its address. */
export type ShiningPicture = number | { uri: string }

const Sweep = ({ source }: { source: ShiningPicture }) => {
  const id = useId().replace(/[^A-Za-z0-9_-]/g, '')
  const [x] = useState(() => new Animated.Value(BEFORE))
  useEffect(() => {
    const across = { toValue: BEHIND, duration: SWEEP_MS, easing: Easing.linear, isInteraction: false }
    const sweeps = Animated.sequence([
      Animated.delay(START_MS),
      Animated.loop(
        Animated.sequence([
          Animated.timing(x, { ...across, useNativeDriver: nativeAnimations }),
          Animated.delay(REST_MS),
        ]),
      ),
    ])
    sweeps.start()
    return () => sweeps.stop()
  }, [x])
  return (
    <View
      style={StyleSheet.absoluteFill}
      pointerEvents="none"
      aria-hidden
      importantForAccessibility="no-hide-descendants"
    >
      <Svg style={StyleSheet.absoluteFill} viewBox={`0 0 ${BOX.width} ${BOX.height}`}>
        <Defs>
          <LinearGradient id={`${id}-light`}>
            <Stop offset="0" stopColor="#FFFFFF" stopOpacity={0} />
            <Stop offset="0.5" stopColor="#FFFFFF" stopOpacity={0.28} />
            <Stop offset="1" stopColor="#FFFFFF" stopOpacity={0} />
          </LinearGradient>
          <Mask id={`${id}-picture`} maskUnits="userSpaceOnUse" x={0} y={0} {...BOX} style={{ maskType: 'alpha' }}>
            <Image {...BOX} href={source} />
          </Mask>
        </Defs>
        <G mask={`url(#${id}-picture)`}>
          <G transform="rotate(-18 77 74)">
            <Band x={x} y={-70} width={58} height={290} fill={`url(#${id}-light)`} />
          </G>
        </G>
      </Svg>
    </View>
  )
}

export interface BlindBoxShineProps {
  source: ShiningPicture
  visible: boolean
}

/** A band of light that sweeps over what the picture shows, and leaves its transparent ground alone. */
export const BlindBoxShine = ({ source, visible }: BlindBoxShineProps) => {
  const isSeen = useInFront()
  const reduced = useMotionSetting()
  return visible && isSeen && reduced === false ? <Sweep source={source} /> : null
}
