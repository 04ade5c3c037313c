import { StyleSheet, Text } from 'react-native'

import { Press } from '#/ui/press/Press'
import { glaze, homeLabelStyle, palette } from '#/ui/theme'

export interface AddressHeaderActionProps {
  children: string
  /** Spoken in place of the text. */
  label?: string
  onPress: () => void
  disabled?: boolean
  accent?: boolean
}

export const AddressHeaderAction = ({
  children,
  label = children,
  onPress,
  disabled = false,
  accent = false,
}: AddressHeaderActionProps) => (
  <Press label={label} onPress={onPress} disabled={disabled} style={styles.target} pressedStyle={styles.pressed}>
    <Text style={[styles.text, accent && styles.accent]}>{children}</Text>
  </Press>
)

const styles = StyleSheet.create({
  target: { minWidth: 44, minHeight: 44, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 8 },
  pressed: { opacity: 0.64 },
  text: { ...homeLabelStyle, fontSize: 15, lineHeight: 22, color: glaze.plumMuted },
  accent: { color: palette.violet },
})
