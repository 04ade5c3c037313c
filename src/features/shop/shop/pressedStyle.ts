import type { ViewStyle } from 'react-native'

/** Cards, tiles and tabs of the shop give way a little under the finger. */
export const pressedStyle = { opacity: 0.85, transform: [{ scale: 0.985 }] } satisfies ViewStyle
