import { decimalUnits } from '#/core/backend/strictDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { isRecord, isWhole } from '#/core/read/fields'
import { parseInstant } from '#/core/time/instant'

// How every commerce reply spells its values. A failure's message is the text that the screen shows.

/** A row identifier as decimal text, since many are longer than a number can hold. */
export type RecordId = string

export type Row = Record<string, unknown>

export interface Picture {
  /** Empty without a picture. */
  readonly uri: string
}

/** Fields of anything but an object read as absent. */
export const rowOf = (value: unknown): Row => (isRecord(value) ? value : {})

export const id = (value: unknown): RecordId => {
  if (isWhole(value, 1)) return String(value)
  if (typeof value === 'string' && /^[1-9]\d*$/.test(value)) return value
  throw new Error('数据暂不可用，请刷新后重试。')
}

/** False also when one of them can't be read. */
export const sameId = (one: unknown, other: unknown) => {
  try {
    return id(one) === id(other)
  } catch {
    // A malformed id names nothing, so it is nobody's equal.
    return false
  }
}

export const money = (value: unknown): AmountText => {
  if (typeof value !== 'string') throw new Error('金额信息暂不可用，请刷新后重试。')
  decimalUnits(value)
  return value
}

export const text = (value: unknown) => (typeof value === 'string' ? value : '')

export const count = (value: unknown) => (isWhole(value) ? value : 0)

/** Epoch milliseconds; a time without a zone is Beijing's. NaN when there is none. */
export const beijingTime = (value: unknown) => parseInstant(value, '+08:00')

const LAST_TIME = 8_640_000_000_000_000

/** Whether a calendar date can hold these epoch milliseconds. */
export const isTime = (ms: number | null | undefined): ms is number =>
  typeof ms === 'number' && Math.abs(ms) <= LAST_TIME

export const items = (reply: unknown): unknown[] => {
  const list = rowOf(reply).items
  return Array.isArray(list) ? list : []
}

const WEB_ADDRESS = /^https?:\/\/[^\u0000-\u0020\u007f]+$/i

/** An address that a picture may be loaded from, else the empty text. */
export const imageUrl = (value: unknown) => {
  const address = text(value).trim()
  if (!WEB_ADDRESS.test(address)) return ''
  try {
    return new URL(address).hostname ? address : ''
  } catch {
    // Looks like an address, but isn't one.
    return ''
  }
}
