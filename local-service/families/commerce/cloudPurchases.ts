/*
 * Sells goods in shares: users join an item's round, and the round either fills and draws one
 * winner or reaches its closing time and pays everyone back. The first participation opens the
 * round and takes one from the item's stock; the one that fills it draws at once and hands the win
 * to the orders. A timer set at the opening handles rounds that stay unfilled. Rounds keep their
 * own price and entries and remain in a list after they end, so past participations can still be
 * shown.
 */
import { DAY, Dec, dec, isoTime, MINUTE, refuse, SECOND, type Input, type User, type World } from '../../kit'
import { showActivity, showActivityRow, stateOf, type Activity } from './activities'
import type { Orders } from './orders'
import type { Product } from './products'

export interface CloudItem {
  readonly id: bigint
  readonly activity: CloudActivity
  readonly product: Product
  /** Any number of shares at once; otherwise one for each user and round. */
  readonly isByAmount: boolean
  /** One share, in candy. */
  unitPrice: Dec
  /** Shares that fill a round. */
  readonly capacity: number
  /** Goods for further rounds. */
  stock: number
  isEnabled: boolean
  /** Opens with the first participation. */
  round?: Round
  rounds: number
  /** Decided beforehand by the demo data or a test. */
  nextWinner?: number
}

interface CloudActivity extends Activity {
  readonly items: CloudItem[]
}

/**
 * Goes from OPEN either to SETTLED, when full, or through REFUNDING to CANCELLED, when time runs
 * out.
 */
interface Round {
  readonly id: bigint
  readonly item: CloudItem
  readonly no: number
  /**
   * Copied when the round opens, so a later change of the item's price affects neither its shares
   * nor its refunds.
   */
  readonly unitPrice: Dec
  readonly closesAt: number
  readonly entries: CloudEntry[]
  status: 'OPEN' | 'SETTLED' | 'REFUNDING' | 'CANCELLED'
  winner?: CloudEntry
}

export interface CloudEntry {
  readonly id: bigint
  readonly round: Round
  readonly user: User
  readonly quantity: number
  readonly createdAt: number
}

type Offer = Pick<CloudItem, 'product' | 'capacity' | 'stock'> & { unitPrice: string }

const ROUND_MS = 3 * DAY
const LISTED_ENTRIES = 50
const MOST_SHARES = 1_000_000

const sharesOf = (entries: readonly CloudEntry[]) => entries.reduce((sum, { quantity }) => sum + quantity, 0)
/**
 * Uses the round's price, so a refund equals what was charged.
 */
const paidFor = ({ round, quantity }: CloudEntry) => round.unitPrice.times(quantity)
const entriesOf = (round: Round | undefined, userId: number) =>
  round?.entries.filter(({ user }) => user.id === userId) ?? []

/** Goods that many people pay for in small shares, until a draw gives them to one of them. */
export class CloudPurchases {
  private readonly activities: CloudActivity[] = []
  private readonly rounds: Round[] = []

  constructor(
    private readonly world: World,
    private readonly orders: Orders,
  ) {}

  open(activity: Activity, isByAmount: boolean, offers: readonly Offer[]): readonly CloudItem[] {
    const opened: CloudActivity = { ...activity, items: [] }
    for (const offer of offers) {
      const unitPrice = dec(offer.unitPrice)
      const id = this.world.newLongId()
      // The fields after the spread win, so the decimal price replaces the offer's text price.
      opened.items.push({ ...offer, id, activity: opened, isByAmount, unitPrice, isEnabled: true, rounds: 0 })
    }
    this.activities.push(opened)
    return opened.items
  }

  rows() {
    return this.activities.map(activity => showActivityRow(activity, this.world.clock))
  }

  show(id: bigint, userId: number) {
    const activity = this.activities.find(each => each.id === id)
    if (!activity) return undefined
    return {
      ...showActivity(activity, 'CLOUD', this.world.clock),
      items: activity.items.map(item => this.showItem(item, userId)),
    }
  }

  showRound(id: bigint, userId: number) {
    const round = this.rounds.find(each => each.id === id)
    return round && showRound(round, userId)
  }

  /** Newest last. */
  entriesOf(userId: number): CloudEntry[] {
    return this.rounds.flatMap(round => entriesOf(round, userId))
  }

