import { useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react'

import { CODES } from '#/core/backend/commands/codes'
import { flashActivity } from '#/core/commerce/flashActivity'
import { useOpenShopOperations } from '#/core/commerce/openOperations'
import { readPages } from '#/core/commerce/pages'
import { id, type RecordId } from '#/core/commerce/values'
import { isQueryBusy, useLifestyleApi, useLiveQuery, useRetainedData } from '#/core/session/lifestyle'
import { useSessionValue } from '#/core/session/useAppSession'
import { device } from '#/platform/device'
import type { AppPath } from '#/ui/appPaths'

import type { ActivityScreenProps } from '../frame/ActivityScreenProps'
import { CloudPurchaseScreen } from '../cloud/CloudPurchaseScreen'
import { FlashSaleScreen } from '../flash/FlashSaleScreen'
import { flashDescriptions, preferredFlashActivity } from '../flash/flashSessions'
import { type ActivityKind, type ActivityPageData, loadActivity, untilNextPhase } from './activityPage'
import { ActivityPicker } from './ActivityPicker'
import { CloudJoin } from './CloudJoin'

const POLL_MS = 10_000
const DESCRIPTION_POLL_MS = 300_000

/** Calls back as soon as the activity's next phase has begun. */
const useNextPhase = (data: ActivityPageData | null | undefined, onPhase: () => void) => {
  const begin = useEffectEvent(onPhase)
  useEffect(() => {
    const delay = data ? untilNextPhase(data) : undefined
    if (delay === undefined) return
    const timer = device.clock.setTimeout(begin, delay)
    return () => device.clock.clear(timer)
  }, [data])
}

export interface LiveActivityScreenProps {
  kind: ActivityKind
  onNavigate: (path: AppPath) => void
  onBack: () => void
}

/** The activities of one kind, one of them at a time. */
export const LiveActivityScreen = ({ kind, onNavigate, onBack }: LiveActivityScreenProps) => {
  const api = useLifestyleApi()
  const userId = useSessionValue(({ user }) => user && String(user.id)) ?? undefined
  const refreshLifestyle = useSessionValue(session => session.refreshLifestyle)
  const [pages, setPages] = useState(1)
  const [chosen, choose] = useState<RecordId>()
  const [cloudJoin] = useState(() => new CloudJoin())
  const { notice, isReceiptLost } = useSyncExternalStore(
    cloudJoin.subscribe,
    cloudJoin.getSnapshot,
    cloudJoin.getSnapshot,
  )

  const list = useLiveQuery(
    () => readPages(api.request, CODES.activities, { kind }, pages),
    ['commerce-activities', kind, pages],
    { cacheKey: 'commerce:activities' },
  )
  const shownList = useRetainedData(list.data, `${api.sessionKey}:activities:${kind}`, list.errorCode)
  const rows = shownList?.rows ?? []
  const ids = rows.map(row => id(row.id))
  const selected = chosen && ids.includes(chosen) ? chosen : kind === 'FLASH' ? preferredFlashActivity(rows) : ids[0]

  const detail = useLiveQuery(
    async () => (selected ? loadActivity(api, kind, selected, userId) : null),
    ['commerce-activity', kind, selected ?? ''],
    { cacheKey: 'commerce:activity:v248', pollMs: POLL_MS },
  )
  const { data } = detail
  const productIds = [...new Set(data?.flash?.products.map(({ productId }) => productId))].sort()
  const descriptions = useLiveQuery(
    () => flashDescriptions(api.request, productIds),
    ['commerce-flash-descriptions', kind, productIds.join()],
    { cacheKey: 'commerce:flash-descriptions', pollMs: DESCRIPTION_POLL_MS },
  )

  const joins = useOpenShopOperations('commerce:join')

  useNextPhase(data, () => void detail.revalidate())
  // An activity that has gone gives way to the next one.
  const isGone = detail.errorCode === 'NOT_FOUND'
  const { revalidate: rereadList } = list
  useEffect(() => {
    if (isGone) void rereadList()
  }, [isGone, rereadList])

  const retry = () => {
    cloudJoin.clearNotice()
    const queries = kind === 'FLASH' ? [list, detail, descriptions] : [list, detail]
    queries.forEach(query => void query.refresh())
  }

  const error = list.error ?? detail.error
  const refreshing = list.refreshing || detail.refreshing
  const isLoading = list.initialLoading || (selected !== undefined && detail.initialLoading)
  // What failed stays told while it is quietly read again.
  const empty = refreshing || (isLoading && !error) ? 'loading' : error ? 'error' : 'ready'
  const loadState: ActivityScreenProps['loadState'] = data ? 'ready' : empty
  const mayAct = api.ready && !error
  const common = {
    onBack,
    onRetry: retry,
    loadState,
    error,
    refreshing,
    activityPicker: (
      <ActivityPicker
        list={shownList}
        selected={selected}
        showsSingle={kind === 'CLOUD'}
        loading={isQueryBusy(list)}
        notice={notice || (data && error ? `信息未更新：${error}` : undefined)}
        onSelect={choose}
        onMore={() => setPages(pages + 1)}
        onRetry={retry}
        onNavigate={onNavigate}
      />
    ),
  }
  if (kind === 'CLOUD') {
    const services = { api, list, detail, refreshLifestyle, onNavigate }
    return (
      <CloudPurchaseScreen
        key={api.sessionKey}
        {...common}
        data={data?.cloud}
        onNavigate={onNavigate}
        // The sheet comes back knowing whether this join is still open.
        onJoin={
          mayAct
            ? (itemId, amount) => cloudJoin.join(itemId, amount, services).finally(joins.refreshPending)
            : undefined
        }
        joinOpen={isReceiptLost || joins.pending.length > 0}
      />
    )
  }
  const open = (route: '/checkout' | '/product-detail') => (item: { id: RecordId; productId: RecordId }) =>
    onNavigate(`${route}?productId=${item.productId}&itemId=${item.id}&activityId=${selected}`)
  return (
    <FlashSaleScreen
      {...common}
      activity={data?.flash && flashActivity(data.activity, descriptions.data)}
      onViewProduct={open('/product-detail')}
      onBuy={mayAct ? open('/checkout') : undefined}
    />
  )
}
