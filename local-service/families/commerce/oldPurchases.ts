/*
 * Keeps group purchases that were decided long ago and pays out their benefits a day at a time. An
 * entry is added with its outcome already known; a win or a loss gets a plan, and a win also gets
 * an order. From then on a daily job moves each unfinished plan forward by one day and books the
 * difference to the wallet. The paid amounts aren't stored but worked out from the number of paid
 * days, both for booking and for display.
 */
import { addDays, dayOf, dec, isoTime, type Day, type Dec, type World } from '../../kit'
import type { Orders } from './orders'
import type { Product } from './products'

/**
 * Complete from the moment it is added. winnerEntryId equals the entry's own id for a win, is a
 * newly made id for a loss, and is null for a refund.
 */
export interface OldEntry {
  readonly id: bigint
  readonly groupId: bigint
  readonly itemId: bigint
  readonly userId: number
  readonly product: Product
  readonly roundNo: number
  readonly price: Dec
  readonly outcome: 'WIN' | 'LOSE' | 'REFUNDED'
  readonly winnerEntryId: bigint | null
  readonly createdAt: number
}

interface Plan {
  readonly id: bigint
  readonly entry: OldEntry
  readonly candyTotal: Dec
  readonly couponTotal: Dec
  readonly days: number
  readonly firstDate: Day
  /**
   * The one field that changes. It runs from 0 to days, and the plan is finished when they are
   * equal.
   */
  paidDays: number
}

const PARTICIPANTS = 10
/** A win pays over a month, a loss over two. */
const DAYS = { WIN: 30, LOSE: 60 }

/**
 * The sum paid so far, not one day's share. For 110 over 60 days it is 1.83, 3.66 and 5.50 after
 * three days, so the payments are 1.83, 1.83 and 1.84. The last day returns the exact total, so no
 * fraction is lost to rounding.
 */
const paidOf = (total: Dec, { paidDays, days }: Plan) =>
  paidDays === days ? total : total.times(paidDays).over(days).cut(2)

/** Group purchases of earlier times: nobody can join one any more, but their benefits are still paid out day by day. */
export class OldPurchases {
  private readonly entries: OldEntry[] = []
  private readonly plans: Plan[] = []

  constructor(
    private readonly world: World,
    private readonly orders: Orders,
  ) {}

  begin() {
    this.world.agenda.daily('00:05', () => {
      for (const plan of this.plans) if (plan.paidDays < plan.days) this.pay(plan)
    })
  }

  /** Newest last. */
  entriesOf(userId: number) {
    return this.entries.filter(entry => entry.userId === userId)
  }

  /** Newest first. */
  plansOf(userId: number) {
    return this.plans.filter(({ entry }) => entry.userId === userId).toReversed()
  }

  showRound(id: bigint) {
    // Every entry has a round of its own, so the first match is the sole one.
    const entry = this.entries.find(({ groupId }) => groupId === id)
    return (
      entry && { id, item_id: entry.itemId, ...showState(entry), closes_at: isoTime(entry.createdAt), myEntries: [] }
    )
  }

  /** For the demo data: a purchase as it was made then. */
  add(userId: number, product: Product, price: string, outcome: OldEntry['outcome'], isPaidOut = false) {
    // Made ahead of the entry because a win needs it three times: as its id, as the winner's id,
    // and in the order.
    const id = this.world.newLongId()
    const entry: OldEntry = {
      id,
      groupId: this.world.newLongId(),
      itemId: this.world.newId(),
      userId,
      product,
      roundNo: this.entries.length + 1,
      price: dec(price),
      outcome,
      winnerEntryId: { WIN: id, LOSE: this.world.newLongId(), REFUNDED: null }[outcome],
      createdAt: this.world.clock.now(),
    }
    this.entries.push(entry)
    if (outcome !== 'REFUNDED') this.plan(entry, outcome, isPaidOut)
    if (outcome !== 'WIN') return undefined
    // Neither the price nor a refund is booked to the wallet here; the order just records what was
    // paid.
    return this.orders.win({
      userId,
      kind: 'AI',
      product,
      quantity: 1,
      unitPrice: entry.price,
      paymentAsset: 'CANDY',
      entryId: id,
    })
  }

  private plan(entry: OldEntry, outcome: 'WIN' | 'LOSE', isPaidOut: boolean) {
    const { price } = entry
    const days = DAYS[outcome]
    // A price of 100 gives a winner 70 candy and 50 coupons over 30 days, and a loser 110 candy
    // over 60. A plan that is already paid out starts that many days before the entry and has its
    // days filled, so the daily job passes over it.
    this.plans.push({
      id: this.world.newLongId(),
      entry,
      candyTotal: outcome === 'WIN' ? price.times('0.7') : price.times('1.1'),
      couponTotal: outcome === 'WIN' ? price.times('0.5') : dec(0),
      days,
      firstDate: addDays(dayOf(entry.createdAt), isPaidOut ? -days : 1),
      paidDays: isPaidOut ? days : 0,
    })
  }

  private pay(plan: Plan) {
    const { entry, candyTotal, couponTotal } = plan
    const before = { CANDY: paidOf(candyTotal, plan), COUPON: paidOf(couponTotal, plan) }
    // Must stand between the two sums: the payment is what this one step adds to them.
    plan.paidDays++
    const after = { CANDY: paidOf(candyTotal, plan), COUPON: paidOf(couponTotal, plan) }
    for (const asset of ['CANDY', 'COUPON'] as const) {
      this.world.wallets.book(entry.userId, asset, after[asset].minus(before[asset]), {
        changeType: 'BENEFIT_RELEASE',
        description: '权益每日发放',
        sourceType: 'BENEFIT_PLAN',
      })
    }
  }
}

/**
 * A refunded round is shown as unfilled, with 6 of 10 places taken.
 */
const showState = ({ outcome, roundNo, winnerEntryId }: OldEntry) => ({
  kind: 'AI',
  status: outcome === 'REFUNDED' ? 'CANCELLED' : 'SETTLED',
  round_no: roundNo,
  capacity: PARTICIPANTS,
  joined: outcome === 'REFUNDED' ? PARTICIPANTS - 4 : PARTICIPANTS,
  winner_entry_id: winnerEntryId,
})

/**
 * Here candy_paid is the price of the purchase, while in showPlan it is the benefit received so
 * far.
 */
export const showOldEntry = (entry: OldEntry) => ({
  id: entry.id,
  group_id: entry.groupId,
  ...showState(entry),
  product_name: entry.product.name,
  image_url: entry.product.image,
  price: entry.price,
  candy_paid: entry.price,
  coupon_paid: '0',
  quantity: 1,
  created_at: isoTime(entry.createdAt),
})

/**
 * The next payment falls as many days after the first as have been paid: after 3 payments it is
 * firstDate plus 3. A finished plan has none.
 */
export const showPlan = (plan: Plan) => ({
  id: plan.id,
  entry_id: plan.entry.id,
  result: plan.entry.outcome,
  candy_total: plan.candyTotal,
  coupon_total: plan.couponTotal,
  candy_paid: paidOf(plan.candyTotal, plan),
  coupon_paid: paidOf(plan.couponTotal, plan),
  days: plan.days,
  paid_days: plan.paidDays,
  first_date: plan.firstDate,
  next_date: plan.paidDays < plan.days ? addDays(plan.firstDate, plan.paidDays) : null,
})
