import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { glaze } from '../theme'
import { PageFrame, type PageFrameProps } from './PageFrame'
import { PageScroller } from './PageScroller'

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
      <PageScroller
        contentContainerStyle={[styles.content, { paddingBottom: footer ? 20 : (bottomInset ?? insets.bottom) + 24 }]}
        onRefresh={onRefresh}
        refreshing={refreshing}
      >
        <View style={styles.column}>{children}</View>
      </PageScroller>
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
