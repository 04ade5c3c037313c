/*
 * Draws a refresh button, or nothing without `onRefresh`: `loading` disables it, and `refreshing`
 * alone marks it as busy.
 */
import { IconButton } from '#/ui/press/Buttons'

export interface RefreshActionProps {
  onRefresh?: () => void
  loading: boolean
  refreshing: boolean
  color?: string
}

export const RefreshAction = ({ onRefresh, loading, refreshing, color }: RefreshActionProps) =>
  onRefresh ? (
    <IconButton
      icon="refresh-outline"
      label="刷新数据"
      size={20}
      color={color}
      disabled={loading}
      busy={refreshing}
      onPress={onRefresh}
    />
  ) : null
