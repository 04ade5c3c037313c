import type {
  AccountAddress,
  BackpackItem,
  CardSummary,
  FriendCountSummary,
  ProductionRateSummary,
  ServerRecord,
} from './types'

/** What the server tells about the signed-in user that only closed pages read, or none at all. */
export interface RetiredState {
  identityInfo: ServerRecord | null
  socialInfo: { wx: string | null; qq: string | null } | null
  shippingAddresses: AccountAddress[]
  backpack: BackpackItem[]

  downloadUrl: string | null
  pendingPickupOrderBadge: boolean
  internalTestActivityVisible: boolean
  customerServiceUnreadCount: number
  tribeMarketRevision: number

  income: ServerRecord | null
  referral: ServerRecord | null
  productionRate: ProductionRateSummary | null
  mineProductionRate: ProductionRateSummary | null
  friendCount: FriendCountSummary | null
  mineFriendCount: FriendCountSummary | null

  /** Only the count of activatable cards while no summary has come. */
  cardSummary: Partial<CardSummary> | null
  cardCount: number | null
  cards: ServerRecord[]
  cardMines: ServerRecord[]
  mineCount: number | null

  storeCardMaxPlayerIssueCount: number
  currentStoreManager: { isManager: true; managerLevel: 1 | 2 } | null
  storeManagerStatus: 'unknown' | 'manager' | 'not-manager'
  storeManagerDashboard: ServerRecord | null

  congVeinProducts: unknown[]
  congVeinActive: ServerRecord[]
  congVeinHistory: ServerRecord[]
  congVeinSummary: ServerRecord | null
  worldInfo: ServerRecord | null
}

export const initialRetiredState: RetiredState = {
  identityInfo: null,
  socialInfo: null,
  shippingAddresses: [],
  backpack: [],
  downloadUrl: null,
  pendingPickupOrderBadge: false,
  internalTestActivityVisible: false,
  customerServiceUnreadCount: 0,
  tribeMarketRevision: 0,
  income: null,
  referral: null,
  productionRate: null,
  mineProductionRate: null,
  friendCount: null,
  mineFriendCount: null,
  cardSummary: null,
  cardCount: null,
  cards: [],
  cardMines: [],
  mineCount: null,
  storeCardMaxPlayerIssueCount: 1,
  currentStoreManager: null,
  storeManagerStatus: 'unknown',
  storeManagerDashboard: null,
  congVeinProducts: [],
  congVeinActive: [],
  congVeinHistory: [],
  congVeinSummary: null,
  worldInfo: null,
}
