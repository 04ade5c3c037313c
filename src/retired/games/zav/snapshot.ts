/*
 * Checks what a player gets to see: the public state, the player's own bets and wallet, and the
 * settlement of a round. The rules build on one another, from a single item through the settlement
 * and the player's part to the whole snapshot, and each level checks what the one below can't
 * know. Settled and cancelled rounds follow different rules, chosen by the settlement's status
 * before the rest is read.
 */
import { decimalUnits } from '#/core/backend/gameDecimals'

import {
  flag,
  isUnique,
  list,
  named,
  nullable,
  oneOf,
  optional,
  type Read,
  record,
  type Rule,
  where,
  whole,
} from '../../contract/rules'
import { PAYOUTS } from './config'
import {
  amount,
  game,
  gems,
  isEqual,
  isPositive,
  isTotal,
  longText,
  mode,
  roundId,
  runnerId,
  signedAmount,
  sumOf,
  text,
  time,
  totals,
  userId,
  wallet,
  zavReader,
} from './fieldRules'
import { placing, publicState } from './state'

const item = record(
  {
    mode,
    betAmount: where(amount, isPositive),
    amount,
    won: named('item.won', nullable(flag)),
    multiplier: amount,
    runnerId,
    payoutAmount: amount,
    refundAmount: amount,
  },
  (bet, at) => {
    // Both fields state the same stake, and the multiplier must be the fixed one for the item's
    // mode.
    at.must(isEqual(bet.amount, bet.betAmount), 'item.amount')
    at.must(isEqual(bet.multiplier, PAYOUTS[bet.mode]), 'item.multiplier')
  },
)
type Item = Read<typeof item>

/**
 * A cancelled round has no winner: won is null, nothing is paid out and the whole stake comes
 * back.
 */
const isRefunded = ({ won, payoutAmount, refundAmount, betAmount }: Item) =>
  won === null && isEqual(payoutAmount, '0') && isEqual(refundAmount, betAmount)

const isDecided = (bet: Item, championId: number | null) => {
  // A champion bet wins if its runner is the champion, a not-champion bet if it isn't. With
  // champion 5, a not-champion bet on runner 3 compares false with false and wins.
  const isWin = (bet.runnerId === championId) === (bet.mode === 'champion')
  return bet.won === isWin && isEqual(bet.refundAmount, '0') && (isWin || isEqual(bet.payoutAmount, '0'))
}

const settlementOf = (isCancelled: boolean) =>
  record(
    {
      gameCode: game,
      assetCode: named('settlement status/asset', gems),
      status: named('settlement status/asset', oneOf('SETTLED', 'CANCELLED')),
      ...placing(isCancelled),
      items: named('settlement items', list(item, 1, 12)),
      totalBetAmount: amount,
      payoutAmount: amount,
      refundAmount: amount,
      profitAmount: signedAmount,
      lossAmount: optional(amount),
      congBaoReward: optional(amount),
      cancelReason: nullable(longText),
      refundId: nullable(longText),
      refundStatus: named('refund status', oneOf('REFUNDED', null)),
      userId,
      settlementId: text,
      roundId,
      roundNumber: text,
      ruleVersion: text,
      settledAt: time,
      privateRevision: whole(),
      wallet,
    },
    (read, at) => {
      const { items, championId, lossAmount, congBaoReward } = read
      // If a cancelled round has neither ranking nor champion, both sides are null and agree.
      at.must((read.ranking?.[0] ?? null) === championId, 'settlement champion')
      // Each mode and runner may appear once, which is why twelve items, two modes by six runners,
      // are the most.
      at.must(isUnique(items.map(bet => `${bet.mode}:${bet.runnerId}`)), 'duplicate settlement items')
      if (isCancelled) at.must(items.every(isRefunded), 'cancelled item')
      else
        at.must(
          items.every(bet => isDecided(bet, championId)),
          'settled item',
        )

      const [bet, payout, refund] = [read.totalBetAmount, read.payoutAmount, read.refundAmount].map(decimalUnits)
      const areSums =
        sumOf(items.map(({ betAmount }) => betAmount)) === bet &&
        sumOf(items.map(({ payoutAmount }) => payoutAmount)) === payout &&
        sumOf(items.map(({ refundAmount }) => refundAmount)) === refund
      // Profit is payout plus refund minus stake. A stake of 10 with a payout of 57 gives 47 and a
      // loss of 0; without a payout it gives -10 and a loss of 10.
      const profit = sumOf([read.payoutAmount, read.refundAmount]) - decimalUnits(read.totalBetAmount)
      at.must(areSums && decimalUnits(read.profitAmount) === profit, 'settlement totals')
      // A cancelled round gives every stake back, so it loses nothing either.
      const loss = profit < 0n ? -profit : 0n
      at.must(lossAmount === undefined || decimalUnits(lossAmount) === loss, 'settlement lossAmount')
      at.must(!isCancelled || isEqual(congBaoReward ?? '0', '0'), 'cancelled congBaoReward')
      // Refund status, refund id and cancel reason must all be set for a cancelled round and all
      // be null for a settled one.
      const refunding = [read.refundStatus, read.refundId, read.cancelReason]
      at.must(
        refunding.every(field => (field !== null) === isCancelled),
        'refund status',
      )
    },
  )

export type ZavSettlement = Read<ReturnType<typeof settlementOf>>
/**
 * The status is read from the raw value, since the rule has to be chosen before it can run. Null
 * or undefined goes to the settled form, whose rule then judges it.
 */
const settlement: Rule<ZavSettlement> = (value, at, row) =>
  settlementOf((value as { status?: unknown } | null | undefined)?.status === 'CANCELLED')(value, at, row)
export const parseZavSettlement = zavReader('object', settlement)

const me = record(
  {
    totals,
    totalBetAmount: amount,
    settlement: nullable(settlement),
    privateRevision: whole(),
    bettingAllowed: flag,
    bettingDisabledReason: nullable(longText),
    wallet,
  },
  ({ settlement: settled, ...own }, at) => {
    at.must(isTotal(own.totalBetAmount, own.totals), 'totalBetAmount')
    if (!settled) return
    // A settlement may not be newer than the state that contains it, and both must state the same
    // total stake.
    const isCurrent = settled.privateRevision <= own.privateRevision
    at.must(isCurrent && isEqual(settled.totalBetAmount, own.totalBetAmount), 'me.settlement')
  },
)
export const parseZavMe = zavReader('me', me)

const snapshot: Rule<Read<typeof publicState> & { me: Read<typeof me> }> = (value, at, row) => {
  // The public state and the player's part lie side by side in one reply, so the same value is
  // read twice.
  const state = publicState(value, at, row)
  const { me: own } = record({ me })(value, at, row)
  const { round, enabled, ready, openingHours } = state
  const settled = own.settlement
  // With no current round the ids can't match, so a settlement is then refused as well.
  const isOfRound = settled?.roundId === round?.roundId && settled?.ruleVersion === round?.ruleVersion
  at.must(!settled || isOfRound, 'me.settlement.round')
  // Betting may be allowed only if the game is enabled and ready, within opening hours and in the
  // BETTING phase. The reverse isn't required: a player may be barred while betting is open.
  const isOpen = enabled && ready && openingHours.open && round?.phase === 'BETTING'
  at.must(!own.bettingAllowed || isOpen, 'bettingAllowed')
  return { ...state, me: own }
}
export type ZavSnapshot = Read<typeof snapshot>
export const parseZavSnapshot = zavReader('object', snapshot)
