import type { ReactNode } from 'react'

export interface ActivityScreenProps {
  loadState: 'loading' | 'ready' | 'error'
  /** Why there is nothing to show. */
  error?: string
  refreshing: boolean
  onBack: () => void
  onRetry: () => void
  /** Stands above the activity. */
  activityPicker: ReactNode
}
