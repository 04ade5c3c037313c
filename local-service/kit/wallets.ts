import type { Clock } from './clock'
import { Dec, type Amount } from './dec'
import { refuse } from './refusal'
import { isoTime } from './time'
import { personOf, type User, type Users } from './users'

export const ASSETS = { EQUITY: '股权', CANDY: '糖果', GOLD: '金币', COUPON: '购物券' } as const
export type Asset = keyof typeof ASSETS
export const assetCodes = Object.keys(ASSETS) as Asset[]

export interface Wallet {
  readonly available: Dec
  readonly frozen: Dec
  readonly version: number
}

/** What a change of a balance is about. */
export interface Entry {
  /** Such as "SHOP_BUY". */
  changeType: string
  /** The user's own words for it. */
  description: string
  /** Found again in the push and in the ledger; made up when absent. */
  businessNo?: string
  sourceType?: string
  sender?: User
  receiver?: User
}

export interface LedgerRow {
  id: string
  assetCode: Asset
  direction: 'IN' | 'OUT'
  occurredAt: number
  [shown: string]: unknown
}

const EMPTY: Wallet = { available: Dec.zero, frozen: Dec.zero, version: 0 }

/** All balances. Every change writes its ledger row, raises the version and announces itself, in one step. */
export class Wallets {
  private readonly wallets = new Map<string, Wallet>()
  private readonly ledgers = new Map<number, LedgerRow[]>()
  private written = 0

  constructor(
    private readonly clock: Clock,
    private readonly users: Users,
    private readonly push: (userId: number, name: string, data: unknown) => void,
  ) {}

  of(userId: number, asset: Asset): Wallet {
    return this.wallets.get(`${userId}:${asset}`) ?? EMPTY
  }

  /** Adds a signed amount to what is available; refuses when there is too little. */
  book(userId: number, asset: Asset, change: Amount, entry: Entry): Wallet {
    return this.change(userId, asset, Dec.of(change), Dec.zero, entry)
  }

  /** Moves an amount from the available balance to the frozen one; a negative amount sets it free. */
  freeze(userId: number, asset: Asset, amount: Amount, entry: Entry): Wallet {
    return this.change(userId, asset, Dec.of(amount).negated(), Dec.of(amount), entry)
  }

  /** Newest first. */
  ledger(userId: number): readonly LedgerRow[] {
    return this.ledgers.get(userId)?.toReversed() ?? []
  }

  /** The four wallets as the home record and the shop list them. */
  list(userId: number) {
    return assetCodes.map(asset => {
      const { available, version } = this.of(userId, asset)
      return { asset_code: asset, available, version }
    })
  }

  private change(userId: number, asset: Asset, change: Dec, frozenChange: Dec, entry: Entry): Wallet {
    const before = this.of(userId, asset)
    const after = {
      available: before.available.plus(change),
      frozen: before.frozen.plus(frozenChange),
      version: before.version + 1,
    }
    if (after.available.isBelow(0) || after.frozen.isBelow(0)) {
      refuse('INSUFFICIENT_BALANCE', `${ASSETS[asset]}余额不足`)
    }
    if (change.isZero && frozenChange.isZero) return before
    this.wallets.set(`${userId}:${asset}`, after)
    const no = ++this.written
    const businessNo = entry.businessNo ?? `${entry.changeType}-${no}`
    if (!change.isZero) this.write(userId, asset, change, before, after, businessNo, entry, no)
    const data = {
      userId,
      assetCode: asset,
      available: after.available,
      frozen: after.frozen,
      walletVersion: String(after.version),
      changeType: entry.changeType,
      businessNo,
      availableDelta: change,
      frozenDelta: frozenChange,
      availableBefore: before.available,
      availableAfter: after.available,
      frozenBefore: before.frozen,
      frozenAfter: after.frozen,
    }
    this.push(userId, 'updateUserCapital', data)
    this.push(userId, 'WALLET_CHANGED', data)
    return after
  }

  private write(
    userId: number,
    asset: Asset,
    change: Dec,
    before: Wallet,
    after: Wallet,
    businessNo: string,
    entry: Entry,
    no: number,
  ) {
    const comesIn = change.isAbove(0)
    const row: LedgerRow = {
      id: `L${no}`,
      assetCode: asset,
      direction: comesIn ? 'IN' : 'OUT',
      businessNo,
      assetName: ASSETS[asset],
      amount: comesIn ? change : change.negated(),
      changeAmount: change,
      balanceBefore: before.available,
      balanceAfter: after.available,
      changeType: entry.changeType,
      sourceType: entry.sourceType ?? null,
      description: entry.description,
      occurredAt: this.clock.now(),
      sender: entry.sender ? personOf(entry.sender) : null,
      receiver: entry.receiver ? personOf(entry.receiver) : null,
    }
    const rows = this.ledgers.get(userId)
    if (rows) rows.push(row)
    else this.ledgers.set(userId, [row])
  }
}

export const showLedgerRow = (row: LedgerRow) => ({ ...row, occurredAt: isoTime(row.occurredAt) })
