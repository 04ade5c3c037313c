/*
 * Draws a yellow card with a fixed heading and a given text, and below them whatever control the
 * caller passes as `children`. It has no state or handlers of its own, so without `children` it is
 * a plain message.
 */
import type { ReactNode } from 'react'
import { StyleSheet, Text, View } from 'react-native'

import { Glyph } from '#/ui/icons/Glyph'
import { glaze, homeTextStyle, homeTitleStyle } from '#/ui/theme'

/** The last opening has an open outcome; `children` is the way to settle it. */
export const PendingNotice = ({ text, children }: { text: string; children?: ReactNode }) => (
  <View style={styles.notice}>
    <View style={styles.heading}>
      <Glyph name="hourglass-outline" size={18} color={glaze.action} />
      <Text accessibilityRole="header" style={styles.title}>
        上次开盒待确认
      </Text>
    </View>
    <Text style={styles.text}>{text}</Text>
    {children}
  </View>
)

/**
 * `flexShrink` lets a title in large type wrap beside the glyph instead of running out of the row.
 */
const styles = StyleSheet.create({
  notice: {
    gap: 8,
    padding: 14,
    borderRadius: 18,
    borderWidth: 1,
    borderColor: '#F6E3A1',
    backgroundColor: '#FFF7DC',
  },
  heading: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  title: { ...homeTitleStyle, flexShrink: 1, fontSize: 16, lineHeight: 23, color: glaze.plum },
  text: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plum },
})
