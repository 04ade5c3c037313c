import { ActivityIndicator, StyleSheet, Text, View } from 'react-native'

import { TextButton } from '#/ui/press/Buttons'
import { ErrorState } from '#/ui/state/PageStates'
import { glaze, homeLabelStyle, homeTextStyle } from '#/ui/theme'

export const Alert = ({ children }: { children: string }) => (
  <Text role="alert" accessibilityRole="alert" style={styles.error}>
    {children}
  </Text>
)

export interface ReadState {
  loading: boolean
  refreshing: boolean
  error?: string
  onRefresh: () => void
  onRetry: () => void
}

export interface FeedbackProps extends Pick<ReadState, 'loading' | 'error' | 'onRetry'> {
  /** The page shows what an earlier read brought. */
  hasData: boolean
}

/** How a read is going, above what it brings. */
export const Feedback = ({ loading, error, onRetry, hasData }: FeedbackProps) => (
  <>
    {loading && !hasData ? (
      <View style={styles.loading}>
        <ActivityIndicator color={glaze.action} />
        <Text style={styles.note}>正在读取…</Text>
      </View>
    ) : null}
    {error && !hasData ? (
      <View role="alert" accessibilityRole="alert" style={styles.failure}>
        <ErrorState message={error} retryLabel="重新加载" busy={loading} onRetry={onRetry} />
      </View>
    ) : null}
    {error && hasData ? (
      <View style={styles.failure}>
        <Alert>{`信息未更新：${error}`}</Alert>
        <TextButton label="重新加载" icon="refresh-outline" disabled={loading} onPress={onRetry} />
      </View>
    ) : null}
  </>
)

const styles = StyleSheet.create({
  loading: { alignItems: 'center', gap: 10, paddingVertical: 48 },
  note: { ...homeTextStyle, fontSize: 14, lineHeight: 21, color: glaze.plumMuted },
  failure: {
    alignItems: 'center',
    paddingHorizontal: 16,
    paddingTop: 12,
    borderRadius: 16,
    backgroundColor: glaze.porcelain,
  },
  error: { ...homeLabelStyle, fontSize: 14, lineHeight: 21, color: glaze.danger, textAlign: 'center' },
})
