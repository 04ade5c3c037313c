import { StatusBar, type StatusBarStyle } from 'expo-status-bar'
import type { ReactNode } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { SkyBackground } from '../backdrop/SkyBackground'
import { IconButton } from '../press/Buttons'
import { glaze, palette } from '../theme'
import { LifestyleHeader } from './LifestyleHeader'

export interface SkyPageProps {
  title: string
  onBack: () => void
  /** Spoken by the back button. */
  backLabel?: string
  backDisabled?: boolean
  /** Stands at the right end of the header. */
  action?: ReactNode
  /** Stays in sight below the scrolling content. */
  footer?: ReactNode
  statusBar?: StatusBarStyle
  children?: ReactNode
}

/** The way back, the title, and a column that scrolls under the sky; its panels are the caller's. */
export const SkyPage = ({
  title,
  onBack,
  backLabel = '返回',
  backDisabled,
  action,
  footer,
  statusBar = 'light',
  children,
}: SkyPageProps) => {
  const insets = useSafeAreaInsets()
  return (
    <View style={styles.page}>
      <StatusBar style={statusBar} />
      <SkyBackground />
      <View style={[styles.header, { paddingTop: insets.top + 8 }]}>
        <IconButton
          icon="arrow-back"
          label={backLabel}
          color={palette.white}
          disabled={backDisabled}
          onPress={onBack}
        />
        <View style={styles.heading}>
          <LifestyleHeader compact title={title} action={action} />
        </View>
      </View>
      <ScrollView
        style={styles.page}
        contentContainerStyle={[styles.content, { paddingBottom: footer ? 20 : insets.bottom + 24 }]}
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
      >
        <View style={styles.column}>{children}</View>
      </ScrollView>
      {footer ? (
        <View style={[styles.footer, { paddingBottom: insets.bottom + 12 }]}>
          <View style={styles.column}>{footer}</View>
        </View>
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  header: {
    width: '100%',
    maxWidth: 456,
    alignSelf: 'center',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 8,
    paddingBottom: 8,
  },
  heading: { flex: 1, minWidth: 0 },
  content: { paddingHorizontal: 16, paddingTop: 4 },
  column: { width: '100%', maxWidth: 440, alignSelf: 'center', gap: 12 },
  footer: {
    paddingHorizontal: 16,
    paddingTop: 12,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: glaze.lilacLine,
    backgroundColor: glaze.porcelain,
  },
})
