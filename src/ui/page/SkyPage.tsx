import type { ReactNode } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { glaze } from '../theme'
import { fadingTop } from './fadingTop'
import { PageFrame, type PageFrameProps } from './PageFrame'
import { PullRefresh } from './PullRefresh'

export interface SkyPageProps extends PageFrameProps {
  /** Stays in sight below the scrolling content. */
  footer?: ReactNode
  /** Height at the foot of the screen that the content must clear. */
  bottomInset?: number
  onRefresh?: () => void
  refreshing?: boolean
}

/** A column that scrolls under the sky; its panels are the caller's. */
export const SkyPage = ({ footer, bottomInset, onRefresh, refreshing = false, children, ...frame }: SkyPageProps) => {
  const insets = useSafeAreaInsets()
  return (
    <PageFrame {...frame}>
      <ScrollView
        {...fadingTop}
        contentContainerStyle={[styles.content, { paddingBottom: footer ? 20 : (bottomInset ?? insets.bottom) + 24 }]}
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        refreshControl={onRefresh && <PullRefresh refreshing={refreshing} onRefresh={onRefresh} />}
      >
        <View style={styles.column}>{children}</View>
      </ScrollView>
      {footer ? (
        <View style={[styles.footer, { paddingBottom: insets.bottom + 12 }]}>
          <View style={styles.column}>{footer}</View>
        </View>
      ) : null}
    </PageFrame>
  )
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: 16, paddingTop: 12 },
  column: { width: '100%', maxWidth: 440, alignSelf: 'center', gap: 12 },
  footer: {
    paddingHorizontal: 16,
    paddingTop: 12,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: glaze.lilacLine,
    backgroundColor: glaze.porcelain,
  },
})
