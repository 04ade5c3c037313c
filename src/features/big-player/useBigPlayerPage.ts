import { CODES } from '#/core/backend/commands/codes'
import { maintenanceMessage } from '#/core/backend/errors'
import {
  isQueryBusy,
  type PendingOperation,
  useLifestyleApi,
  useLiveQuery,
  useOpenOperations,
} from '#/core/session/lifestyle'

import { checkOperation, rereadRecords, sendOperation } from './operations'
import { BIG_PLAYER_SCOPE, type BigPlayerOverview, readBigPlayerData } from './protocol'

const POLL_MS = 8000

const CLOSED = new Set(['COMMAND_NOT_FOUND', 'FORBIDDEN'])

export interface BigPlayerFeedback {
  /** The operation whose outcome is open. */
  pending?: PendingOperation
  /** Why the journal could not be read; empty otherwise. */
  pendingError: string
  /** Nobody knows yet whether an operation is open. */
  checkingPending: boolean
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
  const query = useLiveQuery(async () => readBigPlayerData(await api.request(CODES.seats)), [], {
    cacheKey: 'big-player:overview',
    pollMs: POLL_MS,
  })
  const { pending, pendingError, checkingPending, refreshPending } = useOpenOperations({
    prefix: BIG_PLAYER_SCOPE,
    scope: BIG_PLAYER_SCOPE,
    unreadable: '上次操作暂时无法核对，请重新加载后再操作。',
  })

  const isClosed = CLOSED.has(query.errorCode ?? '')
  const data = isClosed ? undefined : query.data
  const { error, refresh } = query
  const ownText = isClosed ? '资料暂时无法查看，请稍后重试。' : '资料暂时未能更新，请重新加载。'

  // An open outcome must be known together with the failure that left it.
  const settle = (code: string, operation: Promise<void>) =>
    operation.then(() => rereadRecords(api, code)).finally(() => Promise.all([refreshPending(), refresh()]))

  return {
    data,
    feedback: {
      pending: pending[0],
      pendingError: pendingError ?? '',
      checkingPending,
      loading: isQueryBusy(query),
      error: error && (maintenanceMessage(error) ?? ownText),
      onRetry: () => {
        void refreshPending()
        void refresh()
      },
      onRetryPending: () => settle(pending[0]?.code ?? '', checkOperation(api)),
    },
    execute: (code, request) => settle(code, sendOperation(api, code, { ...request }, data)),
  }
}
