import { type ReactElement, type ReactNode, useEffect, useState, useSyncExternalStore } from 'react'
import { FlatList, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { useInFront } from '#/platform/useInFront'
import { LoadMore } from '#/ui/list/Paging'
import { TabBar } from '#/ui/list/TabBar'
import { PullRefresh } from '#/ui/page/PullRefresh'
import { EmptyState, ErrorState, LoadingState } from '#/ui/state/PageStates'
import type { PagedRows, RowsPage } from './PagedRows'
import { useConnection, useReload } from './useConnection'

export interface RowListProps<Row, Page extends RowsPage<Row>> {
  list: PagedRows<Row, Page>
  row: (row: Row) => ReactElement
  empty: string
  /** What to say instead of the rows while there is no connection. */
  offline?: string
  /** Reads again whenever the user comes back to the page. */
  fresh?: boolean
  /** The next page comes by itself at the end of the present one. */
  endless?: boolean
}

export const RowList = <Row, Page extends RowsPage<Row>>({
  list,
  row,
  empty,
  offline = '连接暂不可用，请重试',
  fresh = false,
  endless = false,
}: RowListProps<Row, Page>) => {
  const insets = useSafeAreaInsets()
  const state = useSyncExternalStore(list.subscribe, list.getSnapshot, list.getSnapshot)
  const { ready, lost } = useConnection()
  const reload = useReload(list.refresh)
  const inFront = useInFront()
  useEffect(() => (ready && inFront ? list.open(fresh) : undefined), [list, ready, inFront, fresh])

  const problem = lost ? offline : state.error
  const failure = problem ? <ErrorState message={problem} retryLabel="重新加载" onRetry={reload} /> : null
  const isFilled = state.rows.length > 0
  return (
    <FlatList
      data={state.rows}
      keyExtractor={list.keyOf}
      renderItem={({ item }) => row(item)}
      showsVerticalScrollIndicator={false}
      overScrollMode="never"
      contentContainerStyle={[styles.content, { paddingBottom: insets.bottom + 20 }]}
      refreshControl={<PullRefresh refreshing={state.loading && isFilled} onRefresh={reload} />}
      onEndReachedThreshold={0.3}
      onEndReached={() => {
        if (endless && !state.moreError) void list.loadMore()
      }}
      ListHeaderComponent={isFilled ? failure : null}
      ListEmptyComponent={failure ?? (state.page && !state.loading ? <EmptyState title={empty} /> : <LoadingState />)}
      ListFooterComponent={
        isFilled ? (
          <LoadMore
            hasMore={state.hasMore}
            loading={state.loadingMore}
            error={state.moreError}
            onPress={() => void list.loadMore()}
          />
        ) : null
      }
    />
  )
}

export interface RowTab<Row, Page extends RowsPage<Row>> {
  label: string
  list: PagedRows<Row, Page>
  empty: string
}

/** Lists side by side; each keeps its rows while another one is shown. */
export const TabbedRows = <Row, Page extends RowsPage<Row>>({
  tabs,
  first = 0,
  heading,
  ...rows
}: Omit<RowListProps<Row, Page>, 'list' | 'empty'> & {
  tabs: readonly RowTab<Row, Page>[]
  first?: number
  /** Over the rows of every tab. */
  heading?: ReactNode
}) => {
  const [selected, select] = useState(String(first))
  const tab = tabs[Number(selected)]
  return (
    <View style={styles.fill}>
      <TabBar
        tabs={tabs.map(({ label }, at) => ({ value: String(at), label }))}
        selected={selected}
        onSelect={select}
      />
      {heading}
      {tab ? <RowList key={selected} {...rows} list={tab.list} empty={tab.empty} /> : null}
    </View>
  )
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { flexGrow: 1, gap: 10, paddingHorizontal: 16, paddingTop: 8 },
})
