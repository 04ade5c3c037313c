import type { WalletRecord } from '#/core/session/types'
import type { VersionedBalance } from '#/core/session/wallets/Wallets'
import { decimalVersion, isSameBalance, walletVersion } from '#/core/session/wallets/walletVersions'

import type { TribeWalletVersions } from './fieldRules'

export interface TribeBalances {
  gemBalance?: string
  fireBalance?: string
  fireFrozen?: string
  hideBalance?: string
  pointBalance?: string
}

/** The same balances, as the session's wallets name them and as the tribe's pages do. */
export const tribeWalletFields = [
  ['GEM', 'gemBalance'],
  ['FIRE_CRYSTAL', 'fireBalance'],
  ['HIDE', 'hideBalance'],
  ['TRIBE_POINT', 'pointBalance'],
] as const

/** What a tribe reply says about the user's wallets; a balance without its version says nothing. */
export const versionedBalances = (balances: TribeBalances, versions: TribeWalletVersions): VersionedBalance[] =>
  tribeWalletFields.flatMap(([assetCode, field]) => {
    const versionText = decimalVersion(versions[assetCode])
    const available = balances[field]
    if (versionText === null || available === undefined) return []
    return { assetCode, available, versionText, ...(assetCode === 'FIRE_CRYSTAL' && { frozen: balances.fireFrozen }) }
  })

/** Brings a page's balances up to the session's wallets where those are newer; the very same page when none is. */
export const projectTribeWallets = <Page extends TribeBalances & { walletVersions?: TribeWalletVersions }>(
  page: Page,
  wallets: readonly WalletRecord[],
): Page => {
  let projected = page
  for (const [assetCode, field] of tribeWalletFields) {
    const wallet = wallets.find(row => row.assetCode === assetCode)
    const version = wallet && walletVersion(wallet)
    if (!wallet || version == null) continue
    const frozen = assetCode === 'FIRE_CRYSTAL' ? wallet.frozen : undefined
    if (assetCode === 'FIRE_CRYSTAL' && frozen === undefined) continue
    const shown = page.walletVersions?.[assetCode]
    const shownFrozen = assetCode === 'FIRE_CRYSTAL' ? page.fireFrozen : undefined
    if (shown !== undefined) {
      if (BigInt(version) < BigInt(shown)) continue
      const isSame =
        isSameBalance(page[field], wallet.available) &&
        (shownFrozen === undefined || isSameBalance(shownFrozen, frozen))
      // At one version, two balances can't both be true: the page's own stands.
      if (BigInt(version) === BigInt(shown) && !isSame) continue
    }
    if (shown === version && page[field] === wallet.available && shownFrozen === frozen) continue
    projected = {
      ...projected,
      [field]: wallet.available,
      ...(frozen !== undefined && { fireFrozen: frozen }),
      walletVersions: { ...projected.walletVersions, [assetCode]: version },
    }
  }
  return projected
}
