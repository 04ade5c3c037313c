import { DAY, type World } from '../../kit'
import { addresses } from '../account/addresses'
import { DEMO, EXTREMES } from '../account/people'
import type { CloudItem, CloudPurchases } from './cloudPurchases'
import type { OldEntry, OldPurchases } from './oldPurchases'
import type { FlashSales } from './flashSales'
import type { Orders } from './orders'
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

/** Whoever orders in the demo data has an address. */
const addressOf = (world: World, userId: number) => {
  const address = world.use(addresses).defaultOf(userId)
  if (!address) throw new Error(`No address of ${userId}`)
  return address
}

export const seedOrders = (world: World, products: Products, orders: Orders, flashSales: FlashSales) => {
  const buy = (userId: number, no: number, quantity: number) =>
    orders.buyGoods(userId, products.pictured(no), quantity, addressOf(world, userId))

  for (const [daysAgo, time, no, quantity, then] of BOUGHT) {
    world.history(daysAgo, time, () => {
      const order = buy(DEMO, no, quantity)
      if (then === 'cancel') orders.cancel(order)
      if (then === 'ship' || then === 'receive') orders.ship(order)
      if (then === 'receive') orders.receive(order)
    })
  }

  const buyFlash = (itemNo: number) => {
    const item = flashSales.today[itemNo]
    return item && flashSales.buy(DEMO, item.id, item.product, addressOf(world, DEMO))
  }
  world.history(1, '10:00', () => {
    const order = buyFlash(0)
    if (order) orders.ship(order)
  })
  world.history(0, '00:00', () => buyFlash(5))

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

/** Pictured goods, a share in candy, shares to a round, goods, and shares that others hold as the demo begins. */
type Offer = [pictureNo: number, unitPrice: string, capacity: number, stock: number, taken: number]

const BY_AMOUNT: readonly Offer[] = [
  [1, '5', 660, 8, 652],
  [11, '10', 700, 5, 262],
  [38, '0.5', 66000, 3, 12480],
  [20, '12.5', 480, 2, 0],
]
const ONE_SHARE: readonly Offer[] = [
  [34, '20', 45, 6, 44],
  [36, '8', 100, 9, 61],
  [12, '60', 20, 4, 11],
  [33, '9.9', 40, 0, 0],
]
const EXTREME_ENTRIES = 260

export const seedActivities = (world: World, products: Products, orders: Orders, cloud: CloudPurchases) => {
  const { users } = world
  const crowd = Array.from(users.all).filter(user => user.simulated)
  const demo = users.must(DEMO)

  /** Others take so many shares. */
  const fill = (item: CloudItem, shares: number) => {
    const each = item.isByAmount ? Math.ceil(shares / 12) : 1
    for (let left = shares, turn = 0; left > 0; left -= each, turn++) {
      const user = crowd[turn]
      if (user) cloud.join(user, item, Math.min(each, left))
    }
  }

  world.history(30, '09:00', () => {
    const open = (id: bigint, title: string, isByAmount: boolean, offers: readonly Offer[]) => {
      const goods = offers.map(([no, unitPrice, capacity, stock]) => ({
        product: products.pictured(no),
        unitPrice,
        capacity,
        stock: stock && stock + 3,
      }))
      const now = world.clock.now()
      return cloud.open({ id, title, startsAt: now, endsAt: now + 200 * DAY }, isByAmount, goods)
    }
    const byAmount = open(world.newId(), '自由投入', true, BY_AMOUNT)
    const oneShare = open(world.newLongId(), '每人一份', false, ONE_SHARE)

    const playRound = (daysAgo: number, item: CloudItem | undefined, shares: number, winner?: number) => {
      if (!item) return
      world.history(daysAgo, '19:40', () => {
        item.nextWinner = winner
        cloud.join(demo, item, shares)
        if (winner) fill(item, item.capacity - shares)
      })
    }
    const stranger = crowd[0]?.id
    playRound(21, oneShare[1], 1, DEMO)
    playRound(16, byAmount[1], 20, stranger)
    playRound(13, byAmount[0], 60, DEMO)
    playRound(11, oneShare[2], 1, stranger)
    // Nobody else came, so this one was paid back.
    playRound(8, byAmount[3], 4)
    world.history(12, '08:30', () => {
      const won = orders.of(DEMO).find(({ kind }) => kind === 'CLOUD')
      if (won) orders.setAddress(won, addressOf(world, DEMO))
    })

    world.history(0, '00:00', () => {
      for (const [items, offers] of [
        [byAmount, BY_AMOUNT],
        [oneShare, ONE_SHARE],
      ] as const) {
        items.forEach((item, index) => fill(item, offers[index]?.[4] ?? 0))
      }
      const [, watch, camera] = byAmount
      const ball = oneShare[2]
      if (watch) cloud.join(demo, watch, 12)
      if (ball) cloud.join(demo, ball, 1)
      for (let turn = 0; camera && turn < EXTREME_ENTRIES; turn++)
        cloud.join(users.must(EXTREMES), camera, 1 + (turn % 3))
    })
  })
}

export const seedOldPurchases = (world: World, products: Products, orders: Orders, old: OldPurchases) => {
  const bought: [daysAgo: number, no: number, price: string, outcome: OldEntry['outcome']][] = [
    [38, 51, '500', 'WIN'],
    [29, 23, '300', 'LOSE'],
    [24, 40, '800', 'WIN'],
    [18, 26, '120', 'REFUNDED'],
  ]
  for (const [daysAgo, no, price, outcome] of bought) {
    world.history(daysAgo, '16:20', () => {
      const prize = old.add(DEMO, products.pictured(no), price, outcome)
      if (prize && no === 51) orders.setAddress(prize, addressOf(world, DEMO))
    })
  }
  world.history(25, '10:00', () => {
    for (let turn = 0; turn < EXTREME_ENTRIES; turn++) {
      old.add(EXTREMES, products.pictured(20), '88888888888888.88', 'LOSE', true)
    }
  })
}
