import { useEffect, useState, useSyncExternalStore } from 'react'

import { device } from '#/platform/device'
import { useScreenFocused } from '#/platform/screenFocus'

import { LiveQuery, type LiveQueryOptions, type LiveQueryResult, liveQueryState } from './LiveQuery'
import { liveQueryCache, liveQueryKey, type QueryDependency } from './liveQueryCache'
import { useLifestyleApi } from '../useLifestyleApi'

/**
 * The result of a read, kept current while its screen is seen. The function of the newest render is the one called, so
 * whatever decides what it reads belongs into the dependencies.
 */
export const useLiveQuery = <T>(
  fetch: () => Promise<T>,
  dependencies: readonly QueryDependency[],
  options: LiveQueryOptions<T> = {},
): LiveQueryResult<T> => {
  const api = useLifestyleApi()
  const isFocused = useScreenFocused()
  const [query] = useState(() => new LiveQuery<T>(liveQueryCache, device))
  const held = useSyncExternalStore(query.subscribe, query.getSnapshot, query.getSnapshot)
  const inputs = { ...options, api, isFocused, fetch, key: liveQueryKey(options.cacheKey ?? '', dependencies) }

  useEffect(() => query.update(inputs))
  useEffect(() => query.close, [query])

  const { data, loading, hydrating, refreshing, error, errorCode } = liveQueryState(held, inputs, liveQueryCache)
  const initialLoading = data === undefined && (loading || hydrating)
  const { refresh, revalidate } = query
  return { data, loading, initialLoading, refreshing, error, errorCode, refresh, revalidate }
}

/**
 * Busy as a view shows it: the first load, another page, or a refresh by the user. A quiet read does not count: every
 * few seconds it would take the buttons from under the user's thumb.
 */
export const isQueryBusy = ({
  initialLoading,
  refreshing,
}: Pick<LiveQueryResult<unknown>, 'initialLoading' | 'refreshing'>) => initialLoading || refreshing
