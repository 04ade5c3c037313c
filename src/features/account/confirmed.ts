import { NotSentError } from '#/core/backend/errors'
import { codedError, errorCode } from '#/core/journal/codedError'

/** What leaves a command without an answer, whichever way it is sent. */
export const UNANSWERED: readonly string[] = ['TIMEOUT', 'NETWORK_ERROR', 'STALE_REQUEST']

/** For commands without a journal: one that left the phone and got no answer may not be sent again unseen. */
export const confirmed = async <T>(
  send: () => Promise<T>,
  message: string,
  unanswered: readonly string[] = UNANSWERED,
): Promise<T> => {
  try {
    return await send()
  } catch (failure) {
    const isOpen = !(failure instanceof NotSentError) && unanswered.includes(errorCode(failure))
    throw isOpen ? codedError('RESULT_UNKNOWN', message) : failure
  }
}
