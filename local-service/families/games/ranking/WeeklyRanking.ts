/*
 * Ranks the players of a game by their candy stakes per week and shares a prize pool among the
 * best ten. Settled rounds arrive through count, and feed raises the pool. After the week has
 * ended, payOut books the rewards and leaves the rest, or at least the base, for the next one.
 * show reads the same scores for this week, with estimated rewards, or for last week, with the
 * paid ones.
 */
import {
  addDays,
  dayOf,
  Dec,
  dec,
  isoTime,
  momentOf,
  weekStartOf,
  type Amount,
  type Day,
  type User,
  type World,
} from '../../../kit'

interface Score {
  user: User
  total: Dec
  rounds: number
  /**
   * When the player last got a round counted; breaks ties between equal totals.
   */
  reachedAt: number
}

interface Reward {
  rankNo: number
  amount: Dec
  at: number
}

/** Shares of the pool by rank, in percent. */
const RATES = [30, 20, 12, 8, 6, 6, 5, 5, 4, 4]
/** A week begins with at least so much. */
const BASE = dec(2000)
/**
 * For places beyond the tenth.
 */
const NONE = { amount: Dec.zero, rate: 0 }

/** The players of one game by what they staked in a week, and the pool that the best ten share. */
export class WeeklyRanking {
  private readonly weeks = new Map<Day, Map<number, Score>>()
  /**
   * A week has an entry once payOut has run for it, even if nobody earned a reward; show and
   * rewardOf rely on that difference.
   */
  private readonly paid = new Map<Day, Map<number, Reward>>()
  /**
   * The week in which this ranking was created; rewards of earlier weeks are reported as not
   * started.
   */
  private readonly firstWeek: Day
  private pool = BASE
  /** Beyond what a double can hold. */
  private version = 9_007_199_254_740_993n
  private changedAt: number

  constructor(
    private readonly world: World,
    private readonly gameCode: string,
  ) {
    this.changedAt = world.clock.now()
    this.firstWeek = weekStartOf(world.clock.today)
  }

  /** A settled round; only the candy of real users counts. */
  count(user: User, candy: Dec) {
    if (user.simulated) return
    // The week is that of the settlement, so a round begun before midnight on Sunday and settled
    // after it counts for the new week.
    const scores = this.scoresOf(weekStartOf(this.world.clock.today))
    const { total, rounds } = scores.get(user.id) ?? { total: Dec.zero, rounds: 0 }
    scores.set(user.id, { user, total: total.plus(candy), rounds: rounds + 1, reachedAt: this.world.clock.now() })
  }

  /** What the game keeps of its rounds goes to the players at the end of the week. */
  feed(amount: Amount) {
    this.pool = this.pool.plus(amount)
    this.version++
    this.changedAt = this.world.clock.now()
  }

  /**
   * Meant to run once for a week that has ended: another run would take new shares from what is
   * left and replace the stored rewards.
   */
  payOut(week: Day) {
    const { clock, wallets } = this.world
    const rewards = new Map<number, Reward>()
    // Read once, so that every share is a percentage of the same amount.
    const pool = this.pool
    this.ranked(week).forEach(({ user }, at) => {
      const { amount } = this.share(at, pool)
      if (amount.isZero) return
      rewards.set(user.id, { rankNo: at + 1, amount, at: clock.now() })
      // Names game, week and user, so the booking can be traced to one reward.
      const businessNo = `WRR-${this.gameCode}-${week}-${user.id}`
      wallets.book(user.id, 'CANDY', amount, { changeType: 'WEEKLY_RANK_REWARD', description: '周榜奖励', businessNo })
    })
    this.paid.set(week, rewards)
    const left = pool.minus(Dec.sum(Array.from(rewards.values(), ({ amount }) => amount)))
    // Moves the pool to its new value through feed, which also renews version and time. With a
    // pool of 5000 and three players, 1500 + 1000 + 600 are paid and 1900 remain; the base lifts
    // that to 2000, so feed gets -3000.
    this.feed(left.max(BASE).minus(pool))
  }

