import { type ReactNode, useEffect, useRef, useState, useSyncExternalStore } from 'react'
import { AccessibilityInfo, Animated, type StyleProp, type ViewStyle } from 'react-native'

import { Emitter } from '#/core/async/Emitter'
import { nativeAnimations } from '#/platform/nativeAnimations'
import { useAppActive } from '#/platform/useAppActive'

const changed = new Emitter()
/** Until the device has answered, nothing moves. */
let isReduced = true
let stopListening: (() => void) | null = null

const learn = (reduced: boolean) => {
  isReduced = reduced
  changed.emit()
}

const listen = () => {
  let isAnswerOld = false
  const hear = (reduced: boolean) => {
    isAnswerOld = true
    learn(reduced)
  }
  const subscription = AccessibilityInfo.addEventListener('reduceMotionChanged', hear)
  // A device that can't tell keeps the tribe still.
  AccessibilityInfo.isReduceMotionEnabled().then(
    reduced => void (isAnswerOld || learn(reduced)),
    () => undefined,
  )
  return () => {
    isAnswerOld = true
    isReduced = true
    subscription?.remove()
  }
}

const subscribe = (listener: () => void) => {
  const unsubscribe = changed.subscribe(listener)
  stopListening ??= listen()
  return () => {
    unsubscribe()
    if (changed.size) return
    stopListening?.()
    stopListening = null
  }
}

const mayMove = () => !isReduced

/** Whether the tribe may move: the app is in front, and the user has not asked the device for less motion. */
export const useTribeMotionEnabled = (requested = true) => {
  const isAllowed = useSyncExternalStore(subscribe, mayMove, mayMove)
  const isActive = useAppActive()
  return requested && isActive && isAllowed
}

interface PulseProps {
  /** The shown value: a change of it dims the content for a moment. */
  trigger: unknown
  active?: boolean
  style?: StyleProp<ViewStyle>
  children: ReactNode
}

export const TribeValuePulse = ({ trigger, active = true, style, children }: PulseProps) => {
  const isMoving = useTribeMotionEnabled(active)
  const [opacity] = useState(() => new Animated.Value(1))
  const seen = useRef(trigger)

  useEffect(() => {
    const isNew = trigger !== seen.current
    seen.current = trigger
    if (!isMoving || !isNew || !trigger) return
    opacity.setValue(0.72)
    const pulse = Animated.timing(opacity, {
      toValue: 1,
      duration: 300,
      useNativeDriver: nativeAnimations,
      isInteraction: false,
    })
    pulse.start()
    return () => {
      pulse.stop()
      opacity.setValue(1)
    }
  }, [isMoving, opacity, trigger])

  return <Animated.View style={[style, { opacity }]}>{children}</Animated.View>
}
