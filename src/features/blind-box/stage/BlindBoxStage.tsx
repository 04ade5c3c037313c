import { type ReactNode, useEffect, useState } from 'react'
import { Animated, Easing, StyleSheet, View } from 'react-native'
import Svg, { Path } from 'react-native-svg'

import { nativeAnimations } from '#/platform/nativeAnimations'
import { useInFront } from '#/platform/useInFront'
import { Picture } from '#/ui/picture/Picture'

import { ORBIT, orbitPath, STAGE } from './orbit'
import { star, StageHalo } from './StageHalo'
import { useMotionSetting } from './useMotionSetting'

const podiumPicture = require('@assets/blind-box/stage-podium.png')

const RISE_MS = 2400
const ROUND_MS = 11_000
const SPARK_SIZE = 18
const sparks = [
  { phase: 0.04, color: '#FFC9EC' },
  { phase: 0.54, color: '#FFE79A' },
]

const run = (value: Animated.Value, toValue: number, duration: number, easing: (share: number) => number) =>
  Animated.timing(value, { toValue, duration, easing, useNativeDriver: nativeAnimations, isInteraction: false })

/** The box rises and sinks, and the sparks go round, for as long as that is seen. */
const useStageMotion = (active: boolean) => {
  const [bob] = useState(() => new Animated.Value(0))
  const [round] = useState(() => new Animated.Value(0))
  const isSeen = useInFront()
  const reduced = useMotionSetting()
  const isRunning = active && isSeen && reduced === false

  useEffect(() => {
    bob.setValue(0)
    round.setValue(0)
    if (!isRunning) return
    const sine = Easing.inOut(Easing.sin)
    const motion = [
      Animated.loop(Animated.sequence([run(bob, 1, RISE_MS, sine), run(bob, 0, RISE_MS, sine)])),
      Animated.loop(run(round, 1, ROUND_MS, Easing.linear)),
    ]
    motion.forEach(each => each.start())
    return () => motion.forEach(each => each.stop())
  }, [bob, isRunning, round])
  return { bob, round }
}

export interface BlindBoxStageProps {
  /** Stands on the podium. */
  children: ReactNode
  /** False while something covers the stage. */
  active?: boolean
}

export const BlindBoxStage = ({ children, active = true }: BlindBoxStageProps) => {
  const [width, setWidth] = useState(STAGE.width)
  const { bob, round } = useStageMotion(active)
  return (
    <View
      style={styles.stage}
      pointerEvents="none"
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      onLayout={({ nativeEvent: { layout } }) => setWidth(layout.width)}
    >
      <Animated.View
        style={[StyleSheet.absoluteFill, { opacity: bob.interpolate({ inputRange: [0, 1], outputRange: [0.7, 1] }) }]}
      >
        <StageHalo />
      </Animated.View>
      <Picture source={podiumPicture} style={styles.podium} contentFit="contain" contentPosition="bottom" />
      <Animated.View
        style={[
          styles.box,
          { transform: [{ translateY: bob.interpolate({ inputRange: [0, 1], outputRange: [0, -7] }) }] },
        ]}
      >
        {children}
      </Animated.View>
      {sparks.map(({ phase, color }) => {
        const path = orbitPath(phase, width)
        const place = {
          left: width / 2 - SPARK_SIZE / 2,
          top: (width * ORBIT.y) / STAGE.width - SPARK_SIZE / 2,
          opacity: round.interpolate(path.opacity),
          transform: [{ translateX: round.interpolate(path.x) }, { translateY: round.interpolate(path.y) }],
        }
        return (
          <Animated.View key={phase} style={[styles.spark, place]}>
            <Svg width={SPARK_SIZE} height={SPARK_SIZE} viewBox="0 0 18 18">
              <Path d={star(9, 9, 9)} fill={color} />
              <Path d={star(9, 9, 4.5)} fill="#FFFFFF" />
            </Svg>
          </Animated.View>
        )
      })}
    </View>
  )
}

const styles = StyleSheet.create({
  stage: { width: '100%', maxWidth: 430, aspectRatio: STAGE.width / STAGE.height, alignSelf: 'center' },
  podium: { position: 'absolute', left: '7%', bottom: 0, width: '86%', height: '32%' },
  box: { position: 'absolute', left: '21%', top: '8%', width: '58%', height: '66%' },
  spark: { position: 'absolute', width: SPARK_SIZE, height: SPARK_SIZE },
})
