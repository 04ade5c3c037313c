import { View } from 'react-native'

import { TextButton } from '#/ui/press/Buttons'

export interface LoadMoreButtonProps {
  hasMore: boolean
  loading: boolean
  onPress: () => void
}

/** The foot of a list that has more to show. */
export const LoadMoreButton = ({ hasMore, loading, onPress }: LoadMoreButtonProps) =>
  hasMore || loading ? (
    <View style={{ alignItems: 'center' }}>
      <TextButton label={loading ? '加载中…' : '加载更多'} busy={loading} onPress={onPress} />
    </View>
  ) : null
