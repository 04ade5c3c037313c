import { useState } from 'react'

import { PAGE_SIZE } from '#/core/read/offsetPage'
import { isQueryBusy, useLiveQuery, useRetainedData } from '#/core/session/lifestyle'

/** Which page is shown, of what, and under which filter. */
export type AccountPlace = readonly [page: string, id?: string, filter?: string]

/** What an account page shows, and how its read is going. */
export interface AccountRead<T> {
  data: T | undefined
  /** Nothing to show yet, and something is on its way. */
  loading: boolean
  /** The user waits for it. */
  busy: boolean
  error?: string
  refresh: () => Promise<void>
  /** Reads further rows; left out when there are none. */
  loadMore?: () => void
}

interface AccountReadOptions {
  pollMs?: number
  /** False: the page opens with what the server says, never with an earlier reply. */
  cached?: boolean
}

const usePlaceRead = <T>(
  read: () => Promise<T>,
  [page, id = '', filter = '']: AccountPlace,
  pages: number,
  { pollMs, cached = true }: AccountReadOptions,
): AccountRead<T> => {
  const query = useLiveQuery(read, ['commerce-account', page, id, filter, pages], {
    pollMs,
    cacheKey: cached ? 'commerce:account:v248' : undefined,
  })
  const data = useRetainedData(query.data, `${page}:${id}:${filter}`, query.errorCode)
  const { error, refresh } = query
  const loading = data === undefined && (query.loading || !error)
  return { data, loading, busy: isQueryBusy(query), error, refresh }
}

export const useAccountRead = <T>(read: () => Promise<T>, place: AccountPlace, options: AccountReadOptions = {}) =>
  usePlaceRead(read, place, 1, options)

/** A list that grows by pages; another place begins with its first page again. */
export const useAccountList = <T extends { total: number }>(
  read: (pages: number) => Promise<T>,
  place: AccountPlace,
  options: AccountReadOptions = {},
): AccountRead<T> => {
  const key = place.join(':')
  const [grown, setGrown] = useState({ key, pages: 1 })
  const pages = grown.key === key ? grown.pages : 1
  const list = usePlaceRead(() => read(pages), place, pages, options)
  const hasMore = pages * PAGE_SIZE < (list.data?.total ?? 0)
  return { ...list, loadMore: hasMore ? () => setGrown({ key, pages: pages + 1 }) : undefined }
}
