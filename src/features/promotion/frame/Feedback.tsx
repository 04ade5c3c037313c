import { ReadFeedback } from '#/ui/state/ReadFeedback'

export interface FeedbackProps {
  loading: boolean
  error?: string
  onRefresh: () => void
  hasData: boolean
  /** Stands on the sky, so it brings a panel of its own. */
  framed?: boolean
}

/** How the load of a promotion page stands. */
export const Feedback = ({ error, onRefresh, hasData, ...read }: FeedbackProps) => (
  <ReadFeedback
    {...read}
    hasData={hasData}
    error={error && hasData ? `${error} 当前显示上次读取的数据。` : error}
    onRetry={onRefresh}
    waiting="正在读取推广资料…"
  />
)
