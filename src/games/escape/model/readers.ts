import { decimalText, decimalUnits } from '#/core/backend/strictDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { firstValue, isDigits, type LooseRecord, parseJsonValue, stringValue } from '#/games/kit/page/looseValues'

import { roomKeys } from './rooms'

export {
  asRecord,
  type BetAsset,
  betAsset,
  countValue,
  firstValue,
  isDigits,
  type LooseRecord,
  parseJsonValue,
  stringValue,
} from '#/games/kit/page/looseValues'

/** A signed amount that came as text. */
export const nullableAmountValue = (value: unknown): AmountText | null => {
  if (typeof value !== 'string') return null
  const isNegative = value.startsWith('-')
  try {
    const units = decimalUnits(isNegative ? value.slice(1) : value)
    return decimalText(isNegative ? -units : units)
  } catch {
    return null
  }
}

export const amountValue = (value: unknown, fallback: AmountText = '0'): AmountText =>
  nullableAmountValue(stringValue(value)) ?? fallback

/** Revisions pass 2^53, so they are texts of digits. */
export const revisionValue = (value: unknown, fallback = '0'): string => {
  const text = stringValue(value)
  return isDigits(text) ? String(BigInt(text)) : fallback
}

/** What a value calls a room, whether or not this house has it. */
export const roomKey = (value: unknown): string | null => {
  const room = parseJsonValue(value)
  if (Array.isArray(room)) return roomKey(room[0])
  return stringValue(room).trim() || null
}

/** The number of the room that a value names, in whatever form. */
export const vodRoomIndex = (value: unknown): number | null => {
  const room = roomKeys.indexOf(roomKey(value) ?? '')
  return room < 0 ? null : room
}

const ID_KEYS = ['userId', 'uid', 'id']
const NAME_KEYS = ['name', 'nickname', 'displayName']

export const userIdOf = (record: LooseRecord | null) => stringValue(firstValue(record, ID_KEYS))

export const namelessPlayer = (id: string) => `玩家${id.slice(-4)}`

export const playerNameOf = (record: LooseRecord | null, fallback: string) =>
  stringValue(firstValue(record, NAME_KEYS), fallback)
