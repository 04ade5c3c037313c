import type { ReactNode } from 'react'

import { ErrorState, LoadingState } from '#/ui/state/PageStates'
import { ReadFeedback } from '#/ui/state/ReadFeedback'

export interface PageBodyProps {
  loading: boolean
  error?: string
  /** Why the content is not as new as it could be. */
  outdated?: string
  onRetry: () => void
  /** Stands below the content, and below what takes its place. */
  footer?: ReactNode
  children?: ReactNode
}

/** The content once it is here. */
export const PageBody = ({ loading, error, outdated, onRetry, footer, children }: PageBodyProps) => (
  <>
    <ReadFeedback hasData loading={false} error={outdated} onRetry={onRetry} />
    {loading ? (
      <LoadingState label="正在加载…" />
    ) : error ? (
      <ErrorState message={error} retryLabel="重试加载" onRetry={onRetry} />
    ) : (
      children
    )}
    {footer}
  </>
)