  show(userId: number, type: 1 | 2) {
    const { clock } = this.world
    const thisWeek = weekStartOf(clock.today)
    // Type 2 looks at the week before the running one.
    const weekStart = type === 1 ? thisWeek : addDays(thisWeek, -7)
    const end = momentOf(addDays(weekStart, 7))
    const rewards = this.paid.get(weekStart)
    const rows = this.ranked(weekStart).map((score, at) => {
      const { amount, rate } = this.share(at, this.pool)
      // This week's reward is an estimate from the current pool and moves with it; last week's is
      // what was booked, or zero if there was none.
      const reward = type === 1 ? amount : (rewards?.get(score.user.id)?.amount ?? Dec.zero)
      return showRow(score, at + 1, reward, rate, score.user.id === userId)
    })
    return {
      gameCode: this.gameCode,
      type,
      weekStart,
      rewardFirstWeek: this.firstWeek,
      startAt: momentOf(weekStart),
      endAt: end,
      serverTime: clock.now(),
      rewardSettlementAt: isoTime(end),
      enabled: true,
      rewardsEnabled: true,
      independentRewards: true,
      rewardConfirmed: type === 2 && rewards !== undefined,
      scoreType: 'TOTAL_BET',
      weekBasis: 'SETTLED_AT',
      scoreLabel: '累计投入',
      assetCodes: ['CANDY'],
      rewardType: 'CANDY',
      rewardAssetCode: 'CANDY',
      rewardModel: 'POOL_PERCENT',
      poolAmount: this.pool,
      rewardBaseAmount: BASE,
      poolVersion: this.version,
      poolUpdatedAt: isoTime(this.changedAt + 8 * 3_600_000).slice(0, 19),
      rewardConfig: RATES.map((rate, at) => ({
        rankNo: at + 1,
        assetCode: 'CANDY',
        rewardAmount: this.share(at, this.pool).amount,
        enabled: true,
        ratePercent: String(rate),
      })),
      ranking: rows.slice(0, RATES.length),
      myRanking: rows.find(({ isMe }) => isMe) ?? null,
      myReward: { weekStart, assetCode: 'CANDY', ...this.rewardOf(userId, weekStart, type, rows) },
    }
  }

  /**
   * The checks go from general to personal: a running week, a week before the first, a week not
   * yet paid, and then a paid week with or without a reward for this user. The rank of a credited
   * reward is the one stored at payment.
   */
  private rewardOf(userId: number, week: Day, type: 1 | 2, rows: ReturnType<typeof showRow>[]) {
    const mine = rows.find(({ isMe }) => isMe)
    const open = { rankNo: mine?.rankNo ?? null, rewardAmount: '0', creditedAt: null }
    if (type === 1) return { ...open, status: 'ESTIMATED', rewardAmount: mine?.rewardAmount ?? '0' }
    if (week < this.firstWeek) return { ...open, status: 'NOT_STARTED' }
    const rewards = this.paid.get(week)
    if (!rewards) return { ...open, status: 'PENDING' }
    const reward = rewards.get(userId)
    if (!reward) return { ...open, status: 'NOT_AWARDED' }
    const { rankNo, amount, at } = reward
    return { status: 'CREDITED', rankNo, rewardAmount: amount, creditedAt: isoTime(at) }
  }

  /**
   * The place counts from zero: place 0 of a pool of 2000 gets 30 percent, which is 600. The rates
   * add up to 100, so ten ranked players use up the pool, apart from rounding.
   */
  private share(at: number, pool: Dec) {
    const rate = RATES[at]
    return rate === undefined ? NONE : { rate, amount: pool.percent(rate).cut(8) }
  }

  /**
   * Higher totals come first; among equals, whoever got there earlier.
   */
  private ranked(week: Day) {
    return Array.from(this.scoresOf(week).values()).sort(
      (a, b) => b.total.compare(a.total) || a.reachedAt - b.reachedAt,
    )
  }

  /**
   * Stores the new map even on a mere look, because count writes into the map it gets from here.
   */
  private scoresOf(week: Day) {
    const scores = this.weeks.get(week) ?? new Map<number, Score>()
    this.weeks.set(week, scores)
    return scores
  }
}

const showRow = (
  { user, total, rounds, reachedAt }: Score,
  rankNo: number,
  reward: Dec,
  rate: number,
  isMe: boolean,
) => ({
  rankNo,
  userId: user.id,
  userNo: user.userNo,
  nickname: user.nickname,
  avatarUrl: user.avatarUrl || null,
  totalBet: total,
  roundCount: rounds,
  reachedAt: isoTime(reachedAt),
  isMe,
  rewardAmount: reward,
  rewards: reward.isZero ? [] : [{ rewardType: 'CANDY', assetCode: 'CANDY', rewardAmount: reward }],
  ratePercent: String(rate),
})

/** Last week's day of payment: the Monday after it. */
export const endedWeek = (now: number): Day | undefined => {
  // A Monday gives the Monday before it; any other day gives undefined, so a daily job can ask
  // every day and pay once a week. Monday the 9th gives the 2nd.
  const today = dayOf(now)
  return weekStartOf(today) === today ? addDays(today, -7) : undefined
}
