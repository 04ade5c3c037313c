/*
 * Keeps the bets and the progress of a race in memory. A Player gathers stakes through add, and
 * settle turns them into a Settlement by way of the rules. A Race holds its players by number, its
 * phase and its times, and derives its plan from the ranking.
 */
import { randomBytes } from 'node:crypto'
import { Dec, type User } from '../../../kit'
import { type Plan, planRace } from './plan'
import type { BetAsset } from '../stakes'
import { type Choice, settleStake, type SettledStake, type Stake } from './rules'

export type Phase = 'BETTING' | 'RACING' | 'SETTLING' | 'SETTLED' | 'CANCELLED'

export interface Settlement {
  id: string
  items: SettledStake[]
  payout: Dec
  refund: Dec
}

/** All that one player has bet on a race; always one asset. */
export class Player {
  readonly stakes: Stake[] = []
  settlement: Settlement | undefined

  constructor(
    readonly user: User,
    readonly asset: BetAsset,
  ) {}

  on = ({ mode, option }: Choice) => this.stakes.find(stake => stake.mode === mode && stake.option === option)

  get total() {
    return Dec.sum(this.stakes.map(({ amount }) => amount))
  }

  /**
   * Repeated bets on one option merge: 10 and then 20 on the same choice leave a single stake of
   * 30.
   */
  add(choice: Choice, amount: Dec) {
    const stake = this.on(choice)
    if (stake) stake.amount = stake.amount.plus(amount)
    else this.stakes.push({ ...choice, amount })
  }

  /**
   * A null ranking gives refunds instead of payouts. Each call makes a new id and replaces the
   * settlement kept here.
   */
  settle(ranking: readonly number[] | null) {
    const items = this.stakes.map(stake => settleStake(stake, ranking))
    const payout = Dec.sum(items.map(item => item.payout))
    const refund = Dec.sum(items.map(item => item.refund))
    this.settlement = { id: `zs-${randomBytes(8).toString('hex')}`, items, payout, refund }
    return this.settlement
  }
}

/** One race. Its times are real until it is over. */
export class Race {
  readonly id = `zav-${randomBytes(16).toString('hex')}`
  readonly players = new Map<number, Player>()
  phase: Phase = 'BETTING'
  betCloseAt = 0
  startAt = 0
  finishAt = 0
  nextAt: number | null = null
  settledAt = 0
  ranking: readonly number[] | null = null
  private drawn: Plan | undefined

  constructor(readonly no: string) {}

  get isOver() {
    return this.phase === 'SETTLED' || this.phase === 'CANCELLED'
  }

  /** Drawn when somebody looks: most races of the past are never seen again. */
  get plan(): Plan | null {
    // Even if the ranking is set early, the plan that would reveal it stays null during betting.
    if (!this.ranking || this.phase === 'BETTING') return null
    // Kept after the first look, so ranking, startAt and finishAt must be final by then.
    return (this.drawn ??= planRace(this.ranking, this.finishAt - this.startAt))
  }
}
