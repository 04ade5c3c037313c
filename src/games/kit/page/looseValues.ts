import { isRecord } from '#/core/read/fields'
import { parseInstant } from '#/core/time/instant'

// A round goes on whatever one field holds, so these readers never fail: what they can't use falls back.

export type LooseRecord = Record<string, unknown>
export type BetAsset = 'CANDY' | 'GOLD'

export const asRecord = (value: unknown): LooseRecord | null => (isRecord(value) ? value : null)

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
export const firstValue = (record: LooseRecord | null, keys: readonly string[]): unknown =>
  keys.map(key => record?.[key]).find(value => value !== undefined && value !== null && value !== '')

export const stringValue = (value: unknown, fallback = ''): string => {
  if (typeof value === 'string') return value
  return Number.isFinite(value) ? String(value) : fallback
}

export const betAsset = (value: unknown): BetAsset | null => (value === 'CANDY' || value === 'GOLD' ? value : null)

const DIGITS = /^\d+$/
export const isDigits = (text: string) => DIGITS.test(text)

/** NaN for what is no count; null and an empty text count as 0, as the server means them. */
export const countValue = (value: unknown): number => {
  const count = typeof value === 'number' || typeof value === 'string' || value === null ? Number(value) : NaN
  return Number.isFinite(count) ? count : NaN
}

/** Below, a time is in seconds. */
const MILLISECONDS_FROM = 10_000_000_000

/** Milliseconds; 0 for what is no time. */
export const parseEndTime = (value: unknown): number => {
  const time = countValue(value)
  if (Number.isFinite(time)) return time < MILLISECONDS_FROM ? time * 1000 : time
  return parseInstant(value, '+08:00') || 0
}
