import { ActivityIndicator, StyleSheet, Text, View } from 'react-native'

import { SecondaryButton } from '#/ui/press/Buttons'
import { EmptyState } from '#/ui/state/PageStates'
import { glaze, homeTextStyle } from '#/ui/theme'

export const Alert = ({ children }: { children: string }) => (
  <Text role="alert" accessibilityRole="alert" style={styles.error}>
    {children}
  </Text>
)

export interface LoadState {
  loading: boolean
  error?: string
  onRetry: () => void
}

/** How a read is going. `empty` is what to say when it brought nothing. */
export const Feedback = ({ loading, error, onRetry, empty }: LoadState & { empty?: string }) => (
  <>
    {loading ? (
      <View style={styles.line}>
        <ActivityIndicator size="small" color={glaze.action} />
        <Text style={styles.note}>正在更新…</Text>
      </View>
    ) : null}
    {error ? (
      <View style={styles.failure}>
        <Alert>{error}</Alert>
        <SecondaryButton label="重新加载" icon="refresh-outline" disabled={loading} onPress={onRetry} />
      </View>
    ) : null}
    {!loading && !error && empty ? <EmptyState title={empty} /> : null}
  </>
)

const styles = StyleSheet.create({
  line: { flexDirection: 'row', justifyContent: 'center', alignItems: 'center', gap: 8, paddingVertical: 12 },
  failure: { alignItems: 'center', gap: 10, paddingVertical: 12 },
  note: { ...homeTextStyle, fontSize: 14, lineHeight: 21, color: glaze.plumMuted },
  error: { ...homeTextStyle, paddingVertical: 4, fontSize: 14, lineHeight: 21, textAlign: 'center', color: '#A34652' },
})
