/*
 * Folds one pushed stake into the snapshot on screen, so that a whole page needn't be read for
 * each bet. An increment is first checked for kind, round, revision and room; one that fails
 * returns the very snapshot it was given. What passes updates the bettor, perhaps the user's own
 * stake, and then the totals, either from the server's figures or by moving the stake between
 * pools. Snapshots are copied, not changed.
 */
import type { AmountText } from '#/core/backend/walletAmounts'
import { betAsset, countValue, isDigits, type LooseRecord, stringValue } from '#/games/kit/page/looseValues'
import { applyAuthoritativeRoomOptions } from '#/games/kit/page/roomOptions'

import { addTransportAmounts, amountValue, hasEnoughTransportAmount, subtractTransportAmounts } from './amounts'
import { revisionValue, type TransportPageSnapshot } from './page'
import { type BySide, roomByShip, roomKey, shipForRoom, ships, type TransportShip } from './sides'

/** One bettor's new stake, as it is pushed while a round is open. */
export type TransportIncrement = LooseRecord

export interface MergedIncrement {
  snapshot: TransportPageSnapshot
  /** Something may have been missed: a whole page is needed. */
  needsRefresh: boolean
}

const BET = 1

/**
 * Takes its values by position, so `ships` must list holy before night; a side without a value
 * keeps its old one.
 */
const asSides = <Value>([holy, night]: readonly Value[], before: BySide<Value>): BySide<Value> => ({
  holy: holy ?? before.holy,
  night: night ?? before.night,
})

const moveStake = (
  pools: BySide<AmountText>,
  from: { ship: TransportShip | null; amount: AmountText },
  to: { ship: TransportShip; amount: AmountText },
): BySide<AmountText> => {
  const left = from.ship ? { ...pools, [from.ship]: subtractTransportAmounts(pools[from.ship], from.amount) } : pools
  // Adds to `left`, not `pools`: a raise from 10 to 15 on a pool of 30 must go through 20 to reach
  // 35.
  return { ...left, [to.ship]: addTransportAmounts(left[to.ship], to.amount) }
}

export const mergeTransportIncrement = (
  snapshot: TransportPageSnapshot,
  increment: TransportIncrement,
  userId: number | string | null | undefined,
): MergedIncrement => {
  const { type, periodsNum, revision: told, betOptionsInfo } = increment
  const refused = { snapshot, needsRefresh: true }
  // An increment that names no period is taken as one of the current round.
  const isOfOtherRound = typeof periodsNum === 'string' && periodsNum !== snapshot.period
  if (countValue(type) !== BET || isOfOtherRound) return refused

  const isNumbered = told !== undefined && told !== null
  if (isNumbered && !isDigits(stringValue(told))) return refused
  // Without a number the snapshot's own revision stays, so `steps` is 0 and the gap has to be
  // assumed below.
  const revision = revisionValue(told, snapshot.revision)
  const steps = BigInt(revision) - BigInt(snapshot.revision)
  // A repeat or a latecomer is already covered by the snapshot, so it costs no refresh. With 3
  // shown, 3 is dropped, 4 follows on and 5 leaves a gap.
  if (isNumbered && steps <= 0n) return { snapshot, needsRefresh: false }
  const hasGap = !isNumbered || steps > 1n

  const bettor = stringValue(increment.userId)
  const room = roomKey(increment.roomId)
  const ship = shipForRoom(room)
  if (!bettor || room === null || !ship) return refused
  const amount = amountValue(increment.betAmount)
  // `amount` is the whole stake, not what was added; a message that tells of less than the known
  // stake is late and must not lower it.
  const isOwn = userId != null && bettor === String(userId) && hasEnoughTransportAmount(amount, snapshot.currentBet)
  const merged: TransportPageSnapshot = {
    ...snapshot,
    revision,
    participantBets: new Map(snapshot.participantBets).set(bettor, { room, amount }),
    ...(isOwn && {
      selectedShip: ship,
      currentBet: amount,
      myAssetCode: betAsset(increment.assetCode) ?? snapshot.myAssetCode,
    }),
  }

  const { applied, pools, counts } = applyAuthoritativeRoomOptions({
    value: betOptionsInfo,
    roomKeys: ships.map(side => roomByShip[side]),
    pools: ships.map(side => snapshot.pools[side]),
    counts: ships.map(side => snapshot.roomCounts[side]),
    formatAmount: amountValue,
  })
  if (applied) {
    const totals = { pools: asSides(pools, snapshot.pools), roomCounts: asSides(counts, snapshot.roomCounts) }
    return { snapshot: { ...merged, ...totals }, needsRefresh: hasGap }
  }

  // Read from the old snapshot, since `merged` already holds the new stake under this bettor.
  const before = snapshot.participantBets.get(bettor)
  // Nobody knows whether a newcomer's stake is in the totals already.
  if (!before) return { snapshot: merged, needsRefresh: true }
  const from = { ship: shipForRoom(before.room), amount: before.amount }
  return { snapshot: { ...merged, pools: moveStake(snapshot.pools, from, { ship, amount }) }, needsRefresh: hasGap }
}
