/*
 * Frames a service page with the sky backdrop, a title bar and the caller's content.
 * AccountServicePage stacks the three inside a centred column, and the header can also be used
 * alone. The back button hands over to leavePage, which picks the way out.
 */
import { StatusBar } from 'expo-status-bar'
import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { SkyBackground } from '#/ui/backdrop/SkyBackground'
import { LifestyleHeader } from '#/ui/page/LifestyleHeader'
import { IconButton } from '#/ui/press/Buttons'
import { palette } from '#/ui/theme'
import { leavePage } from './leavePage'

export const AccountServiceHeader = ({ title }: { title: string }) => {
  // The top inset is added to the padding here, so that the title stays below the system's status
  // bar; a parent that pads for it too would double the gap.
  const insets = useSafeAreaInsets()
  return (
    <View style={[styles.header, { paddingTop: insets.top + 8 }]}>
      <StatusBar style="light" />
      <LifestyleHeader
        compact
        title={title}
        action={<IconButton icon="arrow-left" label="返回" color={palette.white} onPress={leavePage} />}
      />
    </View>
  )
}

/** A service of the house: its title and its body under the sky. */
export const AccountServicePage = ({ title, children }: { title: string; children: ReactNode }) => (
  <View style={styles.supportCanvas}>
    <View style={styles.supportPage}>
      <SkyBackground />
      <AccountServiceHeader title={title} />
      {children}
    </View>
  </View>
)

const styles = StyleSheet.create({
  supportCanvas: { flex: 1, alignItems: 'center', backgroundColor: '#A8DEFA' },
  supportPage: { flex: 1, width: '100%', maxWidth: 480, overflow: 'hidden' },
  header: { paddingHorizontal: 20, paddingBottom: 8 },
})
