import { StyleSheet, View } from 'react-native'

import type { RowPage } from '#/core/commerce/pages'
import { id, type RecordId, text } from '#/core/commerce/values'
import type { AppPath } from '#/ui/appPaths'
import { PendingCommerce } from '#/ui/commerce/PendingCommerce'
import { Alert } from '#/ui/feedback/Alert'
import { TabBar } from '#/ui/list/TabBar'
import { TextButton } from '#/ui/press/Buttons'
import { glaze } from '#/ui/theme'

export interface ActivityPickerProps {
  list?: RowPage
  selected?: RecordId
  /** A single activity gets a tab too. */
  showsSingle: boolean
  loading: boolean
  notice?: string
  onSelect: (activityId: RecordId) => void
  onMore: () => void
  onRetry: () => void
  onNavigate: (path: AppPath) => void
}

/** What stands above every activity: open operations, the other activities, and what went wrong. */
export const ActivityPicker = (props: ActivityPickerProps) => {
  const { list, selected = '', showsSingle, loading, notice, onSelect, onMore, onRetry, onNavigate } = props
  const rows = list?.rows ?? []
  return (
    <View style={styles.picker}>
      <PendingCommerce card onNavigate={onNavigate} />
      {rows.length > (showsSingle ? 0 : 1) ? (
        <View style={!showsSingle && styles.plate}>
          <TabBar
            tabs={rows.map(row => ({ value: id(row.id), label: text(row.title) || '活动' }))}
            selected={selected}
            onSelect={onSelect}
          />
        </View>
      ) : null}
      {list && list.limit < list.total ? (
        <TextButton label={loading ? '正在加载…' : '加载更多'} busy={loading} onPress={onMore} />
      ) : null}
      {notice ? (
        <View style={styles.notice}>
          <Alert>{notice}</Alert>
          <TextButton label="重新加载" icon="refresh-outline" onPress={onRetry} />
        </View>
      ) : null}
    </View>
  )
}

const styles = StyleSheet.create({
  picker: { gap: 6 },
  // The sky behind a flash sale is too deep for the tabs.
  plate: { borderRadius: 18, backgroundColor: 'rgba(255,255,255,0.82)' },
  notice: {
    alignItems: 'center',
    paddingHorizontal: 16,
    paddingTop: 10,
    borderRadius: 16,
    backgroundColor: glaze.porcelain,
  },
})
