import { decimalText, decimalUnits } from '#/core/backend/strictDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { isRecord } from '#/core/read/fields'

import { roomKeys } from './rooms'

// A round goes on whatever one field holds, so these readers never fail: what they can't use falls back.

export type VodRecord = Record<string, unknown>
export type BetAsset = 'CANDY' | 'GOLD'

export const asRecord = (value: unknown): VodRecord | null => (isRecord(value) ? value : null)

/** The game server writes some lists and records as texts. */
export const parseJsonValue = (value: unknown): unknown => {
  if (typeof value !== 'string' || !/^\s*[[{]/.test(value)) return value
  try {
    return JSON.parse(value)
  } catch {
    // A text that only looks like one.
    return value
  }
}

/** The first of the keys that holds something decides, even if that turns out unusable. */
export const firstValue = (record: VodRecord | null, keys: readonly string[]): unknown =>
  keys.map(key => record?.[key]).find(value => value !== undefined && value !== null && value !== '')

export const stringValue = (value: unknown, fallback = ''): string => {
  if (typeof value === 'string') return value
  return Number.isFinite(value) ? String(value) : fallback
}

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

export const betAsset = (value: unknown): BetAsset | null => (value === 'CANDY' || value === 'GOLD' ? value : null)

const DIGITS = /^\d+$/
export const isDigits = (text: string) => DIGITS.test(text)

/** Revisions pass 2^53, so they are texts of digits. */
export const revisionValue = (value: unknown, fallback = '0'): string => {
  const text = stringValue(value)
  return isDigits(text) ? String(BigInt(text)) : fallback
}

/** NaN for what is no count; null and an empty text count as 0, as the server means them. */
export const countValue = (value: unknown): number => {
  const count = typeof value === 'number' || typeof value === 'string' || value === null ? Number(value) : NaN
  return Number.isFinite(count) ? count : NaN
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

export const userIdOf = (record: VodRecord | null) => stringValue(firstValue(record, ID_KEYS))

export const namelessPlayer = (id: string) => `玩家${id.slice(-4)}`

export const playerNameOf = (record: VodRecord | null, fallback: string) =>
  stringValue(firstValue(record, NAME_KEYS), fallback)
