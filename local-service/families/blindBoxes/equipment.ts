/*
 * Keeps the equipment users win and pays it off in daily instalments. Opening a box charges the
 * wallet, takes one from the zone's stock and draws the prize; a midnight run then books one
 * instalment for whatever is still active, until PAYOUT_DAYS are paid. Equipment and payouts live
 * in two maps by user id, and the counters on the equipment decide which instalment comes next.
 * The show functions at the end turn both records into what the app receives.
 */
import { addDays, dayOf, dec, type Day, Dec, isoTime, momentOf, refuse, type User, type World } from '../../kit'
import { promotion } from '../promotion'
import { PAYOUT_DAYS, type Prize, showPrize, type Zone, type Zones } from './zones'

/**
 * Price and prize are those of the moment of opening. A later price change puts new prize objects
 * into the zone, so equipment already won keeps its instalments; only the two payment counters
 * move.
 */
export interface Equipment {
  readonly id: bigint
  readonly orderNo: string
  readonly owner: User
  readonly zone: Zone
  readonly prize: Prize
  readonly price: Dec
  readonly createdAt: number
  readonly firstDay: Day
  paidDays: number
  paid: Dec
}

interface Payout {
  id: bigint
  equipment: Equipment
  dayNo: number
  dueDate: Day
  amount: Dec
  balanceAfter: Dec
  paidAt: number
}

const isActive = ({ paidDays }: Equipment) => paidDays < PAYOUT_DAYS

/** What users won, and what it pays them each midnight. */
export class EquipmentStore {
  private readonly byOwner = new Map<number, Equipment[]>()
  /**
   * Kept oldest first, the reverse of the equipment lists, and turned round when read.
   */
  private readonly payouts = new Map<number, Payout[]>()

  constructor(
    private readonly world: World,
    private readonly zones: Zones,
  ) {}

  open(owner: User, zone: Zone): Equipment {
    const { clock, wallets } = this.world
    if (zone.stock === 0) refuse('INVALID_ARGUMENT', '该专区已售罄')
    const id = this.world.newLongId()
    const orderNo = `BOX${dayOf(clock.now()).replaceAll('-', '')}${id}`
    // The charge comes before stock and draw: if the wallet refuses, the box stays on the shelf
    // and a quality fixed for the next draw is not used up.
    wallets.book(owner.id, 'CANDY', zone.price.negated(), {
      changeType: 'BLIND_BOX_OPEN',
      sourceType: 'BLIND_BOX',
      description: `开启${zone.name}`,
      businessNo: orderNo,
    })
    this.zones.take(zone)
    const equipment = {
      id,
      orderNo,
      owner,
      zone,
      prize: this.zones.draw(zone),
      price: zone.price,
      createdAt: clock.now(),
      firstDay: addDays(clock.today, 1),
      paidDays: 0,
      paid: dec(0),
    }
    // Builds a new list instead of changing the old one, so a list handed out earlier stays as it
    // was.
    this.byOwner.set(owner.id, [equipment, ...this.of(owner.id)])
    return equipment
  }

  /** Newest first. */
  of(userId: number, status?: string): readonly Equipment[] {
    const all = this.byOwner.get(userId) ?? []
    // Without a status both kinds are returned; a status other than 'ACTIVE' selects what is fully
    // paid.
    return status ? all.filter(equipment => isActive(equipment) === (status === 'ACTIVE')) : all
  }

  get(userId: number, id: bigint): Equipment {
    // Searches just the user's own equipment, so another user's id is answered like an unknown
    // one.
    return this.of(userId).find(equipment => equipment.id === id) ?? refuse('NOT_FOUND', '装备不存在')
  }

  /** Newest first. */
  payoutsOf(userId: number, equipmentId?: bigint): readonly Payout[] {
    const all = this.payouts.get(userId)?.toReversed() ?? []
    return equipmentId === undefined ? all : all.filter(({ equipment }) => equipment.id === equipmentId)
  }

  /** Midnight: everything that still pays gives one instalment. */
  payAll() {
    // No date is checked here: each run pays one instalment, whatever the day. It must therefore
    // run once per midnight, as a second run would pay a day early.
    for (const owned of this.byOwner.values()) owned.filter(isActive).forEach(equipment => this.pay(equipment))
  }

