import { useState } from 'react'

import { CODES } from '#/core/backend/commands/codes'
import { isQueryBusy, useLifestyleApi, useLiveQuery, visibleData } from '#/core/session/lifestyle'
import type { AppPath } from '#/ui/appPaths'

import { queryError } from '../failures'
import { usePendingParticipations } from '../pendingParticipations'
import { autoId, readAutoCatalogue, readAutoDraws, readAutoTasks, readOneAutoProduct } from '../protocol'
import { AutoRecordsScreen } from './AutoRecordsScreen'
import { AutoTasksScreen } from './AutoTasksScreen'
import type { HistoryView } from './HistoryFrame'

const POLL_MS = 5000

interface ViewProps {
  productId?: string
  onNavigate: (path: AppPath) => void
  onBack: () => void
}

const Tasks = (props: ViewProps) => {
  const { request, ready } = useLifestyleApi()
  const [offset, setOffset] = useState(0)
  const { refreshPending, checkingPending: _, ...pending } = usePendingParticipations()
  const tasks = useLiveQuery(async () => readAutoTasks(await request(CODES.autoParticipations, { offset })), [offset], {
    cacheKey: 'ai:auto:tasks',
    pollMs: POLL_MS,
  })
  const refresh = () => {
    void refreshPending()
    void tasks.refresh()
  }
  return (
    <AutoTasksScreen
      {...props}
      {...pending}
      page={visibleData(tasks)}
      onPage={setOffset}
      loading={isQueryBusy(tasks)}
      refreshing={tasks.refreshing}
      error={queryError(tasks, '自动参与记录', ready)}
      onRefresh={refresh}
      onRetry={refresh}
    />
  )
}

const Records = (props: ViewProps) => {
  const { productId } = props
  const { request, ready } = useLifestyleApi()
  const [offset, setOffset] = useState(0)
  const [pickerOffset, setPickerOffset] = useState(0)

  const draws = useLiveQuery(
    async () => {
      const id = productId === undefined ? undefined : autoId(productId)
      return readAutoDraws(await request(CODES.autoDraws, { ...(id && { productId: id }), offset }), id)
    },
    [productId, offset],
    { cacheKey: 'ai:auto:records', pollMs: POLL_MS },
  )
  const product = useLiveQuery(
    async () => {
      if (productId === undefined) return null
      const id = autoId(productId)
      return readOneAutoProduct(await request(CODES.autoProduct, { productId: id }), id)
    },
    [productId],
    { cacheKey: 'ai:auto:record-product' },
  )
  const catalogue = useLiveQuery(
    async () => readAutoCatalogue(await request(CODES.autoProducts, { offset: pickerOffset })),
    [pickerOffset],
    { cacheKey: 'ai:auto:record-catalogue' },
  )

  const queries = [draws, product, catalogue]
  return (
    <AutoRecordsScreen
      {...props}
      page={visibleData(draws)}
      onPage={setOffset}
      productName={visibleData(product)?.name}
      products={{
        page: visibleData(catalogue),
        loading: isQueryBusy(catalogue),
        error: queryError(catalogue, '商品列表', ready),
        onRetry: () => void catalogue.refresh(),
        onPage: setPickerOffset,
      }}
      loading={isQueryBusy(draws)}
      refreshing={queries.some(query => query.refreshing)}
      error={queryError(draws, '参与结果', ready)}
      onRefresh={() => queries.forEach(query => void query.refresh())}
      onRetry={() => void draws.refresh()}
    />
  )
}

/** Every run's result, or the products that the user has ever started. */
export const LiveAutoHistoryScreen = ({ selected, ...props }: ViewProps & { selected: HistoryView }) => {
  const { sessionKey } = useLifestyleApi()
  return selected === 'tasks' ? (
    <Tasks key={sessionKey} {...props} />
  ) : (
    <Records key={`${sessionKey}:${props.productId ?? ''}`} {...props} />
  )
}
