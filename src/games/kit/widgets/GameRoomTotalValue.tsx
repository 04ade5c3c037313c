import { useEffect, useRef, useState } from 'react'
import { Animated, Easing, type TextProps } from 'react-native'

import { nativeAnimations } from '#/platform/nativeAnimations'
import { useReducedMotion } from '#/ui/feedback/useReducedMotion'
import { FitText } from '#/ui/text/FitText'

type FitOptions = Pick<
  TextProps,
  'style' | 'adjustsFontSizeToFit' | 'minimumFontScale' | 'numberOfLines' | 'allowFontScaling'
>

export interface GameRoomTotalValueProps extends FitOptions {
  amount: string
  formatAmount: (amount: string) => string
  /** How large the text gets at the height of its pop. */
  peakScale?: number
}

const rise = { duration: 130, easing: Easing.out(Easing.cubic), useNativeDriver: nativeAnimations }
const fall = { duration: 180, easing: Easing.inOut(Easing.cubic), useNativeDriver: nativeAnimations }

/** What is staked on a room; pops whenever that changes. */
export const GameRoomTotalValue = ({ amount, formatAmount, peakScale = 1.18, ...text }: GameRoomTotalValueProps) => {
  const [scale] = useState(() => new Animated.Value(1))
  const reducedMotion = useReducedMotion()
  const shown = useRef(amount)

  useEffect(() => {
    if (shown.current === amount) return
    shown.current = amount
    scale.stopAnimation()
    scale.setValue(1)
    if (reducedMotion) return
    const grow = Animated.timing(scale, { ...rise, toValue: peakScale })
    Animated.sequence([grow, Animated.timing(scale, { ...fall, toValue: 1 })]).start()
  }, [amount, peakScale, reducedMotion, scale])

  return (
    <Animated.View style={{ transform: [{ scale }] }}>
      <FitText {...text}>{formatAmount(amount)}</FitText>
    </Animated.View>
  )
}
