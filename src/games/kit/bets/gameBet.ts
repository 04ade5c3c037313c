import type { GameBetInput } from '#/core/backend/commands/games'
import { decimalUnits } from '#/core/backend/strictDecimals'
import { isAmount, isRecord } from '#/core/read/fields'

export type { GameBetInput }

/** What the server answers to a bet. */
export interface GameBetReceipt {
  orderNo?: string | null
  gameCode: string
  periodsNum: string
  assetCode: string
  roomId: number | string
  currentBetAmount: string
  /** The user's whole stake in the round. */
  totalBetAmount: string
}

/** A row of the server's bet records; only a check tells what it holds. */
export type GameBetRecord = unknown

const ORDER_NO = /^[A-Za-z0-9:_-]{1,48}$/
const ROUND_NO = /^\d+$/
const ARENA = 'VAV'

const isOneOf = (values: readonly unknown[], value: unknown) => values.includes(value)

/** In units, and 0 for everything that is no amount above zero. */
const units = (value: unknown) => (isAmount(value) ? decimalUnits(value) : 0n)

const isRoom = (value: unknown, gameCode: string) =>
  gameCode === ARENA ? isOneOf([0, 1], value) : typeof value === 'string' && /^[0-7]$/.test(value)

export const isInput = (value: unknown, gameCode: string): value is GameBetInput =>
  isRecord(value) &&
  value.gameCode === gameCode &&
  typeof value.orderNo === 'string' &&
  ORDER_NO.test(value.orderNo) &&
  typeof value.roundNo === 'string' &&
  ROUND_NO.test(value.roundNo) &&
  isRoom(value.room, gameCode) &&
  isOneOf(['CANDY', 'GOLD'], value.assetCode) &&
  units(value.betAmount) > 0n

export const gameBetReceiptConfirms = (input: GameBetInput, reply: unknown): reply is GameBetReceipt =>
  isRecord(reply) &&
  isOneOf([undefined, null, input.orderNo], reply.orderNo) &&
  reply.gameCode === input.gameCode &&
  reply.periodsNum === input.roundNo &&
  reply.assetCode === input.assetCode &&
  isOneOf([input.room, Number(input.room)], reply.roomId) &&
  units(reply.currentBetAmount) === units(input.betAmount) &&
  units(reply.totalBetAmount) >= units(input.betAmount)

/** The room is not compared: the user may have moved since. */
export const gameBetRecordConfirms = (input: GameBetInput, record: GameBetRecord) =>
  isRecord(record) &&
  record.gameCode === input.gameCode &&
  record.orderNo === input.orderNo &&
  record.roundNo === input.roundNo &&
  record.assetCode === input.assetCode &&
  isOneOf(['PLACED', 'SETTLED'], record.status) &&
  units(record.betAmount) >= units(input.betAmount)

/** With one of these the server says that a first attempt moved nothing. */
export const firstAttemptRejections: ReadonlySet<string> = new Set([
  'INVALID_ARGUMENT',
  'FORBIDDEN',
  'UNAUTHORIZED',
  'INSUFFICIENT_BALANCE',
  'RATE_LIMITED',
  'GAME_DISABLED',
  'GAME_NOT_JOINED',
  'GAME_ASSET_CONFLICT',
  'GAME_BET_AMOUNT_INVALID',
  'GAME_BET_AMOUNT_NOT_ALLOWED',
  'GAME_ROOM_INVALID',
  'GAME_PROTOCOL_INVALID',
  'GAME_SETTLING',
  'GAME_BET_CLOSED',
  'GAME_ROUND_CHANGED',
  'GAME_POSITION_CONFLICT',
])
