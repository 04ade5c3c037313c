import { StatusBar } from 'expo-status-bar'
import { memo, useState } from 'react'
import { ActivityIndicator, FlatList, Keyboard, StyleSheet, Text, View } from 'react-native'

import type { AppPath } from '#/ui/appPaths'
import { SkyBackground } from '#/ui/backdrop/SkyBackground'
import { Glyph, type GlyphName } from '#/ui/icons/Glyph'
import { fadingTabTop } from '#/ui/page/fadingTop'
import { HomeTabHeader, type PageSize } from '#/ui/page/HomeTabHeader'
import { PullRefresh } from '#/ui/page/PullRefresh'
import { SecondaryButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { HeaderAction } from '#/ui/press/HeaderAction'
import { ReadFeedback } from '#/ui/state/ReadFeedback'
import { glaze, homeTextStyle, homeTitleStyle, palette } from '#/ui/theme'

import { ActivityTiles } from './ActivityTiles'
import { ProductCard } from './ProductCard'
import { ProductSearch } from './ProductSearch'
import { SortTabs } from './SortTabs'
import { shopKeyword, type ShopRow, type ShopSort } from './shopProducts'

export interface ShopScreenProps {
  /** What the bottom navigation covers. */
  bottomInset?: number
  onNavigate: (path: AppPath) => void
  products: readonly ShopRow[]
  /** A list is on its way that isn't here yet: the first one, another search or sort, or one page more. */
  loading?: boolean
  error?: string
  refreshing?: boolean
  onRefresh?: () => void
  hasMore?: boolean
  onLoadMore?: () => void
  keyword: string
  onSearch: (keyword: string) => void
  sort: ShopSort
  onSortChange: (sort: ShopSort) => void
}

type Pair = readonly [ShopRow, ShopRow?]

const pairsOf = (products: readonly ShopRow[]): Pair[] =>
  products.flatMap((product, place): Pair[] => (place % 2 ? [] : [[product, products[place + 1]]]))

// The list draws itself again at every turn; a line of products only when it has changed.
const Shelf = memo(function Shelf({ pair, onOpen }: { pair: Pair; onOpen: (product: ShopRow) => void }) {
  const [left, right] = pair
  return (
    <View style={styles.shelf}>
      <ProductCard product={left} onOpen={onOpen} />
      {right ? <ProductCard product={right} onOpen={onOpen} /> : <View style={styles.space} />}
    </View>
  )
})

const Nothing = ({ icon, title, note }: { icon: GlyphName; title: string; note: string }) => (
  <>
    <View style={styles.disc}>
      <Glyph name={icon} size={34} color={glaze.lilac} />
    </View>
    <Text style={styles.emptyTitle}>{title}</Text>
    <Text style={styles.note}>{note}</Text>
  </>
)

export const ShopScreen = ({
  bottomInset = 100,
  onNavigate,
  products,
  loading = false,
  error,
  refreshing = false,
  onRefresh,
  hasMore = false,
  onLoadMore,
  keyword,
  onSearch,
  sort,
  onSortChange,
}: ShopScreenProps) => {
  const [page, setPage] = useState<PageSize>()
  const [typed, setTyped] = useState(keyword)

  const commit = (text: string) => {
    const wanted = shopKeyword(text)
    setTyped(wanted)
    onSearch(wanted)
    Keyboard.dismiss()
  }
  const type = (text: string) => {
    setTyped(text)
    if (!text) onSearch('')
  }
  const openProduct = ({ id }: ShopRow) => onNavigate(`/product-detail?productId=${encodeURIComponent(id)}`)

  return (
    <View style={styles.page} onLayout={({ nativeEvent: { layout } }) => setPage(layout)}>
      <StatusBar style="dark" />
      <SkyBackground />
      <HomeTabHeader title="商城" pageSize={page} bottomInset={bottomInset}>
        <HeaderAction label="订单" spoken="查看商城订单" icon="receipt-outline" onPress={() => onNavigate('/orders')} />
      </HomeTabHeader>
      <FlatList
        {...fadingTabTop}
        data={pairsOf(products)}
        keyExtractor={([left]) => left.id}
        renderItem={({ item }) => <Shelf pair={item} onOpen={openProduct} />}
        initialNumToRender={4}
        windowSize={7}
        contentContainerStyle={[styles.content, { paddingBottom: bottomInset + 22 }]}
        showsVerticalScrollIndicator={false}
        keyboardDismissMode="on-drag"
        keyboardShouldPersistTaps="handled"
        refreshControl={onRefresh && <PullRefresh refreshing={refreshing} onRefresh={onRefresh} />}
        ListHeaderComponent={
          <View style={styles.head}>
            <ActivityTiles onNavigate={onNavigate} />
            <Text accessibilityRole="header" style={styles.heading}>
              精选商品
            </Text>
            <ProductSearch text={typed} onType={type} onCommit={commit} />
            <SortTabs sort={sort} onChange={onSortChange} />
          </View>
        }
        ListEmptyComponent={
          loading || error ? null : (
            <View style={styles.empty}>
              {keyword ? (
                <>
                  <Nothing icon="search-outline" title="未找到相关商品" note="换个名称或编码再试试" />
                  <SecondaryButton label="清除搜索" onPress={() => commit('')} />
                </>
              ) : (
                <Nothing icon="bag-handle-outline" title="暂无商品" note="好物正在准备中，稍后再来看看吧" />
              )}
            </View>
          )
        }
        ListFooterComponent={
          <View style={styles.foot}>
            {error ? (
              // Even without products the page is half full: a larger failure would push its button out of sight.
              <ReadFeedback framed hasData loading={refreshing} error={error} onRetry={onRefresh} />
            ) : loading ? (
              <ActivityIndicator size="large" color={palette.violet} accessibilityLabel="正在加载商品" />
            ) : null}
            {hasMore && onLoadMore ? (
              <GoldButton compact label="加载更多商品" disabled={loading} onPress={onLoadMore} />
            ) : null}
          </View>
        }
      />
    </View>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { width: '100%', maxWidth: 480, alignSelf: 'center', paddingTop: 14, paddingHorizontal: 20 },
  head: { gap: 10, paddingBottom: 12 },
  heading: { ...homeTitleStyle, marginTop: 6, fontSize: 19, lineHeight: 26, color: glaze.plum },
  shelf: { flexDirection: 'row', gap: 10, marginBottom: 14 },
  space: { flex: 1 },
  empty: { alignItems: 'center', gap: 8, paddingVertical: 28 },
  disc: {
    width: 72,
    height: 72,
    marginBottom: 4,
    borderRadius: 36,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255, 255, 255, 0.8)',
  },
  emptyTitle: { ...homeTitleStyle, fontSize: 17, lineHeight: 24, color: glaze.plum },
  note: { ...homeTextStyle, fontSize: 14, lineHeight: 21, color: glaze.plumMuted, textAlign: 'center' },
  foot: { gap: 14, paddingTop: 4 },
})
