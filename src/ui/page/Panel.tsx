/*
 * Draws a group of content on a padded panel, with an optional heading row above it.
 */
import type { ReactNode } from 'react'
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native'

import { glaze, homeTitleStyle, lifestylePanelStyle } from '../theme'

export interface PanelProps {
  /**
   * Without a title the whole head is left out, and the accessory with it.
   */
  title?: string
  /** Beside the title. */
  accessory?: ReactNode
  /**
   * Applied last, so it wins over the panel's own padding, gap and colours.
   */
  style?: StyleProp<ViewStyle>
  children: ReactNode
}

/** A part of a page on porcelain. */
export const Panel = ({ title, accessory, style, children }: PanelProps) => (
  <View style={[styles.panel, style]}>
    {title ? (
      <View style={styles.head}>
        <Text accessibilityRole="header" style={styles.title}>
          {title}
        </Text>
        {accessory}
      </View>
    ) : null}
    {children}
  </View>
)

const styles = StyleSheet.create({
  panel: { ...lifestylePanelStyle, gap: 10, padding: 16 },
  head: { minHeight: 26, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  title: { ...homeTitleStyle, flexShrink: 1, fontSize: 17, lineHeight: 25, color: glaze.plum },
})
