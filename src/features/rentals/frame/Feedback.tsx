import { EmptyState } from '#/ui/state/PageStates'
import { ReadFeedback } from '#/ui/state/ReadFeedback'

export interface LoadState {
  loading: boolean
  error?: string
  onRetry: () => void
}

export interface FeedbackProps extends LoadState {
  hasData: boolean
  /** What to say when the read brought nothing. */
  empty?: string
}

/** How a read is going, and whether it brought anything. */
export const Feedback = ({ empty, ...read }: FeedbackProps) => (
  <>
    <ReadFeedback {...read} waiting="正在更新…" />
    {!read.loading && !read.error && empty ? <EmptyState title={empty} /> : null}
  </>
)
