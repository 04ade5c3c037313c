import { ActivityIndicator, StyleSheet, Text, View } from 'react-native'

import { TextButton } from '../press/Buttons'
import { glaze, homeTextStyle } from '../theme'

/** The service gives no page that begins further on. */
const LAST_OFFSET = 1_000_000

export interface OffsetPagerProps {
  offset: number
  pageSize: number
  total: number
  onChange: (offset: number) => void
  busy?: boolean
}

/** Turns the pages of a list that the server gives by offset; a single page needs none. */
export const OffsetPager = ({ offset, pageSize, total, onChange, busy = false }: OffsetPagerProps) => {
  const pages = Math.max(1, Math.ceil(total / pageSize))
  const page = Math.floor(offset / pageSize) + 1
  if (pages <= 1 && page === 1) return null
  return (
    <View style={styles.pager}>
      <TextButton
        label="上一页"
        icon="chevron-back"
        disabled={busy || offset <= 0}
        onPress={() => onChange(Math.max(0, offset - pageSize))}
      />
      <View style={styles.place} accessible accessibilityLabel={`第 ${page} 页，共 ${pages} 页`}>
        {busy ? <ActivityIndicator size="small" color={glaze.action} /> : null}
        <Text style={styles.text}>
          {page} / {pages}
        </Text>
      </View>
      <TextButton
        label="下一页"
        icon="chevron-forward"
        disabled={busy || offset + pageSize >= total || offset + pageSize > LAST_OFFSET}
        onPress={() => onChange(offset + pageSize)}
      />
    </View>
  )
}

export interface LoadMoreProps {
  hasMore: boolean
  loading?: boolean
  /** Why the last attempt failed; the button then tries again. */
  error?: string | null
  onPress: () => void
}

/** The foot of a list that grows. */
export const LoadMore = ({ hasMore, loading = false, error, onPress }: LoadMoreProps) => (
  <View style={styles.foot}>
    {error && !loading ? <Text style={[styles.text, styles.error]}>{error}</Text> : null}
    {hasMore ? (
      <TextButton label={loading ? '正在加载' : error ? '重新加载' : '加载更多'} busy={loading} onPress={onPress} />
    ) : (
      <Text style={styles.text}>没有更多了</Text>
    )}
  </View>
)

const styles = StyleSheet.create({
  pager: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  place: { minWidth: 64, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 6 },
  foot: { minHeight: 56, alignItems: 'center', justifyContent: 'center', paddingVertical: 6 },
  text: { ...homeTextStyle, fontSize: 13, lineHeight: 18, color: glaze.plumMuted, textAlign: 'center' },
  error: { color: glaze.danger },
})
