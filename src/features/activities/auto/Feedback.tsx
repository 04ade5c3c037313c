import { ReadFeedback, type ReadFeedbackProps } from '#/ui/state/ReadFeedback'

/** How a read is going, above what it brings. */
export const Feedback = ({ error, hasData, ...read }: Omit<ReadFeedbackProps, 'waiting' | 'framed'>) => (
  <ReadFeedback {...read} framed hasData={hasData} error={error && hasData ? `信息未更新：${error}` : error} />
)
