import { StyleSheet, Text, View } from 'react-native'

import { TextButton } from '#/ui/press/Buttons'
import { ErrorState, LoadingState } from '#/ui/state/PageStates'
import { glaze, homeTextStyle, lifestylePanelStyle } from '#/ui/theme'

export interface FeedbackProps {
  loading: boolean
  error?: string
  onRefresh: () => void
  hasData: boolean
  /** Stands on the sky, so it brings a panel of its own. */
  framed?: boolean
}

/** How the load of a promotion page stands; nothing while all is well. */
export const Feedback = ({ loading, error, onRefresh, hasData, framed = false }: FeedbackProps) => {
  const isWaiting = loading && !hasData
  if (!isWaiting && !error) return null
  return (
    <View style={[styles.block, framed && styles.panel]}>
      {isWaiting ? <LoadingState label="正在读取推广资料…" /> : null}
      {error && hasData ? (
        <>
          <Text role="alert" accessibilityRole="alert" style={styles.error}>
            {`${error} 当前显示上次读取的数据。`}
          </Text>
          <TextButton label="重新加载" disabled={loading} onPress={onRefresh} />
        </>
      ) : null}
      {error && !hasData ? (
        <View role="alert">
          <ErrorState message={error} retryLabel="重新加载" busy={loading} onRetry={onRefresh} />
        </View>
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({
  block: { alignItems: 'center', gap: 6, paddingVertical: 6 },
  panel: { ...lifestylePanelStyle, paddingHorizontal: 12 },
  error: { ...homeTextStyle, fontSize: 14, lineHeight: 21, textAlign: 'center', color: glaze.danger },
})
