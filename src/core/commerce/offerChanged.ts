import { errorCode } from '#/core/journal/codedError'

const CHANGES = new Set(['NOT_FOUND', 'INVALID_ARGUMENT', 'CONFLICT'])

/** The refusal of a purchase says that the goods are no longer what the user saw. */
export const isOfferChanged = (failure: unknown) => CHANGES.has(errorCode(failure))
