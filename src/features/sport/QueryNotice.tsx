import { ActivityIndicator, StyleSheet, Text, View } from 'react-native'

import { Alert } from '#/ui/feedback/Alert'
import { TextButton } from '#/ui/press/Buttons'
import { glaze, homeTextStyle } from '#/ui/theme'

export interface QueryNoticeProps {
  loading: boolean
  error?: string | null
  onRetry: () => void
}

/** How the load of a movement page stands. */
export const QueryNotice = ({ loading, error, onRetry }: QueryNoticeProps) => (
  <View style={styles.block}>
    {loading ? <ActivityIndicator color={glaze.action} /> : null}
    {error ? (
      <>
        <Alert>{error}</Alert>
        <TextButton label="重新加载" onPress={onRetry} />
      </>
    ) : loading ? (
      <Text style={styles.note}>正在同步…</Text>
    ) : null}
  </View>
)

const styles = StyleSheet.create({
  block: { alignItems: 'center', justifyContent: 'center', gap: 4 },
  note: { ...homeTextStyle, fontSize: 14, lineHeight: 21, textAlign: 'center', color: glaze.plumMuted },
})
