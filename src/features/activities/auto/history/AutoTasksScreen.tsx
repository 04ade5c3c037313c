import { FlatList } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { OffsetPager } from '#/ui/list/Paging'
import { PullRefresh } from '#/ui/page/PullRefresh'
import { EmptyState } from '#/ui/state/PageStates'
import type { ReadState } from '#/ui/state/ReadFeedback'

import { ProductRow } from '../catalogue/ProductCards'
import { Feedback } from '../Feedback'
import { autoDetailPath } from '../participation'
import { PendingList, type PendingListProps } from '../PendingList'
import type { AutoPage, AutoProduct } from '../protocol'
import { HistoryFrame, type HistoryFrameProps } from './HistoryFrame'
import { historyList } from './historyList'

export interface AutoTasksScreenProps
  extends ReadState, PendingListProps, Omit<HistoryFrameProps, 'selected' | 'children'> {
  page?: AutoPage<AutoProduct>
  onPage: (offset: number) => void
}

export const AutoTasksScreen = (props: AutoTasksScreenProps) => {
  const { page, onPage, productId, loading, refreshing, error, onRefresh, onRetry, onNavigate, onBack } = props
  const insets = useSafeAreaInsets()
  return (
    <HistoryFrame selected="tasks" productId={productId} onNavigate={onNavigate} onBack={onBack}>
      <FlatList
        key={page?.offset ?? 0}
        data={page?.rows}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => <ProductRow product={item} onPress={() => onNavigate(autoDetailPath(item.id))} />}
        contentContainerStyle={[historyList.content, { paddingBottom: insets.bottom + 16 }]}
        showsVerticalScrollIndicator={false}
        refreshControl={<PullRefresh refreshing={refreshing} onRefresh={onRefresh} />}
        ListHeaderComponent={
          <>
            <Feedback loading={loading} error={error} onRetry={onRetry} hasData={page !== undefined} />
            <PendingList {...props} />
          </>
        }
        ListHeaderComponentStyle={historyList.head}
        ListEmptyComponent={
          page && !error ? <EmptyState title="尚未启动自动参与。启动后，可在这里查看和管理。" /> : null
        }
        ListFooterComponent={page ? <OffsetPager page={page} busy={loading} onChange={onPage} /> : null}
      />
    </HistoryFrame>
  )
}
