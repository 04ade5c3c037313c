import { Pressable, StyleSheet, Text } from 'react-native'

import {
  glaze,
  headerActionPressedStyle,
  headerActionStyle,
  secondaryActionLabelStyle,
  secondaryActionPressedStyle,
  secondaryActionStyle,
} from '#/ui/theme'

export interface ActionProps {
  label: string
  onPress: () => void
  disabled?: boolean
  /** As it stands in a page header. */
  light?: boolean
}

/** The text button of the movement pages. */
export const Action = ({ label, onPress, disabled = false, light = false }: ActionProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityState={{ disabled }}
    disabled={disabled}
    onPress={onPress}
    style={({ pressed }) => [
      secondaryActionStyle,
      light && headerActionStyle,
      pressed && (light ? headerActionPressedStyle : secondaryActionPressedStyle),
      disabled && styles.disabled,
    ]}
  >
    <Text style={[secondaryActionLabelStyle, light && styles.lightLabel]}>{label}</Text>
  </Pressable>
)

const styles = StyleSheet.create({
  disabled: { opacity: 0.45 },
  lightLabel: { color: glaze.plum },
})
