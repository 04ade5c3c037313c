import { addDays, dec, isoTime, momentOf, refuse, SECOND, type Day, type Dec, type User, type World } from '../../kit'
import { movement } from '../movement'

const POOL_TOTAL = dec(188_888)
const FIRST_RELEASE = 1000
const RELEASE_STEP = 100
const PAYOUT_TIME = '01:00'
const SHOWN_REWARDS = 30
/** How long after midnight the shares of the day before are still being counted. */
const COUNTING_MS = 8 * SECOND

interface Contribution {
  id: bigint
  at: number
  amount: Dec
}

interface Share {
  equity: Dec
  candy: Dec
  creditedAt: number | null
}

/** What the candy pool gave, or will give at 01:00, for one business day. */
interface Release {
  /** Null when nobody took part, or the pool was empty. */
  no: number | null
  amount: Dec
  totalEquity: Dec
  shares: Map<number, Share>
}

const timesOf = (activityDate: Day) => {
  const releaseDate = addDays(activityDate, 1)
  return {
    activityDate,
    releaseDate,
    cutoffAt: isoTime(momentOf(releaseDate)),
    payoutAt: isoTime(momentOf(releaseDate, PAYOUT_TIME)),
  }
}

const creditedTime = ({ creditedAt }: Share) => (creditedAt === null ? null : isoTime(creditedAt))

/** Equity that users gave for good, and the candy that the pool releases to them each day. */
export class DividendPool {
  private startDate: Day | null = null
  private available = POOL_TOTAL
  private released = 0
  private total = dec(0)
  private readonly positions = new Map<number, Dec>()
  private readonly contributions = new Map<number, Contribution[]>()
  private readonly releases = new Map<Day, Release>()

  constructor(private readonly world: World) {}

  open() {
    this.startDate = this.world.clock.today
    this.world.agenda.daily('00:00', () => this.cutOff())
    this.world.agenda.daily(PAYOUT_TIME, () => this.payOut())
  }

  contribute(user: User, amount: Dec) {
    const { clock, wallets } = this.world
    if (this.world.use(movement).levelOf(user.id) === 0) refuse('FORBIDDEN', '请先激活人物')
    wallets.book(user.id, 'EQUITY', amount.negated(), {
      changeType: 'EQUITY_CONTRIBUTION',
      description: '永久投入',
      sourceType: 'DIVIDEND',
    })
    const earlier = this.contributions.get(user.id) ?? []
    this.contributions.set(user.id, [...earlier, { id: this.world.newLongId(), at: clock.now(), amount }])
    this.positions.set(user.id, this.positionOf(user.id).plus(amount))
    this.total = this.total.plus(amount)
  }

  /** The user's record rows, newest first. */
  contributionsOf(userId: number) {
    const rows = this.contributions.get(userId)?.toReversed() ?? []
    return rows.map(({ id, at, amount }) => ({ id, created_at: isoTime(at), amount }))
  }

  show(userId: number) {
    const { clock, wallets } = this.world
    const rewards = this.rewardsOf(userId)
    return {
      pool: {
        start_date: this.startDate,
        pool_available: this.available,
        pool_total: POOL_TOTAL,
        release_days: this.released,
        last_snapshot_date: Array.from(this.releases.keys()).at(-1) ?? null,
      },
      position: this.positionOf(userId),
      availableEquity: wallets.of(userId, 'EQUITY').available,
      totalDividend: rewards.reduce((sum, { candy, creditedAt }) => (creditedAt ? sum.plus(candy) : sum), dec(0)),
      effectiveToday: this.world.use(movement).claimOn(userId, clock.today) !== undefined,
      totalContributedEquity: this.total,
      businessDate: clock.today,
      serverTime: clock.iso(),
      today: this.showToday(userId),
      yesterday: this.showYesterday(userId),
      latest: [],
      rewards: rewards.slice(0, SHOWN_REWARDS).map(share => ({
        release_date: share.releaseDate,
        user_id: userId,
        candy_amount: share.candy,
        equity_snapshot: share.equity,
        credited_at: creditedTime(share),
      })),
    }
  }

