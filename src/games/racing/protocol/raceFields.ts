import { BackendError } from '#/core/backend/errors'
import { decimalUnits } from '#/core/backend/gameDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { Fields, idText, isRecord, isWhole } from '#/core/read/fields'

export const INVALID_DFJC_RESPONSE = 'INVALID_DFJC_RESPONSE'

export const invalidRaceData = (label: string) => new BackendError(`razo数据无效：${label}`, INVALID_DFJC_RESPONSE)

/** For rules that tie fields together. */
export function ensure(holds: boolean, label: string): asserts holds {
  if (!holds) throw invalidRaceData(label)
}

const TEXT = /[^]/
const DECIMAL = /^\d+(\.\d{1,18})?$/
const SIGNED_DECIMAL = /^-?\d+(\.\d{1,18})?$/
const ROUND_ID = /^zav-[0-9a-f]{32}$/
const ORDER_NO = /^[A-Za-z0-9:_-]{1,96}$/

const isTextOf = (pattern: RegExp, value: unknown): value is string => typeof value === 'string' && pattern.test(value)

export const isDecimal = (value: unknown): value is AmountText => isTextOf(DECIMAL, value)

export const dfjcRoundId = (value: unknown): string => {
  ensure(isTextOf(ROUND_ID, value), 'roundId')
  return value
}

export const dfjcOrderNo = (value: unknown): string => {
  ensure(isTextOf(ORDER_NO, value), 'orderNo')
  return value
}

/** Whether amounts add up to a total, however each is written. */
export const addUp = (amounts: readonly AmountText[], total: AmountText) =>
  amounts.reduce((sum, amount) => sum + decimalUnits(amount), 0n) === decimalUnits(total)

/** The fields of one object by the race's own rules. A failure names the field, or another label where one is given. */
export class RaceFields extends Fields {
  constructor(record: Record<string, unknown>) {
    super(record, invalidRaceData)
  }

  filled = (name: string) => this.matching(name, TEXT)
  decimal = (name: string) => this.matching(name, DECIMAL)
  signedDecimal = (name: string) => this.matching(name, SIGNED_DECIMAL)
  roundId = () => dfjcRoundId(this.record.roundId)
  orderNo = () => dfjcOrderNo(this.record.orderNo)

  isAbsent = (name: string) => this.record[name] === undefined || this.record[name] === null

  /** Absent and null both mean none. */
  time = (name: string) => (this.isAbsent(name) ? null : this.integer(name))

  /** Numbers come back as their digits. */
  identifier = (name: string) => {
    const value = this.record[name]
    return isWhole(value) ? String(value) : this.filled(name)
  }

  game = () => this.oneOf('gameCode', ['ZAV'])

  values = (name: string, label = name): unknown[] => {
    const list = this.record[name]
    ensure(Array.isArray(list), label)
    return list
  }

  rows = <T>(name: string, rowLabel: string, read: (row: RaceFields) => T): T[] =>
    this.values(name).map(value => read(raceFields(value, rowLabel)))
}

export const raceFields = (value: unknown, label: string): RaceFields => {
  ensure(isRecord(value), label)
  return new RaceFields(value)
}

/** A message of the game: whatever is none fails by its game code. */
export const gameMessage = (value: unknown): RaceFields => {
  const message = raceFields(value, 'gameCode')
  message.game()
  return message
}

/** A user's id, as the race compares ids; empty when it is none. */
export const dfjcUserId = (value: unknown): string => {
  const isNumber = typeof value === 'number'
  if (isNumber) return idText(value) ?? ''
  return isTextOf(/^[1-9]\d*$/, value) ? value : ''
}
