/*
 * Runs the sample replies through the page, receipt and list parsers, first as they are and then
 * with a small change that breaks a rule. `outcome` lets one assertion look at either the value
 * read or the text of the failure, which here is mostly the name of a field. Because the untouched
 * samples are shown to pass, a failure can be put down to the change.
 */
import { outcome } from '../testing/outcome'
import { parseTribeFriends, parseTribeLedger, parseTribeMarketListings, parseTribeRecords } from './lists'
import { parseTribePage, type TribePageKind } from './pages'
import { parseTribeReceipt } from './receipts'
import { PAGES, RECEIPTS, RULES } from './testing/replies'

const TERMS = {
  dailyFireRate: '1',
  orderDisplayPrice: '1',
  cycleDays: 30,
  priceCurrency: 'CNY',
  paymentMode: 'OFFLINE',
  priceMeaning: 'DISPLAY_ONLY',
}
const MARKET_ERROR = '交易行数据暂时无法读取，请刷新后重试'

test('every page is read whole, without what the client does not know', () => {
  for (const kind of Object.keys(PAGES) as TribePageKind[]) {
    // `toEqual` passes over undefined properties, so optional fields missing from a sample do no
    // harm, while a surviving `unknown: 1` would fail.
    expect(parseTribePage(kind, { ...PAGES[kind], unknown: 1 })).toEqual(PAGES[kind])
  }
  const rules = { configVersion: 1, ...RULES }
  // The rules go in flat and come out gathered under `marketRules`, together with the page's
  // `configVersion`.
  expect(parseTribePage('market', { ...PAGES.market, ...RULES })).toMatchObject({ marketRules: rules })
})

// Several values sit just past a limit: a cycle of 0 days, a fee rate of exactly 1, nine decimals,
// a time without an offset. A version given as a number is reported as 'GEM', a badly formed text
// as 'walletVersions.GEM'.
test.each<[TribePageKind, object, string]>([
  ['bonfire', { ownDailyFireRate: '1', directDailyFireRate: '1', indirectDailyFireRate: '1' }, 'totalDailyFireRate'],
  ['bonfire', { activationTerms: { ...TERMS, cycleDays: 0 } }, 'activationTerms'],
  ['bonfire', { activationTerms: { ...TERMS, priceCurrency: 'USD' } }, 'activationTerms'],
  ['bonfire', { serverTime: '2026-03-02T12:00:00' }, 'serverTime'],
  ['market', { hideSaleFeeRate: '1' }, 'exchange rates'],
  ['market', { poolFireAvailable: '1.123456789' }, 'poolFireAvailable'],
  ['market', { ...RULES, listingPriceScale: 3 }, 'market rules'],
  ['totem', { next: undefined }, 'totemLevel'],
  ['workshop', { next: undefined }, 'next'],
  ['workshop', { walletVersions: { GEM: 12 } }, 'GEM'],
  ['workshop', { walletVersions: { GEM: '1.5' } }, 'walletVersions.GEM'],
  ['camp', { gemBalance: '-1' }, 'gemBalance'],
])('a %s page with %j fails at %s', (kind, change, field) => {
  expect(outcome(() => parseTribePage(kind, { ...PAGES[kind], ...change }))).toBe(field)
})