  private get nextAmount() {
    return dec(FIRST_RELEASE + RELEASE_STEP * this.released).min(this.available)
  }

  private positionOf(userId: number) {
    return this.positions.get(userId) ?? dec(0)
  }

  private rewardsOf(userId: number) {
    return Array.from(this.releases)
      .flatMap(([day, { shares }]) => {
        const share = shares.get(userId)
        return share ? [{ ...share, releaseDate: addDays(day, 1) }] : []
      })
      .reverse()
  }

  private cutOff() {
    const shares = new Map<number, Share>()
    const amount = this.total.isZero ? dec(0) : this.nextAmount
    if (!amount.isZero) {
      for (const [userId, equity] of this.positions) {
        shares.set(userId, { equity, candy: amount.times(equity).over(this.total), creditedAt: null })
      }
      this.released++
      this.available = this.available.minus(amount)
    }
    const no = amount.isZero ? null : this.released
    this.releases.set(addDays(this.world.clock.today, -1), { no, amount, totalEquity: this.total, shares })
  }

  private payOut() {
    const { clock, wallets } = this.world
    const shares = this.releases.get(addDays(clock.today, -1))?.shares ?? []
    for (const [userId, share] of shares) {
      share.creditedAt = clock.now()
      wallets.book(userId, 'CANDY', share.candy, {
        changeType: 'DIVIDEND',
        description: '糖果分红',
        sourceType: 'DIVIDEND',
      })
    }
  }

  private showToday(userId: number) {
    const position = this.positionOf(userId)
    const isExhausted = this.available.isZero
    const takesPart = !position.isZero
    return {
      ...timesOf(this.world.clock.today),
      isEstimate: true,
      myContributedEquity: position,
      myEligibleEquity: position,
      totalEligibleEquity: this.total,
      shareRatio: this.total.isZero ? null : position.over(this.total),
      plannedAmount: this.nextAmount,
      status: isExhausted ? 'EXHAUSTED' : 'ESTIMATING',
      estimateReady: !isExhausted,
      estimatedReleaseNo: isExhausted ? null : this.released + 1,
      participantCount: this.positions.size,
      eligible: takesPart,
      ineligibleReason: takesPart ? null : 'NO_EQUITY',
      estimatedReward: this.total.isZero ? dec(0) : this.nextAmount.times(position).over(this.total),
    }
  }

  private showYesterday(userId: number) {
    const { clock } = this.world
    const day = addDays(clock.today, -1)
    const release = this.releases.get(day)
    const share = release?.shares.get(userId)
    const isCounting = clock.now() < momentOf(clock.today) + COUNTING_MS
    const known = isCounting ? undefined : release
    return {
      ...timesOf(day),
      isEstimate: false,
      myContributedEquity: share?.equity ?? dec(0),
      myEligibleEquity: known ? (share?.equity ?? dec(0)) : null,
      totalEligibleEquity: known?.totalEquity ?? null,
      shareRatio: known && !known.totalEquity.isZero ? (share?.equity ?? dec(0)).over(known.totalEquity) : null,
      plannedAmount: known?.amount ?? null,
      status: isCounting ? 'PENDING_SNAPSHOT' : this.statusOf(release),
      releaseNo: known?.no ?? null,
      actualAmount: known?.amount ?? null,
      rewardAmount: known ? (share?.candy ?? dec(0)) : null,
      credited: share !== undefined && share.creditedAt !== null,
      creditedAmount: share?.creditedAt ? share.candy : dec(0),
      creditedAt: share ? creditedTime(share) : null,
    }
  }

  private statusOf(release: Release | undefined) {
    if (!release) return 'NOT_STARTED'
    if (release.no === null) return release.totalEquity.isZero ? 'SKIPPED' : 'EXHAUSTED'
    return this.world.clock.now() < momentOf(this.world.clock.today, PAYOUT_TIME) ? 'READY' : 'COMPLETED'
  }
}
