import { StyleSheet, View } from 'react-native'

import { Alert } from '../feedback/Alert'
import { Panel } from '../page/Panel'
import { TextButton } from '../press/Buttons'
import { ErrorState, LoadingState } from './PageStates'

/** How a page's read is going, and what begins it again. */
export interface ReadState {
  loading: boolean
  refreshing: boolean
  error?: string
  onRefresh: () => void
  onRetry: () => void
}

export interface ReadFeedbackProps {
  loading: boolean
  error?: string | null
  onRetry?: () => void
  /** The page shows what an earlier read brought. */
  hasData: boolean
  /** Says what is being waited for. */
  waiting?: string
  /** On a panel of its own, for pages whose ground is a picture. */
  framed?: boolean
}

/** How the read of a page is going, above what it brings; nothing while all is well. */
export const ReadFeedback = ({
  loading,
  error,
  onRetry,
  hasData,
  waiting = '正在读取…',
  framed,
}: ReadFeedbackProps) => {
  if (framed && (error || (loading && !hasData))) {
    return (
      <Panel>
        <ReadFeedback loading={loading} error={error} onRetry={onRetry} hasData={hasData} waiting={waiting} />
      </Panel>
    )
  }
  if (error) {
    if (!hasData && onRetry)
      return <ErrorState message={error} retryLabel="重新加载" busy={loading} onRetry={onRetry} />
    return (
      <View style={styles.stale}>
        <Alert>{error}</Alert>
        {onRetry ? <TextButton label="重新加载" icon="refresh-outline" disabled={loading} onPress={onRetry} /> : null}
      </View>
    )
  }
  return loading && !hasData ? <LoadingState label={waiting} /> : null
}

const styles = StyleSheet.create({
  // As much room above the words as the button's press area leaves below.
  stale: { alignItems: 'center', paddingTop: 12 },
})
