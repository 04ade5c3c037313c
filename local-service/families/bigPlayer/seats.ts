/*
 * Runs the contest for the seats, where a bid freezes candy as a deposit and a higher bid by
 * someone else gives it back. Bids, refund applications and reviews check everything first, then
 * move the candy, then change the seat through one method that raises its version. Bids and
 * refunds are also kept in lists, from which a user's history is read. A pending refund is one
 * object shared by its seat and the list, so updating it through the seat changes the history too.
 */
import { type Clock, DAY, dec, type Dec, isoTime, refuse, type User, type World } from '../../kit'
import type { Contacts } from './contacts'

export const MINIMUM_BID = dec(100)
export const MAXIMUM_BID = dec(999_999_999_999_999)
export const MINIMUM_INCREMENT = dec(100)
export const REFUND_THRESHOLD = dec(5000)
export const REFUND_WAIT_DAYS = 7

const SEATS = 10
/** From here on the versions are too long for a double. */
const FIRST_LONG_VERSION_SEAT = 8

export interface Refund {
  readonly id: bigint
  readonly owner: User
  readonly slotId: number
  readonly amount: Dec
  readonly appliedAt: number
  status: 'PENDING' | 'REFUNDED' | 'REJECTED' | 'SUPERSEDED'
  reviewedAt: number | null
  refundedAt: number | null
  reason: string | null
}

export interface Seat {
  readonly slotId: number
  /**
   * Rises by one with every change, so a request made from an older view can be told apart.
   */
  version: bigint
  holder: User | null
  /**
   * The holder's whole deposit, equal to what is frozen for this seat, and 0 when it is empty.
   */
  amount: Dec
  /**
   * Set while an application is pending. Every outcome clears it here, and the record lives on in
   * the list.
   */
  refund: Refund | null
  occupiedAt: number | null
  updatedAt: number
}

export interface Bid {
  readonly id: bigint
  readonly owner: User
  readonly slotId: number
  readonly amount: Dec
  /**
   * What this bid froze: the whole amount for a new holder, the difference for a raise.
   */
  readonly added: Dec
  readonly isRaise: boolean
  readonly createdAt: number
}

/** Who holds which seat, for how much, and how it came to that. */
export class Seats {
  readonly all: readonly Seat[]
  private readonly bids: Bid[] = []
  private readonly refunds: Refund[] = []

  constructor(
    private readonly world: World,
    private readonly contacts: Contacts,
  ) {
    // Seats 1 to 7 start at version 0 and seats 8 to 10 at a long id, so clients also meet
    // versions that a plain number cannot hold exactly.
    this.all = Array.from({ length: SEATS }, (_, index) => ({
      slotId: index + 1,
      version: index + 1 < FIRST_LONG_VERSION_SEAT ? 0n : world.newLongId(),
      holder: null,
      amount: dec(0),
      refund: null,
      occupiedAt: null,
      updatedAt: world.clock.now(),
    }))
  }

  /**
   * One result is enough, because bid refuses a second seat to the same user.
   */
  of = (userId: number) => this.all.find(({ holder }) => holder?.id === userId)
  bidsOf = (userId: number) => this.bids.filter(({ owner }) => owner.id === userId).toReversed()
  refundsOf = (userId: number) => this.refunds.filter(({ owner }) => owner.id === userId).toReversed()

  get(slotId: number, version?: bigint): Seat {
    const seat = this.all.find(each => each.slotId === slotId) ?? refuse('NOT_FOUND', '席位不存在')
    // Without a version the check is skipped, as the switch does.
    if (version !== undefined && seat.version !== version) refuse('CONFLICT', '席位已有新的出价，请查看最新状态')
    return seat
  }

  /** The user's last refund application, until a newer bid makes it history. */
  openMatter(userId: number): Refund | undefined {
    const [refund] = this.refundsOf(userId)
    const [bid] = this.bidsOf(userId)
    // A refund applied for at 12:05 stays until the user bids after that moment. A bid at the very
    // same time does not hide it.
    return refund && !(bid && bid.createdAt > refund.appliedAt) ? refund : undefined
  }

