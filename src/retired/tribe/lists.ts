/*
 * Builds the parsers for replies that arrive as pages of rows. A row's shape is wrapped in
 * tribeList or marketList, which add the paging fields, and then given to the tribe or market
 * reader, which settles the error thrown. The two listing parsers also read the trading rules from
 * the same reply, so unacceptable rules fail the page even when its rows are fine.
 */
import { flag, oneOf, optional, record, type Rule, where } from '../contract/rules'
import { isAboveZero } from './amounts'
import {
  anyText,
  count,
  day,
  decimal,
  filled,
  marketList,
  marketReader,
  positiveId,
  recordFlag,
  signedDecimal,
  time,
  tribeAsset,
  tribeList,
  tribeReader,
} from './fieldRules'
import { marketRules, type TribeMarketRules } from './marketRules'

const friend = record({
  userId: filled,
  userNo: filled,
  nickname: anyText,
  avatarUrl: anyText,
  workshopLevel: count,
  contributedHide: decimal,
  todayContributedHide: decimal,
  burnedHide: decimal,
})

/**
 * Type takes the same two values that the friends request can send.
 */
export const parseTribeFriends = tribeReader('friends', record({ type: oneOf(1, 2), ...tribeList(friend) }))

/**
 * The flags go through recordFlag, so 0 and 1 come out as booleans too. A row may lack expired,
 * but not claimed.
 */
const production = record({
  kind: oneOf('SELF', 'DIRECT', 'INDIRECT'),
  id: filled,
  sourceUserId: filled,
  productionDay: day,
  baseHide: decimal,
  rate: decimal,
  amount: decimal,
  burnedAmount: decimal,
  sourceLevel: count,
  beneficiaryLevel: count,
  claimed: recordFlag,
  expired: optional(recordFlag),
  configVersion: count,
})

export const parseTribeRecords = tribeReader('records', record(tribeList(production)))

/**
 * A movement can go either way, so amount and frozenDelta may carry a sign; the balances before
 * and after may not.
 */
const ledgerRow = record({
  id: filled,
  businessNo: filled,
  assetCode: tribeAsset,
  changeType: filled,
  amount: signedDecimal,
  availableBefore: decimal,
  availableAfter: decimal,
  frozenDelta: signedDecimal,
  frozenBefore: decimal,
  frozenAfter: decimal,
  sourceType: anyText,
  remark: anyText,
  occurredAt: time,
})

export const parseTribeLedger = tribeReader('ledger', record({ ...tribeList(ledgerRow), hasMore: flag }))

const burntCard = record({
  cardId: filled,
  cardNo: anyText,
  dailyRate: decimal,
  startedAt: time,
  expiresAt: time,
  /** The fire crystals that the card has made. */
  totalFire: decimal,
})

export const parseTribeBonfireHistory = tribeReader(
  'bonfireHistory',
  record({ ...tribeList(burntCard), hasMore: flag }),
)

/**
 * Shared by the public listings and the user's own. For unitPrice the decimal rule has to run
 * before isAboveZero, which throws on malformed text.
 */
const LISTING = {
  assetCode: oneOf('FIRE_CRYSTAL'),
  status: oneOf('ACTIVE', 'SOLD', 'CANCELLED'),
  unitPrice: where(decimal, isAboveZero),
  listingId: positiveId,
  itemName: filled,
  remainingQuantity: decimal,
}

const ownListing = record({
  ...LISTING,
  quantity: decimal,
  soldQuantity: decimal,
  cancelledQuantity: decimal,
  receivedGems: decimal,
  createdAt: time,
})

/**
 * Not built on LISTING: a trade has a side and a cost, but no status or remaining quantity.
 */
const trade = record({
  assetCode: oneOf('FIRE_CRYSTAL'),
  side: oneOf('BUY', 'SELL'),
  tradeId: positiveId,
  listingId: positiveId,
  itemName: filled,
  quantity: decimal,
  unitPrice: decimal,
  gemAmount: decimal,
  createdAt: time,
})

/**
 * Runs both rules on the same object and merges the results into one flat page. Names must not
 * overlap, because a field of the rules would replace the page's.
 */
const withRules =
  <T>(page: Rule<T>): Rule<T & TribeMarketRules> =>
  (value, at, row) => ({ ...page(value, at, row), ...marketRules(value, at, row) })

export const parseTribeMarketListings = marketReader('object', withRules(record(marketList(record(LISTING)))))
export const parseTribeMyListings = marketReader('object', withRules(record(marketList(ownListing))))
/**
 * Trades are read without the trading rules, so past ones stay readable when the current rules are
 * refused.
 */
export const parseTribeMarketTrades = marketReader('object', record(marketList(trade)))
