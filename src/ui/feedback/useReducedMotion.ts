import { useEffect, useState } from 'react'
import { AccessibilityInfo } from 'react-native'

/** Whether the user asked the device for less motion. */
export const useReducedMotion = () => {
  const [reduced, setReduced] = useState(false)
  useEffect(() => {
    let current = true
    const subscription = AccessibilityInfo.addEventListener('reduceMotionChanged', setReduced)
    AccessibilityInfo.isReduceMotionEnabled().then(
      value => current && setReduced(value),
      // A device that cannot tell keeps its motion.
      () => undefined,
    )
    return () => {
      current = false
      subscription?.remove()
    }
  }, [])
  return reduced
}
