import { ActivityIndicator, StyleSheet, Text, View } from 'react-native'

import { TextButton } from '#/ui/press/Buttons'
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
      {isWaiting ? (
        <>
          <ActivityIndicator color={glaze.action} />
          <Text style={styles.note}>正在读取推广资料…</Text>
        </>
      ) : null}
      {error ? (
        <>
          <Text role="alert" accessibilityRole="alert" style={[styles.note, styles.error]}>
            {hasData ? `${error} 当前显示上次读取的数据。` : error}
          </Text>
          <TextButton label="重新加载" disabled={loading} onPress={onRefresh} />
        </>
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({
  block: { alignItems: 'center', gap: 6, paddingVertical: 10, paddingHorizontal: 12 },
  panel: { ...lifestylePanelStyle, paddingVertical: 18 },
  note: { ...homeTextStyle, fontSize: 14, lineHeight: 21, textAlign: 'center', color: glaze.plumMuted },
  error: { color: glaze.danger },
})
