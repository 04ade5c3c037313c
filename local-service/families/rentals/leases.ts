/*
 * Keeps phone leases and pays out their daily shares. A lease begins on the current business day,
 * and each day of its term earns a share that can be claimed on the following day. Claiming checks
 * the state, books the amount to the owner's candy wallet and records the claim both on the lease
 * and in the owner's list. Status, claimability and lapsed amounts aren't stored but worked out
 * from the clock and the claimed days whenever they are asked for, so moving the clock is enough
 * to change them.
 */
import { addDays, type Day, daysBetween, dec, Dec, isoTime, refuse, type User, type World } from '../../kit'

export interface Model {
  readonly id: bigint
  readonly no: number
  readonly name: string
  readonly project: string
  readonly price: Dec
  readonly days: number
  readonly daily: Dec
  /** The price included. */
  readonly total: Dec
}

export interface Lease {
  readonly id: bigint
  readonly leaseNo: string
  readonly owner: User
  readonly model: Model
  readonly start: Day
  /** The days whose share was claimed. */
  readonly claimed: Map<Day, Claim>
}

interface Claim {
  readonly id: bigint
  readonly lease: Lease
  readonly earningDay: Day
  readonly dayNo: number
  readonly amount: Dec
  readonly balanceAfter: Dec
  readonly at: number
}

/**
 * The first day counts, so a lease of 30 days that starts on March 1 ends on March 30.
 */
const endOf = ({ start, model }: Lease) => addDays(start, model.days - 1)
/**
 * Days are numbered from 1: the start day itself is day 1.
 */
const numberOf = ({ start }: Lease, day: Day) => daysBetween(start, day) + 1

/** What remains after rounding is in the last share. */
const shareOf = ({ model: { daily, total, days } }: Lease, dayNo: number) =>
  dayNo === days ? total.minus(daily.times(days - 1)) : daily

/** Leases of earlier times. Each day earns a share, which can be claimed on the next day only. */
export class Leases {
  /**
   * Both maps are keyed by the owner's id. Leases are stored newest first, while claims are stored
   * oldest first and reversed on reading.
   */
  private readonly byOwner = new Map<number, Lease[]>()
  private readonly claims = new Map<number, Claim[]>()

  constructor(private readonly world: World) {}

  begin(owner: User, model: Model): Lease {
    const id = this.world.newLongId()
    const start = this.world.clock.today
    const lease = { id, leaseNo: `ZJ${start.replaceAll('-', '')}${id}`, owner, model, start, claimed: new Map() }
    // A new array replaces the old one, so a list handed out earlier doesn't change under its
    // reader.
    this.byOwner.set(owner.id, [lease, ...this.of(owner.id)])
    return lease
  }

  /** Newest first. */
  of(userId: number, status?: string): readonly Lease[] {
    const all = this.byOwner.get(userId) ?? []
    return status ? all.filter(lease => this.statusOf(lease) === status) : all
  }

  /**
   * Searching just this user's leases is also the check of ownership: another user's lease is
   * reported as not found.
   */
  get(userId: number, id: bigint): Lease {
    return this.of(userId).find(lease => lease.id === id) ?? refuse('NOT_FOUND', '租机不存在')
  }

  /** Newest first. */
  claimsOf(userId: number, leaseId?: bigint): readonly Claim[] {
    const all = this.claims.get(userId)?.toReversed() ?? []
    return leaseId === undefined ? all : all.filter(({ lease }) => lease.id === leaseId)
  }

  claim(lease: Lease): Claim {
    const { clock, wallets } = this.world
    // This has to come first. The steps below rely on yesterday lying within the term and being
    // unclaimed.
    if (this.claimStatusOf(lease) !== 'CLAIMABLE') refuse('INVALID_ARGUMENT', '当前没有可领取的收益')
    const earningDay = addDays(clock.today, -1)
    const dayNo = numberOf(lease, earningDay)
    const amount = shareOf(lease, dayNo)
    // The booking comes before the claim is recorded, because its result supplies the balance to
    // keep. If it throws, the day isn't marked as claimed.
    const { available } = wallets.book(lease.owner.id, 'CANDY', amount, {
      changeType: 'RENTAL_REWARD',
      sourceType: 'RENTAL',
      description: `${lease.model.name} 第 ${dayNo} 期收益`,
      businessNo: `${lease.leaseNo}-${dayNo}`,
    })
    const id = this.world.newLongId()
    const claim = { id, lease, earningDay, dayNo, amount, balanceAfter: available, at: clock.now() }
    // This entry is what blocks a second claim of the same day and keeps the day out of the lapsed
    // ones.
    lease.claimed.set(earningDay, claim)
    const earlier = this.claims.get(lease.owner.id)
    if (earlier) earlier.push(claim)
    else this.claims.set(lease.owner.id, [claim])
    return claim
  }

