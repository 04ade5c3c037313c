import { isRecord } from '#/core/read/fields'

import { unknownAccount } from '../sessionErrors'
import type { BootstrapSnapshot, WalletRecord } from '../types'
import { mergeWalletSnapshots, walletFromPush } from '../wallets/walletVersions'
import { serverTimeOf } from './serverClock'

const GEM = 'GEM'

const isWallet = (row: unknown): row is WalletRecord =>
  isRecord(row) && typeof row.assetCode === 'string' && typeof row.available === 'string'

export const readWallets = (rows: unknown): WalletRecord[] => (Array.isArray(rows) ? rows.filter(isWallet) : [])

/** Only whose snapshot it is must be sure; what its parts hold is looked at where they are used. */
export const readSnapshot = (reply: unknown): BootstrapSnapshot => {
  const user = isRecord(reply) ? reply.user : null
  if (!isRecord(reply) || !isRecord(user)) throw unknownAccount()
  const { id } = user
  if (typeof id !== 'number' && typeof id !== 'string') throw unknownAccount()
  const parts = ['home', 'summary', 'incomeState', 'referral', 'congVeinSummary', 'congVeinConfig', 'publicConfig']
  const known = Object.fromEntries(parts.map(part => [part, isRecord(reply[part]) ? reply[part] : undefined]))
  return { ...reply, ...known, user: { ...user, id }, wallets: readWallets(reply.wallets) }
}

const homeWallets = (rows: unknown, userId: unknown): WalletRecord[] =>
  readWallets(
    (Array.isArray(rows) ? rows : []).filter(isRecord).map(({ asset_code, available, version }) => ({
      userId,
      assetCode: asset_code,
      available,
      frozen: '0',
      version,
    })),
  )

/** The gem balance stands in three places; they follow the wallet. */
const mirrorGems = (snapshot: BootstrapSnapshot): BootstrapSnapshot => {
  const gems = snapshot.wallets?.find(row => row.assetCode === GEM)?.available
  const { summary, congVeinSummary } = snapshot
  if (gems === undefined || snapshot.home) return snapshot
  return {
    ...snapshot,
    summary: { ...summary, assetBalance: gems },
    congVeinSummary: congVeinSummary && { ...congVeinSummary, gemBalance: gems },
  }
}

/** Brings the two forms in which the server sends a snapshot into one. */
export const normalizeBootstrapSnapshot = (snapshot: BootstrapSnapshot): BootstrapSnapshot => {
  const { home, user, wallets = [], congVeinSummary } = snapshot
  if (home) {
    const wallets = homeWallets(home.wallets, user.id)
    return { ...snapshot, wallets, serverTime: serverTimeOf(snapshot), cards: [], mines: [], summary: {} }
  }
  const held = wallets.find(row => row.assetCode === GEM)
  const gems = congVeinSummary?.gemBalance
  if (held?.versionText !== undefined) return mirrorGems(snapshot)
  if (typeof gems !== 'string') return snapshot
  if (held?.available === gems) return mirrorGems(snapshot)
  const userId = held?.userId ?? (user.id as number)
  const row = { ...held, userId, assetCode: GEM, available: gems, version: undefined, frozen: held?.frozen ?? '0' }
  return mirrorGems({ ...snapshot, wallets: walletFromPush(wallets, row) })
}

/** A snapshot can be older than the pushes that overtook it: each balance stays at its newest version. */
export const mergeSnapshots = (previous: BootstrapSnapshot | null, next: BootstrapSnapshot): BootstrapSnapshot => {
  if (!previous || previous.user.id !== next.user.id) return next
  return mirrorGems({ ...next, wallets: mergeWalletSnapshots(previous.wallets ?? [], next.wallets ?? [], true) })
}
