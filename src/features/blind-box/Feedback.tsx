/*
 * Shows how a read is going: a spinner while there is nothing to show yet, and an alert when the
 * read failed. The two conditions are separate, so a retry after a failed first read shows both.
 */
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native'

import { SecondaryButton } from '#/ui/press/Buttons'
import { glaze, homeTextStyle } from '#/ui/theme'

export const Alert = ({ children }: { children: string }) => (
  <Text role="alert" accessibilityRole="alert" style={styles.error}>
    {children}
  </Text>
)

export interface FeedbackProps {
  loading: boolean
  error?: string
  /**
   * Without it an error has no button. With it the button is disabled during a read, so a second
   * one cannot be started from here.
   */
  onRetry?: () => void
  /**
   * Keeps the spinner away during a reload, but never hides an error.
   */
  hasData: boolean
}

/** How a read is going, above whatever an earlier one brought. */
export const Feedback = ({ loading, error, onRetry, hasData }: FeedbackProps) => (
  <>
    {loading && !hasData ? (
      <View style={styles.block}>
        <ActivityIndicator color={glaze.action} />
        <Text style={styles.note}>正在读取…</Text>
      </View>
    ) : null}
    {error ? (
      <View style={styles.block}>
        <Alert>{error}</Alert>
        {onRetry ? (
          <SecondaryButton label="重新加载" icon="refresh-outline" disabled={loading} onPress={onRetry} />
        ) : null}
      </View>
    ) : null}
  </>
)

const styles = StyleSheet.create({
  block: { alignItems: 'center', gap: 10, paddingVertical: 12 },
  note: { ...homeTextStyle, fontSize: 14, lineHeight: 21, color: glaze.plumMuted },
  error: { ...homeTextStyle, fontSize: 14, lineHeight: 21, color: '#B94855', textAlign: 'center' },
})
