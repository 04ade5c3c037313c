/*
 * Defines the ledger's data and turns an untyped server reply into a checked page. The reader
 * first requires the reply to echo the request, then reads each row against the same filter, and
 * last checks the page as a whole; a failed check throws, so callers get a complete page or none.
 * Counterparties are the exception and become null when unusable. The merge and description
 * helpers work on rows that have already been read.
 */
import { decimalUnits } from '#/core/backend/strictDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { type Fields, fields, isAmount } from '#/core/read/fields'
import { LAST_OFFSET } from '#/core/read/offsetPage'
import { OWN_ASSETS, type OwnAsset } from '#/core/session/wallets/ownAssets'
import { parseInstant } from '#/core/time/instant'
import { assetLabels } from '#/ui/amount/displayAsset'

import { readTransferUser, type TransferUser } from './transferUser'

/** In the order of the tabs. */
export const ledgerAssets = OWN_ASSETS.map(code => {
  // toLowerCase is typed as returning a plain string, so the cast restores the literal type needed
  // to index assetLabels.
  const asset = code.toLowerCase() as Lowercase<OwnAsset>
  return { code, asset, name: assetLabels[asset] }
})

export type LedgerDirection = 'IN' | 'OUT'

export interface WalletLedgerFilter {
  assetCode: OwnAsset
  direction: LedgerDirection
}

export type WalletLedgerRequest = WalletLedgerFilter & { offset: number; limit: number }

export interface CurrencyOption {
  code: OwnAsset
  name: string
}

/** One change of a balance. */
export interface WalletLedgerRow extends WalletLedgerFilter {
  id: string
  /** Names the operation behind the change, here and in the push. */
  businessNo: string
  assetName: string
  amount: AmountText
  /** The amount with its sign. */
  changeAmount: string
  balanceBefore: string
  balanceAfter: string
  changeType: string
  sourceType: string | null
  description: string
  occurredAt: string
  sender: TransferUser | null
  receiver: TransferUser | null
}

export interface WalletLedgerPage extends WalletLedgerRequest {
  currencyOptions: CurrencyOption[]
  rows: WalletLedgerRow[]
  /**
   * Read as an integer but not compared with the rows; paging relies on hasMore and the offset.
   */
  total: number
  hasMore: boolean
}

const ledgerCodes = ledgerAssets.map(({ code }) => code)
/**
 * Requires a time part and an explicit zone, as Z, +08:00 or +0800. Without a zone the same text
 * could mean different instants on different devices.
 */
const ZONED_TIME = /T.*(?:Z|[+-]\d{2}:?\d{2})$/i

const readRow = (row: Fields, { assetCode, direction }: WalletLedgerFilter): WalletLedgerRow => {
  const balance = (name: string) => {
    const text = row.filledText(name)
    // Removes one leading minus for the check but returns the text as sent: '-3.5' passes, while
    // '--3.5' leaves '-3.5' and fails.
    return isAmount(text.replace(/^-/, '')) ? text : row.fail(name)
  }
  const changeOf = (amount: AmountText) => {
    const text = row.filledText('changeAmount')
    const isMinus = text.startsWith('-')
    const size = isMinus ? text.slice(1) : text
    // Sign and size must both agree. For OUT with amount '5', '-5.00' passes because its size
    // equals 5 in decimal units; '5' lacks the minus and '-6' has another size.
    const isRight = isMinus === (direction === 'OUT') && isAmount(size) && decimalUnits(size) === decimalUnits(amount)
    return isRight ? text : row.fail('changeAmount')
  }
  const amount = row.amount('amount')
  // A ledger row stands for a change, so zero is refused, also when written as '0.00'.
  if (decimalUnits(amount) === 0n) row.fail('amount')
  const occurredAt = row.matching('occurredAt', ZONED_TIME)
  // The pattern looks only at the shape; a month 13 gets through it and yields NaN here.
  if (Number.isNaN(parseInstant(occurredAt))) row.fail('occurredAt')
  return {
    assetCode: row.oneOf('assetCode', [assetCode]),
    direction: row.oneOf('direction', [direction]),
    id: row.filledText('id'),
    businessNo: row.filledText('businessNo'),
    assetName: row.filledText('assetName'),
    amount,
    changeAmount: changeOf(amount),
    balanceBefore: balance('balanceBefore'),
    balanceAfter: balance('balanceAfter'),
    changeType: row.filledText('changeType'),
    sourceType: row.nullable('sourceType', row.filledText),
    description: row.filledText('description'),
    occurredAt,
    sender: readTransferUser(row.record.sender),
    receiver: readTransferUser(row.record.receiver),
  }
}

/** One bad row fails the page: a ledger with gaps would be a wrong ledger. */
export const readWalletLedgerPage = (reply: unknown, request: WalletLedgerRequest): WalletLedgerPage => {
  const page = fields(reply, () => new Error('收支记录暂未同步完整，请重新加载。'))
  // A single permitted value makes oneOf an equality check, so an answer to another filter or page
  // cannot pass for this one.
  const assetCode = page.oneOf('assetCode', [request.assetCode])
  const direction = page.oneOf('direction', [request.direction])
  const offset = page.oneOf('offset', [request.offset])
  const limit = page.oneOf('limit', [request.limit])
  // The echo above shows only that the reply matches the request; these calls bound the values
  // themselves, and their results are not needed.
  page.integer('offset', 0, LAST_OFFSET)
  page.integer('limit', 1, 100)
  const rows = page.list('rows', row => readRow(row, request))
  if (rows.length > limit) page.fail('rows')
  const hasMore = page.boolean('hasMore')
  // An empty page would not move the offset, so a promise of more would have the same page
  // requested again and again.
  if (hasMore && rows.length === 0) page.fail('hasMore')
  const currencyOptions = page.list('currencyOptions', option => ({
    code: option.oneOf('code', ledgerCodes),
    name: option.filledText('name'),
  }))
  // Length and distinct count are both needed: four options with one code twice have the right
  // length but miss an asset.
  const isComplete =
    currencyOptions.length === ledgerCodes.length &&
    new Set(currencyOptions.map(({ code }) => code)).size === ledgerCodes.length
  if (!isComplete) page.fail('currencyOptions')
  return { assetCode, direction, offset, limit, rows, hasMore, currencyOptions, total: page.integer('total') }
}

/** The held rows, then the new ones among the incoming; lists key their rows by the id. */
export const mergeLedgerRows = (held: readonly WalletLedgerRow[], incoming: readonly WalletLedgerRow[]) => {
  const known = new Set(held.map(({ id }) => id))
  // Set.add returns the set, which is truthy, so the filter records each id as it lets it through.
  // This also drops repeats within the incoming page: held a, b and incoming b, c, c give a, b, c.
  return [...held, ...incoming.filter(({ id }) => !known.has(id) && known.add(id))]
}

/** Older bookings still carry the former names of two features. */
export const ledgerDescription = (description: string) =>
  description.replaceAll('琮狮运动会', '运动会').replaceAll('星际运输', 'vivo')