  show = (lease: Lease) => {
    const { id, leaseNo, model, start, claimed } = lease
    const { clock } = this.world
    const { today } = clock
    const yesterday = addDays(today, -1)
    const end = endOf(lease)
    const status = this.statusOf(lease)
    const claimStatus = this.claimStatusOf(lease)
    const isClaimable = claimStatus === 'CLAIMABLE'
    // Yesterday is left out, since its share can still be claimed today. On March 4 an unclaimed
    // March 2 has lapsed, but March 3 has not. Dates compare correctly as text because they are
    // written year first.
    const lapsedDays = Array.from({ length: model.days }, (_, index) => addDays(start, index)).filter(
      day => day < yesterday && !claimed.has(day),
    )
    // The remaining days include today, so the last day of the term shows 1. The last share can be
    // claimed one day after the end, which is why expires_on and lastClaimDate agree.
    return {
      id,
      lease_no: leaseNo,
      product_id: model.id,
      product_name: model.name,
      image_url: this.world.picture(`phones/${model.no}.webp`),
      project_name: model.project,
      running_status: status === 'ACTIVE' ? '项目运行中' : '项目已结束',
      price: model.price,
      total_reward: model.total,
      daily_reward: model.daily,
      duration_days: model.days,
      start_date: start,
      end_date: end,
      expires_on: addDays(end, 1),
      status,
      statusText: status === 'ACTIVE' ? '运行中' : '已到期',
      remainingDays: status === 'ACTIVE' ? daysBetween(today, end) + 1 : 0,
      businessDate: today,
      firstClaimDate: addDays(start, 1),
      lastClaimDate: addDays(end, 1),
      claimStatus,
      claimableDate: isClaimable ? yesterday : null,
      claimableAmount: isClaimable ? shareOf(lease, numberOf(lease, yesterday)) : dec(0),
      claimedDays: claimed.size,
      claimedAmount: Dec.sum(Array.from(claimed.values(), ({ amount }) => amount)),
      expiredAmount: Dec.sum(lapsedDays.map(day => shareOf(lease, numberOf(lease, day)))),
      serverTime: clock.iso(),
    }
  }

  /**
   * The last day of the term still counts as active. On the day after, the lease is completed
   * although its last share may be claimable, so the two states must be read separately.
   */
  private statusOf = (lease: Lease) => (this.world.clock.today <= endOf(lease) ? 'ACTIVE' : 'COMPLETED')

  private claimStatusOf(lease: Lease) {
    const yesterday = addDays(this.world.clock.today, -1)
    // On the start day yesterday lies before the term, so nothing has been earned yet. The range
    // checks come before the lookup, which then just has to tell claimed from claimable.
    if (yesterday < lease.start) return 'NOT_STARTED'
    if (yesterday > endOf(lease)) return 'EXPIRED'
    return lease.claimed.has(yesterday) ? 'CLAIMED' : 'CLAIMABLE'
  }
}

/**
 * The claim date is derived rather than stored: a share can be claimed just on the day after it
 * was earned.
 */
export const showClaim = ({ id, lease, earningDay, dayNo, amount, balanceAfter, at }: Claim) => ({
  id,
  lease_id: lease.id,
  earning_date: earningDay,
  claim_date: addDays(earningDay, 1),
  day_no: dayNo,
  amount,
  balance_after: balanceAfter,
  claimed_at: isoTime(at),
  lease_no: lease.leaseNo,
  product_name: lease.model.name,
  project_name: lease.model.project,
})
