import type { ReactNode } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'

import { palette } from '../theme'

/** A white part of a page on its pale ground. */
export const Section = ({ children, style }: { children: ReactNode; style?: StyleProp<ViewStyle> }) => (
  <View style={[styles.section, style]}>{children}</View>
)

const styles = StyleSheet.create({
  section: { paddingHorizontal: 16, paddingVertical: 14, borderRadius: 16, backgroundColor: palette.white },
})
