import type { ReactNode } from 'react'
import { Pressable, type PressableProps, type StyleProp, type ViewStyle } from 'react-native'

import { disabledActionStyle, secondaryActionPressedStyle } from '../theme'

export interface PressProps extends Omit<PressableProps, 'style' | 'children' | 'disabled'> {
  /** Spoken in place of the words inside. */
  label?: string
  disabled?: boolean
  /** What it began is still running. */
  busy?: boolean
  /** For what opens and closes something below it. */
  expanded?: boolean
  style?: StyleProp<ViewStyle>
  /** How it gives way under the finger. */
  pressedStyle?: StyleProp<ViewStyle>
  children?: ReactNode
}

/** A button that looks like its children. */
export const Press = ({
  label,
  disabled = false,
  busy = false,
  expanded,
  accessibilityState,
  style,
  pressedStyle = secondaryActionPressedStyle,
  ...rest
}: PressProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    accessibilityState={{ disabled: disabled || busy, busy, expanded, ...accessibilityState }}
    // Browsers heed these alone.
    aria-expanded={expanded}
    aria-selected={accessibilityState?.selected}
    aria-checked={accessibilityState?.checked}
    {...rest}
    disabled={disabled || busy}
    style={({ pressed }) => [disabled && !busy && disabledActionStyle, style, pressed && pressedStyle]}
  />
)
