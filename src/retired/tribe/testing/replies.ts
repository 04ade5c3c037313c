/**
 * Holds the sample replies that the tests read, compare and alter. The pages and receipts are put
 * together from shared pieces by spreading, which copies one level only, so nested objects such as
 * the balances belong to several samples at once. A test must therefore build a changed copy and
 * never write into a sample.
 */
const BALANCES = { gemBalance: '10', fireBalance: '5', fireFrozen: '1', hideBalance: '3', pointBalance: '2' }

const COMMON = {
  ...BALANCES,
  walletVersions: { GEM: '7', FIRE_CRYSTAL: '7' },
  configVersion: 1,
  enabled: true,
  serverTime: '2026-03-02T12:00:00+08:00',
  dailySettlementPending: false,
}

/**
 * Kept apart from `PAGES.market`, which shows that a market page is valid without them.
 */
export const RULES = {
  playerTradingEnabled: true,
  listingMinPrice: '0.10',
  listingMaxPrice: '9.00',
  listingPriceScale: 2,
  listingQuantityScale: 8,
  tradeGemScale: 8,
  tradeGemRounding: 'UP',
  maxOpenListings: 5,
  playerTradeFeeRate: '0.00',
}

const LEVEL = { level: 1, upgradeFire: '5', workshopMaxLevel: 2, giftPoints: '1' }

/**
 * The keys must be exactly the page kinds, as a test walks them. Values are written as the parser
 * returns them, because the result is compared with the sample itself. `camp` holds required
 * fields only, and tests rely on its lack of versions.
 */
export const PAGES = {
  bonfire: {
    ...COMMON,
    opened: true,
    everActivated: true,
    activeCardCount: 1,
    maxActiveCards: 3,
    newUser: false,
    newUserSince: COMMON.serverTime,
    dailyFireRate: '1.5',
    cards: [
      {
        cardId: 'c1',
        cardNo: 'N1',
        dailyRate: '1.5',
        startedAt: COMMON.serverTime,
        expiresAt: '2026-03-02T15:00:00+08:00',
      },
    ],
  },
  market: {
    ...COMMON,
    exchangeEnabled: true,
    firePerGem: '2',
    gemPerFire: '0.4',
    hidePerGem: '3',
    hideSaleFeeRate: '0.1',
    gemPerHideNet: '0.3',
  },
  totem: { ...COMMON, totemLevel: 1, current: LEVEL, next: null, maxLevel: true },
  workshop: {
    ...COMMON,
    workshopLevel: 1,
    totemLevel: 1,
    workshopMaxLevel: 2,
    productionHour: 2,
    dailyHide: '1',
    nextProductionAt: '2026-03-03T02:00:00+08:00',
    timeZone: 'Asia/Shanghai',
    maxLevel: false,
    totemLimited: false,
    next: { level: 2, upgradeHide: '9', dailyHide: '2' },
    nextUpgradePoints: '1',
    todayProduced: '1',
    todayClaimable: '1',
    ownClaimable: '1',
    totalClaimable: '1',
    productionPending: false,
  },
  camp: {
    serverTime: COMMON.serverTime,
    todayContribution: '0',
    totalContribution: '0',
    todayBurned: '0',
    totalBurned: '0',
    claimableContribution: '0',
  },
}

const REPLY = { requestId: 'request-1', configVersion: 1, balances: BALANCES }
/**
 * The versions stand within the balances, the one place trade receipts look. The listing id '007'
 * shows that leading zeros are accepted.
 */
const TRADE = {
  ...REPLY,
  balances: { ...BALANCES, walletVersions: { GEM: '8', FIRE_CRYSTAL: '8' } },
  assetCode: 'FIRE_CRYSTAL',
  itemName: '火晶',
  listingId: '007',
}
const EXCHANGE = { ...REPLY, gemAmount: '1', assetAmount: '2', feeGem: '0' }

/**
 * Some amounts are spelled unevenly on purpose of comparison by value: '1.50' must add up to
 * '1.5', and '3.0' must equal '3'. CLAIM_HIDE leaves out both parts, which is allowed.
 */
export const RECEIPTS = {
  CLAIM_HIDE: { ...REPLY, action: 'CLAIM_HIDE', claimedHide: '1.5', hasMore: false },
  CLAIM_CAMP: {
    ...REPLY,
    action: 'CLAIM_CAMP',
    claimedHide: '1.5',
    hasMore: false,
    claimedWorkshopHide: '0',
    claimedContributionHide: '1.50',
  },
  BUY_FIRE: { ...EXCHANGE, action: 'BUY_FIRE', assetCode: 'FIRE_CRYSTAL' },
  SELL_HIDE: { ...EXCHANGE, action: 'SELL_HIDE', assetCode: 'HIDE' },
  LIST: { ...TRADE, action: 'LIST', status: 'ACTIVE', quantity: '3', remainingQuantity: '3.0', unitPrice: '0.07' },
  BUY: {
    ...TRADE,
    action: 'BUY',
    status: 'SOLD',
    quantity: '3',
    remainingQuantity: '0',
    unitPrice: '0.07',
    feeGem: '0',
    gemAmount: '0.210',
    tradeId: '5',
  },
  CANCEL: { ...TRADE, action: 'CANCEL', status: 'CANCELLED', remainingQuantity: '0', returnedQuantity: '1' },
}
