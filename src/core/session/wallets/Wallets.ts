import { BackendError } from '#/core/backend/errors'
import type { RealtimeCommand } from '#/core/backend/codec/realtimeCommand'
import { apiLog, failureForLog } from '#/core/backend/startupLog'
import { isRecord } from '#/core/read/fields'

import { ACCOUNT, guarded } from '../life/guarded'
import type { SessionCore } from '../life/SessionCore'
import { readWallets } from '../snapshot/normalize'
import { backpackOf } from '../snapshot/publishedFields'
import type { ServerRecord, WalletChange, WalletRecord } from '../types'
import { ownAsset } from './ownAssets'
import { mergeWalletSnapshots, walletFromPush, walletOwnerMatches, walletVersion } from './walletVersions'

const GEM = 'GEM'
const MAX_ANNOUNCED = 500
const CHANGE_FIELDS = [
  'changeType',
  'businessNo',
  'availableDelta',
  'frozenDelta',
  'availableBefore',
  'availableAfter',
  'frozenBefore',
  'frozenAfter',
]

export interface DfjcWallet {
  assetCode: string
  availableBalance: string
  walletVersion: string
}

export interface VersionedBalance {
  assetCode: string
  available: string
  frozen?: string
  versionText: string
}

/** The number beside a version text, while a number can hold it. */
export const versionNumber = (versionText: string) => {
  const version = Number(versionText)
  return Number.isSafeInteger(version) ? version : undefined
}

const changeKey = (data: ServerRecord, businessNo: string | undefined, commandId: string | undefined) => {
  if (businessNo) return JSON.stringify([data.assetCode, ...CHANGE_FIELDS.map(field => data[field] ?? null)])
  return commandId ? `${String(data.assetCode)}:${commandId}` : null
}

/**
 * The user's balances. They come from many sides that overtake one another: a newer version replaces a balance, an
 * older one never does, and a change that can't be judged makes the whole list be read again.
 */
export class Wallets {
  private refreshes = 0
  private isReloadPending = false
  private readonly listeners = new Map<(change: WalletChange) => void, number>()
  private readonly announced = new Set<string>()

  constructor(private readonly core: SessionCore) {
    core.epochStarted.subscribe(() => {
      this.listeners.clear()
      this.announced.clear()
    })
  }

  /** Replaces the whole list; what may go into it is decided before. */
  write(wallets: WalletRecord[]) {
    const { core } = this
    const gemBalance = wallets.find(row => row.assetCode === GEM)?.available
    const withGems = (vein: ServerRecord | null | undefined) =>
      vein && gemBalance !== undefined ? { ...vein, gemBalance } : (vein ?? undefined)
    core.walletWrites++
    core.publish({
      wallets,
      backpack: backpackOf(wallets),
      congVeinSummary: withGems(core.published.congVeinSummary) ?? null,
    })
    core.updateSnapshot(({ summary, congVeinSummary, ...snapshot }) => ({
      ...snapshot,
      wallets,
      summary: gemBalance === undefined ? summary : { ...summary, assetBalance: gemBalance },
      congVeinSummary: withGems(congVeinSummary),
    }))
  }

  balanceOf = (assetCode: string) => this.core.published.wallets.find(row => row.assetCode === assetCode)

  /** Takes one balance from a push or a reply, if it is newer than the held one. */
  apply(update: WalletRecord) {
    const held = this.balanceOf(update.assetCode)
    const version = walletVersion(update)
    const heldVersion = held ? walletVersion(held) : null
    if (version === null && update.versionText !== undefined) return this.scheduleReload()
    if (held && version !== null && heldVersion !== null) {
      if (BigInt(version) < BigInt(heldVersion)) return
      if (BigInt(version) === BigInt(heldVersion) && !this.bringsFrozen(held, update)) return
    }
    if (update.assetCode === 'FIRE_CRYSTAL' && typeof update.frozen !== 'string') {
      this.core.walletWrites++
      return this.scheduleReload()
    }
    if (version === null && held?.versionText !== undefined) return this.scheduleReload()
    this.write(walletFromPush(this.core.published.wallets, update))
  }

  private bringsFrozen(held: WalletRecord, update: WalletRecord) {
    if (update.assetCode !== 'FIRE_CRYSTAL' || typeof update.frozen !== 'string' || held.frozen !== undefined) {
      return false
    }
    const before = [held]
    return mergeWalletSnapshots(before, [{ ...held, ...update }], false) !== before
  }

