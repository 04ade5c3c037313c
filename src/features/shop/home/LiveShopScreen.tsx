import { useState } from 'react'

import { useLifestyleApi, useLiveQuery, useRetainedData } from '#/core/session/lifestyle'
import type { AppPath } from '#/ui/appPaths'

import { ShopScreen } from './ShopScreen'
import { loadShop, MOST_PAGES, shopKeyword, type ShopSort } from './shopProducts'

export interface LiveShopScreenProps {
  bottomInset: number
  onNavigate: (path: AppPath) => void
}

const firstView = { keyword: '', sort: 'recommended' as ShopSort, pages: 1 }

export const LiveShopScreen = ({ bottomInset, onNavigate }: LiveShopScreenProps) => {
  const { request, sessionKey } = useLifestyleApi()
  const [view, setView] = useState(firstView)
  const { keyword, sort, pages } = view
  const query = useLiveQuery(() => loadShop(request, view), ['commerce-products', keyword, sort, pages], {
    cacheKey: 'home:shop',
    // Only what the shop opens with: the device has little room, and payments write down their journal there.
    persist: !keyword && pages === 1,
  })
  // Without the page count, so that the products stay while more of them load.
  const shown = useRetainedData(query.data, JSON.stringify([sessionKey, 'products', keyword, sort]), query.errorCode)

  const firstPageOf = (change: Partial<typeof view>) => setView({ ...view, ...change, pages: 1 })
  const search = (typed: string) => {
    const wanted = shopKeyword(typed)
    if (wanted === keyword && pages === 1) void query.refresh()
    else firstPageOf({ keyword: wanted })
  }

  return (
    <ShopScreen
      bottomInset={bottomInset}
      onNavigate={onNavigate}
      products={shown?.products ?? []}
      keyword={keyword}
      onSearch={search}
      sort={sort}
      onSortChange={chosen => firstPageOf({ sort: chosen })}
      loading={query.initialLoading}
      error={query.error}
      refreshing={query.refreshing}
      onRefresh={() => (pages === 1 ? void query.refresh() : firstPageOf({}))}
      hasMore={pages < MOST_PAGES && (shown?.limit ?? 0) < (shown?.total ?? 0)}
      onLoadMore={() => {
        if (!query.loading && !query.error) setView({ ...view, pages: Math.min(MOST_PAGES, pages + 1) })
      }}
    />
  )
}
