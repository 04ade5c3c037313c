import { useState } from 'react'

import { CODES } from '#/core/backend/commands/codes'
import { LAST_OFFSET } from '#/core/read/offsetPage'
import {
  isQueryBusy,
  type LifestyleApi,
  useLifestyleApi,
  useLiveQuery,
  useRetainedData,
  visibleData,
} from '#/core/session/lifestyle'

import { type AutoCatalogue, mergeRows, readAutoCatalogue } from '../protocol'

const nextOffset = ({ offset, limit }: AutoCatalogue) => offset + limit

/** The first pages of a zone's list as one, which ends where the last of them does. */
const readCatalogue = async (request: LifestyleApi['request'], zone: string, pages: number) => {
  const readFrom = async (offset: number) => {
    const page = readAutoCatalogue(await request(CODES.autoProducts, { ...(zone && { zoneName: zone }), offset }))
    if (page.offset !== offset) throw new Error('AI 购资料暂未同步完整，请重新加载。')
    return page
  }
  let catalogue = await readFrom(0)
  for (let page = 1; page < pages; page++) {
    const next = await readFrom(nextOffset(catalogue))
    catalogue = { ...next, rows: mergeRows([...catalogue.rows, ...next.rows]) }
  }
  return catalogue
}

/** The products of one zone, or of all with an empty name, as far as the user has asked for them. */
export const useAutoCatalogue = (zone: string) => {
  const { request, sessionKey } = useLifestyleApi()
  const [asked, ask] = useState({ zone, pages: 1 })
  const pages = asked.zone === zone ? asked.pages : 1
  const query = useLiveQuery(() => readCatalogue(request, zone, pages), [zone, pages], {
    cacheKey: 'ai:auto:catalogue:v2413',
    pollMs: 0,
    refreshOnRevision: false,
  })
  // The list stands while a longer one loads.
  const retained = useRetainedData(query.data, `${sessionKey}:${zone}`, query.errorCode)
  const data = visibleData({ ...query, data: retained })

  const isExtending = data !== undefined && query.data === undefined
  const hasMore = data !== undefined && nextOffset(data) < data.total && nextOffset(data) <= LAST_OFFSET
  return {
    ...query,
    data,
    loading: isQueryBusy(query),
    error: isExtending ? undefined : query.error,
    /** Absent at the end of the list. */
    loadMore: hasMore ? () => (isExtending ? void query.refresh() : ask({ zone, pages: pages + 1 })) : undefined,
    loadingMore: isExtending && query.loading,
    moreError: isExtending && !query.loading && query.error ? '更多商品暂时无法读取，请重试。' : undefined,
  }
}
