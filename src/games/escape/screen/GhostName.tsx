import { useEffect, useState } from 'react'
import { Animated, Easing, StyleSheet } from 'react-native'

import { nativeAnimations } from '#/platform/nativeAnimations'
import { deviceClock } from '#/platform/clock'

import { SceneText } from '#/games/kit/widgets/SceneText'
import { ghostRoute } from '../model/routes'
import { GHOST_TRAVEL_DURATION_MS, phaseElapsed, type PhaseTime } from '../model/timeline'
import { alongRoute } from './alongRoute'

/** Travels with the killer to the door of the room. */
export const GhostNameLayer = ({ ghostRoom, time }: { ghostRoom: number; time: PhaseTime }) => {
  const [progress] = useState(() => new Animated.Value(0))
  useEffect(() => {
    const walked = time.phase === 'hunt' ? phaseElapsed(time, deviceClock.monotonic()) / GHOST_TRAVEL_DURATION_MS : 0
    progress.setValue(time.phase === 'result' ? 1 : Math.min(1, walked))
    if (time.phase !== 'hunt' || time.pausedAt !== null || walked >= 1) return
    const duration = (1 - walked) * GHOST_TRAVEL_DURATION_MS
    const walk = Animated.timing(progress, {
      toValue: 1,
      duration,
      easing: Easing.linear,
      useNativeDriver: nativeAnimations,
    })
    walk.start()
    return () => walk.stop()
  }, [ghostRoom, progress, time])

  const isOut = time.phase === 'hunt' || time.phase === 'result'
  const transform = alongRoute(progress, ghostRoute(ghostRoom), ([x, y]) => [x - 72, y - 235])
  return (
    <Animated.View
      style={[styles.name, { opacity: isOut ? 1 : 0, transform }]}
      aria-hidden={!isOut}
      importantForAccessibility={isOut ? 'auto' : 'no-hide-descendants'}
    >
      <SceneText size={29} shadowed numberOfLines={1}>
        糖果杀手
      </SceneText>
    </Animated.View>
  )
}

const styles = StyleSheet.create({
  name: {
    position: 'absolute',
    left: 0,
    top: 0,
    width: 144,
    height: 40,
    zIndex: 40,
    alignItems: 'center',
    pointerEvents: 'none',
  },
})
