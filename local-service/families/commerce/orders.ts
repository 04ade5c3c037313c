/*
 * Holds the shop's orders and moves them through their statuses. Goods that are bought are charged
 * and taken from stock first, while goods that were won come in as paid and may still lack an
 * address. Once there is an address, a timer ships the parcel, and a second timer receives it if
 * the user doesn't. Both timers look at the status again when they fire, since the user may have
 * acted in between. Changes made without the user's request go through settle, which refreshes the
 * app's home data.
 */
import { DAY, isoTime, MINUTE, refuse, SECOND, type Asset, type Dec, type Input, type World } from '../../kit'
import type { Address } from '../account/addresses'
import type { Product, Products } from './products'

/**
 * One list serves as the source of the type and as the values that an incoming status is checked
 * against.
 */
export const ORDER_STATUSES = ['WAIT_ADDRESS', 'PENDING_SHIPMENT', 'SHIPPED', 'COMPLETED', 'CANCELLED'] as const
export type OrderStatus = (typeof ORDER_STATUSES)[number]

/**
 * An order without an address starts at WAIT_ADDRESS, one with an address at PENDING_SHIPMENT.
 */
interface NewOrder {
  readonly userId: number
  readonly kind: 'NORMAL' | 'FLASH' | 'AI' | 'CLOUD'
  readonly product: Product
  readonly quantity: number
  readonly unitPrice: Dec
  readonly paymentAsset: Asset
  /** The participation that won it. */
  readonly entryId?: bigint
  /** The flash item that it was bought as. */
  readonly itemId?: bigint
  readonly address?: Address
}

export interface Order extends NewOrder {
  readonly id: bigint
  readonly no: string
  readonly createdAt: number
  status: OrderStatus
  /** JSON text of the address as it was then. */
  addressJson: string | null
  /**
   * This and the tracking number are empty until the order ships.
   */
  shippingCompany: string
  trackingNo: string
}

const CARRIERS = [
  ['山风速运', 'SF'],
  ['云雀快递', 'YQ'],
  ['青鸟物流', 'QN'],
] as const
/** A parcel that nobody confirms counts as received. */
const RECEIVED_AFTER = 10 * DAY

/**
 * Picks the fields one by one and renames them for the app, so nothing else of the address gets
 * into the order.
 */
const addressText = ({ recipientName, phone, region, detailAddress }: Address) =>
  JSON.stringify({ recipient_name: recipientName, phone, region, detail_address: detailAddress })

/**
 * Worked out from the price kept in the order, so a refund gives back what was charged even if the
 * product costs something else by then.
 */
const totalOf = ({ unitPrice, quantity }: Order) => unitPrice.times(quantity)

/** Every order from payment or draw to the doorstep. */
export class Orders {
  /** Oldest first. */
  private readonly all: Order[] = []

  constructor(
    private readonly world: World,
    private readonly products: Products,
  ) {}

  /** Newest first. */
  of(userId: number, status?: OrderStatus): Order[] {
    return this.all.filter(order => order.userId === userId && (!status || order.status === status)).toReversed()
  }

  /** Refuses with NOT_FOUND what isn't the user's own. */
  get(userId: number, id: bigint): Order {
    return this.all.find(order => order.id === id && order.userId === userId) ?? refuse('NOT_FOUND', '订单不存在')
  }

  /** How many pieces went as this flash item, to everyone or to one user. */
  soldAs(itemId: bigint, userId?: number): number {
    const isOfThose = (order: Order) =>
      order.itemId === itemId && order.status !== 'CANCELLED' && (userId === undefined || order.userId === userId)
    // Counts orders, not quantities. The two agree because a flash order is for one piece.
    return this.all.filter(isOfThose).length
  }

  /** Takes payment and goods in one step. */
  buy(order: NewOrder): Order {
    const { product, quantity, unitPrice, userId, paymentAsset } = order
    // Runs before the payment, so nothing has to be undone when the goods don't suffice.
    if (product.stock < quantity) refuse('CONFLICT', product.stock ? '库存不足，请减少数量' : '商品已售罄')
    const no = this.nextNo()
    // Payment comes before the goods are taken and the order is added: if the wallet refuses by
    // throwing, stock and list are untouched. The number is drawn beforehand so that the ledger
    // can name the order.
    this.world.wallets.book(userId, paymentAsset, unitPrice.times(quantity).negated(), {
      changeType: 'SHOP_BUY',
      description: '购买商品',
      sourceType: 'ORDER',
      businessNo: no,
    })
    this.products.take(product, quantity)
    return this.add(order, no)
  }

  /** An ordinary purchase, in coupons. */
  buyGoods(userId: number, product: Product, quantity: number, address: Address): Order {
    const { price: unitPrice } = product
    return this.buy({ userId, kind: 'NORMAL', product, quantity, unitPrice, paymentAsset: 'COUPON', address })
  }

  /** For goods that were won, whose price is paid already. */
  win(order: NewOrder): Order {
    return this.add(order, this.nextNo())
  }

