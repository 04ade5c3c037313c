import type { SessionFeatures } from '#/core/session/features'
import { readCodeTransferReceipt } from '#/features/activation/activationCodes'
import { assertAutoPauseReceipt, assertAutoStartReceipt } from '#/features/activities/auto/protocol'
import { assertCloudMutationReceipt } from '#/features/activities/cloud/cloudReceipt'
import { assertBigPlayerMutationReceipt } from '#/features/big-player/protocol'
import { assertBlindBoxMutationReceipt } from '#/features/blind-box/protocol'
import { readTransferReceipt } from '#/features/sport/account/transfer/movementTransfer'
import { assertActivationReceipt } from '#/features/sport/activationReceipt'
import { readMovementHome } from '#/features/sport/movementHome'
import { weeklyRewardBusinessNo } from '#/games/kit/ranking/weeklyRanking'
import { wdfsPushEntries } from '#/retired/games/wdfs/pushEntries'

/** What the features teach the session. A command whose receipt check is missing here is refused, never sent unchecked. */
export const sessionFeatures: SessionFeatures = {
  readMovementHome,
  receiptChecks: {
    210102: assertActivationReceipt,
    210108: (request, reply) => readTransferReceipt(reply, request),
    210113: readCodeTransferReceipt,
    220106: assertCloudMutationReceipt,
    220123: assertAutoStartReceipt,
    220124: assertAutoPauseReceipt,
    240102: (request, reply) => assertBigPlayerMutationReceipt('240102', request, reply),
    240103: (request, reply) => assertBigPlayerMutationReceipt('240103', request, reply),
    240104: (request, reply) => assertBigPlayerMutationReceipt('240104', request, reply),
    250103: assertBlindBoxMutationReceipt,
  },
  pushRules: { updateUserCapital: weeklyRewardBusinessNo },
  games: {
    VOD: { keepsState: true, recognises: record => record.gameId === 1 },
    VAV: { keepsState: true },
    ZAV: {},
    // Closed: its pushes end here.
    WDFS: { claims: wdfsPushEntries },
  },
}
