/*
 * Shows the button that loads further rows, with an optional note above it, and draws nothing once
 * hasMore is false.
 */
import { StyleSheet, Text, View } from 'react-native'

import { TextButton } from '#/ui/press/Buttons'
import { glaze, homeTextStyle } from '#/ui/theme'

export interface PagerProps {
  hasMore: boolean
  loading: boolean
  onMore: () => void
  /**
   * Goes away together with the button, so it cannot carry a message that must remain after the
   * last rows.
   */
  note?: string
}

export const Pager = ({ hasMore, loading, onMore, note }: PagerProps) =>
  hasMore ? (
    <View style={styles.foot}>
      {note ? <Text style={styles.note}>{note}</Text> : null}
      <TextButton label={loading ? '正在加载…' : '加载更多'} busy={loading} onPress={onMore} />
    </View>
  ) : null

const styles = StyleSheet.create({
  foot: { alignItems: 'center', paddingTop: 4 },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, textAlign: 'center', color: glaze.plumMuted },
})
