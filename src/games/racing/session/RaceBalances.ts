import { SingleFlight } from '#/core/async/SingleFlight'

import type { RaceAsset } from '../protocol/round'
import type { DfjcMe, DfjcWallet } from '../protocol/state'
import type { RaceLink } from './RaceLink'

const isRaceAsset = (asset: string): asset is RaceAsset => asset === 'CANDY' || asset === 'GOLD'

/** The newest balance of each asset, from whichever side it came. */
export class RaceBalances {
  private readonly held = new Map<string, DfjcWallet>()
  private reads = this.newReads()

  constructor(private readonly link: RaceLink) {}

  /** A read of an earlier activation is not waited for. */
  reset() {
    this.reads = this.newReads()
  }

  /** With `handOver` a newer balance also reaches the rest of the app. */
  keep(wallet: DfjcWallet, handOver: boolean): boolean {
    const { assetCode, walletVersion } = wallet
    if (!isRaceAsset(assetCode) || !/^\d+$/.test(walletVersion)) return false
    const held = this.held.get(assetCode)
    if (held && BigInt(held.walletVersion) >= BigInt(walletVersion)) return false
    this.held.set(assetCode, wallet)
    if (handOver) this.link.options.applyWallet(wallet)
    return true
  }

  observe(wallet: DfjcWallet, handOver = false) {
    const { snapshot } = this.link.getSnapshot()
    if (!this.link.options.isSessionCurrent() || !this.keep(wallet, handOver) || !snapshot) return
    this.link.publish({ snapshot: { ...snapshot, me: this.over(snapshot.me) } })
  }

  over(me: DfjcMe): DfjcMe {
    return {
      ...me,
      wallets: { ...me.wallets, ...Object.fromEntries(this.held) },
      wallet: this.held.get(me.wallet.assetCode) ?? me.wallet,
    }
  }

  refresh = () => this.reads.rerun()

  private newReads() {
    return new SingleFlight(async () => {
      const isAlive = this.link.mark()
      if (!isAlive()) return
      try {
        const wallets = await this.link.options.readWallets()
        if (isAlive()) for (const wallet of wallets) this.observe(wallet, true)
      } catch {
        // The next change brings the balances too.
      }
    })
  }
}
