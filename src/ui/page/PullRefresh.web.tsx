/*
 * Adds a pull to refresh around a scroller in the browser, by touch and by mouse. A gesture runs
 * through begin, move and end, which share `start` and `distance` inside one effect; the state
 * `pull` repeats the distance only to draw the spinner. On release the distance decides whether
 * onRefresh is called, and from then on `refreshing` keeps the spinner in view.
 */
import { cloneElement, type ReactElement, useEffect, useEffectEvent, useRef, useState } from 'react'
import { ActivityIndicator, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'

import type { PullRefreshProps } from './PullRefresh'

/**
 * Compared with the damped distance, not the finger's: 64 takes about 115 pixels of travel, as
 * (115 - 8) * 0.6 is 64.2.
 */
const TRIGGER = 64
const REST = 52
const FURTHEST = 96

interface FromScroller {
  style?: StyleProp<ViewStyle>
  /** The scroller itself. */
  children?: ReactElement<{ style?: StyleProp<ViewStyle> }>
}

/** Whether everything under the finger, up to the frame, already shows its upper end. */
const isAtTop = (from: EventTarget | null, frame: HTMLElement) => {
  // Looks at inner scrollers too: a list within the page that is scrolled down must first get back
  // to its own top.
  for (let element = from as HTMLElement | null; element && element !== frame; element = element.parentElement)
    if (element.scrollTop > 0) return false
  return true
}

/**
 * A drag that begins in a field belongs to the field, for instance to select text.
 */
const isField = (target: EventTarget | null) => /^(INPUT|TEXTAREA|SELECT)$/.test((target as HTMLElement)?.tagName)

/** The browser's scrollers know no pull; this one listens around them, to fingers and to the mouse. */
export const PullRefresh = ({
  refreshing,
  onRefresh,
  progressViewOffset = 0,
  style,
  children,
}: PullRefreshProps & FromScroller) => {
  const frame = useRef<View>(null)
  const [pull, setPull] = useState(0)

  // The listeners are attached once, so a plain closure would keep the first render's `refreshing`
  // and `onRefresh`; an effect event reads the latest.
  const release = useEffectEvent((distance: number) => {
    setPull(0)
    if (distance >= TRIGGER && !refreshing) onRefresh()
  })

  useEffect(() => {
    const element = frame.current as unknown as HTMLElement | null
    if (!element) return
    const ends = new AbortController()
    const { signal } = ends
    let start: { x: number; y: number } | null = null
    // Zero means that the pull has not begun. Until then a wrong direction can still call the
    // gesture off; afterwards drifting to the side no longer matters.
    let distance = 0

    const begin = (target: EventTarget | null, x: number, y: number) => {
      start = isAtTop(target, element) && !isField(target) ? { x, y } : null
      distance = 0
    }
    const move = (event: Event, x: number, y: number) => {
      if (!start) return
      const down = y - start.y
      // A scroll upwards or a swipe to the side belongs to the content.
      if (!distance && (down < -4 || Math.abs(x - start.x) > Math.max(12, down))) start = null
      if (!start || down < 8) return
      // Keeps the browser from scrolling or selecting text meanwhile. For touches this works only
      // because touchmove is registered with `passive: false`.
      if (event.cancelable) event.preventDefault()
      distance = Math.min(FURTHEST, (down - 8) * 0.6)
      setPull(distance)
    }
    // A second finger ends the gesture here as well. Clearing both variables makes a further call
    // do nothing, such as a mouseup without a pull.
    const end = () => {
      if (start && distance) release(distance)
      start = null
      distance = 0
    }

    element.addEventListener(
      'touchstart',
      ({ target, touches: [touch, second] }) =>
        touch && !second ? begin(target, touch.clientX, touch.clientY) : end(),
      { signal, passive: true },
    )
    element.addEventListener(
      'touchmove',
      event => event.touches[0] && move(event, event.touches[0].clientX, event.touches[0].clientY),
      { signal, passive: false },
    )
    element.addEventListener('touchend', end, { signal })
    element.addEventListener('touchcancel', end, { signal })
    element.addEventListener('mousedown', event => begin(event.target, event.clientX, event.clientY), { signal })
    // On the window, because the mouse may leave the frame during a drag and be let go outside it.
    window.addEventListener('mousemove', event => event.buttons === 1 && move(event, event.clientX, event.clientY), {
      signal,
    })
    window.addEventListener('mouseup', end, { signal })
    // One abort removes all the listeners, those on the window included.
    return () => ends.abort()
  }, [])

  // While refreshing, the spinner rests at 52 or lower, which puts its top at 12 plus the offset.
  const shown = refreshing ? Math.max(REST, pull) : pull
  return (
    <View ref={frame} style={[styles.frame, style]}>
      {shown > 0 ? (
        <View style={[styles.spinner, { top: progressViewOffset + shown - 40 }]} pointerEvents="none">
          <View
            style={[styles.disc, { opacity: Math.min(1, shown / REST) }]}
            role={refreshing ? 'progressbar' : undefined}
            aria-label={refreshing ? '正在刷新' : undefined}
          >
            <ActivityIndicator
              size="small"
              color="#8060AB"
              animating={refreshing || pull >= TRIGGER}
              hidesWhenStopped={false}
            />
          </View>
        </View>
      ) : null}
      {children && cloneElement(children, { style: [children.props.style, styles.scroller] })}
    </View>
  )
}

const styles = StyleSheet.create({
  // The frame has got the scroller's style too, and what moves or fades it must not happen twice.
  scroller: { marginTop: 0, maskImage: 'none' } as ViewStyle,
  frame: { flexGrow: 1, flexShrink: 1, overflow: 'hidden' },
  spinner: { position: 'absolute', left: 0, right: 0, zIndex: 1, alignItems: 'center' },
  disc: {
    width: 36,
    height: 36,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#FFFFFF',
    boxShadow: '0 2px 8px rgba(91, 63, 168, 0.24)',
  },
})
