import { ActivityIndicator, Pressable, StyleSheet } from 'react-native'

import { Glyph } from '#/ui/icons/Glyph'
import { glaze, headerActionPressedStyle } from '#/ui/theme'

export interface RefreshActionProps {
  onRefresh?: () => void
  loading: boolean
  refreshing: boolean
}

export const RefreshAction = ({ onRefresh, loading, refreshing }: RefreshActionProps) =>
  onRefresh ? (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="刷新数据"
      accessibilityState={{ disabled: loading, busy: refreshing }}
      disabled={loading}
      onPress={onRefresh}
      style={({ pressed }) => [styles.action, pressed && headerActionPressedStyle]}
    >
      {refreshing ? (
        <ActivityIndicator size="small" color="#8060AB" />
      ) : (
        <Glyph name="refresh-outline" size={20} color={glaze.plum} />
      )}
    </Pressable>
  ) : null

const styles = StyleSheet.create({
  action: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
})