// The first case moves the versions out of the balances, where a trade does not look for them.
// `PAGES.camp` has no `gemBalance` either, yet 'walletVersions' is expected, which `TRADE` lists
// ahead of `balances`. In the claims, 1 + 0.49 misses 1.5, while 0.1 + 1.4 meets it and fails only
// because a camp claim may hold nothing from the workshop.
test.each<[keyof typeof RECEIPTS, object, string]>([
  ['LIST', { balances: PAGES.camp, walletVersions: { GEM: '1', FIRE_CRYSTAL: '1' } }, 'walletVersions'],
  ['LIST', { remainingQuantity: '2' }, 'status'],
  ['BUY', { feeGem: '0.01' }, 'market receipt'],
  ['BUY', { tradeId: '00' }, 'tradeId'],
  ['CANCEL', { remainingQuantity: '0.5' }, 'status'],
  ['SELL_HIDE', { assetCode: 'FIRE_CRYSTAL' }, 'assetCode'],
  ['CLAIM_HIDE', { claimedWorkshopHide: '1', claimedContributionHide: '0.49' }, 'claimedHide'],
  ['CLAIM_HIDE', { claimedWorkshopHide: '1' }, 'claimedContributionHide'],
  ['CLAIM_CAMP', { claimedWorkshopHide: '0.1', claimedContributionHide: '1.4' }, 'camp claim'],
  ['BUY_FIRE', { action: 'UPGRADE' }, 'action'],
])('a %s receipt with %j fails at %s', (action, change, field) => {
  expect(parseTribeReceipt(RECEIPTS[action])).toMatchObject({ action, requestId: 'request-1' })
  expect(outcome(() => parseTribeReceipt({ ...RECEIPTS[action], ...change }))).toBe(field)
})

test('versions with the balances and beside them must agree by value', () => {
  const receipt = (beside: string) => {
    // An exchange receipt is used because it may carry versions in both places.
    const { balances, ...reply } = RECEIPTS.BUY_FIRE
    const within = { ...balances, walletVersions: { GEM: '5', HIDE: '1' } }
    return outcome(() => parseTribeReceipt({ ...reply, balances: within, walletVersions: { GEM: beside } }))
  }
  // '05' and '5' are the same version. The text beside the balances wins, and HIDE, named only
  // within them, is kept.
  expect(receipt('05')).toMatchObject({ walletVersions: { GEM: '05', HIDE: '1' } })
  expect(receipt('6')).toBe('walletVersions.GEM')
})

test('lists accept signed changes and number flags, and refuse a row that breaks a rule', () => {
  const paging = { offset: 0, limit: 20, total: 1, hasMore: false }
  const ledger = {
    id: '1',
    businessNo: 'b',
    assetCode: 'HIDE',
    changeType: 'CLAIM',
    amount: '-3.5',
    availableBefore: '4',
    availableAfter: '0.5',
    frozenDelta: '+0',
    frozenBefore: '0',
    frozenAfter: '0',
    sourceType: null,
    remark: '',
    occurredAt: '2026-03-02T04:00:00Z',
  }
  expect(parseTribeLedger({ ...paging, items: [ledger] }).items).toEqual([ledger])
  // A minus sign is fine in `amount`, but not in a balance.
  expect(outcome(() => parseTribeLedger({ ...paging, items: [{ ...ledger, availableBefore: '-1' }] }))).toBe(
    'availableBefore',
  )
  const production = {
    id: '1',
    sourceUserId: '2',
    productionDay: '2026-03-02',
    kind: 'SELF',
    baseHide: '1',
    rate: '1',
    amount: '1',
    burnedAmount: '0',
    sourceLevel: 1,
    beneficiaryLevel: 1,
    claimed: 1,
    configVersion: 1,
  }
  // The flag arrives as 1 and is read as true; 2 is neither yes nor no and is refused.
  expect(parseTribeRecords({ ...paging, items: [production] }).items[0]?.claimed).toBe(true)
  expect(outcome(() => parseTribeRecords({ ...paging, items: [{ ...production, claimed: 2 }] }))).toBe('claimed')
  expect(outcome(() => parseTribeFriends({ ...paging, type: 3, items: [] }))).toBe('type')
  // A listing row is a LIST receipt without its request id and balances; the underscore names only
  // drop those two.
  const { requestId: _, balances: __, ...listing } = RECEIPTS.LIST
  const page = { ...paging, ...RULES, configVersion: 1 }
  expect(parseTribeMarketListings({ ...page, items: [listing] })).toMatchObject({ maxOpenListings: 5, limit: 20 })
  // A broken market row gives a sentence for the user instead of a field name.
  expect(() => parseTribeMarketListings({ ...page, items: [{ ...listing, unitPrice: '0' }] })).toThrow(MARKET_ERROR)
})
