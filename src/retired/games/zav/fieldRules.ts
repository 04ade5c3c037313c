/*
 * Defines the field rules that the other ZAV contracts are built from, along with the reader that
 * turns a broken rule into a ZavContractError. Amounts stay decimal strings throughout and are
 * converted to bigint units only to compare or add them, so no precision is lost to floating
 * point.
 */
import { decimalUnits } from '#/core/backend/gameDecimals'
import { isWhole } from '#/core/read/fields'

import {
  accept,
  contract,
  isUnique,
  list,
  matching,
  named,
  nullable,
  oneOf,
  type Read,
  record,
  text as anyText,
  where,
  whole,
} from '../../contract/rules'

/**
 * field names the rule that failed; it is kept apart from the message so that callers needn't
 * parse the text.
 */
export class ZavContractError extends Error {
  override readonly name = 'ZavContractError'
  readonly code = 'INVALID_ZAV_RESPONSE'

  constructor(readonly field: string) {
    super(`琮狮运动会数据无效：${field}`)
  }
}

export const zavReader = contract({ error: field => new ZavContractError(field) })

export const text = anyText(1, 512)
export const longText = anyText(1, 2048)
export const time = whole()
export const nullableTime = nullable(time)
export const game = oneOf('ZAV')
export const gems = oneOf('GEM')

/**
 * Takes no sign and at most 18 decimals. A profit can be negative and needs signedAmount.
 */
export const amount = matching(/^\d+(\.\d{1,18})?$/, 96)
export const signedAmount = matching(/^-?\d+(\.\d{1,18})?$/, 96)
export const isEqual = (one: string, other: string) => decimalUnits(one) === decimalUnits(other)
export const isPositive = (value: string) => decimalUnits(value) > 0n
export const sumOf = (amounts: readonly string[]) => amounts.reduce((sum, one) => sum + decimalUnits(one), 0n)
/** A stake has no fraction. */
export const stake = where(amount, value => /^\d+$/.test(value) && isPositive(value))

export const mode = oneOf('champion', 'not-champion')
export const roundId = matching(/^zav-[0-9a-f]{32}$/)
export const orderNo = matching(/^[A-Za-z0-9:_-]{1,96}$/)
export const runnerId = named('runnerId', whole(1, 6))
/**
 * Takes a number from 1 up or a string of digits with at least one that isn't zero: '007' passes,
 * '000' doesn't.
 */
export const userId = accept(
  (value): value is string | number =>
    isWhole(value, 1) || (typeof value === 'string' && /^\d{1,96}$/.test(value) && /[1-9]/.test(value)),
)
/** All six runners, the champion first. */
export const ranking = named('ranking', where(list(runnerId, 6, 6), isUnique))

/**
 * The position stands for the runner: index 0 is runner 1.
 */
const sixAmounts = list(amount, 6, 6)
/** Amounts by mode and runner. */
export const TOTALS = { champion: sixAmounts, 'not-champion': sixAmounts }
export const totals = record(TOTALS)
export type ZavTotals = Read<typeof totals>
export const isTotal = (total: string, { champion, 'not-champion': others }: ZavTotals) =>
  sumOf([...champion, ...others]) === decimalUnits(total)

const walletFields = record({
  assetCode: named('wallet.assetCode', gems),
  walletVersion: matching(/^\d{1,96}$/),
  availableBalance: amount,
})
/**
 * Drops leading zeros from the version, so '007' and '7' both come out as '7'. It stays a string
 * because 96 digits don't fit a number.
 */
export const wallet: typeof walletFields = (value, at, row) => {
  const read = walletFields(value, at, row)
  return { ...read, walletVersion: BigInt(read.walletVersion).toString() }
}

// A value that a caller passes is checked as strictly as one that the server sends.
export const zavMode = zavReader('mode', mode)
export const zavRoundId = zavReader('roundId', roundId)
export const zavOrderNo = zavReader('orderNo', orderNo)

export const parseZavWallet = zavReader('wallet', wallet)
