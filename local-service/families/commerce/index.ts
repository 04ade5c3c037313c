import { family, journaled, pageOf, paid, read } from '../../kit'
import { addresses } from '../account/addresses'
import { ORDER_STATUSES, Orders, showOrder } from './orders'
import { Products, showProduct, showProductPage } from './products'
import { seedOrders } from './seed'

const MOST_PIECES = 9999

export interface Commerce {
  products: Products
  orders: Orders
}

/** The shop: goods, orders, and the purchase activities. */
export const commerce = family<Commerce>('commerce', world => {
  const products = new Products(world)
  const orders = new Orders(world, products)

  return {
    commands: {
      220101: read(({ input }) => pageOf(products.find(input), input.offset(), world.clock, { show: showProduct })),

      220102: read(({ input }) => showProductPage(products.onSale(input.id('id')))),

      220105: paid(({ user, input }) => {
        const product = products.onSale(input.id('productId'))
        const quantity = input.integer('quantity', 1, MOST_PIECES)
        const address = world.use(addresses).get(user.id, input)
        const order = orders.buy({
          userId: user.id,
          kind: 'NORMAL',
          product,
          quantity,
          unitPrice: product.price,
          paymentAsset: 'COUPON',
          address,
        })
        orders.shipSoon(order)
        return { id: order.id }
      }),

      220109: read(({ user, input }) => {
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
        return products.search('', 'DEFAULT').map(showProduct)
      },
    },

    switches: {
      'catalogue:product': input => products.change(input),
      order: input => orders.change(input),
    },

    seed() {
      seedOrders(world, products, orders)
      products.sellToOthers()
    },

    api: { products, orders },
  }
})
