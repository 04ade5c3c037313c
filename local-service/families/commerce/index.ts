/*
 * Wires the shop together and maps its numbered commands, its route and its control switches to
 * the classes that do the work. Handlers read and check the input, find objects that belong to the
 * asking user, call one of the classes and turn the result into what the app expects. Commands
 * that move money run under "paid", other changes under "journaled", and lookups under "read".
 * Flash sales, cloud purchases and old purchases place their orders through the same Orders, so
 * one list holds them together.
 */
import { family, journaled, pageOf, paid, read, refuse } from '../../kit'
import { addresses } from '../account/addresses'
import { CloudPurchases, showCloudEntry, type CloudEntry } from './cloudPurchases'
import { FlashSales } from './flashSales'
import { OldPurchases, showOldEntry, showPlan, type OldEntry } from './oldPurchases'
import { ORDER_STATUSES, Orders, showOrder } from './orders'
import { Products, showProduct, showProductPage } from './products'
import { seedActivities, seedOldPurchases, seedOrders } from './seed'

const MOST_PIECES = 9999

/**
 * What code outside gets from world.use(commerce). The three purchase activities stay internal.
 */
export interface Commerce {
  products: Products
  orders: Orders
}

/** The shop: goods, orders, and the purchase activities. */
export const commerce = family<Commerce>('commerce', world => {
  // The order of these lines follows the dependencies: orders need products, and the activities
  // need orders.
  const products = new Products(world)
  const orders = new Orders(world, products)
  const flashSales = new FlashSales(world, products, orders)
  const cloudPurchases = new CloudPurchases(world, orders)
  const oldPurchases = new OldPurchases(world, orders)

  return {
    commands: {
      220101: read(({ input }) => pageOf(products.find(input), input.offset(), world.clock, { show: showProduct })),

      220102: read(({ input }) => showProductPage(products.onSale(input.id('id')))),

      220105: paid(({ user, input }) => {
        // Checked for flash items too, so a product that has left the shop is refused before its
        // session is looked at.
        const product = products.onSale(input.id('productId'))
        const itemId = input.optionalId('itemId')
        // With an item id the upper bound drops to 1, as a flash item is sold by the piece.
        const quantity = input.integer('quantity', 1, itemId ? 1 : MOST_PIECES)
        // Looked up before the purchase, so that an address that can't be found costs the user
        // nothing.
        const address = world.use(addresses).get(user.id, input)
        const order = itemId
          ? flashSales.buy(user.id, itemId, product, address)
          : orders.buyGoods(user.id, product, quantity, address)
        // Buying doesn't set the parcel in motion. Without this call the order would stay at
        // PENDING_SHIPMENT.
        orders.shipSoon(order)
        return { id: order.id }
      }),

      220103: read(({ input }) => {
        const source = input.oneOf('kind', ['CLOUD', 'FLASH']) === 'FLASH' ? flashSales : cloudPurchases
        return pageOf(source.rows(), input.offset(), world.clock)
      }),

      220104: read(({ user, input }) => {
        const id = input.id('id')
        // The app sends an id without saying which kind of activity it is. Each source answers
        // undefined for an id that isn't its own, and the refusal comes once both have passed.
        return flashSales.show(id, user.id) ?? cloudPurchases.show(id, user.id) ?? refuse('NOT_FOUND', '活动已下架')
      }),

      220106: paid(({ user, input }) => cloudPurchases.joinBy(user, input)),

      220107: read(({ user, input }) => {
        const id = input.id('id')
        return cloudPurchases.showRound(id, user.id) ?? oldPurchases.showRound(id) ?? refuse('NOT_FOUND', '期次不存在')
      }),

      220108: read(({ user, input }) => {
        const all = [...cloudPurchases.entriesOf(user.id), ...oldPurchases.entriesOf(user.id)]
        // Tells the two types apart by a field: an old entry has roundNo but no "round".
        const show = (entry: CloudEntry | OldEntry) => ('round' in entry ? showCloudEntry(entry) : showOldEntry(entry))
        // Reversing comes before sorting because the sort is stable: of two entries made at the
        // same instant, the one added later ends up first. The array was newly built above, so
        // reversing it in place disturbs no one's list.
        const newestFirst = all.reverse().sort((one, other) => other.createdAt - one.createdAt)
        return pageOf(newestFirst, input.offset(), world.clock, { show })
      }),

      220109: read(({ user, input }) => {
        // Without a status the orders of every status are returned.
        const status = input.has('status') ? input.oneOf('status', ORDER_STATUSES) : undefined
        return pageOf(orders.of(user.id, status), input.offset(), world.clock, { show: showOrder })
      }),

      220110: read(({ user, input }) => showOrder(orders.get(user.id, input.id('id')))),

      220111: journaled(({ user, input }) => {
        const order = orders.get(user.id, input.id('orderId'))
        orders.setAddress(order, world.use(addresses).get(user.id, input))
        return showOrder(order)
      }),

      220112: journaled(({ user, input }) => {
        const order = orders.get(user.id, input.id('orderId'))
        orders.receive(order)
        return showOrder(order)
      }),

      220113: journaled(({ user, input }) => {
        const order = orders.get(user.id, input.id('orderId'))
        orders.cancel(order)
        return showOrder(order)
      }),

      220114: read(({ user, input }) =>
        pageOf(oldPurchases.plansOf(user.id), input.offset(), world.clock, { show: showPlan }),
      ),

      220115: read(({ user }) => ({
        candy: world.wallets.of(user.id, 'CANDY').available,
        coupon: world.wallets.of(user.id, 'COUPON').available,
        gold: world.wallets.of(user.id, 'GOLD').available,
        wallets: world.wallets.list(user.id).map(wallet => ({ ...wallet, version: String(wallet.version) })),
      })),
    },

    routes: {
      'GET /api/v1/store/products': ({ user }) => {
        user()
        // Returns a plain array of products, without the pages of command 220101.
        return products.search('', 'DEFAULT').map(showProduct)
      },
    },

    switches: {
      'catalogue:product': input => products.change(input),
      'catalogue:item': input =>
        flashSales.change(input) ?? cloudPurchases.change(input) ?? refuse('NOT_FOUND', 'No such item'),
      order: input => orders.change(input),
    },

    seed() {
      // Both begin calls precede the seeding. The flash sessions have to exist when seedOrders is
      // handed flashSales, and the daily payout has to be on the agenda before seedOldPurchases
      // adds plans.
      flashSales.begin()
      oldPurchases.begin()
      seedOrders(world, products, orders, flashSales)
      seedActivities(world, products, orders, cloudPurchases)
      seedOldPurchases(world, products, orders, oldPurchases)
      products.sellToOthers()
    },

    api: { products, orders },
  }
})
