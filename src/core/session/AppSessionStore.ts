import type { AppSession, PassedCommands, SessionExtension, SessionOperations } from './AppSession'
import { ChannelKeeper } from './life/ChannelKeeper'
import { SessionCore, type SessionServices } from './life/SessionCore'
import { SessionEnd } from './life/SessionEnd'
import { SignIn } from './life/SignIn'
import { TokenRenewal } from './life/TokenRenewal'
import { Verification } from './life/Verification'
import { requestOperations } from './operations'
import { applyTeamCounts } from './profile/applyTeamCounts'
import { NicknameSaver } from './profile/NicknameSaver'
import { Profile } from './profile/Profile'
import { verifyFaceIdentity } from './profile/verifyFaceIdentity'
import { CustomerService } from './pushes/CustomerService'
import { GameEvents } from './pushes/GameEvents'
import { HomeSummaries } from './pushes/HomeSummaries'
import { PushDispatcher } from './pushes/PushDispatcher'
import type { AppSessionSource } from './useAppSession'
import { Wallets } from './wallets/Wallets'

const passedCommands = ({ commands }: SessionServices['client']): PassedCommands => {
  const { enterGamePage, placeGameBet, switchGameBet, leaveGamePage, getGameRecords } = commands
  const { getNotices, getHomePopupNotices, getNoticeDetail, getFeedback, closeFeedback } = commands
  const games = { enterGamePage, placeGameBet, switchGameBet, leaveGamePage, getGameRecords }
  return { ...games, getNotices, getHomePopupNotices, getNoticeDetail, getFeedback, closeFeedback }
}

/** One copy of each extension, since it may hold state. */
const extender = (...parts: Parameters<SessionExtension<unknown>>): SessionOperations['extend'] => {
  const built = new Map<unknown, unknown>()
  return <T>(build: SessionExtension<T>) => {
    if (!built.has(build)) built.set(build, build(...parts))
    return built.get(build) as T
  }
}

/** The signed-in session for the life of the app: puts its parts together and gives screens one record. */
export class AppSessionStore implements AppSessionSource {
  readonly features
  readonly subscribe
  private readonly core: SessionCore
  private readonly channel: ChannelKeeper
  private readonly verification: Verification
  private readonly signIn: SignIn
  private readonly wallets: Wallets
  private readonly operations: Omit<SessionOperations, 'subscribeWalletChanges'>
  private walletSubscriber: { epoch: number; subscribe: SessionOperations['subscribeWalletChanges'] }
  private shown: { state: object; session: AppSession } | null = null

  constructor(services: SessionServices) {
    const core = new SessionCore(services)
    const wallets = new Wallets(core)
    const profile = new Profile(core, wallets)
    const nicknames = new NicknameSaver(core, profile)
    const customerService = new CustomerService(core)
    const games = new GameEvents(core)
    const pushes = new PushDispatcher(core, wallets, new HomeSummaries(core), customerService, games)
    const sessionEnd = new SessionEnd(core)
    const channel = new ChannelKeeper(core, profile, pushes, new TokenRenewal(core, sessionEnd), sessionEnd)
    const verification = new Verification(core, channel, sessionEnd)
    const signIn = new SignIn(core, verification, sessionEnd)

    this.features = services.features
    this.subscribe = core.subscribe
    this.core = core
    this.channel = channel
    this.verification = verification
    this.signIn = signIn
    this.wallets = wallets
    this.walletSubscriber = { epoch: 0, subscribe: wallets.subscriberOf(0) }
    this.operations = {
      ...passedCommands(services.client),
      ...requestOperations(core),
      getSessionEpoch: () => core.epoch,
      refreshLifestyle: core.refreshLifestyle,
      retryRealtime: channel.retry,
      login: signIn.login,
      logout: sessionEnd.logout,
      cancelAccount: signIn.cancelAccount,
      refreshWallets: wallets.refresh,
      applyDfjcWallet: wallets.applyDfjcWallet,
      refreshUserProfile: profile.refresh,
      updateNickname: nicknames.save,
      purchaseVanityNumber: profile.purchaseVanityNumber,
      uploadAvatar: profile.uploadAvatar,
      getFaceVerificationCapability: services.face.capability,
      verifyFaceIdentity: verifyFaceIdentity(core, profile),
      applyTeamCountsSnapshot: (counts, epoch) => applyTeamCounts(core, counts, epoch),
      openCustomerService: customerService.open,
      sendCustomerServiceMessage: customerService.send,
      subscribeCustomerService: customerService.subscribe,
      subscribeGameEvents: games.subscribeGameEvents,
      subscribeGameState: games.subscribeGameState,
      extend: extender(core, wallets, profile),
    }
  }

  /** Restores the stored session and follows the app; returns the function that takes all of it down. */
  start = () => {
    this.core.start()
    this.channel.start()
    void this.signIn.restore()
    const unfollow = this.core.services.device.appState.subscribe(this.signIn.resume)
    return () => {
      unfollow()
      this.core.stop()
      this.verification.cancel()
      this.channel.stop()
    }
  }

  getSnapshot = (): AppSession => {
    const state = this.core.getSnapshot()
    if (this.shown?.state === state) return this.shown.session
    const epoch = state.sessionEpoch
    if (this.walletSubscriber.epoch !== epoch) {
      this.walletSubscriber = { epoch, subscribe: this.wallets.subscriberOf(epoch) }
    }
    const session = { ...state, ...this.operations, subscribeWalletChanges: this.walletSubscriber.subscribe }
    this.shown = { state, session }
    return session
  }
}
