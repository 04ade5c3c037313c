import { useState } from 'react'
import { FlatList, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { Alert } from '#/ui/feedback/Alert'
import { TabBar } from '#/ui/list/TabBar'
import { fadingTop } from '#/ui/page/fadingTop'
import { PageFrame } from '#/ui/page/PageFrame'
import { PullRefresh } from '#/ui/page/PullRefresh'
import { TextButton } from '#/ui/press/Buttons'
import { EmptyState } from '#/ui/state/PageStates'
import type { ReadState } from '#/ui/state/ReadFeedback'

import { Feedback } from '../Feedback'
import { autoDetailPath, autoRecordsPath } from '../participation'
import { PendingList, type PendingListProps } from '../PendingList'
import type { AutoCatalogue } from '../protocol'
import { AutoRules } from './AutoRules'
import { CatalogueCard } from './ProductCards'

export interface AutoScreenProps extends ReadState, PendingListProps {
  page?: AutoCatalogue
  zones: readonly string[]
  /** Empty for all of them. */
  zone: string
  onZone: (zone: string) => void
  /** Absent at the end of the list. */
  onMore?: () => void
  loadingMore: boolean
  moreError?: string
  onBack: () => void
}

const More = ({ loading, loadingMore, moreError, onMore }: AutoScreenProps) => (
  <View style={styles.more}>
    {moreError ? <Alert>{moreError}</Alert> : null}
    <TextButton
      label={loadingMore ? '正在加载…' : moreError ? '重试加载更多' : '加载更多'}
      disabled={loading || loadingMore}
      onPress={() => onMore?.()}
    />
  </View>
)

export const AutoScreen = (props: AutoScreenProps) => {
  const { page, zones, zone, onZone, loading, refreshing, error, onRefresh, onRetry, onNavigate, onBack } = props
  const [isShowingRules, setShowingRules] = useState(false)
  const insets = useSafeAreaInsets()
  return (
    <PageFrame
      title="AI 购"
      ground="cloud"
      onBack={onBack}
      action={
        <View style={styles.actions}>
          <TextButton
            light
            label="规则"
            icon="help-circle-outline"
            spoken="自动参与规则"
            onPress={() => setShowingRules(true)}
          />
          <TextButton
            light
            label="记录"
            icon="receipt-outline"
            spoken="AI 购记录"
            onPress={() => onNavigate(autoRecordsPath())}
          />
        </View>
      }
    >
      <FlatList
        {...fadingTop}
        data={page?.rows}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => <CatalogueCard product={item} onPress={() => onNavigate(autoDetailPath(item.id))} />}
        contentContainerStyle={[styles.list, { paddingBottom: insets.bottom + 20 }]}
        showsVerticalScrollIndicator={false}
        refreshControl={<PullRefresh refreshing={refreshing} onRefresh={onRefresh} />}
        ListHeaderComponent={
          <View style={styles.head}>
            <PendingList {...props} />
            {zones.length > 0 ? (
              <TabBar
                tabs={[{ value: '', label: '全部专区' }, ...zones.map(name => ({ value: name, label: name }))]}
                selected={zone}
                onSelect={chosen => chosen !== zone && onZone(chosen)}
              />
            ) : null}
            <Feedback loading={loading} error={error} onRetry={onRetry} hasData={page !== undefined} />
          </View>
        }
        ListEmptyComponent={
          loading || error ? null : <EmptyState title={zone ? '本专区暂无开放商品' : '暂无开放商品'} />
        }
        ListFooterComponent={props.onMore ? <More {...props} /> : null}
      />
      <AutoRules visible={isShowingRules} onClose={() => setShowingRules(false)} />
    </PageFrame>
  )
}

const styles = StyleSheet.create({
  actions: { flexDirection: 'row', marginRight: -4 },
  list: { gap: 12, paddingTop: 12, paddingHorizontal: 14 },
  head: { gap: 10 },
  more: { alignItems: 'center' },
})
