/*
 * Turns a refused game command into the step that puts the page right and into the text for the
 * user. recoverGameError first stops interaction where the code asks for it, then recover takes at
 * most one further step: a pause, new assets, a new page or a log entry. An error that is no
 * BackendError starts no recovery and gets the caller's fallback text.
 */
import type { GamePageEntryReason } from '#/core/backend/commands/games'
import { BackendError } from '#/core/backend/errors'
import { apiLog } from '#/core/backend/startupLog'
import { deviceClock, wait } from '#/platform/clock'

export type { GamePageEntryReason }

/** Waits before the page is fetched anew, and keeps two such fetches apart. */
export const GAME_PAGE_FALLBACK_COOLDOWN_MS = 2000
export const GAME_SERVICE_UNAVAILABLE = '游戏服务未连接'

const RATE_LIMIT_PAUSE_MS = 800

export interface GameRecovery {
  refreshAssets: () => Promise<unknown>
  refreshPage: (reason: GamePageEntryReason) => Promise<unknown>
  /** Closes what the user could still press. */
  stopInteraction?: () => void
}

/**
 * Also spread into OUT_OF_STEP, so these codes both stop interaction and fetch the page anew.
 */
const CLOSED = new Set(['GAME_BET_CLOSED', 'GAME_DISABLED', 'GAME_SETTLING', 'GAME_SWITCH_CLOSED'])
const OUT_OF_STEP = new Set([
  ...CLOSED,
  'CONFLICT',
  'GAME_ASSET_CONFLICT',
  'GAME_BET_AMOUNT_INVALID',
  'GAME_BET_AMOUNT_NOT_ALLOWED',
  'GAME_NOT_BET',
  'GAME_ALREADY_IN_ROOM',
  'GAME_ORDER_CONFLICT',
  'GAME_POSITION_CONFLICT',
  'GAME_ROOM_INVALID',
  'GAME_ROUND_CHANGED',
])
const PROTOCOL_FAULTS = new Set(['GAME_PROTOCOL_INVALID', 'INVALID_COMMAND', 'COMMAND_NOT_FOUND'])

const recover = async ({ code, traceId }: BackendError, { refreshAssets, refreshPage }: GameRecovery) => {
  // The caller's await lasts through this pause. A code that matches no branch ends without a
  // step.
  if (code === 'RATE_LIMITED') await wait(deviceClock, RATE_LIMIT_PAUSE_MS)
  else if (code === 'INSUFFICIENT_BALANCE') await refreshAssets()
  else if (code === 'GAME_NOT_JOINED') await refreshPage('NOT_JOINED_RECOVERY')
  else if (OUT_OF_STEP.has(code)) await refreshPage('SNAPSHOT_FALLBACK')
  else if (PROTOCOL_FAULTS.has(code)) apiLog('game-protocol-error', { code, traceId })
}

/** Puts the page right after a refused command. Never fails; anything but a refusal of the server is left alone. */
export const recoverGameError = async (error: unknown, handlers: GameRecovery): Promise<void> => {
  if (!(error instanceof BackendError)) return
  // Comes before the first await, so that nothing can be pressed while the recovery is still
  // running.
  if (CLOSED.has(error.code) || error.code === 'RATE_LIMITED') handlers.stopInteraction?.()
  try {
    await recover(error, handlers)
  } catch (failure) {
    const recoveryError = failure instanceof Error ? failure.message : 'unknown'
    // Logs the code of the original refusal together with the message of the failed recovery.
    apiLog('game-error-recovery-failed', { code: error.code, recoveryError })
  }
}

/**
 * The message counts as well as the code, since a refusal may carry only the text; 尚 is optional
 * in the pattern.
 */
export const isGameServiceUnavailableError = (error: unknown): boolean =>
  error instanceof BackendError &&
  (error.code === 'GAME_SERVICE_NOT_CONNECTED' || /游戏服务(不可用|尚?未连接)/.test(error.message))

export const gameServiceErrorMessage = (error: unknown, fallback: string): string => {
  if (!(error instanceof BackendError)) return fallback
  return isGameServiceUnavailableError(error) ? GAME_SERVICE_UNAVAILABLE : error.message.trim() || fallback
}
