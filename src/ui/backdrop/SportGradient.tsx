/*
 * Lays a linear gradient over its parent's whole area, with the stops worked out from the number
 * of colours. `middleStop` moves the centre only when there are exactly three colours.
 */
import { LinearGradient } from 'expo-linear-gradient'
import { StyleSheet } from 'react-native'

const middleOfThree = (count: number, place: number) => count === 3 && place === 1

/**
 * Four colours stand at 0, 1/3, 2/3 and 1. The `Math.max` keeps a single colour from dividing by
 * zero.
 */
export const gradientStops = (count: number, middleStop = 0.5) =>
  Array.from({ length: count }, (_, place) =>
    middleOfThree(count, place) ? middleStop : place / Math.max(1, count - 1),
  )

const start = { x: 0, y: 0 }
const slanted = { x: 0.25, y: 1 }
const down = { x: 0, y: 1 }
const across = { x: 1, y: 0 }

export interface SportGradientProps {
  colors: readonly string[]
  vertical?: boolean
  horizontal?: boolean
  middleStop?: number
}

/** Fills its parent behind what follows it; the parent clips the corners. */
export const SportGradient = ({ colors, vertical, horizontal, middleStop = 0.5 }: SportGradientProps) => {
  // The gradient needs at least two colours and two stops: one colour is doubled into a plain
  // fill, and none becomes transparent.
  const [first = 'transparent', second = first, ...more] = colors
  const [from = 0, to = 1, ...further] = gradientStops(colors.length, middleStop)
  return (
    <LinearGradient
      colors={[first, second, ...more]}
      locations={[from, to, ...further]}
      start={start}
      end={horizontal ? across : vertical ? down : slanted}
      style={StyleSheet.absoluteFill}
      pointerEvents="none"
      aria-hidden
      importantForAccessibility="no-hide-descendants"
    />
  )
}
