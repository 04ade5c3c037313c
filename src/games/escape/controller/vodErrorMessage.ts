import { errorCode } from '#/core/journal/codedError'
import { gameServiceErrorMessage } from '#/games/kit/page/recoverGameError'

/** These failures are our own and say what to do. */
const OWN_TEXTS = new Set(['RESULT_UNKNOWN', 'PENDING_OPERATION', 'LOCAL_STORAGE_ERROR', 'STALE_REQUEST'])

export const vodErrorMessage = (error: unknown): string =>
  error instanceof Error && OWN_TEXTS.has(errorCode(error))
    ? error.message
    : gameServiceErrorMessage(error, 'vov连接失败，请稍后重试')
