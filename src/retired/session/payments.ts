import type { Methods } from '#/core/backend/commands/table'
import { BackendError } from '#/core/backend/errors'
import { isRecord } from '#/core/read/fields'
import type { SessionCore } from '#/core/session/life/SessionCore'
import type { BackpackItem } from '#/core/session/types'
import type { Wallets } from '#/core/session/wallets/Wallets'

import type { CLOSED_COMMANDS } from './commands'

const businessNo = (purpose: string) => {
  const now = new Date()
  const day = now.toISOString().slice(0, 10).replaceAll('-', '')
  return `${purpose}-${day}-${now.getTime().toString(36)}${Math.random().toString(36).slice(2, 8)}`
}

const isUncertain = (failure: unknown) => !(failure instanceof BackendError) || failure.code === 'NETWORK_ERROR'

const isItem = (row: unknown): row is BackpackItem =>
  isRecord(row) && [row.assetCode, row.assetName, row.balance].every(value => typeof value === 'string')

/** Moves of gems and other valuables. A move whose outcome is open goes out again under its first number. */
export const paymentOperations = (core: SessionCore, wallets: Wallets, commands: Methods<typeof CLOSED_COMMANDS>) => {
  const open = new Map<string, string>()
  core.epochStarted.subscribe(() => open.clear())

  const pay = async (purpose: string, what: string, send: (businessNo: string) => Promise<unknown>) => {
    const key = `${purpose}:${what}`
    const number = open.get(key) ?? businessNo(purpose)
    const mark = core.mark()
    open.set(key, number)
    try {
      const reply = await mark.still(send(number))
      open.delete(key)
      return reply
    } catch (failure) {
      if (!mark.ended && !isUncertain(failure)) open.delete(key)
      throw failure
    }
  }

  const applyGems = (reply: unknown) => {
    if (isRecord(reply) && typeof reply.gemBalance === 'string') wallets.applyGems(reply.gemBalance)
    return reply
  }

  const thenReadWallets = (reply: unknown) => {
    // The next push brings the balances too.
    wallets.refresh().catch(() => undefined)
    return reply
  }

  return {
    sendGemGift: async (userNo: string, number: number | string) =>
      applyGems(await pay('app-gift', `${userNo}:${number}`, no => commands.giftGems(userNo, number, no))),

    openCongVein: async (productCode: string) =>
      applyGems(await pay('app-cong', productCode, no => commands.openCongVein(no, productCode))),

    contributeVireZiva: async (assetCode: string, amount: string) => {
      const purpose = assetCode === 'CONG_BAO' ? 'soul-cong' : 'soul-wucai'
      const send = (no: string) => commands.contributeVireZiva(no, assetCode, amount)
      return thenReadWallets(await pay(purpose, `${assetCode}:${amount}`, send))
    },

    depositCongBaoFountain: async (amount: string) =>
      thenReadWallets(await pay('fountain-in', amount, no => commands.depositCongBaoFountain(no, amount))),

    withdrawCongBaoFountain: async (amount: string) =>
      thenReadWallets(await pay('fountain-out', amount, no => commands.withdrawCongBaoFountain(no, amount))),

    /** What the user owns; where the wallets know a newer balance, that one. */
    getBackpack: async () => {
      const reply = await core.mark().still(commands.getBackpack())
      const items = (isRecord(reply) && Array.isArray(reply.items) ? reply.items : []).filter(isItem)
      const backpack = items.map(item => {
        const held = wallets.held(item.assetCode)
        return held?.versionText === undefined ? item : { ...item, balance: held.available }
      })
      core.publish({ backpack })
      return backpack
    },
  }
}
