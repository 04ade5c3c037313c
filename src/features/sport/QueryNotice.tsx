import { ActivityIndicator, StyleSheet, Text, View } from 'react-native'

import { glaze, homeTextStyle } from '#/ui/theme'

import { Action } from './Action'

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
        <Text role="alert" accessibilityRole="alert" style={[styles.note, styles.error]}>
          {error}
        </Text>
        <Action label="重新加载" onPress={onRetry} />
      </>
    ) : loading ? (
      <Text style={styles.note}>正在同步…</Text>
    ) : null}
  </View>
)

const styles = StyleSheet.create({
  block: { alignItems: 'center', justifyContent: 'center', gap: 4 },
  note: { ...homeTextStyle, fontSize: 14, lineHeight: 21, textAlign: 'center', color: glaze.plumMuted },
  error: { color: glaze.plum },
})
