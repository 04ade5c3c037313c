import { useState } from 'react'

import {
  isQueryBusy,
  type QueryDependency,
  useLifestyleApi,
  useLiveQuery,
  useRetainedData,
} from '#/core/session/lifestyle'

import type { BusinessClock } from './filters'
import { useMidnightRefresh } from './useMidnightRefresh'

/** A list by pages. While another page loads, the present one stays; other dependencies start at the top of a list. */
export const usePromotionPage = <Page extends BusinessClock>(
  load: (offset: number) => Promise<Page>,
  dependencies: readonly QueryDependency[],
  cacheKey: string,
) => {
  const { ready, sessionKey } = useLifestyleApi()
  const pageKey = `${sessionKey}:${JSON.stringify(dependencies)}`
  const [place, setPlace] = useState({ pageKey, offset: 0 })
  // Whoever comes back to an earlier list begins at its top too.
  if (place.pageKey !== pageKey) setPlace({ pageKey, offset: 0 })
  const offset = place.pageKey === pageKey ? place.offset : 0
  // Every quiet read brings the page that the user is on.
  const query = useLiveQuery(() => load(offset), [...dependencies, offset], { cacheKey })
  useMidnightRefresh(query.data, query.revalidate)
  const turnTo = (next: number) => {
    setPlace({ pageKey, offset: next })
    // Another page is read as soon as it is turned to; the same one, or one without a connection, has to be asked for.
    if (next === offset || !ready) void query.refresh()
  }

  return {
    page: useRetainedData(query.data, pageKey, query.errorCode),
    loading: isQueryBusy(query),
    error: query.error,
    errorCode: query.errorCode,
    onPage: turnTo,
    onRefresh: () => turnTo(0),
  }
}
