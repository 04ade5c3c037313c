import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'

const SECOND_PRESS_MS = 400

/** Lies over a page or question that has just come up: the second of two quick presses was not meant for it. */
export const PressPause = () => {
  const [isOver, setOver] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setOver(true), SECOND_PRESS_MS)
    return () => clearTimeout(timer)
  }, [])
  // Phones drop a view that shows nothing, unless told not to.
  return isOver ? null : <View collapsable={false} aria-hidden style={StyleSheet.absoluteFill} />
}
