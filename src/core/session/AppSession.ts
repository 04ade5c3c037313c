import type { COMMANDS } from '#/core/backend/commands'
import type { Methods } from '#/core/backend/commands/table'
import type { FaceVerificationCapability } from '#/platform/face/faceVerification'
import type { UploadFile } from '#/platform/fetch'

import type { SmsCaptchaConfig } from '../backend/captcha'
import type {
  AccountAddress,
  BackpackItem,
  CardSummary,
  ConnectionState,
  CustomerServiceConversation,
  CustomerServiceMessage,
  FaceVerificationResult,
  FriendCountSummary,
  GameEvent,
  InviteShareInfo,
  ProductionRateSummary,
  ServerClock,
  ServerRecord,
  TeamCounts,
  UserProfile,
  VanityPurchaseReceipt,
  WalletChange,
  WalletRecord,
} from './types'
import type { SessionCore } from './life/SessionCore'
import type { Profile } from './profile/Profile'
import type { DfjcWallet, Wallets } from './wallets/Wallets'

interface InitialHome {
  /** By the clock that never jumps. */
  receivedAt: number
  data: unknown
}

/** Everything about the signed-in user that screens share. */
export interface SessionState {
  connectionState: ConnectionState
  hasSession: boolean
  hasVerifiedSession: boolean
  /** Raised at every sign-in, sign-out and forced end. */
  sessionEpoch: number
  /** Why the session was ended, for the sign-in screen. */
  loginMessage: string | null

  user: UserProfile | null
  inviteShare: InviteShareInfo
  teamCounts: TeamCounts | null
  identityInfo: ServerRecord | null
  socialInfo: { wx: string | null; qq: string | null } | null
  shippingAddresses: AccountAddress[]

  wallets: WalletRecord[]
  backpack: BackpackItem[]

  serverClock: ServerClock | null
  downloadUrl: string | null
  officialQqGroup: string | null
  pendingPickupOrderBadge: boolean
  internalTestActivityVisible: boolean

  customerServiceConversation: CustomerServiceConversation | null
  customerServiceUnreadCount: number

  /** The movement home that came with the first snapshot, until its first reader has taken it. */
  initialHome: InitialHome | null
  /** Raised when live queries should read again. */
  lifestyleRevision: number
  weeklyRewardRevision: number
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

type Unsubscribe = () => void

export type SessionExtension<T> = (core: SessionCore, wallets: Wallets, profile: Profile) => T

/** Commands that only pass through: their callers read the reply. */
export type PassedCommands = Pick<
  Methods<typeof COMMANDS>,
  | 'enterGamePage'
  | 'placeGameBet'
  | 'switchGameBet'
  | 'leaveGamePage'
  | 'getGameRecords'
  | 'getNotices'
  | 'getHomePopupNotices'
  | 'getNoticeDetail'
  | 'getFeedback'
  | 'closeFeedback'
>

/** Every operation keeps its identity for the life of the app; only `subscribeWalletChanges` is renewed with the epoch. */
export interface SessionOperations extends PassedCommands {
  /** The present epoch, which the published copy may lag: compare with this one after a wait. */
  getSessionEpoch(): number
  retryRealtime(): Promise<void>

  login(phone: string, smsCode: string, inviteCode?: string | null): Promise<void>
  logout(): Promise<void>
  cancelAccount(): Promise<unknown>
  getSmsCaptchaConfig(): Promise<SmsCaptchaConfig>
  /** Answers with the seconds for which the code is valid. */
  requestSms(phone: string, captchaVerifyParam?: string): Promise<number>

  requestLifestyle(code: string, data?: ServerRecord): Promise<unknown>
  refreshLifestyle(): void

  refreshWallets(force?: boolean): Promise<WalletRecord[]>
  /** The balance that a race left; ignored when it is another user's or an earlier session's. */
  applyDfjcWallet(wallet: DfjcWallet, userIdText: string, epoch: number): void
  subscribeWalletChanges(listener: (change: WalletChange) => void): Unsubscribe

  refreshUserProfile(force?: boolean): Promise<{ user: UserProfile; referral?: ServerRecord }>
  updateNickname(text: string): Promise<{ nickname: string; updatedAt: string }>
  purchaseVanityNumber(order: {
    userNo: string
    expectedPrice: string
    requestId: string
  }): Promise<VanityPurchaseReceipt>
  getFaceVerificationCapability(): Promise<FaceVerificationCapability>
  verifyFaceIdentity(realName: string, cardNumber: string, retry?: boolean): Promise<FaceVerificationResult>
  uploadAvatar(file: UploadFile): Promise<{ avatarUrl: string }>
  applyTeamCountsSnapshot(counts: unknown, epoch: number): void

  getGameWeeklyRanking(gameCode: string, type: number): Promise<unknown>
  subscribeGameEvents(gameCode: string, listener: (event: GameEvent) => void): Unsubscribe
  /** The listener gets the last known state at once, when there is one. */
  subscribeGameState(gameCode: string, listener: (state: ServerRecord) => void): Unsubscribe

  openCustomerService(beforeId?: number | string | null, limit?: number): Promise<CustomerServiceConversation>
  sendCustomerServiceMessage(content: string): Promise<CustomerServiceMessage>
  subscribeCustomerService(listener: () => void): Unsubscribe

  submitFeedback(problemType: string, problem: string, images?: UploadFile[]): Promise<unknown>
  getFeedbackImageSource(path: string): { uri: string; headers: Record<string, string> }
  getStoreProducts(): Promise<unknown[]>

  /** Operations of closed features: put together when first asked for, so that a start does not pay for them. */
  extend<T>(build: SessionExtension<T>): T
}

export type AppSession = SessionState & SessionOperations
