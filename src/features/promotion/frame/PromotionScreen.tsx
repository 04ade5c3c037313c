import { StatusBar } from 'expo-status-bar'
import type { ReactNode } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { SkyBackground } from '#/ui/backdrop/SkyBackground'
import { PullRefresh } from '#/ui/page/PullRefresh'

import { usePull } from './usePull'

export interface PromotionScreenProps {
  header: ReactNode
  loading: boolean
  onRefresh: () => void
  children?: ReactNode
}

/** A column of panels under the sky. */
export const PromotionScreen = ({ header, loading, onRefresh, children }: PromotionScreenProps) => {
  const insets = useSafeAreaInsets()
  const pull = usePull(loading, onRefresh)
  return (
    <View style={styles.page}>
      <StatusBar style="light" />
      <SkyBackground />
      <View style={[styles.header, { paddingTop: insets.top + 8 }]}>{header}</View>
      <ScrollView
        style={styles.page}
        contentContainerStyle={[styles.content, { paddingBottom: insets.bottom + 20 }]}
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        refreshControl={<PullRefresh {...pull} />}
      >
        <View style={styles.column}>{children}</View>
      </ScrollView>
    </View>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  header: { width: '100%', maxWidth: 440, alignSelf: 'center', paddingHorizontal: 16, paddingBottom: 8 },
  content: { paddingHorizontal: 16, paddingTop: 4 },
  column: { width: '100%', maxWidth: 440, alignSelf: 'center', gap: 10 },
})
