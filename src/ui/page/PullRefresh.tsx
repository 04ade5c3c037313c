import { RefreshControl } from 'react-native'

export interface PullRefreshProps {
  refreshing: boolean
  onRefresh: () => void
  /** Where the spinner comes to rest, below a header that covers the scroller. */
  progressViewOffset?: number
}

/** Goes into `refreshControl` of a ScrollView or a list, which hands it more properties of its own. */
export const PullRefresh = ({ refreshing, onRefresh, progressViewOffset, ...fromScroller }: PullRefreshProps) => (
  <RefreshControl
    {...fromScroller}
    refreshing={refreshing}
    onRefresh={onRefresh}
    progressViewOffset={progressViewOffset}
    colors={['#8060AB']}
    tintColor="#8060AB"
  />
)
