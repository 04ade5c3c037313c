/*
 * Makes one flash session a day from a rotating list of themes, shows it with its countdown, and
 * sells its items for candy. A session is prepared a day ahead and stays in the list after it
 * ends. What users bought isn't stored here: it is counted from the orders by item id, so a
 * cancelled order frees its piece again. Buying checks the state of the item and the limit for the
 * user, then hands over to the orders, which take payment and stock. Both the display and the
 * purchase go by the same item state.
 */
import { addDays, DAY, isoTime, momentOf, refuse, SECOND, type Dec, type Input, type World } from '../../kit'
import type { Address } from '../account/addresses'
import { showActivity, showActivityRow, stateOf, type Activity } from './activities'
import type { Order, Orders } from './orders'
import type { Product, Products } from './products'

interface FlashItem {
  readonly id: bigint
  readonly product: Product
  /**
   * Pieces set aside for the session. The product may have fewer in stock, so the smaller of the
   * two numbers decides what is left.
   */
  readonly quota: number
  /** What people outside of the app have bought. */
  usedByOthers: number
  /** In candy. */
  price: Dec
  /**
   * The product's price in candy when the session was made; a later change of the product's price
   * doesn't touch it.
   */
  readonly referencePrice: Dec
  isEnabled: boolean
}

interface Session extends Activity {
  readonly items: readonly FlashItem[]
}

/**
 * The percentage is what remains to be paid, not what is taken off. An offer whose last two
 * numbers are equal, such as 20 and 20, is sold out from the start.
 */
type Offer = [pictureNo: number, percent: number, quota: number, usedByOthers: number]

/** One theme a day, in turn; the first two are featured. */
const THEMES: readonly [title: string, offers: readonly Offer[]][] = [
  [
    '运动专场',
    [
      [1, 55, 40, 23],
      [11, 62, 12, 11],
      [12, 48, 60, 18],
      [15, 30, 200, 145],
      [17, 58, 20, 20],
      [20, 65, 8, 3],
    ],
  ],
  [
    '生活专场',
    [
      [39, 45, 50, 31],
      [52, 60, 30, 9],
      [2, 40, 120, 76],
      [31, 50, 80, 80],
      [44, 55, 60, 12],
      [7, 68, 10, 4],
    ],
  ],
  [
    '好礼专场',
    [
      [34, 50, 60, 41],
      [60, 70, 25, 2],
      [26, 45, 40, 40],
      [36, 52, 50, 37],
      [41, 35, 150, 66],
      [40, 60, 15, 6],
    ],
  ],
]

const CANDY_FOR_A_COUPON = 10
/**
 * BUTTONS and REASONS share their keys with the results of itemState, so a new state needs an
 * entry in both.
 */
const BUTTONS = { OPEN: '马上抢', UPCOMING: '即将开始', SOLD_OUT: '已抢完', ENDED: '已结束', DISABLED: '暂不可购' }
const REASONS = {
  OPEN: '',
  UPCOMING: '秒杀尚未开始',
  SOLD_OUT: '本场已抢完',
  ENDED: '本场秒杀已结束',
  DISABLED: '商品暂未上架',
}

/** A flash sale each day from midnight to midnight; tomorrow's can be seen already. */
export class FlashSales {
  private readonly sessions: Session[] = []

  constructor(
    private readonly world: World,
    private readonly products: Products,
    private readonly orders: Orders,
  ) {}

  begin() {
    // Yesterday's session is made the day before it, like every other.
    this.world.history(2, '00:00', () => {
      this.prepareTomorrow()
      // Set up inside the replayed past, so it also runs for the midnights since then: yesterday's
      // made today's session, and today's made tomorrow's.
      this.world.agenda.daily('00:00', () => this.prepareTomorrow())
    })
  }

  private prepareTomorrow() {
    const startsAt = momentOf(addDays(this.world.clock.today, 1))
    // Dividing by DAY gives a running day number that goes up by one from session to session. With
    // three themes, remainders 0, 1, 2 and 0 follow each other without a gap.
    const [title, offers] = THEMES[Math.floor(startsAt / DAY) % THEMES.length] ?? ['', []]
    const items = offers.map(([pictureNo, percent, quota, usedByOthers]): FlashItem => {
      const product = this.products.pictured(pictureNo)
      // A product at 329 coupons has a reference price of 3290 candy. At 55 percent that makes
      // 1809.5, of which cut(0) leaves whole candy.
      const referencePrice = product.price.times(CANDY_FOR_A_COUPON)
      const price = referencePrice.percent(percent).cut(0)
      return { id: this.world.newLongId(), product, quota, usedByOthers, price, referencePrice, isEnabled: true }
    })
    this.sessions.push({ id: this.world.newLongId(), title, startsAt, endsAt: startsAt + DAY, items })
  }

  rows() {
    return this.sessions.map(session => showActivityRow(session, this.world.clock))
  }

