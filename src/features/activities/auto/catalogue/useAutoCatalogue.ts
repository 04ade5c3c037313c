import { useEffect, useState, useSyncExternalStore } from 'react'

import { useLifestyleApi, useLiveQuery } from '#/core/session/lifestyle'
import { useAppActive } from '#/platform/useAppActive'
import { useScreenFocused } from '#/platform/screenFocus'

import { readAutoCatalogue } from '../protocol'
import { CataloguePages } from './CataloguePages'

/** The products of one zone, or of all with an empty name. */
export const useAutoCatalogue = (zone: string) => {
  const { request, ready, sessionKey } = useLifestyleApi()
  const isSeen = [useScreenFocused(), useAppActive()].every(Boolean)

  const load = async (offset: number) => {
    const page = readAutoCatalogue(await request('220121', { ...(zone && { zoneName: zone }), offset }))
    if (page.offset !== offset) throw new Error('AI 购资料暂未同步完整，请重新加载。')
    return page
  }
  const query = useLiveQuery(() => load(0), [zone], {
    cacheKey: 'ai:auto:catalogue:v2413',
    pollMs: 0,
    refreshOnRevision: false,
  })

  const [pages] = useState(() => new CataloguePages())
  const more = useSyncExternalStore(pages.subscribe, pages.getSnapshot, pages.getSnapshot)
  useEffect(() => pages.cancel, [pages, sessionKey, zone, ready, isSeen, query.loading])

  const { data: head, loading } = query
  const isExtended = head !== undefined && more.head === head
  return {
    ...query,
    data: pages.pageFrom(head),
    loadMore: () => {
      if (head && ready && isSeen && !loading) void pages.loadMore(head, load)
    },
    loadingMore: isExtended && more.loading,
    moreError: isExtended ? more.error : undefined,
  }
}
