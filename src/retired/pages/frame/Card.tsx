import type { ReactNode } from 'react'
import { type StyleProp, StyleSheet, Text, type TextProps, View, type ViewStyle } from 'react-native'

import { glaze, homeLabelStyle, homeNumberStyle, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

export const Card = ({ style, children }: { style?: StyleProp<ViewStyle>; children: ReactNode }) => (
  <View style={[styles.card, style]}>{children}</View>
)

/** Things on one line, the last at its end. */
export const Line = ({ style, children }: { style?: StyleProp<ViewStyle>; children: ReactNode }) => (
  <View style={[styles.line, style]}>{children}</View>
)

/** The few kinds of words that these pages are made of. */
export const Words = ({ as = 'note', style, ...text }: TextProps & { as?: keyof typeof looks }) => (
  <Text {...text} style={[looks[as], style]} />
)

const styles = StyleSheet.create({
  card: { gap: 8, padding: 16, borderRadius: 16, backgroundColor: palette.white },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 10 },
})

const looks = StyleSheet.create({
  title: { ...homeTitleStyle, flexShrink: 1, fontSize: 16, lineHeight: 23, color: palette.ink },
  text: { ...homeTextStyle, flexShrink: 1, fontSize: 15, lineHeight: 23, color: glaze.indigo },
  note: { ...homeTextStyle, flexShrink: 1, fontSize: 13, lineHeight: 19, color: glaze.plumMuted },
  tag: { ...homeLabelStyle, fontSize: 13, lineHeight: 19, color: palette.violet },
  amount: { ...homeNumberStyle, fontSize: 15, lineHeight: 21, color: palette.ink },
  error: { ...homeTextStyle, fontSize: 13, lineHeight: 19, color: glaze.danger },
})