  /**
   * The expected reward covers completed equipment too, while today's reward counts payouts by
   * their due date.
   */
  summary(userId: number) {
    const { clock, wallets } = this.world
    const all = this.of(userId)
    const active = this.of(userId, 'ACTIVE')
    const payouts = this.payoutsOf(userId)
    return {
      availableCandy: wallets.of(userId, 'CANDY').available,
      ownedCount: all.length,
      activeCount: active.length,
      completedCount: all.length - active.length,
      totalExpectedReward: Dec.sum(all.map(({ prize }) => prize.total)),
      totalPaid: Dec.sum(payouts.map(({ amount }) => amount)),
      todayReward: Dec.sum(payouts.filter(({ dueDate }) => dueDate === clock.today).map(({ amount }) => amount)),
      nextPayoutAt: active.length > 0 ? isoTime(momentOf(addDays(clock.today, 1))) : null,
    }
  }

  private pay(equipment: Equipment) {
    const { clock, wallets } = this.world
    const { owner, prize, price, id } = equipment
    // Raised before use, so instalments are numbered 1 to 20, and the twentieth makes the
    // equipment inactive.
    const dayNo = ++equipment.paidDays
    // The last instalment carries what cutting to four decimals left over. A total of 10.0001
    // gives 0.5 on nineteen days and 0.5001 on the last.
    const amount = dayNo === PAYOUT_DAYS ? prize.lastDay : prize.daily
    equipment.paid = equipment.paid.plus(amount)
    const { available } = wallets.book(owner.id, 'CANDY', amount, {
      changeType: 'BLIND_BOX_REWARD',
      sourceType: 'BLIND_BOX',
      description: `${prize.name} 第 ${dayNo} 期产出`,
      businessNo: `BOX-${id}-${dayNo}`,
    })
    const payout = {
      id: this.world.newLongId(),
      equipment,
      dayNo,
      dueDate: clock.today,
      amount,
      balanceAfter: available,
      paidAt: clock.now(),
    }
    const earlier = this.payouts.get(owner.id)
    if (earlier) earlier.push(payout)
    else this.payouts.set(owner.id, [payout])
    // What the day brings beyond its share of the price, and at least zero. For a price of 28 and
    // an instalment of 1.456, the share is 1.4 and the profit 0.056.
    const profit = amount.minus(price.over(PAYOUT_DAYS)).max(0)
    const business = { name: prize.name, imageUrl: '', dayNo, totalDays: PAYOUT_DAYS }
    // Told last, when the wallet and the payout list already hold the instalment.
    this.world.use(promotion).boxPaid(owner, { profit, ...business })
  }
}

export const showEquipment = (equipment: Equipment) => {
  const { id, orderNo, zone, prize, price, paidDays, paid, firstDay, createdAt } = equipment
  // The prize's id is renamed, because the id of the result is that of the equipment and the two
  // would collide.
  const { id: prizeId, ...shownPrize } = showPrize(prize)
  // The instalments already paid are the offset from the first day: first day 5 March and three
  // paid gives 8 March. Completed equipment has no next day.
  const nextDay = isActive(equipment) ? addDays(firstDay, paidDays) : null
  return {
    ...shownPrize,
    id,
    orderNo,
    zoneId: zone.id,
    zoneName: zone.name,
    prizeId,
    price,
    durationDays: PAYOUT_DAYS,
    paidDays,
    paidAmount: paid,
    remainingDays: PAYOUT_DAYS - paidDays,
    remainingAmount: prize.total.minus(paid),
    firstRewardDate: firstDay,
    lastRewardDate: addDays(firstDay, PAYOUT_DAYS - 1),
    nextRewardDate: nextDay,
    nextPayoutAt: nextDay && isoTime(momentOf(nextDay)),
    status: isActive(equipment) ? 'ACTIVE' : 'COMPLETED',
    createdAt: isoTime(createdAt),
  }
}

export const showPayout = ({ id, equipment, dayNo, dueDate, amount, balanceAfter, paidAt }: Payout) => ({
  id,
  equipmentId: equipment.id,
  orderNo: equipment.orderNo,
  name: equipment.prize.name,
  dayNo,
  dueDate,
  amount,
  balanceAfter,
  paidAt: isoTime(paidAt),
})
