/*
 * Holds the field rules and the two readers that the parsers of tribe and market replies share. A
 * rule receives a value, its place and the row around it, and returns the checked value or fails
 * at that place. The reader that wraps the rule decides which error the failure becomes; both
 * kinds carry the same code and the field.
 */
import { isWhole } from '#/core/read/fields'
import { parseInstant } from '#/core/time/instant'

import {
  accept,
  contract,
  flag,
  list,
  matching,
  named,
  nullable,
  oneOf,
  optional,
  record,
  type Rule,
  text,
  whole,
} from '../contract/rules'

/**
 * The type, the tribeAsset rule and the ledger filter follow this list. The compiler demands a
 * matching entry in ASSET_NAMES, but walletVersions has a partial type and must be extended by
 * hand.
 */
export const TRIBE_ASSETS = ['GEM', 'FIRE_CRYSTAL', 'HIDE', 'TRIBE_POINT'] as const
export type TribeAssetCode = (typeof TRIBE_ASSETS)[number]

export class TribeProtocolError extends Error {
  override readonly name = 'TribeProtocolError'
  readonly code = 'TRIBE_PROTOCOL_ERROR'

  constructor(readonly field: string) {
    super('部落数据暂时无法读取，请刷新后重试')
  }
}

/**
 * A plain Error with the code attached, so callers must test the code; instanceof
 * TribeProtocolError doesn't match it.
 */
const marketError = (field: string) =>
  Object.assign(new Error('交易行数据暂时无法读取，请刷新后重试'), { code: 'TRIBE_PROTOCOL_ERROR', field })

export const tribeReader = contract({ error: field => new TribeProtocolError(field) })
export const marketReader = contract({ error: marketError })

export const count = whole()
export const filled = text()
export const anyText = nullable(text(0))
/**
 * The same form that the amount functions parse, so text that passes can be calculated with.
 */
export const decimal = matching(/^\d+(\.\d+)?$/, 128)
/**
 * A leading sign makes those amount functions throw, so these values can't be handed to them as
 * they are.
 */
export const signedDecimal = matching(/^[+-]?\d+(\.\d+)?$/, 128)
export const shortDecimal = matching(/^\d+(\.\d{1,8})?$/, 128)
export const day = matching(/^\d{4}-\d\d-\d\d$/)
export const tribeAsset = oneOf(...TRIBE_ASSETS)
/** Older rows say yes and no as numbers. */
export const recordFlag: Rule<boolean> = (value, at, row) => (isWhole(value, 0, 1) ? value === 1 : flag(value, at, row))
/**
 * The zone is required, since a time without one would depend on the device's own.
 */
export const time = accept(
  (value): value is string =>
    typeof value === 'string' &&
    /^\d{4}-\d\d-\d\dT.+(Z|[+-]\d\d:?\d\d)$/.test(value) &&
    Number.isFinite(parseInstant(value)),
)
/** Digits beyond 53 bits are fine; they only name something. */
export const positiveId = accept(
  (value): value is string => typeof value === 'string' && /^\d{1,128}$/.test(value) && /[1-9]/.test(value),
)

const version: Rule<string | undefined> = (value, at, row) => {
  if (value === undefined) return undefined
  const digits = filled(value, at, row)
  // Renames the place first, so that the error says walletVersions.GEM and not just GEM.
  return /^\d{1,128}$/.test(digits) ? digits : at.as(`walletVersions.${at.name}`).fail()
}

export type TribeWalletVersions = Partial<Record<TribeAssetCode, string>>
export const walletVersions: Rule<TribeWalletVersions> = record({
  GEM: version,
  FIRE_CRYSTAL: version,
  HIDE: version,
  TRIBE_POINT: version,
})

export const BALANCES = {
  gemBalance: decimal,
  fireBalance: decimal,
  fireFrozen: optional(decimal),
  hideBalance: decimal,
  pointBalance: decimal,
}

export const tribeList = <T>(item: Rule<T>) => ({
  offset: count,
  limit: whole(1, 100),
  total: count,
  items: list(item),
})

export const marketList = <T>(item: Rule<T>) => ({
  offset: count,
  limit: named('pagination', whole(1, 100)),
  hasMore: flag,
  items: named('pagination', list(item)),
})
