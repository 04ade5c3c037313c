/*
 * Lays out a gallery page: a scrolling sheet that fills the window and holds titled panels one
 * below the other.
 */
import type { ReactNode } from 'react'
import { ScrollView, StyleSheet, Text, View } from 'react-native'

import { glaze, homeTitleStyle, lifestylePanelStyle } from '#/ui/theme'

export const Sheet = ({ children }: { children: ReactNode }) => (
  <ScrollView style={styles.sheet} contentContainerStyle={styles.content}>
    {children}
  </ScrollView>
)

export const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <View style={styles.section}>
    <Text style={styles.title}>{title}</Text>
    {children}
  </View>
)

/**
 * The theme's styles are spread first, so that the sizes and colours written after them win.
 */
const styles = StyleSheet.create({
  sheet: { flex: 1, backgroundColor: '#DFE6FF' },
  content: { padding: 12, gap: 12 },
  section: { ...lifestylePanelStyle, padding: 14, gap: 10 },
  title: { ...homeTitleStyle, fontSize: 13, color: glaze.plumMuted },
})
