import { useEffect, useState } from 'react'
import { Animated, Easing, StyleSheet, View } from 'react-native'

import { nativeAnimations } from '#/platform/nativeAnimations'
import { style2UiImages } from '#/games/kit/pictures/style2UiImages'
import { useReducedMotion } from '#/ui/feedback/useReducedMotion'
import { Picture } from '#/ui/picture/Picture'

import { buildFlights, type VodStoneFlight } from '../model/stoneFlights'

const SIZE = 48
const FLIGHT_MS = 1360

const FlyingStone = ({ flight }: { flight: VodStoneFlight }) => {
  const { delay, source, burst, midpoint, target } = flight
  const reducedMotion = useReducedMotion()
  const [progress] = useState(() => new Animated.Value(0))
  useEffect(() => {
    progress.setValue(0)
    if (reducedMotion) return
    const easing = Easing.inOut(Easing.cubic)
    const motion = Animated.timing(progress, {
      toValue: 1,
      delay,
      duration: FLIGHT_MS,
      easing,
      useNativeDriver: nativeAnimations,
    })
    motion.start()
    return () => motion.stop()
  }, [delay, progress, reducedMotion])

  const between = (inputRange: number[], outputRange: number[]) => progress.interpolate({ inputRange, outputRange })
  const way = [source, burst, midpoint, target]
  const axis = (at: 0 | 1) =>
    between(
      [0, 0.2, 0.62, 1],
      way.map(point => point[at] - SIZE / 2),
    )
  return (
    <Animated.View
      style={[
        styles.stone,
        {
          opacity: between([0, 0.06, 0.9, 1], [0, 1, 1, 0]),
          transform: [
            { translateX: axis(0) },
            { translateY: axis(1) },
            { rotate: progress.interpolate({ inputRange: [0, 1], outputRange: ['-18deg', '300deg'] }) },
            { scale: between([0, 0.16, 0.78, 1], [0.3, 1, 0.72, 0.5]) },
          ],
        },
      ]}
    >
      <Picture
        source={style2UiImages.stone}
        contentFit="contain"
        cachePolicy="memory"
        style={StyleSheet.absoluteFill}
      />
    </Animated.View>
  )
}

/** What the hunted room has lost flies to the others. */
export const RewardStoneLayer = ({ ghostRoom }: { ghostRoom: number }) => (
  <View style={[StyleSheet.absoluteFill, styles.layer]} aria-hidden importantForAccessibility="no-hide-descendants">
    {buildFlights(ghostRoom).map(flight => (
      <FlyingStone key={flight.id} flight={flight} />
    ))}
  </View>
)

const styles = StyleSheet.create({
  layer: { zIndex: 72, overflow: 'hidden', pointerEvents: 'none' },
  stone: { position: 'absolute', left: 0, top: 0, width: SIZE, height: SIZE },
})
