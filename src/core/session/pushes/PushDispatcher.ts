import type { RealtimeCommand } from '#/core/backend/codec/realtimeCommand'
import { apiLog } from '#/core/backend/startupLog'
import { isRecord } from '#/core/read/fields'

import type { SessionCore } from '../life/SessionCore'
import { applyTeamCounts } from '../profile/applyTeamCounts'
import type { ServerRecord } from '../types'
import { ownAsset } from '../wallets/ownAssets'
import { versionNumber, type Wallets } from '../wallets/Wallets'
import { decimalVersion, walletOwnerMatches } from '../wallets/walletVersions'
import type { CustomerService } from './CustomerService'
import type { GameEvents } from './GameEvents'
import type { HomeSummaries } from './HomeSummaries'

const MARKET_ASSETS = new Set(['GEM', 'FIRE_CRYSTAL'])
const MAX_REWARDS = 100

interface Badge {
  userId: number
  isVisible: boolean
}

/**
 * Turns each push of the present connection into a change of the shared state. A push that fails its checks changes
 * nothing, and nothing that a push holds makes the dispatcher fail.
 */
export class PushDispatcher {
  private isSnapshotApplied = false
  private waitingBadge: Badge | null = null
  private readonly rewards = new Set<string>()
  private readonly marketVersions = new Map<string, bigint>()

  constructor(
    private readonly core: SessionCore,
    private readonly wallets: Wallets,
    private readonly summaries: HomeSummaries,
    private readonly customerService: CustomerService,
    private readonly games: GameEvents,
  ) {
    core.epochStarted.subscribe(() => {
      this.hold()
      this.rewards.clear()
      this.marketVersions.clear()
    })
  }

  /** Until the snapshot of a new connection is applied, what it would overwrite waits. */
  hold() {
    this.isSnapshotApplied = false
    this.waitingBadge = null
    this.summaries.hold()
  }

  release() {
    const badge = this.waitingBadge
    this.waitingBadge = null
    this.isSnapshotApplied = true
    if (badge && badge.userId === this.core.snapshot?.user.id) this.showBadge(badge.isVisible)
    this.summaries.release()
    // Without a home the snapshot may lack the balances that moved while the line was down.
    if (!this.core.snapshot?.home) this.wallets.scheduleReload()
  }

  dispatch = (push: RealtimeCommand) => {
    const { code, data } = push
    switch (code) {
      case 'updateTeamCounts':
        return this.receiveTeamCounts(push)
      case 'updateUserCapital':
        this.wallets.announce(push)
        return this.takesReward(push) ? this.receiveCapital(data) : undefined
      case 'WALLET_CHANGED':
        return this.receiveWallet(data)
      case 'syncHomeSummary':
        return this.core.snapshot?.home ? this.rereadHome() : this.summaries.receive(data)
      case 'showPendingPickupOrderBadge':
      case 'hidePendingPickupOrderBadge':
        return this.receiveBadge(data)
      case 'updateIncomeRate':
        return this.summaries.receiveIncomeRate(data)
      case 'customerServiceMessage':
        return this.customerService.receiveMessage(data)
      case 'customerServiceStatus':
        return this.customerService.receiveStatus(data)
      default:
        return this.games.receive(push)
    }
  }

  private receiveTeamCounts({ success, data }: RealtimeCommand) {
    const { core } = this
    if (!isRecord(data) || success === false || core.userId === null || String(data.userId) !== core.userId) return
    const before = core.published.teamCounts
    applyTeamCounts(core, data.teamCounts, core.epoch)
    if (core.published.teamCounts !== before) core.refreshLifestyle()
  }

  /** A weekly ranking reward counts once, and one that failed not at all; every other change goes on. */
  private takesReward({ success, data }: RealtimeCommand) {
    const { core, rewards } = this
    if (!isRecord(data) || data.changeType !== 'WEEKLY_RANK_REWARD') return true
    if (success === false) return false
    const userId = core.snapshot?.user.id
    const read = core.services.features.pushRules?.updateUserCapital
    const businessNo = userId === undefined ? null : read?.(data, String(userId))
    if (!businessNo) return true
    if (rewards.has(businessNo)) return false
    rewards.add(businessNo)
    const [oldest] = rewards
    if (rewards.size > MAX_REWARDS && oldest !== undefined) rewards.delete(oldest)
    core.publish({ weeklyRewardRevision: core.published.weeklyRewardRevision + 1 })
    return true
  }

  private receiveCapital(data: unknown) {
    const { core } = this
    if (!core.snapshot?.home) return this.receiveWallet(data)
    const isOwn = isRecord(data) && String(data.userIdText ?? data.userId) === String(core.snapshot.user.id)
    if (isOwn && ownAsset(data.assetCode)) this.rereadHome()
  }

  /** The movement home carries the balances: its screens read it again. The first one still shows, but answers no read. */
  private rereadHome() {
    const { initialHome } = this.core.published
    if (initialHome) this.core.publish({ initialHome: { ...initialHome, receivedAt: -Infinity } })
    this.core.refreshLifestyle()
  }

  private receiveWallet(data: unknown) {
    const { core, wallets } = this
    const userId = core.snapshot?.user.id
    if (!isRecord(data) || typeof userId !== 'number' || !walletOwnerMatches(data, userId)) {
      apiLog('wallet-push-ignored', { reason: 'user mismatch', assetCode: isRecord(data) ? data.assetCode : null })
      return
    }
    const { assetCode, available, frozen } = data
    if (typeof assetCode !== 'string' || typeof available !== 'string') return
    const versionText = decimalVersion(data.walletVersion)
    if (versionText === null) {
      core.walletWrites++
      return wallets.scheduleReload()
    }
    const heldFrozen = assetCode === 'FIRE_CRYSTAL' ? undefined : (wallets.balanceOf(assetCode)?.frozen ?? '0')
    wallets.apply({
      userId,
      userIdText: typeof data.userIdText === 'string' ? data.userIdText : String(userId),
      assetCode,
      available,
      frozen: typeof frozen === 'string' ? frozen : heldFrozen,
      versionText,
      version: versionNumber(versionText),
    })
    this.countMarketChange(assetCode, data, BigInt(versionText))
  }

  private countMarketChange(assetCode: string, { changeType }: ServerRecord, version: bigint) {
    const { core, marketVersions } = this
    const isMarket = typeof changeType === 'string' && changeType.startsWith('TRIBE_MARKET_')
    if (!isMarket || !MARKET_ASSETS.has(assetCode) || version <= (marketVersions.get(assetCode) ?? -1n)) return
    marketVersions.set(assetCode, version)
    core.publish({ tribeMarketRevision: core.published.tribeMarketRevision + 1 })
  }

  private receiveBadge(data: unknown) {
    const ignore = (reason: string) => apiLog('pending-pickup-badge-push-ignored', { reason })
    const { userId, pendingPickupOrderBadge: badge } = isRecord(data) ? data : {}
    if (typeof userId !== 'number') return ignore('invalid user')
    const owner = this.core.snapshot?.user.id
    if (owner !== undefined && owner !== userId) return ignore('user mismatch')
    if (badge !== 0 && badge !== 1) return ignore('invalid payload')
    if (this.isSnapshotApplied) this.showBadge(badge === 1)
    else this.waitingBadge = { userId, isVisible: badge === 1 }
  }

  private showBadge(isVisible: boolean) {
    this.core.publish({ pendingPickupOrderBadge: isVisible })
    this.core.updateSnapshot(snapshot => ({ ...snapshot, pendingPickupOrderBadge: isVisible ? 1 : 0 }))
  }
}
