import { useState } from 'react'
import { FlatList, StyleSheet, Text, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { OffsetPager } from '#/ui/list/Paging'
import { PullRefresh } from '#/ui/page/PullRefresh'
import { TextButton } from '#/ui/press/Buttons'
import { EmptyState } from '#/ui/state/PageStates'
import type { ReadState } from '#/ui/state/ReadFeedback'
import { glaze, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import { Feedback } from '../Feedback'
import { autoRecordsPath } from '../participation'
import type { AutoDraw, AutoPage } from '../protocol'
import { DrawRow } from './DrawRow'
import { HistoryFrame, type HistoryFrameProps } from './HistoryFrame'
import { historyList } from './historyList'
import { type PickerProducts, ProductPicker } from './ProductPicker'

export interface AutoRecordsScreenProps extends ReadState, Omit<HistoryFrameProps, 'selected' | 'children'> {
  page?: AutoPage<AutoDraw>
  onPage: (offset: number) => void
  /** The product whose results are shown; all without one. */
  productName?: string
  products: PickerProducts
}

const filterTitle = ({ productId, productName, page }: AutoRecordsScreenProps) => {
  if (!productId) return '全部商品'
  const draw = page?.rows.find(row => row.productId === productId)
  return productName ?? draw?.snapshot?.name ?? `商品 ${productId}`
}

export const AutoRecordsScreen = (props: AutoRecordsScreenProps) => {
  const { page, onPage, productId, products, loading, refreshing, error, onRefresh, onRetry, onNavigate, onBack } =
    props
  const [isPicking, setPicking] = useState(false)
  const insets = useSafeAreaInsets()
  const feedback = <Feedback loading={loading} error={error} onRetry={onRetry} hasData={page !== undefined} />
  return (
    <HistoryFrame selected="records" productId={productId} onNavigate={onNavigate} onBack={onBack}>
      <FlatList
        key={page?.offset ?? 0}
        data={page?.rows}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => <DrawRow draw={item} />}
        contentContainerStyle={[historyList.content, { paddingBottom: insets.bottom + 16 }]}
        showsVerticalScrollIndicator={false}
        refreshControl={<PullRefresh refreshing={refreshing} onRefresh={onRefresh} />}
        ListHeaderComponent={
          <>
            {page ? feedback : null}
            <View style={styles.filter}>
              <View style={styles.words}>
                <Text style={styles.note}>当前商品</Text>
                <Text numberOfLines={2} style={styles.title}>
                  {filterTitle(props)}
                </Text>
              </View>
              <TextButton label="切换" onPress={() => setPicking(true)} />
            </View>
            <Text style={styles.note}>实际到账为总额，包含按规则返还的部分。</Text>
          </>
        }
        ListHeaderComponentStyle={historyList.head}
        // The first load waits below the filter, which so stays where it is.
        ListEmptyComponent={!page ? feedback : error ? null : <EmptyState title="暂无已完成的参与结果" />}
        ListFooterComponent={page ? <OffsetPager page={page} busy={loading} onChange={onPage} /> : null}
      />
      <ProductPicker
        visible={isPicking}
        products={products}
        selected={productId}
        onClose={() => setPicking(false)}
        onChoose={chosen => {
          setPicking(false)
          onNavigate(autoRecordsPath(chosen))
        }}
      />
    </HistoryFrame>
  )
}

const styles = StyleSheet.create({
  filter: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingLeft: 14,
    paddingVertical: 8,
    borderRadius: 16,
    backgroundColor: palette.white,
  },
  words: { flex: 1, minWidth: 0 },
  note: { ...homeTextStyle, fontSize: 13, lineHeight: 20, color: glaze.plumMuted },
  title: { ...homeTitleStyle, fontSize: 15, lineHeight: 22, color: palette.ink },
})