  bid(bidder: User, seat: Seat, amount: Dec): Bid {
    const { clock, wallets } = this.world
    const own = this.of(bidder.id)
    const isRaise = own === seat
    // Holding another seat rules out a bid, while holding this one makes it a raise.
    if (own && !isRaise) refuse('FORBIDDEN', '每人最多占一个位置')
    if (isRaise && seat.refund) refuse('FORBIDDEN', '退款审核期间不能追加')
    const next = nextMinimumBid(seat)
    if (!next || amount.isAbove(MAXIMUM_BID)) return refuse('INVALID_ARGUMENT', '出价已达到位置上限')
    if (amount.isBelow(next)) refuse('INVALID_ARGUMENT', `本次至少出价 ${next} 糖果`)

    // The amount is the new total: going from 300 to 800 freezes 500.
    const added = isRaise ? amount.minus(seat.amount) : amount
    // Comes before any change to the seat, so when the candy is short the refusal leaves holder,
    // amount and version as they were.
    wallets.freeze(bidder.id, 'CANDY', added, {
      changeType: 'BIG_PLAYER_BID',
      sourceType: 'BIG_PLAYER',
      description: isRaise ? `大玩家 ${seat.slotId} 号位追加押金` : `大玩家 ${seat.slotId} 号位押金`,
    })
    const outbid = isRaise ? null : seat.holder
    if (outbid) {
      // Must happen before the seat changes, since the sum given back is read from its amount.
      this.giveBack(seat, outbid, '被顶替，押金退回')
      if (seat.refund) Object.assign(seat.refund, { status: 'SUPERSEDED', refundedAt: clock.now() })
    }
    // A raise keeps the time at which the holder took the seat. Spreading false adds no field.
    this.change(seat, { holder: bidder, amount, refund: null, ...(!isRaise && { occupiedAt: clock.now() }) })
    if (outbid) this.world.syncHome(outbid.id)
    const bid = {
      id: this.world.newLongId(),
      owner: bidder,
      slotId: seat.slotId,
      amount,
      added,
      isRaise,
      createdAt: clock.now(),
    }
    this.bids.push(bid)
    return bid
  }

  /** A bid that nobody typed: made-up players always have the candy for theirs. */
  bidFor(bidder: User, seat: Seat, amount: Dec): Bid {
    // Books the full amount, which covers a raise as well, where less is frozen.
    if (bidder.simulated) {
      const entry = { changeType: 'OPENING', description: '账户初始余额' }
      this.world.wallets.book(bidder.id, 'CANDY', amount, entry)
    }
    return this.bid(bidder, seat, amount)
  }

  applyForRefund(owner: User, seat: Seat): Refund {
    // Compares user objects, not ids, so the owner must be the same object that was stored with
    // the bid.
    if (seat.holder !== owner) refuse('FORBIDDEN', '只能申请退回自己位置的押金')
    if (seat.refund) refuse('CONFLICT', '已有退款申请在审核')
    if (seat.amount.isBelow(REFUND_THRESHOLD)) refuse('INVALID_ARGUMENT', '当前押金未达到退款门槛')
    const refund: Refund = {
      id: this.world.newLongId(),
      owner,
      slotId: seat.slotId,
      amount: seat.amount,
      appliedAt: this.world.clock.now(),
      status: 'PENDING',
      reviewedAt: null,
      refundedAt: null,
      reason: null,
    }
    this.refunds.push(refund)
    // Raises the version too, so a bid based on the seat as it was before the application meets a
    // conflict.
    this.change(seat, { refund })
    return refund
  }

