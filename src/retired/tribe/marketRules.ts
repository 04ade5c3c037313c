/*
 * Reads the market's trading rules and refuses those that the client's own calculation doesn't
 * cover. The fields are checked one by one, then their values together, and listing pages apply
 * the same check to themselves.
 */
import { flag, type Read, record } from '../contract/rules'
import { compareTribeAmounts, isAboveZero } from './amounts'
import { count, decimal, filled, marketReader } from './fieldRules'

/**
 * Kept apart from configVersion because these names also serve as the sign that a reply carries
 * rules; configVersion alone doesn't count as one.
 */
const RULES = {
  playerTradingEnabled: flag,
  listingMinPrice: decimal,
  listingMaxPrice: decimal,
  listingPriceScale: count,
  listingQuantityScale: count,
  tradeGemScale: count,
  tradeGemRounding: filled,
  maxOpenListings: count,
  playerTradeFeeRate: decimal,
}

/** The client computes a trade's cost by itself, so it accepts no other scale, rounding or fee. */
export const marketRules = record({ configVersion: count, ...RULES }, (rules, at) =>
  at.must(
    rules.listingPriceScale === 2 &&
      rules.listingQuantityScale === 8 &&
      rules.tradeGemScale === 8 &&
      rules.tradeGemRounding === 'UP' &&
      rules.maxOpenListings >= 1 &&
      isAboveZero(rules.listingMinPrice) &&
      compareTribeAmounts(rules.listingMinPrice, rules.listingMaxPrice) <= 0 &&
      !isAboveZero(rules.playerTradeFeeRate),
    'market rules',
  ),
)

export type TribeMarketRules = Read<typeof marketRules>
export const parseTribeMarketRules = marketReader('object', marketRules)

/**
 * One of the names is enough to demand the full set: a reply with just listingMinPrice fails,
 * while a reply with none gives undefined.
 */
export const optionalTribeMarketRules = (page: Record<string, unknown>): TribeMarketRules | undefined =>
  Object.keys(RULES).some(name => page[name] !== undefined) ? parseTribeMarketRules(page) : undefined
