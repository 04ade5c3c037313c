import type { ReactNode } from 'react'

export interface ActivityScreenProps {
  loadState: 'loading' | 'ready' | 'error'
  refreshing: boolean
  onBack: () => void
  onRetry: () => void
  /** Stands above the activity. */
  activityPicker: ReactNode
}
