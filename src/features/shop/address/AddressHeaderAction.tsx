/*
 * Draws a small text button for a page header, at least 44 by 44 so that it is easy to hit.
 */
import { Pressable, StyleSheet, Text } from 'react-native'

import { glaze, homeLabelStyle, palette } from '#/ui/theme'

export interface AddressHeaderActionProps {
  /**
   * Must be a plain string and not other elements, because it also serves as the spoken label when
   * none is given.
   */
  children: string
  /** Spoken in place of the text. */
  label?: string
  onPress: () => void
  disabled?: boolean
  /**
   * Changes only the colour of the text, from muted plum to violet.
   */
  accent?: boolean
}

export const AddressHeaderAction = ({
  children,
  label = children,
  onPress,
  disabled = false,
  accent = false,
}: AddressHeaderActionProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    accessibilityState={{ disabled }}
    disabled={disabled}
    onPress={onPress}
    style={({ pressed }) => [styles.target, pressed && styles.pressed, disabled && styles.disabled]}
  >
    <Text style={[styles.text, accent && styles.accent]}>{children}</Text>
  </Pressable>
)

/**
 * In the component disabled follows pressed in the style list, so its opacity of 0.45 would win
 * over 0.64 if both applied.
 */
const styles = StyleSheet.create({
  target: { minWidth: 44, minHeight: 44, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 8 },
  pressed: { opacity: 0.64 },
  disabled: { opacity: 0.45 },
  text: { ...homeLabelStyle, fontSize: 15, lineHeight: 22, color: glaze.plumMuted },
  accent: { color: palette.violet },
})
