import type { ReactNode } from 'react'
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native'

import { IconButton } from '#/ui/press/Buttons'
import { homeDisplayStyle, palette } from '#/ui/theme'

import { PromotionScreen } from './PromotionScreen'

export interface TeamFrameProps {
  title: string
  loading: boolean
  /** Spoken by the button. */
  refreshLabel?: string
  onRefresh: () => void
  onBack: () => void
  children?: ReactNode
}

/** The frame of the pages about people: the way back, the title, and a refresh. */
export const TeamFrame = ({ title, loading, refreshLabel = '刷新', onRefresh, onBack, children }: TeamFrameProps) => (
  <PromotionScreen
    loading={loading}
    onRefresh={onRefresh}
    header={
      <View style={styles.header}>
        <IconButton icon="arrow-back" label="返回" color={palette.white} onPress={onBack} />
        <Text accessibilityRole="header" style={styles.title}>
          {title}
        </Text>
        {loading ? (
          <View
            style={styles.busy}
            accessible
            accessibilityRole="button"
            accessibilityLabel={refreshLabel}
            accessibilityState={{ busy: true, disabled: true }}
          >
            <ActivityIndicator size="small" color={palette.white} />
          </View>
        ) : (
          <IconButton icon="refresh-outline" label={refreshLabel} color={palette.white} onPress={onRefresh} />
        )}
      </View>
    }
  >
    {children}
  </PromotionScreen>
)

const styles = StyleSheet.create({
  header: { minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 4, marginHorizontal: -8 },
  title: { ...homeDisplayStyle, flex: 1, fontSize: 24, lineHeight: 34, color: palette.white },
  busy: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
})
