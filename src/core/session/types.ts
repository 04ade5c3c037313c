import type { OwnAsset } from './wallets/ownAssets'

/** "restoring" until the store has decided whether somebody is signed in; "ready" once the channel's snapshot is applied. */
export type ConnectionState = 'restoring' | 'guest' | 'connecting' | 'ready' | 'offline'

/** What the server sent and nobody here inspects; its own screens read it. */
export type ServerRecord = Record<string, unknown>

export interface UserProfile {
  id: number | string
  userNo?: string
  nickname?: string
  inviteCode?: string
  avatarUrl?: string | null
  updatedAt?: string
  identityVerified?: boolean
  faceVerified?: boolean
  faceVerifiedAt?: string | null
  [field: string]: unknown
}

/** One balance. The version decides which of two rows is newer; amounts stay exactly as the server wrote them. */
export interface WalletRecord {
  userId?: number
  /** Owner as text, for ids beyond 53 bits; when present it alone decides. */
  userIdText?: string
  assetCode: string
  available: string
  frozen?: string
  version?: number
  /** When present it alone counts, even if it is malformed. */
  versionText?: string
  [field: string]: unknown
}

export interface AccountAddress {
  /** As the server writes it, for sending it back. */
  id: number | string
  recipientName: string
  recipientPhone: string
  region: string
  detailAddress: string
  isDefault: boolean
}

export interface BackpackItem {
  assetCode: string
  assetName: string
  balance: string
}

/** A change of one of the user's own balances, told to the wallet ledger. */
export interface WalletChange {
  assetCode: OwnAsset
  businessNo?: string
}

export interface ServerClock {
  serverTime: string
  /** Local time in milliseconds at which the server's time arrived. */
  receivedAt: number
  /** The same moment on the clock that nobody sets. */
  monotonicAt: number
}

export interface TeamCounts {
  teamTotal: number
  directTotal: number
  indirectTotal: number
  revision: string
}

/** Each text is empty when the server sent nothing usable. */
export interface InviteShareInfo {
  inviteCode: string
  inviteLinkPrefix: string
  inviteUrl: string
}

export interface ProductionRateSummary {
  ownDailyRate: string
  directDailyRate: string
  indirectDailyRate: string
  congVeinDailyRate: string
  zeroRunDailyRate: string
  totalDailyRate: string
}

export interface FriendCountSummary {
  direct: number
  indirect: number
  total: number
}

export interface CardSummary {
  productCode: string
  price: string
  baseDailyRate: string
  cycleDays: number
  maxActiveCount: number
  activatableCount: number
}

/** Reply to the first command of every connection: everything that the user's screens share. */
export interface BootstrapSnapshot {
  user: UserProfile
  wallets?: WalletRecord[]
  /** Present in the newer form only. */
  home?: ServerRecord
  teamCounts?: unknown
  summary?: {
    assetBalance?: string
    productionRate?: ProductionRateSummary
    mineProductionRate?: ProductionRateSummary
    card?: Partial<CardSummary>
    friendCount?: FriendCountSummary
    mineFriendCount?: FriendCountSummary
  }
  incomeState?: ServerRecord
  referral?: ServerRecord
  congVeinSummary?: ServerRecord
  congVeinConfig?: { version?: number; data?: unknown }
  serverTime?: string
  publicConfig?: ServerRecord
  storeManager?: unknown
  cards?: ServerRecord[]
  mines?: ServerRecord[]
  [field: string]: unknown
}

export type GamePushCode = 'updateGameInfo' | 'updateGameStatus' | 'gameSettlement'

export interface GameEvent {
  code: GamePushCode
  gameCode: string
  data: ServerRecord
}

export interface CustomerServiceMessage {
  id: number | string
  conversationId: number | string
  senderType: string
  content: string
  createdAt: string
  [field: string]: unknown
}

export interface CustomerServiceConversation {
  conversationId: number | string
  status: 'OPEN' | 'CLOSED'
  messages: CustomerServiceMessage[]
  [field: string]: unknown
}

export interface VanityPurchaseReceipt {
  assetCode: 'GEM'
  currentUserNo: string
  userNo: string
  orderNo: string
  paidAmount: string
  /** The server had already carried out this request. */
  replayed: boolean
  balanceAfter: string
}

export interface FaceVerificationResult {
  verified: boolean
  status: string
  certifyId: string
  subCode: string | null
  message: string
  verifiedAt: string | null
  retryAllowed: boolean
}
