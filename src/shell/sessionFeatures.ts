import type { SessionFeatures } from '#/core/session/features'
import { assertCloudMutationReceipt } from '#/features/activities/cloudReceipt'
import { readTransferReceipt } from '#/features/sport/account/transfer/movementTransfer'
import { assertActivationReceipt } from '#/features/sport/activationReceipt'
import { readMovementHome } from '#/features/sport/movementHome'

/** What the features teach the session. A command whose receipt check is missing here is refused, never sent unchecked. */
export const sessionFeatures: SessionFeatures = {
  readMovementHome,
  receiptChecks: {
    210102: assertActivationReceipt,
    210108: (request, reply) => readTransferReceipt(reply, request),
    220106: assertCloudMutationReceipt,
  },
  games: {
    VOD: { keepsState: true, recognises: record => record.gameId === 1 },
    VAV: { keepsState: true },
    ZAV: {},
  },
}
