import { Dec, type Amount } from '../../../kit'
import type { Outcome, Stake } from '../rooms/round'

/** The part of what was lost that goes to those who escaped. */
const SHARED_PERCENT = 97

/**
 * Who was in another room gets the stake back and a share of what the hit room lost, by the size of the stake. Candy and
 * gold count one to one. Immunity gives a part of a lost stake back.
 */
export const settleEscape = (
  stakes: readonly Stake[],
  hit: number,
  immunityOf: (userId: number) => Amount,
): Map<Stake, Outcome> => {
  const outcomes = new Map<Stake, Outcome>()
  let lost = Dec.zero
  for (const stake of stakes) {
    if (stake.room !== hit) continue
    const refund = stake.total.percent(immunityOf(stake.user.id)).cut(8)
    lost = lost.plus(stake.total.minus(refund))
    outcomes.set(stake, { roomResult: 0, payout: refund, refund })
  }
  const safe = stakes.filter(({ room }) => room !== hit)
  const staked = Dec.sum(safe.map(({ total }) => total))
  for (const stake of safe) {
    const share = lost.percent(SHARED_PERCENT).times(stake.total).over(staked).cut(8)
    outcomes.set(stake, { roomResult: 1, payout: stake.total.plus(share), refund: Dec.zero })
  }
  return outcomes
}
