import { useEffect, useState, useSyncExternalStore } from 'react'

import { maintenanceMessage } from '#/core/backend/errors'
import { useLifestyleApi, useLiveQuery } from '#/core/session/lifestyle'
import { useNoticedLoading } from '#/ui/feedback/useNoticed'

import { BigPlayerOperations, type OperationsState } from './BigPlayerOperations'
import { type BigPlayerOverview, OVERVIEW, readBigPlayerData } from './protocol'

const POLL_MS = 8000

const CLOSED = new Set(['COMMAND_NOT_FOUND', 'FORBIDDEN'])

export interface BigPlayerFeedback extends OperationsState {
  loading: boolean
  error?: string
  /** Reads the overview and the journal again. */
  onRetry: () => void
  /** Sends the open operation again. */
  onRetryPending: () => Promise<void>
}

export interface BigPlayerPageState {
  data?: BigPlayerOverview
  feedback: BigPlayerFeedback
  execute: (code: string, data: object) => Promise<void>
}

/** The seats, and the operations that both pages about them share. */
export const useBigPlayerPage = (): BigPlayerPageState => {
  const api = useLifestyleApi()
  const query = useLiveQuery(async () => readBigPlayerData(await api.request(OVERVIEW)), [], {
    cacheKey: 'big-player:overview',
    pollMs: POLL_MS,
  })
  const [operations] = useState(() => new BigPlayerOperations())
  const journal = useSyncExternalStore(operations.subscribe, operations.getSnapshot)
  const loading = useNoticedLoading(query)

  useEffect(() => {
    void operations.readJournal(api)
    return operations.close
  }, [operations, api])

  const isClosed = CLOSED.has(query.errorCode ?? '')
  const data = isClosed ? undefined : query.data
  const { error, refresh } = query
  const ownText = isClosed ? '资料暂时无法查看，请稍后重试。' : '资料暂时未能更新，请重新加载。'

  const settle = async (operation: Promise<void>) => {
    try {
      await operation
    } finally {
      await refresh()
    }
  }

  return {
    data,
    feedback: {
      ...journal,
      loading,
      error: error && (maintenanceMessage(error) ?? ownText),
      onRetry: () => {
        void operations.readJournal(api)
        void refresh()
      },
      onRetryPending: () => settle(operations.check(api)),
    },
    execute: (code, request) => settle(operations.send(api, code, { ...request }, data)),
  }
}
