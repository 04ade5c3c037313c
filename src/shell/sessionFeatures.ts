/*
 * Gathers the features' receipt checks, push rules and game settings into one object typed for the
 * session, so the session core can use them through that type. Checks are keyed by command code,
 * and `satisfies` makes compilation fail when a checked command has no entry.
 */
import { CODES } from '#/core/backend/commands/codes'
import type { ReceiptCheck, SessionFeatures } from '#/core/session/features'
import type { CheckedCommand } from '#/core/session/moneyCommands'
import { readCodeTransferReceipt } from '#/features/activation/activationCodes'
import { assertAutoPauseReceipt, assertAutoStartReceipt } from '#/features/activities/auto/protocol'
import { assertCloudMutationReceipt } from '#/features/activities/cloud/cloudReceipt'
import { assertBigPlayerMutationReceipt } from '#/features/big-player/protocol'
import { assertBlindBoxMutationReceipt } from '#/features/blind-box/protocol'
import { readTransferReceipt } from '#/features/wallet/transfer/movementTransfer'
import { assertActivationReceipt } from '#/features/sport/activationReceipt'
import { readMovementHome } from '#/features/sport/movementHome'
import { weeklyRewardBusinessNo } from '#/games/kit/ranking/weeklyRanking'
import { wdfsPushEntries } from '#/retired/games/wdfs/pushEntries'

/** What the features teach the session. */
export const sessionFeatures: SessionFeatures = {
  readMovementHome,
  receiptChecks: {
    [CODES.redeemActivationCode]: assertActivationReceipt,
    // A check is called with the request first, but this reader takes the reply first, so the
    // wrapper swaps them; passing the function directly would mix the two up.
    [CODES.transferAsset]: (request, reply) => readTransferReceipt(reply, request),
    [CODES.transferActivationCodes]: readCodeTransferReceipt,
    [CODES.joinCloudPurchase]: assertCloudMutationReceipt,
    [CODES.startAutoParticipation]: assertAutoStartReceipt,
    [CODES.pauseAutoParticipation]: assertAutoPauseReceipt,
    // The three seat commands share one assertion that needs to know which command it judges. Each
    // wrapper passes its own code, which must match the key it stands under.
    [CODES.bidForSeat]: (request, reply) => assertBigPlayerMutationReceipt(CODES.bidForSeat, request, reply),
    [CODES.saveSeatContact]: (request, reply) => assertBigPlayerMutationReceipt(CODES.saveSeatContact, request, reply),
    [CODES.giveUpSeat]: (request, reply) => assertBigPlayerMutationReceipt(CODES.giveUpSeat, request, reply),
    [CODES.openBlindBox]: assertBlindBoxMutationReceipt,
  } satisfies Record<CheckedCommand, ReceiptCheck>,
  pushRules: { updateUserCapital: weeklyRewardBusinessNo },
  games: {
    VOD: { keepsState: true, recognises: record => record.gameId === 1 },
    VAV: { keepsState: true },
    ZAV: {},
    // Closed: its pushes end here.
    WDFS: { claims: wdfsPushEntries },
  },
}
