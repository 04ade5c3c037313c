import { useRef } from 'react'
import type { NativeScrollEvent, NativeSyntheticEvent, ScrollView } from 'react-native'

const NEAR = 24

/**
 * Keeps the last message in view: a new one is scrolled to, and the keyboard or a growing composer does not cover it.
 * Whoever has scrolled up to read is left in peace until the next new message.
 */
export const useFollowedEnd = (lastId: string | undefined) => {
  const scroller = useRef<ScrollView>(null)
  const shown = useRef<string | undefined>(undefined)
  const position = useRef({ y: 0, following: true })

  const onContentSizeChange = () => {
    if (lastId === undefined || lastId === shown.current) return
    const isFirst = shown.current === undefined
    shown.current = lastId
    position.current.following = true
    scroller.current?.scrollToEnd({ animated: !isFirst })
  }

  const onLayout = () => {
    if (position.current.following) scroller.current?.scrollToEnd({ animated: false })
  }

  const onScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { contentOffset, contentSize, layoutMeasurement } = nativeEvent
    const isNear = contentSize.height - layoutMeasurement.height - contentOffset.y < NEAR
    const { y, following } = position.current
    position.current = { y: contentOffset.y, following: isNear || (following && contentOffset.y >= y) }
  }

  return { ref: scroller, onContentSizeChange, onLayout, onScroll, scrollEventThrottle: 32 }
}