  /** Reads what 220106 asks for, and carries it out. */
  joinBy(user: User, input: Input) {
    const id = input.id('itemId')
    const item = this.items.find(each => each.id === id) ?? refuse('NOT_FOUND', '商品已下架')
    // The two must agree: an item sold by amount needs an amount, and one sold by single shares
    // must come without.
    if (input.has('amount') !== item.isByAmount) refuse('CONFLICT', '参与规则已变化，请刷新后重试')
    // Divides by the price of the running round, or of the item if none runs. At 2 candy a share,
    // an amount of 30 makes 15 shares, while 31 makes 15.5 and is refused.
    const shares = item.isByAmount ? input.amount('amount').over((item.round ?? item).unitPrice) : dec(1)
    if (!shares.isWhole || shares.isAbove(MOST_SHARES)) refuse('INVALID_ARGUMENT', '投入糖果须为每份价格的整数倍')
    const entry = this.join(user, item, shares.toNumber())
    // Read from the entry and not from the item, because a participation that fills the round may
    // already have detached it from the item.
    const { round, quantity } = entry
    return {
      entryId: entry.id,
      groupId: round.id,
      group: showRound(round, user.id),
      quantity,
      unitPrice: round.unitPrice,
      candyPaid: paidFor(entry),
      couponPaid: '0',
    }
  }

  /** The participation that fills the round settles it. */
  join(user: User, item: CloudItem, quantity: number): CloudEntry {
    if (!this.isOpen(item)) refuse('CONFLICT', '当前商品已不可投入，请刷新后查看')
    // Counted before the new entry is added; the check for a full round below relies on that.
    const joined = sharesOf(item.round?.entries ?? [])
    // With a capacity of 10 and 8 shares taken, 3 more are refused and the message says that 2 are
    // left.
    if (joined + quantity > item.capacity) refuse('CONFLICT', `本期仅剩 ${item.capacity - joined} 份`)
    if (!item.isByAmount && entriesOf(item.round, user.id).length) refuse('CONFLICT', '本期已参与')
    // Simulated users join without paying, and the refund leaves them out in turn.
    if (!user.simulated) {
      // Charged before the round opens: if the wallet refuses, no round is created and no stock is
      // used. A new round takes over the item's price, so both cases charge what the round
      // records.
      this.world.wallets.book(user.id, 'CANDY', (item.round ?? item).unitPrice.times(quantity).negated(), {
        changeType: 'CLOUD_JOIN',
        description: '糖果云购',
        sourceType: 'CLOUD',
      })
    }
    const round = (item.round ??= this.openRound(item))
    const entry = { id: this.world.newLongId(), round, user, quantity, createdAt: this.world.clock.now() }
    round.entries.push(entry)
    // Must follow the push, since the draw needs entries that add up to the capacity, and the last
    // one to join can win as well.
    if (joined + quantity === item.capacity) this.draw(round)
    return entry
  }

  /**
   * Returns undefined for an unknown id. A new price applies from the next round on, while a named
   * winner applies to the next draw, even that of a round already running.
   */
  change(input: Input) {
    const item = this.items.find(each => String(each.id) === String(input.fields.id))
    if (!item) return undefined
    if (input.has('price')) item.unitPrice = input.amount('price')
    if (input.has('stock')) item.stock = input.integer('stock')
    if (input.has('enabled')) item.isEnabled = input.flag('enabled')
    if (input.has('winner')) item.nextWinner = this.world.users.named(input.fields.winner).id
    return { id: item.id, price: item.unitPrice, stock: item.stock, enabled: item.isEnabled }
  }

  private get items() {
    return this.activities.flatMap(({ items }) => items)
  }

  private isOpen({ activity, round, stock, isEnabled, product }: CloudItem) {
    // A running round took its goods when it opened, so it can be joined at a stock of 0. Stock
    // matters only for starting another.
    const hasRoom = round ? round.status === 'OPEN' : stock > 0
    return stateOf(activity, this.world.clock.now()) === 'OPEN' && isEnabled && product.isOnSale && hasRoom
  }

  private openRound(item: CloudItem): Round {
    // A round does not outlast its activity: with one day left, it closes after one day instead of
    // three.
    const closesAt = Math.min(this.world.clock.now() + ROUND_MS, item.activity.endsAt)
    const { unitPrice } = item
    const round: Round = {
      id: this.world.newLongId(),
      item,
      no: ++item.rounds,
      unitPrice,
      closesAt,
      entries: [],
      status: 'OPEN',
    }
    // Reserves the goods for this round's winner; a refund gives them back.
    item.stock--
    this.rounds.push(round)
    this.world.agenda.at(closesAt, () => {
      // The timer still fires for a round that filled in time, and this check keeps a settled
      // round from being refunded.
      if (round.status === 'OPEN') this.refund(round)
    })
    return round
  }

  private draw(round: Round) {
    const { item, entries } = round
    // A whole number from 0 to capacity - 1, one for each share, so the chance grows with the
    // shares held. With entries of 3, 5 and 2 shares, ticket 7 drops to 4, then to -1, and the
    // second entry wins.
    let ticket = Math.floor(Math.random() * item.capacity)
    // A winner decided beforehand goes first, but only with an entry in this round; otherwise the
    // ticket decides.
    const winner =
      entries.find(({ user }) => user.id === item.nextWinner) ??
      entries.find(({ quantity }) => (ticket -= quantity) < 0)
    if (!winner) throw new Error('A full round has no winner')
    round.winner = winner
    round.status = 'SETTLED'
    // Cleared even if that user had not joined, so the choice holds for one draw.
    item.nextWinner = undefined
    // The last round stays to be seen when no other can follow.
    if (item.stock > 0) item.round = undefined
    // The order is for one piece, priced at all that the winning entry paid, not at one share.
    this.orders.win({
      userId: winner.user.id,
      kind: 'CLOUD',
      product: item.product,
      quantity: 1,
      unitPrice: paidFor(winner),
      paymentAsset: 'CANDY',
      entryId: winner.id,
    })
    this.tellEveryone(round)
  }