  show(id: bigint, userId: number) {
    const session = this.sessions.find(each => each.id === id)
    // Undefined, not a refusal, because the caller goes on to look for the id among the cloud
    // activities.
    if (!session) return undefined
    const { clock } = this.world
    const state = stateOf(session, clock.now())
    // An upcoming session counts down to its start and an open one to its end. Seconds are rounded
    // up, so with 0.4 seconds to go the app still gets 1 and not 0.
    const countdownAt = { UPCOMING: session.startsAt, OPEN: session.endsAt, ENDED: null }[state]
    return {
      ...showActivity(session, 'FLASH', clock),
      countdownType: { UPCOMING: 'START', OPEN: 'END', ENDED: 'NONE' }[state],
      countdownAt: countdownAt && isoTime(countdownAt),
      countdownSeconds: countdownAt ? Math.ceil((countdownAt - clock.now()) / SECOND) : 0,
      featuredItems: session.items.slice(0, 2).map(item => ({ id: item.id })),
      items: session.items.map(item => this.showItem(session, item, userId)),
    }
  }

  /** Refuses with what has changed since the user looked. */
  buy(userId: number, id: bigint, product: Product, address: Address): Order {
    // Both must match: an item id sent with the id of another product is refused as not found.
    const found = this.find(item => item.id === id && item.product === product)
    const { session, item } = found ?? refuse('NOT_FOUND', '秒杀商品已下架')
    const state = this.itemState(session, item)
    if (state !== 'OPEN') refuse('CONFLICT', REASONS[state])
    if (this.hasBought(userId, item)) refuse('CONFLICT', '每款秒杀商品限购 1 件')
    const { price: unitPrice } = item
    const paymentAsset = 'CANDY'
    // The item id goes into the order, and that is what later makes the piece count against the
    // quota and the user's limit.
    return this.orders.buy({
      userId,
      kind: 'FLASH',
      product,
      itemId: id,
      quantity: 1,
      unitPrice,
      paymentAsset,
      address,
    })
  }

  /** What the session of the day offers. */
  get today(): readonly FlashItem[] {
    return this.sessions.find(session => stateOf(session, this.world.clock.now()) === 'OPEN')?.items ?? []
  }

  /** Nothing when the item isn't one of these. */
  change(input: Input) {
    const item = this.find(each => String(each.id) === String(input.fields.id))?.item
    if (!item) return undefined
    if (input.has('price')) item.price = input.amount('price')
    // Solves for the number that leaves the wanted stock. With a quota of 40, 3 sold to users and
    // 10 wanted, others have used 27. The product's own stock can still make the result lower.
    if (input.has('stock')) item.usedByOthers = item.quota - this.orders.soldAs(item.id) - input.integer('stock')
    if (input.has('enabled')) item.isEnabled = input.flag('enabled')
    return { id: item.id, price: item.price, stock: this.left(item), enabled: item.isEnabled }
  }

  private find(matches: (item: FlashItem) => boolean) {
    for (const session of this.sessions) {
      const item = session.items.find(matches)
      if (item) return { session, item }
    }
    return undefined
  }

  private used(item: FlashItem) {
    return item.usedByOthers + this.orders.soldAs(item.id)
  }

  private left(item: FlashItem) {
    return Math.min(item.product.stock, item.quota - this.used(item))
  }

  /**
   * An order that was cancelled doesn't count, so its user can buy the item again.
   */
  private hasBought(userId: number, item: FlashItem) {
    return this.orders.soldAs(item.id, userId) > 0
  }

  private itemState(session: Session, item: FlashItem) {
    // Comes first, so a disabled item says so before, during and after its session. SOLD_OUT, by
    // contrast, replaces OPEN alone: an upcoming item stays UPCOMING.
    if (!item.isEnabled || !item.product.isOnSale) return 'DISABLED'
    const state = stateOf(session, this.world.clock.now())
    return state === 'OPEN' && this.left(item) === 0 ? 'SOLD_OUT' : state
  }

  private showItem(session: Session, item: FlashItem, userId: number) {
    const { product, quota, price, referencePrice } = item
    const state = this.itemState(session, item)
    const purchased = this.hasBought(userId, item)
    const used = this.used(item)
    // Having bought the item outranks its state in the button and the reason. The reference price
    // is lifted to the price if that was set higher, so it is never the lower one. The percentage
    // is rounded down: 199 of 200 shows 99, and 100 appears when the quota is used up.
    return {
      id: item.id,
      product_id: product.id,
      product_name: product.name,
      price,
      priceAssetCode: 'CANDY',
      original_price: product.price,
      referencePrice: referencePrice.max(price),
      referencePriceAssetCode: 'CANDY',
      quota,
      used_quota: used,
      stock: product.stock,
      remainingQuota: quota - used,
      remainingStock: this.left(item),
      soldPercent: String(Math.floor((used * 100) / quota)),
      product_status: product.isOnSale ? 'ACTIVE' : 'OFF_SALE',
      state,
      canBuy: state === 'OPEN' && !purchased,
      purchaseLimit: 1,
      quantityPerOrder: 1,
      purchased,
      remainingPurchases: purchased ? 0 : 1,
      thumbnailUrl: product.image,
      image_url: product.image,
      featuredImageUrl: product.image,
      buttonText: purchased ? '已购买' : BUTTONS[state],
      unavailableReason: purchased ? '每款秒杀商品限购 1 件，您已购买' : REASONS[state],
    }
  }
}
