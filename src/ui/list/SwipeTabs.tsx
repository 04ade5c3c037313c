/*
 * Turns a sideways drag over its children into the selection of a tab, by way of the touch
 * responder callbacks. The start is recorded without claiming the touch, each move asks the swipe
 * rules whether to take it over, and the release asks them for the target. One ref carries the
 * swipe between these calls, so following a finger causes no render.
 */
import { type ReactNode, useRef } from 'react'
import { type GestureResponderEvent, StyleSheet, useWindowDimensions, View } from 'react-native'

import { isLost, shouldCapture, type Swipe, swipeTarget } from './swipe'

export interface SwipeTabsProps<Value> {
  /** In their order on screen. */
  values: readonly Value[]
  selected: Value
  onSelect: (value: Value) => void
  children?: ReactNode
}

const pointOf = ({ nativeEvent }: GestureResponderEvent) => ({
  x: nativeEvent.pageX,
  y: nativeEvent.pageY,
  fingers: nativeEvent.touches.length,
})

/** A sideways swipe over the content selects the tab beside the current one. */
export const SwipeTabs = <Value,>({ values, selected, onSelect, children }: SwipeTabsProps<Value>) => {
  const { width } = useWindowDimensions()
  const touch = useRef<Swipe<Value> | null>(null)

  const begin = (event: GestureResponderEvent) => {
    const { x, y, fingers } = pointOf(event)
    touch.current = { ignored: fingers > 1, selected, x, y }
    // Declining here leaves the touch to the children, so that their buttons still get taps.
    return false
  }
  const follow = (event: GestureResponderEvent) => {
    const swipe = touch.current
    if (!swipe) return false
    const point = pointOf(event)
    // Nothing sets this back before the next touch starts, so a lost swipe stays lost even if the
    // finger later moves sideways.
    if (isLost(swipe, point, width)) swipe.ignored = true
    return shouldCapture(swipe, point, values, selected)
  }
  const ignore = () => {
    if (touch.current) touch.current.ignored = true
  }
  const finish = (event: GestureResponderEvent) => {
    const target = touch.current ? swipeTarget(touch.current, pointOf(event), values, selected) : undefined
    // The swipe ends here whether or not it had a target; a move without a new start then finds
    // null and is declined.
    touch.current = null
    // Compared with undefined because a tab's value may itself be falsy, such as 0.
    if (target !== undefined) onSelect(target)
  }

  return (
    <View
      style={styles.fill}
      testID="swipe-tabs"
      onStartShouldSetResponderCapture={begin}
      onMoveShouldSetResponderCapture={follow}
      // A list inside would otherwise take the touch back as soon as the finger drifts.
      onResponderGrant={() => true}
      onResponderStart={event => event.nativeEvent.touches.length > 1 && ignore()}
      onResponderMove={follow}
      onResponderRelease={finish}
      onResponderTerminate={ignore}
      onResponderTerminationRequest={() => true}
    >
      {children}
    </View>
  )
}

const styles = StyleSheet.create({ fill: { flex: 1 } })
