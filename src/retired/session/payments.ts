import type { Methods } from '#/core/backend/commands/table'
import { failureOutcome } from '#/core/backend/failureOutcome'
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

/** Sends a move under a business number. Until it succeeds or is refused for good it goes out again under its first number. */
export const numberedMoves = (core: SessionCore) => {
  const open = new Map<string, string>()
  core.epochStarted.subscribe(() => open.clear())

  return async (purpose: string, what: string, send: (businessNo: string) => Promise<unknown>) => {
    const key = `${purpose}:${what}`
    const number = open.get(key) ?? businessNo(purpose)
    const mark = core.mark()
    open.set(key, number)
    try {
      const reply = await mark.still(send(number))
      open.delete(key)
      return reply
    } catch (failure) {
      if (!mark.ended && failureOutcome(failure) === 'refused') open.delete(key)
      throw failure
    }
  }
}

export type NumberedMove = ReturnType<typeof numberedMoves>

const isItem = (row: unknown): row is BackpackItem =>
  isRecord(row) && [row.assetCode, row.assetName, row.balance].every(value => typeof value === 'string')

/** Moves of gems and other valuables, and what the user has of them. */
export const paymentOperations = (
  core: SessionCore,
  wallets: Wallets,
  commands: Methods<typeof CLOSED_COMMANDS>,
  move: NumberedMove,
) => {
  const takeGems = async (step: Promise<unknown>, field: 'gemBalance' | 'balance') => {
    const reply = await core.mark().still(step)
    if (isRecord(reply) && typeof reply[field] === 'string') wallets.applyGems(reply[field])
    return reply
  }

  /** What the user owns; where the wallets know a newer balance, that one. */
  const getBackpack = async () => {
    const reply = await core.mark().still(commands.getBackpack())
    const items = (isRecord(reply) && Array.isArray(reply.items) ? reply.items : []).filter(isItem)
    const userId = typeof core.snapshot?.user.id === 'number' ? core.snapshot.user.id : undefined
    for (const { assetCode, balance: available } of items) {
      if (available !== wallets.balanceOf(assetCode)?.available) wallets.apply({ userId, assetCode, available })
    }
    const backpack = items.map(item => {
      const held = wallets.balanceOf(item.assetCode)
      return held?.versionText === undefined ? item : { ...item, balance: held.available }
    })
    core.publish({ backpack })
    return backpack
  }

  const thenRead = async (step: Promise<unknown>, ...reads: (() => Promise<unknown>)[]) => {
    const reply = await step
    // The next push brings the balances too.
    for (const read of reads) read().catch(() => undefined)
    return reply
  }

  return {
    getBackpack,

    sendGemGift: (userNo: string, number: number | string) =>
      takeGems(
        move('app-gift', `${userNo}:${number}`, no => commands.giftGems(userNo, number, no)),
        'gemBalance',
      ),

    claimDailyTaskReward: (taskCode: string) => takeGems(commands.claimDailyTaskReward(taskCode), 'balance'),
    claimDailyTaskExtraReward: () => takeGems(commands.claimDailyTaskExtraReward(), 'balance'),

    contributeVireZiva: (assetCode: string, amount: string) => {
      const purpose = assetCode === 'CONG_BAO' ? 'soul-cong' : 'soul-wucai'
      const send = (no: string) => commands.contributeVireZiva(no, assetCode, amount)
      return thenRead(move(purpose, `${assetCode}:${amount}`, send), wallets.refresh, getBackpack)
    },

    depositCongBaoFountain: (amount: string) =>
      thenRead(
        move('fountain-in', amount, no => commands.depositCongBaoFountain(no, amount)),
        wallets.refresh,
      ),

    withdrawCongBaoFountain: (amount: string) =>
      thenRead(
        move('fountain-out', amount, no => commands.withdrawCongBaoFountain(no, amount)),
        wallets.refresh,
      ),
  }
}
