import type { ReactNode } from 'react'

import { ErrorState, LoadingState } from '#/ui/state/PageStates'

export interface PageBodyProps {
  loading: boolean
  error?: string
  onRetry: () => void
  /** Stands below the content, and below what takes its place. */
  footer?: ReactNode
  children?: ReactNode
}

/** The content once it is here. */
export const PageBody = ({ loading, error, onRetry, footer, children }: PageBodyProps) => (
  <>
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
