import type { World } from '../../kit'
import { addresses } from '../account/addresses'
import { DEMO, EXTREMES } from '../account/people'
import type { Order, Orders } from './orders'
import type { Products } from './products'

const EXTREME_ORDERS = 230

/** What the demo user bought: how long ago, which picture, how many, and what became of it. */
const BOUGHT: [daysAgo: number, time: string, no: number, quantity: number, then?: 'ship' | 'receive' | 'cancel'][] = [
  [33, '20:11', 3, 1, 'receive'],
  [26, '12:40', 15, 2, 'receive'],
  [19, '08:25', 50, 1, 'receive'],
  [12, '21:03', 20, 1, 'cancel'],
  [6, '18:47', 29, 2, 'receive'],
  [3, '19:30', 7, 1, 'ship'],
  [2, '22:16', 2, 3, 'ship'],
  [1, '20:05', 10, 2],
  [1, '20:09', 11, 1],
]

export const seedOrders = (world: World, products: Products, orders: Orders) => {
  const buy = (userId: number, no: number, quantity: number): Order => {
    const product = products.pictured(no)
    return orders.buy({
      userId,
      kind: 'NORMAL',
      product,
      quantity,
      unitPrice: product.price,
      paymentAsset: 'COUPON',
      address: world.use(addresses).defaultOf(userId),
    })
  }

  for (const [daysAgo, time, no, quantity, then] of BOUGHT) {
    world.history(daysAgo, time, () => {
      const order = buy(DEMO, no, quantity)
      if (then === 'cancel') orders.cancel(order)
      if (then === 'ship' || then === 'receive') orders.ship(order)
      if (then === 'receive') orders.receive(order)
    })
  }

  world.history(25, '11:00', () => {
    for (let turn = 0; turn < EXTREME_ORDERS; turn++) {
      const order = buy(EXTREMES, [7, 20, 49, 54][turn % 4] ?? 7, 1)
      // Hundreds of old orders shouldn't empty today's shelves.
      products.take(order.product, -1)
      if (turn % 5) orders.ship(order)
      if (turn % 5 > 1) orders.receive(order)
    }
  })
}