  private refund(round: Round) {
    // The round stays attached to the item in this state, which blocks new participations until
    // the money is back.
    round.status = 'REFUNDING'
    this.tellEveryone(round)
    // The delay leaves the refunding state visible for a while, shorter when the world runs fast.
    this.world.agenda.after(this.world.fast ? 20 * SECOND : 2 * MINUTE, () => {
      for (const entry of round.entries.filter(({ user }) => !user.simulated)) {
        this.world.wallets.book(entry.user.id, 'CANDY', paidFor(entry), {
          changeType: 'CLOUD_REFUND',
          description: '云购退款',
          sourceType: 'CLOUD',
        })
      }
      round.status = 'CANCELLED'
      // Returns what opening the round had taken, and detaching it lets the next participation
      // open a new one.
      round.item.stock++
      round.item.round = undefined
      this.tellEveryone(round)
    })
  }

  private tellEveryone({ entries }: Round) {
    // The set makes sure that a user with several entries is told once.
    for (const userId of new Set(entries.map(({ user }) => user.id))) this.world.syncHome(userId)
  }

  private showItem(item: CloudItem, userId: number) {
    const { round, product, isByAmount } = item
    // Decided by the same check that joining uses, so what is offered here matches what is
    // accepted at this moment.
    const canJoin = this.isOpen(item)
    const amounts = amountsOf(item, userId)
    return {
      id: item.id,
      group_id: round?.id ?? null,
      product_name: product.name,
      image_url: product.image,
      original_price: product.price,
      price: (round ?? item).unitPrice,
      participants: item.capacity,
      product_status: item.isEnabled && product.isOnSale ? 'ACTIVE' : 'OFF_SALE',
      stock: item.stock,
      closes_at: isoTime(round?.closesAt ?? item.activity.endsAt),
      ...(isByAmount && { ...amounts, canJoin, maxJoinAmount: canJoin ? amounts.remainingAmount : dec(0) }),
    }
  }
}

/** How far the round is filled; without one, how the next begins. */
const amountsOf = (item: CloudItem, userId: number, round = item.round) => {
  const { unitPrice } = round ?? item
  const joined = sharesOf(round?.entries ?? [])
  const mine = sharesOf(entriesOf(round, userId))
  // The percentage is cut to two decimals: 1 of 3 shares gives 33.33.
  return {
    unitPrice,
    targetAmount: unitPrice.times(item.capacity),
    joinedAmount: unitPrice.times(joined),
    remainingAmount: unitPrice.times(item.capacity - joined),
    progressPercent: dec(joined * 100)
      .over(item.capacity)
      .cut(2),
    myAmount: unitPrice.times(mine),
    myQuantity: mine,
  }
}

const showState = ({ item, status, no, entries, winner }: Round) => ({
  kind: 'CLOUD',
  status,
  round_no: no,
  capacity: item.capacity,
  joined: sharesOf(entries),
  winner_entry_id: winner?.id ?? null,
})

const showOwn = (entry: CloudEntry) => ({
  id: entry.id,
  group_id: entry.round.id,
  quantity: entry.quantity,
  price: entry.round.unitPrice,
  candy_paid: paidFor(entry),
  coupon_paid: '0',
  product_name: entry.round.item.product.name,
  image_url: entry.round.item.product.image,
  created_at: isoTime(entry.createdAt),
})

const showRound = (round: Round, userId: number) => {
  // All of the user's entries; the list below shows the latest 50, newest first, while the count
  // covers them all and a flag tells when some are left out.
  const own = entriesOf(round, userId)
  return {
    id: round.id,
    item_id: round.item.id,
    ...showState(round),
    closes_at: isoTime(round.closesAt),
    myEntries: own
      .slice(-LISTED_ENTRIES)
      .toReversed()
      .map(entry => ({ ...showOwn(entry), user_id: userId })),
    ...(round.item.isByAmount && {
      ...amountsOf(round.item, userId, round),
      myEntryCount: own.length,
      myEntriesTruncated: own.length > LISTED_ENTRIES,
      myWon: round.winner?.user.id === userId,
    }),
  }
}

/** A participation as the list of all of them shows it. */
export const showCloudEntry = (entry: CloudEntry) => ({
  ...showOwn(entry),
  ...showState(entry.round),
  ...(entry.round.item.isByAmount && amountsOf(entry.round.item, entry.user.id, entry.round)),
})
