import { dayOf, Dec, isoTime, MINUTE, momentOf, type Clock, type Day, type User } from '../../../kit'
import type { BetAsset } from '../stakes'

/** What became of a player's whole stake. */
export interface Outcome {
  /** 0 lost, 1 won. */
  roomResult: 0 | 1
  /** What comes back, the stake included. */
  payout: Dec
  /** A part of a lost stake that was given back. */
  refund: Dec
}

/** All that one player has bet in a round; always one room and one asset. */
export interface Stake {
  readonly user: User
  readonly asset: BetAsset
  room: number
  total: Dec
  outcome?: Outcome
}

export interface Round {
  readonly no: string
  /** Real time, as all times of a round. */
  readonly beganAt: number
  /** 1 waiting for players, 2 betting, 3 over. */
  status: 1 | 2 | 3
  endsAt: number
  revision: number
  readonly stakes: Map<number, Stake>
  result?: number
  settledAt?: number
}

export interface Bet {
  readonly round: Round
  readonly stake: Stake
  readonly orderNo: string
  readonly amount: Dec
  /** What the player had bet before. */
  readonly before: Dec
  readonly createdAt: number
}

/** There is about one round a minute, so the minutes of the day number those that nobody watched: "MMDDNNNN". */
export const roundNoAt = (ms: number) => numbered(dayOf(ms), minuteOfDay(ms))

const numbered = (day: Day, no: number) => day.slice(5).replace('-', '') + String(no).padStart(4, '0')
const minuteOfDay = (ms: number) => Math.floor((ms - momentOf(dayOf(ms))) / MINUTE) + 1

/** Numbers the rounds of each day without a gap. */
export class RoundNumbers {
  private day: Day = ''
  private last = 0

  constructor(private readonly clock: Clock) {}

  next() {
    const { today } = this.clock
    this.last = today === this.day ? this.last + 1 : minuteOfDay(this.clock.now())
    this.day = today
    return numbered(today, this.last)
  }
}

/** A bet's part of what its stake got; the parts of all bets add up to the whole. */
const part = ({ stake, amount, before }: Bet, whole: Dec) => {
  const upTo = (bet: Dec) => whole.times(bet).over(stake.total).cut(8)
  const end = before.plus(amount)
  return (end.equals(stake.total) ? whole : upTo(end)).minus(upTo(before))
}

export const showBet = (bet: Bet, gameCode: string, result: object) => {
  const { round, stake, orderNo, amount, createdAt } = bet
  const { outcome } = stake
  const payout = outcome ? part(bet, outcome.payout) : Dec.zero
  const profit = outcome ? payout.minus(amount) : Dec.zero
  return {
    gameCode,
    orderNo,
    roundNo: round.no,
    periodsNum: round.no,
    assetCode: stake.asset,
    status: outcome ? 'SETTLED' : 'PLACED',
    room: String(stake.room),
    betAmount: amount,
    payoutAmount: payout,
    profitAmount: profit,
    lossAmount: profit.isBelow(0) ? profit.negated() : Dec.zero,
    immunityRefund: outcome ? part(bet, outcome.refund) : Dec.zero,
    createdAt: isoTime(createdAt),
    ...(outcome && { roomResult: outcome.roomResult, settledAt: isoTime(round.settledAt ?? createdAt), ...result }),
  }
}
