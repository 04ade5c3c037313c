import type { COMMANDS } from '#/core/backend/commands'
import type { Methods } from '#/core/backend/commands/table'
import type { FaceVerificationCapability } from '#/platform/face/faceVerification'
import type { UploadFile } from '#/platform/fetch'

import type { SmsCaptchaConfig } from '../backend/captcha'
import type {
  ConnectionState,
  CustomerServiceConversation,
  CustomerServiceMessage,
  FaceVerificationResult,
  GameEvent,
  InviteShareInfo,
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
import type { RetiredState } from './RetiredState'
import type { DfjcWallet, Wallets } from './wallets/Wallets'

interface InitialHome {
  /** When it came, by the clock that never jumps. */
  receivedAt: number
  data: unknown
}

/** Everything about the signed-in user that screens share; what no open page reads stands in `RetiredState`. */
export interface SessionState extends RetiredState {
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
  wallets: WalletRecord[]

  serverClock: ServerClock | null
  officialQqGroup: string | null
  customerServiceConversation: CustomerServiceConversation | null

  /** The movement home that came with the first snapshot, until its first reader has taken it. */
  initialHome: InitialHome | null
  /** Raised when live queries should read again. */
  lifestyleRevision: number
  weeklyRewardRevision: number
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
  /** Registers nothing while nobody is signed in, so it is for pages that only a signed-in user sees. */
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