  /** What the service's staff decides. */
  review(seat: Seat, status: 'REFUNDED' | 'REJECTED', reason: string | null) {
    // The holder is taken out first, because a refund empties the seat and the home sync at the
    // end still needs to know whom it concerned.
    const { refund, holder } = seat
    if (!refund || !holder) return refuse('CONFLICT', '没有待审核的退款')
    const now = this.world.clock.now()
    Object.assign(refund, { status, reason, reviewedAt: now, refundedAt: status === 'REFUNDED' ? now : null })
    if (status === 'REFUNDED') {
      // The deposit is released before the amount is set to 0. The other way round, nothing would
      // be given back.
      this.giveBack(seat, holder, '退款到账')
      this.change(seat, { holder: null, amount: dec(0), refund: null, occupiedAt: null })
    } else {
      // The deposit stays frozen and the seat stays held. With the refund cleared, the holder can
      // raise or apply again.
      this.change(seat, { refund: null })
    }
    this.world.syncHome(holder.id)
  }

  /**
   * An arrow field, so it keeps its object when handed to map as a bare function.
   */
  show = (seat: Seat) => {
    const { slotId, version, holder, amount, refund, occupiedAt, updatedAt } = seat
    const profile = holder && this.contacts.profile(holder)
    return {
      slotId,
      version,
      userId: holder?.id ?? null,
      userNo: holder?.userNo ?? null,
      displayName: profile?.displayName ?? null,
      nickname: profile?.nickname ?? null,
      avatarUrl: holder?.avatarUrl ?? null,
      profileUpdatedAt: profile?.profileUpdatedAt ?? null,
      wechat: profile?.wechat ?? null,
      qq: profile?.qq ?? null,
      amount,
      nextMinimumBid: nextMinimumBid(seat),
      status: holder ? (refund ? 'REFUND_PENDING' : 'OCCUPIED') : 'EMPTY',
      pendingRefundId: refund?.id ?? null,
      occupiedAt: occupiedAt && isoTime(occupiedAt),
      updatedAt: isoTime(updatedAt),
    }
  }

  private giveBack({ slotId, amount }: Seat, holder: User, why: string) {
    // Freezing a negative amount moves candy back to the available balance.
    this.world.wallets.freeze(holder.id, 'CANDY', amount.negated(), {
      changeType: 'BIG_PLAYER_RETURN',
      sourceType: 'BIG_PLAYER',
      description: `大玩家 ${slotId} 号位${why}`,
    })
  }

  private change(seat: Seat, change: Partial<Seat>) {
    // The version and time come last, so they win over any in the change.
    Object.assign(seat, change, { version: seat.version + 1n, updatedAt: this.world.clock.now() })
  }
}

/** Null at the cap. */
const nextMinimumBid = ({ holder, amount }: Seat): Dec | null => {
  if (!holder) return MINIMUM_BID
  // After 800 the next bid is at least 900. If adding 100 would pass the maximum, there is no next
  // bid and the seat cannot be outbid.
  const next = amount.plus(MINIMUM_INCREMENT)
  return next.isAbove(MAXIMUM_BID) ? null : next
}

export const showBid = ({ id, slotId, amount, added, isRaise, createdAt }: Bid) => ({
  id,
  slotId,
  amount,
  addedAmount: added,
  isRaise,
  createdAt: isoTime(createdAt),
})

export const showRefund = (refund: Refund, clock: Clock) => {
  const { id, slotId, amount, status, appliedAt, reviewedAt, refundedAt, reason } = refund
  // An application of 4 March at noon becomes eligible on 11 March at noon, and that exact moment
  // already counts.
  const eligibleAt = appliedAt + REFUND_WAIT_DAYS * DAY
  return {
    id,
    slotId,
    amount,
    status,
    appliedAt: isoTime(appliedAt),
    eligibleAt: isoTime(eligibleAt),
    reviewedAt: reviewedAt && isoTime(reviewedAt),
    refundedAt: refundedAt && isoTime(refundedAt),
    reviewReason: reason,
    canReviewRefund: status === 'PENDING' && clock.now() >= eligibleAt,
  }
}