  setAddress(order: Order, address: Address) {
    // Remembered before the status changes below. The first address starts the shipping timer; a
    // later correction must not start another.
    const isFirst = order.status === 'WAIT_ADDRESS'
    if (!isFirst && order.status !== 'PENDING_SHIPMENT') refuse('CONFLICT', '当前订单不能修改地址')
    order.addressJson = addressText(address)
    order.status = 'PENDING_SHIPMENT'
    if (isFirst) this.shipSoon(order)
  }

  cancel(order: Order) {
    // Orders that were won, of kind AI or CLOUD, can't be cancelled.
    const isBought = order.kind === 'NORMAL' || order.kind === 'FLASH'
    if (!isBought || order.status !== 'PENDING_SHIPMENT') refuse('CONFLICT', '当前订单不能取消')
    order.status = 'CANCELLED'
    // A negative quantity puts the pieces back. With the new status the order also stops counting
    // as a sold flash item.
    this.products.take(order.product, -order.quantity)
    this.world.wallets.book(order.userId, order.paymentAsset, totalOf(order), {
      changeType: 'SHOP_REFUND',
      description: '订单取消退回',
      sourceType: 'ORDER',
      businessNo: `${order.no}-R`,
    })
  }

  receive(order: Order) {
    if (order.status !== 'SHIPPED') refuse('CONFLICT', '当前订单不能确认收货')
    order.status = 'COMPLETED'
  }

  ship(order: Order, company?: string, trackingNo?: string) {
    // The remainder of the order number picks the carrier, so the same order gets the same one
    // each time. The tracking number joins the carrier's prefix to the order number without its
    // first two digits.
    const [carrier, prefix] = CARRIERS[Number(order.no) % CARRIERS.length] ?? CARRIERS[0]
    order.status = 'SHIPPED'
    order.shippingCompany = company ?? carrier
    order.trackingNo = trackingNo ?? `${prefix}${order.no.slice(2)}`
    this.world.agenda.after(RECEIVED_AFTER, () => {
      // By now the user may have confirmed the parcel, and receive would refuse a COMPLETED order.
      if (order.status === 'SHIPPED') this.settle(order, () => this.receive(order))
    })
  }

  /** The warehouse sends the parcel after a while, unless the order is cancelled first. */
  shipSoon(order: Order) {
    // Can fire in vain: an order cancelled in the meantime is no longer PENDING_SHIPMENT and is
    // left alone.
    this.world.agenda.after(this.world.fast ? 45 * SECOND : 30 * MINUTE, () => {
      if (order.status === 'PENDING_SHIPMENT') this.settle(order, () => this.ship(order))
    })
  }

  change(input: Input) {
    const id = String(input.fields.id)
    const order = this.all.find(each => String(each.id) === id) ?? refuse('NOT_FOUND', `No order ${id}`)
    const status = input.oneOf('status', ORDER_STATUSES)
    const optional = (name: string) => (input.has(name) ? input.text(name) : undefined)
    // Sets the status directly, without the checks of the user's own actions and without booking
    // money or stock. SHIPPED goes through ship, which fills in carrier and tracking number and
    // starts the timer for receipt.
    this.settle(order, () => {
      if (status === 'SHIPPED') this.ship(order, optional('shippingCompany'), optional('trackingNo'))
      else order.status = status
    })
    return showOrder(order)
  }

  /** A change that the user didn't ask for. */
  private settle(order: Order, work: () => void) {
    // The work runs first, so the home data is refreshed from the new state; if it throws, nothing
    // is sent.
    work()
    this.world.syncHome(order.userId)
  }

  private nextNo() {
    // The day without its dashes, then a counter of at least six digits: with 41 orders in the
    // list the next ends in 000042. The counter doesn't restart each day. It moves on when add
    // appends the order, so a number must be used before another is drawn.
    return `${this.world.clock.today.replaceAll('-', '')}${String(this.all.length + 1).padStart(6, '0')}`
  }

  private add(order: NewOrder, no: string): Order {
    const added: Order = {
      ...order,
      // Most ids are too long for a double, some aren't.
      id: this.all.length % 3 === 2 ? this.world.newId() : this.world.newLongId(),
      no,
      createdAt: this.world.clock.now(),
      status: order.address ? 'PENDING_SHIPMENT' : 'WAIT_ADDRESS',
      addressJson: order.address ? addressText(order.address) : null,
      shippingCompany: '',
      trackingNo: '',
    }
    this.all.push(added)
    return added
  }
}

/**
 * The total stays visible after a cancellation, and entry_id is null for orders that weren't won.
 */
export const showOrder = (order: Order) => ({
  id: order.id,
  order_no: order.no,
  kind: order.kind,
  status: order.status,
  payment_asset: order.paymentAsset,
  entry_id: order.entryId ?? null,
  product_id: order.product.id,
  product_name: order.product.name,
  image_url: order.product.image,
  unit_price: order.unitPrice,
  quantity: order.quantity,
  total_paid: totalOf(order),
  created_at: isoTime(order.createdAt),
  address_json: order.addressJson,
  shipping_company: order.shippingCompany,
  tracking_no: order.trackingNo,
})
