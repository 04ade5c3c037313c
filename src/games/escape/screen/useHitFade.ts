import { useEffect, useState } from 'react'
import { Animated, Easing } from 'react-native'

import { nativeAnimations } from '#/platform/nativeAnimations'
import { deviceClock } from '#/platform/clock'
import { useReducedMotion } from '#/ui/feedback/useReducedMotion'

import {
  GHOST_HIT_TIME_MS,
  hitProgress,
  phaseElapsed,
  type PhaseTime,
  PLAYER_DEATH_DURATION_MS,
} from '../model/timeline'

/** The opacity of what belongs to the figures in the hunted room: it goes with them. */
export const useHitFade = (time: PhaseTime): Animated.Value => {
  const [opacity] = useState(() => new Animated.Value(time.phase === 'result' ? 0 : 1))
  const reducedMotion = useReducedMotion()
  useEffect(() => {
    const elapsed = phaseElapsed(time, deviceClock.monotonic())
    const faded = hitProgress(time.phase, elapsed, 0, 0)
    opacity.setValue(1 - faded)
    if (time.phase !== 'hunt' || time.pausedAt !== null || faded === 1) return
    const fade = Animated.timing(opacity, {
      toValue: 0,
      delay: Math.max(0, GHOST_HIT_TIME_MS - elapsed),
      duration: reducedMotion ? 0 : (1 - faded) * PLAYER_DEATH_DURATION_MS,
      easing: Easing.linear,
      useNativeDriver: nativeAnimations,
    })
    fade.start()
    return () => fade.stop()
  }, [opacity, reducedMotion, time])
  return opacity
}
