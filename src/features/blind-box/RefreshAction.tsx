import { IconButton } from '#/ui/press/Buttons'

export interface RefreshActionProps {
  onRefresh?: () => void
  loading: boolean
  refreshing: boolean
}

export const RefreshAction = ({ onRefresh, loading, refreshing }: RefreshActionProps) =>
  onRefresh ? (
    <IconButton
      icon="refresh-outline"
      label="刷新数据"
      size={20}
      disabled={loading}
      busy={refreshing}
      onPress={onRefresh}
    />
  ) : null
