import { isRecord, isWhole } from '#/core/read/fields'
import type { Clock } from '#/platform/clock'

import type { SessionState } from '../AppSession'
import type { RetiredState } from '../RetiredState'
import type { BackpackItem, BootstrapSnapshot, WalletRecord } from '../types'
import { startServerClock } from './serverClock'

const ASSET_NAMES: Record<string, string> = {
  GEM: '宝石',
  CONG_BAO: '琮宝',
  WU_CAI_SHI: '五彩石',
  FIRE_CRYSTAL: '火晶',
  HIDE: '兽皮',
  TRIBE_POINT: '部落积分',
}

export const backpackOf = (wallets: readonly WalletRecord[]): BackpackItem[] =>
  wallets.map(({ assetCode, available }) => ({
    assetCode,
    assetName: ASSET_NAMES[assetCode] ?? assetCode,
    balance: available,
  }))

const trimmedText = (value: unknown) => (typeof value === 'string' && value.trim()) || null

const managerOf = (value: unknown): RetiredState['currentStoreManager'] =>
  isRecord(value) && value.isManager === true && (value.managerLevel === 1 || value.managerLevel === 2)
    ? { ...value, isManager: true, managerLevel: value.managerLevel }
    : null

const cardLimit = (setting: unknown) => {
  const limit = setting == null || setting === '' ? NaN : Number(setting)
  return isWhole(limit, 1, 100) ? limit : 1
}

const retiredFields = (snapshot: BootstrapSnapshot): Partial<RetiredState> => {
  const { wallets = [], summary = {}, publicConfig = {}, cards, mines } = snapshot
  const currentStoreManager = managerOf(snapshot.storeManager)
  const activatable = summary.card?.activatableCount
  return {
    downloadUrl: trimmedText(snapshot.downloadUrl),
    storeCardMaxPlayerIssueCount: cardLimit(publicConfig['store.card.max-player-issue-count']),
    pendingPickupOrderBadge: snapshot.pendingPickupOrderBadge === 1,
    internalTestActivityVisible: snapshot.internalTestActivityVisible === 1,
    currentStoreManager,
    storeManagerStatus: currentStoreManager ? 'manager' : 'not-manager',
    ...(!currentStoreManager && { storeManagerDashboard: null }),
    backpack: backpackOf(wallets),
    income: snapshot.incomeState ?? null,
    referral: snapshot.referral ?? null,
    productionRate: summary.productionRate ?? null,
    mineProductionRate: summary.mineProductionRate ?? null,
    friendCount: summary.friendCount ?? null,
    mineFriendCount: summary.mineFriendCount ?? null,
    cardSummary: summary.card ?? null,
    cardCount: typeof activatable === 'number' ? activatable : null,
    cards: cards ?? [],
    cardMines: mines ?? [],
    mineCount: Array.isArray(mines) ? mines.filter(mine => mine.status === 'ACTIVE').length : null,
    congVeinSummary: snapshot.congVeinSummary ?? null,
  }
}

/** What screens see of an applied snapshot. */
export const publishedFields = (snapshot: BootstrapSnapshot, clock: Clock): Partial<SessionState> => {
  const { user, wallets = [], publicConfig = {}, serverTime } = snapshot
  return {
    user,
    wallets,
    serverClock: serverTime === undefined ? null : startServerClock(serverTime, clock),
    officialQqGroup: trimmedText(snapshot.officialQqGroup) ?? trimmedText(publicConfig['app.official-qq-group']),
    ...retiredFields(snapshot),
  }
}
