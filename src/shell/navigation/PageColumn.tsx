import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'

/** A phone-wide page; a wider screen shows its background at both sides. */
export const PageColumn = ({ background = '#EFE9FD', children }: { background?: string; children: ReactNode }) => (
  <View style={[styles.background, { backgroundColor: background }]}>
    <View style={styles.column}>{children}</View>
  </View>
)

const styles = StyleSheet.create({
  background: { flex: 1 },
  column: { flex: 1, width: '100%', maxWidth: 480, alignSelf: 'center' },
})
