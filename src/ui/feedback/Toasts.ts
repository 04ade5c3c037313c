/*
 * Keeps the message on show, the open windows and the fade between hidden and shown. Accepting a
 * message sets the text, fades it in and starts a timer for hiding; hiding fades it out, and a
 * second timer then removes the text. Both timers are cancelled when another message is accepted,
 * so the end of an older toast can't cut a newer one short.
 */
import { Animated, Easing } from 'react-native'

import { Store } from '#/core/async/Store'
import { type Clock, deviceClock, type Timer } from '#/platform/clock'
import { formatOwnText } from '../text/ownText'

const SHOW_MS = 160
const HIDE_MS = 180
/**
 * Longer than HIDE_MS, so that the text is not removed in the middle of its fade.
 */
const CLEAR_MS = 190

interface ToastState {
  text: string | null
  /** Open modal windows, the front one last: it draws the toast. */
  windows: readonly string[]
}

/** The one toast of the app: a later message replaces the earlier one at once. */
export class Toasts extends Store<ToastState> {
  readonly visibility = new Animated.Value(0)
  private reducedMotion = false
  private last: { message: string; at: number } | null = null
  private hideTimer: Timer | null = null
  private clearTimer: Timer | null = null

  constructor(private readonly clock: Clock = deviceClock) {
    super({ text: null, windows: [] })
  }

  showToast = (message: string, durationMs = 1500) => {
    const now = this.clock.monotonic()
    // A repeat within its own duration is dropped and leaves the timers running: at 1500 ms, one
    // that comes after 1000 ms does nothing, and one after 1500 ms shows again.
    if (this.last?.message === message && now - this.last.at < durationMs) return
    this.last = { message, at: now }
    this.stop()
    this.set({ text: formatOwnText(message) })
    this.fade(1, SHOW_MS, Easing.out(Easing.cubic))
    this.hideTimer = this.clock.setTimeout(this.hide, durationMs)
  }

  reduceMotion = (reduced: boolean) => {
    this.reducedMotion = reduced
  }

  addWindow = (id: string) => {
    this.set({ windows: [...this.state.windows, id] })
    // Filters the list as it is at that time, not as it was on adding, so windows may close in any
    // order.
    return () => this.set({ windows: this.state.windows.filter(other => other !== id) })
  }

  /**
   * Cancels the pending steps only; the text and the visibility stay as they are.
   */
  stop = () => {
    this.clock.clear(this.hideTimer)
    this.clock.clear(this.clearTimer)
  }

  private hide = () => {
    this.fade(0, HIDE_MS, Easing.in(Easing.cubic))
    // Without a fade there is nothing to wait for, so the text goes at once.
    if (this.reducedMotion) this.set({ text: null })
    else this.clearTimer = this.clock.setTimeout(() => this.set({ text: null }), CLEAR_MS)
  }

  private fade(toValue: number, duration: number, easing: (value: number) => number) {
    this.visibility.stopAnimation()
    if (this.reducedMotion) this.visibility.setValue(toValue)
    else Animated.timing(this.visibility, { toValue, duration, easing, useNativeDriver: false }).start()
  }
}
