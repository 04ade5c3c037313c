/*
 * Draws the current toast in one place, although a screen and its open windows may each hold a box
 * for it. A layer inside a modal window registers its own id with the shared Toasts store, and its
 * box draws only while that id is the last in the store's list. The text comes from the store's
 * snapshot, while the box's opacity and shift both follow the store's animated value.
 */
import { createContext, useContext, useEffect, useId, useSyncExternalStore } from 'react'
import { Animated, StyleSheet, View } from 'react-native'

import { homeTextStyle, palette } from '../theme'
import type { Toasts } from './Toasts'

export const ToastsContext = createContext<Toasts | null>(null)

/** Shows toasts in front of a modal window; it stands inside that window. */
export const ToastLayer = () => {
  const toasts = useContext(ToastsContext)
  const id = useId()
  // The function that addWindow returns becomes the effect's cleanup, so the id leaves the list
  // when the window's content unmounts.
  useEffect(() => toasts?.addWindow(id), [toasts, id])
  return toasts ? <ToastBox toasts={toasts} windowId={id} /> : null
}

/** Without a window's id it is the screen's own box, which draws while no window stands in front. */
export const ToastBox = ({ toasts, windowId }: { toasts: Toasts; windowId?: string }) => {
  const { text, windows } = useSyncExternalStore(toasts.subscribe, toasts.getSnapshot, toasts.getSnapshot)
  // With no window open, at(-1) is undefined and equals the missing windowId, so the screen's box
  // draws. With ['a', 'b'] only the box of 'b' does.
  if (text === null || windows.at(-1) !== windowId) return null
  // The box rises into place as it appears: at visibility 0.5 it stands 4 below its place.
  const translateY = toasts.visibility.interpolate({ inputRange: [0, 1], outputRange: [8, 0] })
  return (
    <View style={styles.layer} pointerEvents="none">
      <Animated.View style={[styles.box, { opacity: toasts.visibility, transform: [{ translateY }] }]}>
        <Animated.Text accessibilityLiveRegion="polite" aria-live="polite" style={styles.text}>
          {text}
        </Animated.Text>
      </Animated.View>
    </View>
  )
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', zIndex: 1000 },
  box: {
    minHeight: 38,
    maxWidth: '78%',
    paddingHorizontal: 17,
    paddingVertical: 12,
    borderRadius: 6,
    justifyContent: 'center',
    backgroundColor: 'rgba(67,44,99,0.96)',
    boxShadow: '0 6px 18px rgba(41, 30, 69, 0.28)',
  },
  text: { ...homeTextStyle, color: palette.white, fontSize: 14, lineHeight: 21, textAlign: 'center' },
})
