import { errorCode } from '#/core/journal/codedError'

import { NotSentError } from './errors'

/**
 * What a failed command can have done:
 * - "notSent": it never left the phone;
 * - "refused": the server read it and did not carry it out, now or at an earlier send;
 * - "refusedUnread": this send did nothing, but the answer tells nothing about an earlier one;
 * - "open": nobody can tell yet.
 */
export type FailureOutcome = 'notSent' | 'refused' | 'refusedUnread' | 'open'

const REFUSED = new Set(['INVALID_ARGUMENT', 'NOT_FOUND', 'CONFLICT', 'INSUFFICIENT_BALANCE', 'FORBIDDEN'])
const REFUSED_UNREAD = new Set(['RATE_LIMITED', 'UNAUTHORIZED'])

/** `ownRefusals`: further codes with which the server refuses this kind of command. */
export const failureOutcome = (failure: unknown, ownRefusals?: ReadonlySet<string>): FailureOutcome => {
  if (failure instanceof NotSentError) return 'notSent'
  const code = errorCode(failure)
  if (REFUSED_UNREAD.has(code)) return 'refusedUnread'
  return REFUSED.has(code) || ownRefusals?.has(code) ? 'refused' : 'open'
}

/** Whether the command may have been carried out; `isFirst` when it was never sent before. */
export const mayHaveHappened = (failure: unknown, isFirst: boolean, ownRefusals?: ReadonlySet<string>): boolean => {
  const outcome = failureOutcome(failure, ownRefusals)
  return outcome === 'open' || (!isFirst && outcome !== 'refused')
}
