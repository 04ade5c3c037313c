import { Pressable, type PressableProps, type StyleProp, type ViewStyle } from 'react-native'

import { secondaryActionPressedStyle } from '../theme'

export interface PressAreaProps extends Omit<PressableProps, 'style' | 'hitSlop'> {
  /** How far a touch may miss the picture on each side. */
  reach?: number
  style?: StyleProp<ViewStyle>
}

/** Takes touches beyond what it shows, also in the browser, and leaves the layout as if it did not. */
export const PressArea = ({ reach = 10, style, ...rest }: PressAreaProps) => (
  <Pressable
    accessibilityRole="button"
    {...rest}
    style={({ pressed }) => [style, { padding: reach, margin: -reach }, pressed && secondaryActionPressedStyle]}
  />
)
