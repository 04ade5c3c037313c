import { BackendError } from '../backend/errors'
import { needsReceiptCheck } from './moneyCommands'
import type { ServerRecord } from './types'

/** Reads the reply of a command against its request; fails with code "RESULT_UNKNOWN" when it does not confirm it. */
export type ReceiptCheck = (request: ServerRecord, reply: unknown) => unknown

/** What features know about a push, by its name. */
interface PushRules {
  /** The business number of a weekly ranking reward, none for any other change of a balance. */
  updateUserCapital?: (data: ServerRecord, userId: string) => string | null
}

export interface GameRules {
  /** Keeps the last state of a round, so that a screen which subscribes later begins with it. */
  keepsState?: boolean
  /** Recognises a record that names no game. */
  recognises?: (record: ServerRecord) => boolean
  /** Takes pushes out before any other game is asked, and gives what they hold; null for those of other games. */
  claims?: (condition: string | undefined, data: unknown) => ServerRecord[] | null
}

/** What features teach the session. The shell hands it over at start-up, so that the session imports no feature. */
export interface SessionFeatures {
  /** Reads the movement home that comes with the first snapshot. */
  readMovementHome?: (home: unknown) => unknown
  receiptChecks?: Readonly<Record<string, ReceiptCheck>>
  pushRules?: PushRules
  /** Games whose pushes reach their screens, by game code; pushes of any other game are dropped. */
  games?: Readonly<Record<string, GameRules>>
}

/** The check that a command's reply must pass, if any; refuses a command whose check is missing. */
export const receiptCheck = (features: SessionFeatures, code: string): ReceiptCheck | null => {
  const check = features.receiptChecks?.[code]
  if (!check && needsReceiptCheck(code)) throw new BackendError('该功能暂未开放', 'FORBIDDEN')
  return check ?? null
}
