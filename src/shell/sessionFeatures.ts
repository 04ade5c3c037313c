import type { SessionFeatures } from '#/core/session/features'
import { readTransferReceipt } from '#/features/sport/account/transfer/movementTransfer'

/** What the features teach the session. A command whose receipt check is missing here is refused, never sent unchecked. */
export const sessionFeatures: SessionFeatures = {
  receiptChecks: {
    210108: (request, reply) => readTransferReceipt(reply, request),
  },
  pushRules: {},
  games: {
    VOD: { keepsState: true, recognises: record => record.gameId === 1 },
    VAV: { keepsState: true },
    ZAV: {},
  },
}
