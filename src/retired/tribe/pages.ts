/*
 * Turns the unknown reply to a page request into one of five typed pages, or fails at the field
 * that breaks a rule. Each page is a table of field rules given to `record`, in places with a
 * second check that compares fields with each other. The page types are read off these same
 * tables, so a changed rule changes the type its users see. `parseTribePage` picks the table by
 * kind and leaves the reading to `tribeReader`.
 */
import { flag, list, named, nullable, oneOf, optional, type Read, record, type Rule, together } from '../contract/rules'
import { compareTribeAmounts, isAboveZero } from './amounts'
import { BALANCES, count, day, decimal, filled, shortDecimal, time, tribeReader, walletVersions } from './fieldRules'
import { optionalTribeMarketRules, type TribeMarketRules } from './marketRules'

const COMMON = {
  ...BALANCES,
  walletVersions: optional(walletVersions),
  configVersion: count,
  enabled: flag,
  serverTime: time,
  /** The day's figures are still being settled: the page is about to change. */
  dailySettlementPending: flag,
}

/**
 * `cycleDays` may be 1 to 36 500, both included; 0 fails. `named` reports a wrong currency, mode
 * or meaning under the same name, 'activationTerms'.
 */
const activationTerms = record(
  {
    dailyFireRate: decimal,
    orderDisplayPrice: decimal,
    cycleDays: count,
    // The price is shown only: the card is paid outside the app.
    priceCurrency: named('activationTerms', oneOf('CNY')),
    paymentMode: named('activationTerms', oneOf('OFFLINE')),
    priceMeaning: named('activationTerms', oneOf('DISPLAY_ONLY')),
  },
  ({ cycleDays }, at) => at.must(cycleDays >= 1 && cycleDays <= 36_500, 'activationTerms'),
)

/**
 * The four rates under `together` come all or not at all: a reply with three of them fails at the
 * missing one.
 */
const bonfire = record({
  ...COMMON,
  ...together(['ownDailyFireRate', 'directDailyFireRate', 'indirectDailyFireRate', 'totalDailyFireRate'], decimal),
  activationTerms: optional(activationTerms),
  opened: flag,
  everActivated: flag,
  activeCardCount: count,
  maxActiveCards: count,
  newUser: flag,
  newUserSince: time,
  dailyFireRate: decimal,
  cards: list(record({ cardId: filled, cardNo: filled, dailyRate: decimal, startedAt: time, expiresAt: time })),
})

/**
 * The market rules lie flat among the page's own fields, so this ignores the value under
 * `marketRules` and reads the whole page.
 */
const rulesOfPage: Rule<TribeMarketRules | undefined> = (_value, _at, page) => optionalTribeMarketRules(page)

const market = record(
  {
    ...COMMON,
    fireTradeAmountUnit: optional(oneOf('FIRE_CRYSTAL')),
    marketRules: rulesOfPage,
    fireBuyGemPrice: optional(decimal),
    poolFireAvailable: optional(shortDecimal),
    exchangeEnabled: flag,
    firePerGem: decimal,
    gemPerFire: decimal,
    hidePerGem: decimal,
    hideSaleFeeRate: decimal,
    gemPerHideNet: decimal,
  },
  ({ firePerGem, gemPerFire, hidePerGem, hideSaleFeeRate, fireBuyGemPrice = '1' }, at) => {
    const areRates = [firePerGem, gemPerFire, hidePerGem].every(isAboveZero)
    // A fee rate of '1' is already refused, as it would take the whole sale; '0.1' passes.
    at.must(areRates && compareTribeAmounts(hideSaleFeeRate, '1') < 0, 'exchange rates')
    // The default '1' serves this check only. A page without the price keeps it undefined.
    at.must(isAboveZero(fireBuyGemPrice), 'fireBuyGemPrice')
  },
)

const totemLevel = record({ level: count, upgradeFire: decimal, workshopMaxLevel: count, giftPoints: decimal })

/**
 * At the top level `next` must be null, not absent: an undefined one fails, reported as
 * 'totemLevel'.
 */
const totem = record({
  ...COMMON,
  totemLevel: count,
  current: named('totemLevel', totemLevel),
  next: named('totemLevel', nullable(totemLevel)),
  maxLevel: flag,
})

/**
 * `nextTribeRead` knows a workshop page by its `nextProductionAt` key and `isSettling` looks for
 * `productionPending`, so giving either key to another page changes when that page is read again.
 */
const workshop = record({
  ...COMMON,
  productionDay: optional(day),
  claimExpiresAt: optional(time),
  workshopLevel: count,
  totemLevel: count,
  workshopMaxLevel: count,
  dailyHide: decimal,
  nextProductionAt: time,
  productionHour: count,
  timeZone: filled,
  maxLevel: flag,
  totemLimited: flag,
  next: nullable(record({ level: count, upgradeHide: decimal, dailyHide: decimal })),
  nextUpgradePoints: decimal,
  todayProduced: decimal,
  todayClaimable: decimal,
  ownClaimable: decimal,
  totalClaimable: decimal,
  /** As `dailySettlementPending`, for the hides of the day. */
  productionPending: flag,
})

/**
 * `COMMON` is not spread here because this page may leave out its balances, version and flags. One
 * that is present must still keep its rule: a `gemBalance` of '-1' fails.
 */
const camp = record({
  walletVersions: COMMON.walletVersions,
  gemBalance: optional(decimal),
  fireBalance: optional(decimal),
  fireFrozen: optional(decimal),
  hideBalance: optional(decimal),
  pointBalance: optional(decimal),
  configVersion: optional(count),
  enabled: optional(flag),
  dailySettlementPending: optional(flag),
  ...together(
    ['todayDirectContribution', 'todayIndirectContribution', 'totalDirectContribution', 'totalIndirectContribution'],
    shortDecimal,
  ),
  serverTime: time,
  todayContribution: decimal,
  totalContribution: decimal,
  todayBurned: decimal,
  totalBurned: decimal,
  claimableContribution: decimal,
  directRate: optional(decimal),
  indirectRate: optional(decimal),
})

const PAGES = { bonfire, market, totem, workshop, camp }

export type TribePageKind = keyof typeof PAGES
export type TribePages = { [Kind in TribePageKind]: Read<(typeof PAGES)[Kind]> }
export type TribePage = TribePages[TribePageKind]

export const TRIBE_PAGE_COMMANDS: Readonly<Record<TribePageKind, string>> = {
  bonfire: '100060',
  market: '100061',
  totem: '100062',
  workshop: '100063',
  camp: '100064',
}

/**
 * The cast joins the five rules into one, so the result is the union of pages and is not narrowed
 * by `kind`.
 */
export const parseTribePage = (kind: TribePageKind, reply: unknown): TribePage =>
  tribeReader(kind, PAGES[kind] as Rule<TribePage>)(reply)
