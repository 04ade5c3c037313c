import { StyleSheet, Text } from 'react-native'

import { alertProps } from '#/ui/feedback/Alert'
import { glaze, homeTextStyle } from '#/ui/theme'

/** A note under the address book or its form; an error is announced at once. */
export const AddressMessage = ({ children, error = false }: { children: string; error?: boolean }) => (
  <Text {...(error && alertProps)} style={[styles.note, error && styles.error]}>
    {children}
  </Text>
)

const styles = StyleSheet.create({
  note: {
    ...homeTextStyle,
    fontSize: 13,
    lineHeight: 20,
    paddingVertical: 4,
    textAlign: 'center',
    color: glaze.plumMuted,
  },
  error: { color: glaze.danger },
})
