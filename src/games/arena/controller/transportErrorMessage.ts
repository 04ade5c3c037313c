/*
 * Chooses the text shown for a failure: a fixed one by error code first, then the error's own
 * message if the bet was not sent, else the shared service wording.
 */
import { errorCode } from '#/core/journal/codedError'
import { BET_NOT_SENT } from '#/games/kit/bets/CombatBetJournal'
import { gameServiceErrorMessage } from '#/games/kit/page/recoverGameError'

const OWN_TEXTS = new Map([
  ['RESULT_UNKNOWN', '上次投入结果待确认，请核对原投入。'],
  ['PENDING_OPERATION', '上次投入结果待确认，请核对原投入。'],
  ['LOCAL_STORAGE_ERROR', '本机投入记录暂时无法读写，请重试或联系客服。'],
])

export const transportErrorMessage = (error: unknown): string =>
  OWN_TEXTS.get(errorCode(error)) ??
  (error instanceof Error && errorCode(error) === BET_NOT_SENT
    ? error.message
    : gameServiceErrorMessage(error, 'vivo连接失败，请稍后重试'))