  /** A gem balance from a reply that carries no version. */
  applyGems(available: string) {
    const held = this.balanceOf(GEM)
    const userId = held?.userId ?? this.core.snapshot?.user.id
    if (typeof userId !== 'number') return
    const frozen = held?.frozen ?? '0'
    this.apply({ ...held, userId, assetCode: GEM, available, frozen, version: undefined, versionText: undefined })
  }

  applyDfjcWallet = ({ assetCode, availableBalance, walletVersion }: DfjcWallet, userIdText: string, epoch: number) => {
    const { core } = this
    const userId = core.snapshot?.user.id
    if (core.disposed || epoch !== core.epoch || core.userId !== userIdText || String(userId) !== userIdText) return
    if (assetCode !== 'CANDY' && assetCode !== 'GOLD') return
    const owner = typeof userId === 'number' ? userId : undefined
    this.apply({ userId: owner, userIdText, assetCode, available: availableBalance, versionText: walletVersion })
  }

  /** Balances with their versions from the reply of a closed feature; gives the wallets as they are right after. */
  applyVersioned = (balances: readonly VersionedBalance[]): WalletRecord[] => {
    const { core } = this
    const userId = core.snapshot?.user.id
    if (typeof userId !== 'number' || String(userId) !== core.userId) return []
    for (const { assetCode, frozen, versionText, ...balance } of balances) {
      const kept = assetCode === 'FIRE_CRYSTAL' ? undefined : (this.balanceOf(assetCode)?.frozen ?? '0')
      const version = versionNumber(versionText)
      const owner = { userId, userIdText: String(userId) }
      this.apply({ ...owner, ...balance, assetCode, frozen: frozen ?? kept, versionText, version })
    }
    return core.published.wallets
  }

  /** One reload, right after the present step, however many changes of that step asked for it. */
  scheduleReload() {
    const { core } = this
    if (this.isReloadPending || core.disposed || !core.held) return
    this.isReloadPending = true
    queueMicrotask(() => {
      this.isReloadPending = false
      // The next change or connection brings the balances too.
      if (!core.disposed && core.held) this.refresh(true).catch(() => undefined)
    })
  }

  /** The server's whole list; refuses one that holds anything of another user's. */
  readOwn(rows: unknown): WalletRecord[] {
    const userId = this.core.held?.userId
    const wallets = readWallets(rows)
    const isOwn = Array.isArray(rows) && wallets.length === rows.length
    if (isOwn && wallets.every(row => walletOwnerMatches(row, userId))) return wallets
    throw new BackendError('钱包响应与当前账号不匹配', 'PROTOCOL_ERROR')
  }

  refresh = async (force = false): Promise<WalletRecord[]> => {
    const { core } = this
    const { walletWrites } = core
    const refresh = ++this.refreshes
    const rows = await guarded(core, ACCOUNT, () => core.services.client.commands.getWallets(force))
    const wallets = this.readOwn(rows)
    const isNewest = walletWrites === core.walletWrites && refresh === this.refreshes
    const current = core.published.wallets
    const merged = mergeWalletSnapshots(current, wallets, isNewest)
    if (merged !== current) this.write(merged)
    return merged
  }

  /** Tells the ledger about a change of an own balance, once however often the push comes. */
  announce({ success, data, id }: RealtimeCommand) {
    const { core } = this
    if (core.disposed || success === false || core.userId === null || !isRecord(data)) return
    if (String(data.userIdText ?? data.userId) !== core.userId) return
    const assetCode = ownAsset(data.assetCode)
    if (!assetCode) return
    const businessNo = typeof data.businessNo === 'string' && data.businessNo ? data.businessNo : undefined
    const key = changeKey(data, businessNo, id)
    if (key !== null) {
      if (this.announced.has(key)) return
      this.announced.add(key)
      const [oldest] = this.announced
      if (this.announced.size > MAX_ANNOUNCED && oldest !== undefined) this.announced.delete(oldest)
    }
    for (const [listener, epoch] of [...this.listeners]) {
      if (epoch !== core.epoch) continue
      try {
        listener({ assetCode, businessNo })
      } catch (failure) {
        apiLog('wallet-change-listener-failed', { error: failureForLog(failure) })
      }
    }
  }

  /** Bound to one epoch: a subscriber of an earlier session hears nothing of the next. */
  subscriberOf = (epoch: number) => (listener: (change: WalletChange) => void) => {
    const { core } = this
    if (epoch !== core.epoch || !core.held) return () => undefined
    const own = (change: WalletChange) => listener(change)
    this.listeners.set(own, epoch)
    return () => void this.listeners.delete(own)
  }
}
