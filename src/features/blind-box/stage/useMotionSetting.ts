import { useEffect, useState } from 'react'
import { AccessibilityInfo } from 'react-native'

/** Whether the device wants less motion; undefined until it has told. One that cannot tell wants less. */
export const useMotionSetting = (): boolean | undefined => {
  const [reduced, setReduced] = useState<boolean>()
  useEffect(() => {
    let isOpen = true
    const answer = (value: boolean) => {
      // A change that came first knows better.
      if (isOpen) setReduced(known => known ?? value)
    }
    const subscription = AccessibilityInfo.addEventListener('reduceMotionChanged', setReduced)
    AccessibilityInfo.isReduceMotionEnabled().then(answer, () => answer(true))
    return () => {
      isOpen = false
      subscription?.remove()
    }
  }, [])
  return reduced
}
