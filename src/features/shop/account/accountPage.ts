import type { ReactNode } from 'react'

import type { AccountActions, AccountActionsState } from './AccountActions'
import type { AccountRecords } from './accountRecords'
import type { RetiredRecords } from './retired/movementRecords'
import type { AccountOperations } from './useAccountOperations'

export interface AccountFlowScreenProps extends AccountRecords, AccountOperations, RetiredRecords {
  page: string
  id?: string
  /** Of a list. */
  filter?: string
  account: { nickname: string; id: string; phone?: string; avatarUrl?: string | null }
  /** Nothing to show yet, and something is on its way. */
  loading: boolean
  /** Why there is nothing to show. */
  error?: string
  onRetry: () => void
  /** For pages that the user can refresh. */
  onRefresh?: () => Promise<void>
  /** Why the records shown could not be read again. */
  outdated?: string
  /** The journal holds a change of the order shown, so it takes no other one. */
  changeOpen: boolean
  /** Stands under every page's content. */
  footer?: ReactNode
  onFilterChange: (value: string) => void
  onNavigate: (path: string) => void
  onBack: () => void
}

/** What the screen hands to the page that it shows. */
export interface AccountPartProps extends AccountFlowScreenProps {
  actions: AccountActions
  state: AccountActionsState
  /** An action runs, or its outcome is open. */
  locked: boolean
}
