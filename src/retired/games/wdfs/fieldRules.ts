/*
 * Holds the field rules that the WDFS readers share, and the error they raise. Narrow rules are
 * built on wider ones, so a ticketId is also a valid matchId, and both are valid identities.
 * wdfsReader turns a failed rule into a WdfsContractError that names the field.
 */
import { decimalUnits } from '#/core/backend/gameDecimals'

import {
  accept,
  contract,
  isUnique,
  list,
  matching,
  type Read,
  record,
  oneOf,
  type Rule,
  text,
  where,
  whole,
} from '../../contract/rules'

export const WDFS_ITEMS = [
  'ELIXIR',
  'SNARE',
  'THUNDER',
  'SHIELD',
  'POUCH',
  'LUCK',
  'FLOW',
  'CURSE',
  'TONGUE',
  'TREASURE',
] as const

export class WdfsContractError extends Error {
  override readonly name = 'WdfsContractError'
  readonly code = 'WDFS_INVALID_CONTRACT'

  constructor(readonly field: string) {
    super(`驭龙夺珠数据格式不正确：${field}`)
  }
}

export const wdfsReader = contract({ error: field => new WdfsContractError(field), paths: true })

/**
 * Trimming serves the test only: a text of nothing but spaces is refused.
 */
export const filled = where(text(), value => value.trim() !== '')
export const identity = matching(/^[A-Za-z0-9_-]{1,256}$/)
export const requestId = matching(/^[A-Za-z0-9_-]{8,64}$/)
/**
 * 'queue-7' and 'match-7' pass; 'queue-' alone fails, because something must follow the dash.
 */
export const matchId = where(identity, id => /^(queue|match)-./.test(id))
export const ticketId = where(identity, id => /^queue-./.test(id))
export const playerId = oneOf('seat-0', 'seat-1', 'seat-2', 'seat-3')
export const seat = whole(0, 3)
/**
 * Fractions pass. NaN fails the first comparison and Infinity the second.
 */
export const positive = accept(
  (value): value is number => typeof value === 'number' && value > 0 && value <= Number.MAX_SAFE_INTEGER,
)
/**
 * Takes no sign, no exponent and no bare point: '0.5' passes, '.5' and '1.' don't.
 */
export const decimal = matching(/^\d+(\.\d{1,18})?$/)
export const isEqual = (one: string, other: string) => decimalUnits(one) === decimalUnits(other)
export const positiveDecimal = where(decimal, amount => decimalUnits(amount) > 0n)
export const rate = where(decimal, amount => decimalUnits(amount) <= decimalUnits('1'))
/** The race runs in steps of 20 ms. */
export const duration = where(whole(0, 300_000), ms => ms % 20 === 0)

const card = record({ id: identity, rank: whole(1, 9), item: oneOf('NONE', ...WDFS_ITEMS) })
export type WdfsCard = Read<typeof card>

/**
 * Ids must differ within a hand, while ranks may repeat.
 */
export const cards = (min = 0, max = 9): Rule<WdfsCard[]> =>
  where(list(card, min, max), held => isUnique(held.map(({ id }) => id)))
