/** @jest-environment node */
import { parseLosslessJson } from '#/core/backend/codec/losslessJson'
import { findRow, readPages, type Request } from '#/core/commerce/pages'
import { flashActivity } from '#/core/commerce/flashActivity'
import { canBuyFlashProduct, getFlashSalePhase } from '#/core/commerce/flashSaleRules'
import { id, items, rowOf, type Row } from '#/core/commerce/values'
import { cloudActivity } from '#/features/activities/cloud/cloudActivity'
import { canJoinCloudProduct } from '#/features/activities/cloud/cloudPurchaseRules'
import { assertCloudMutationReceipt } from '#/features/activities/cloud/cloudReceipt'
import * as readers from '#/features/shop/commerceReaders'
import { startLocalService, type Service } from '../../index'
import { connect } from '../../testing'
import { commerce } from './index'

/**
 * Midday lies well inside the flash session that runs from midnight to midnight, so a test can
 * move the clock on by an hour and still be in the same session.
 */
const NOON = Date.parse('2026-03-04T12:00:00+08:00')
const HOUR = 3_600_000
const PHONE = '13800000001'
/**
 * The user id behind PHONE. Balances are read for this id while the purchases go through the
 * connection of PHONE, so the two must stay in step.
 */
const DEMO = 100001
/**
 * Has to be an address of the demo user, because a purchase looks it up under the id of the user
 * who pays.
 */
const ADDRESS = 501

let service: Service
let app: Awaited<ReturnType<typeof connect>>
// Each test gets a service and a world of its own. That is why request ids such as mh-1 can come
// back in several tests, and why a changed price or a forced winner doesn't reach the next one.
beforeEach(async () => {
  service = await startLocalService({ now: NOON })
  app = await connect(service, PHONE)
})
afterEach(() => service.stop())

/**
 * Looks at the wallet in the service's world and not through the app, and does so anew at each
 * call, so a value kept from before a purchase can be compared with a later one.
 */
const balance = (asset: 'CANDY' | 'COUPON') => service.world.wallets.of(DEMO, asset).available
const pay = (requestId: string, data: object) => ({ requestId, tradePassword: '123456', ...data })

/** Sends and reads as the app does; ids go out as the bare integers that they came as. */
const requestOf =
  (device: typeof app): Request =>
  async (code, data = {}) => {
    // Two conditions must hold before a value becomes a bigint: its key ends in "id" and its text
    // is digits only. So addressId 501 goes out as 501n, while requestId "mh-1" stays text for its
    // value and amount "5" stays text for its key.
    const bare = Object.entries(data).map(([key, value]) => [
      key,
      /^\d+$/.test(String(value)) && /id$/i.test(key) ? BigInt(String(value)) : value,
    ])
    const { id: sent, success, errorCode } = await device.send(code, Object.fromEntries(bare))
    // The error code becomes the message of the Error, which is what the tests with
    // rejects.toThrow('CONFLICT') match on.
    if (!success) throw new Error(errorCode)
    // Finds the raw text of the reply by its message id and parses that again with the app's own
    // lossless parser, because an id beyond the exact range of a double would lose digits in an
    // ordinary number.
    const reply = device.texts.findLast(text => text.includes(`"id":"${sent}"`)) ?? ''
    return rowOf(parseLosslessJson(reply)).data
  }

const allRows = async (request: Request, code: string, data: Row = {}) =>
  (await readPages(request, code, data, 20)).rows

it.each([PHONE, '13800000005'])('shows %s nothing that the app would refuse to read', async phone => {
  // Opens a connection for the phone under test, since the shared one is signed in as PHONE.
  const request = requestOf(await connect(service, phone))
  const products = (await allRows(request, '220101', { keyword: '', sort: 'DEFAULT' })).map(readers.product)
  expect(products).toHaveLength(59)
  // Passing the rows through the app's readers is a check in itself: a reader that throws fails
  // the test without an expect.
  const orders = (await allRows(request, '220109')).map(readers.order)
  const entries = await Promise.all(
    (await allRows(request, '220108')).map(async row =>
      readers.entry(row, await request('220107', { id: row.group_id })),
    ),
  )
  const plans = (await allRows(request, '220114')).map(row => readers.plan(row))
  if (phone === PHONE) {
    // The demo user should have something of each sort to look at: the four kinds are NORMAL,
    // FLASH, AI and CLOUD, and the five statuses are those of ORDER_STATUSES.
    expect(new Set(orders.map(({ kind }) => kind)).size).toBe(4)
    expect(new Set(orders.map(({ status }) => status)).size).toBe(5)
    expect(new Set(entries.map(({ status }) => status))).toEqual(new Set(['won', 'lost', 'waiting', 'cancelled']))
  } else {
    // Taking the smallest of the three counts makes one line demand more than 200 orders, entries
    // and plans alike, which also makes the reading of many pages part of the test.
    expect(Math.min(orders.length, entries.length, plans.length)).toBeGreaterThan(200)
  }

  const user = String(service.world.users.named(phone).id)
  for (const { id: activityId } of await allRows(request, '220103', { kind: 'CLOUD' })) {
    const activity = await request('220104', { id: activityId })
    // An item without a round has no group_id; the empty array makes flatMap drop it, so no round
    // is asked for with a missing id.
    const groupIds = items(activity).flatMap(item => rowOf(item).group_id ?? [])
    const rounds = await Promise.all(groupIds.map(groupId => request('220107', { id: groupId })))
    const view = cloudActivity(activity, new Map(rounds.map(round => [id(rowOf(round).id), round])), user)
    // Every cloud activity on the list must offer this user at least one product to join.
    expect(view.products.some(canJoinCloudProduct)).toBe(true)
  }
  const sales = await Promise.all(
    (await allRows(request, '220103', { kind: 'FLASH' })).map(async row =>
      flashActivity(await request('220104', { id: row.id })),
    ),
  )
  // Sessions are listed oldest first, and at noon there are exactly three: yesterday's, today's
  // and tomorrow's.
  expect(sales.map(sale => getFlashSalePhase(sale))).toEqual(['ended', 'active', 'scheduled'])
  expect(sales.map(sale => sale.products.some(canBuyFlashProduct))).toEqual([false, true, false])
})

it('charges a purchase once, however often it is sent, and gives everything back when it is cancelled', async () => {
  // This is the live product, not a copy, so shoe.stock further down reads the stock of that
  // moment, whereas the number put into "before" stays as it was.
  const [shoe] = service.world.use(commerce).products.all
  const before = { coupons: balance('COUPON'), stock: shoe?.stock }
  const purchase = pay('mh-1', { productId: 1, quantity: 2, addressId: ADDRESS })
  const { data: order } = await app.send(220105, purchase)
  // The same request id again must bring the same order. The balance is compared after both sends,
  // so a second charge would show as 1316 in place of 658, which is 2 pieces at 329.
  expect(await app.send(220105, purchase)).toMatchObject({ data: order })
  expect(before.coupons.minus(balance('COUPON')).toString()).toBe('658')
  expect(shoe?.stock).toBe(Number(before.stock) - 2)

  const cancelled = await app.send(220113, { requestId: 'mh-2', orderId: order.id })
  expect(cancelled).toMatchObject({ data: { status: 'CANCELLED', total_paid: '658' } })
  // A fresh request id makes this a second cancellation and not a repeat of the first, and an
  // order that is CANCELLED already can't be cancelled.
  expect(await app.send(220113, { requestId: 'mh-3', orderId: order.id })).toMatchObject({ errorCode: 'CONFLICT' })
  expect({ coupons: balance('COUPON'), stock: shoe?.stock }).toEqual(before)
})

it('refuses what has sold out, left the shop, or costs too much, and charges nothing', async () => {
  const before = balance('COUPON').toString()
  const buy = (productId: number) =>
    app.send(220105, pay(`mh-${productId}`, { productId, quantity: 1, addressId: ADDRESS }))
  expect(await buy(38)).toMatchObject({ errorCode: 'CONFLICT' })
  expect(await buy(50)).toMatchObject({ errorCode: 'NOT_FOUND' })
  // Raises the price far above the balance, so that the purchase gets past the stock check and
  // fails at the payment.
  service.control('catalogue', { kind: 'product', id: 1, price: '99999' })
  expect(await buy(1)).toMatchObject({ errorCode: 'INSUFFICIENT_BALANCE' })
  expect(balance('COUPON').toString()).toBe(before)
})

it('ships an order after a while, which the user then receives', async () => {
  const { data } = await app.send(220105, pay('mh-1', { productId: 1, quantity: 1, addressId: ADDRESS }))
  // An hour is longer than either delay of shipSoon, 45 seconds or 30 minutes, and much shorter
  // than the ten days after which a parcel counts as received by itself.
  service.control('clock', { advanceMs: HOUR })
  const shipped = await app.send(220110, { id: data.id })
  expect(shipped.data).toMatchObject({ status: 'SHIPPED', tracking_no: expect.stringMatching(/^[A-Z]{2}\d+$/) })
  // Shipping happens without a request from the user, so the app has to be told about it.
  expect(app.log.some(({ code }) => code === 'syncHomeSummary')).toBe(true)
  const received = await app.send(220112, { requestId: 'mh-2', orderId: data.id })
  expect(received).toMatchObject({ data: { status: 'COMPLETED' } })
})

it('sells each flash item once to a user, for candy', async () => {
  const request = requestOf(app)
  // Skips the first row, yesterday's session; the second is the one that is open now.
  const [, open] = await allRows(request, '220103', { kind: 'FLASH' })
  const sale = async () => flashActivity(await request('220104', { id: open?.id }))
  const item = (await sale()).products.find(canBuyFlashProduct)
  if (!item) throw new Error('Nothing on sale')
  const buy = (requestId: string) =>
    request('220105', pay(requestId, { productId: item.productId, itemId: item.id, quantity: 1, addressId: ADDRESS }))
  const before = balance('CANDY')
  await buy('mh-1')
  expect(before.minus(balance('CANDY')).toString()).toBe(item.price)
  // The new request id gets past the replay, so it is the limit of one piece to a user that
  // refuses here.
  await expect(buy('mh-2')).rejects.toThrow('CONFLICT')
  expect((await sale()).products.find(each => each.id === item.id)).toMatchObject({ purchased: true, canBuy: false })
})

describe('a cloud purchase', () => {
  const open = async (request: Request) => {
    const [byAmount] = await allRows(request, '220103', { kind: 'CLOUD' })
    // Takes the first item of the first activity. Its maxJoinAmount is what the round still lacks,
    // so joining with that amount fills it.
    const [item] = items(await request('220104', { id: byAmount?.id })).map(rowOf)
    return { itemId: item?.id, groupId: item?.group_id, amount: String(item?.maxJoinAmount) }
  }

  it('settles the round that a participation fills, and sends the winner an order without an address', async () => {
    const request = requestOf(app)
    const { itemId, amount } = await open(request)
    // Fixes the outcome of the draw. It has to come before the purchase, because that purchase
    // fills the round and settles it at once.
    service.control('catalogue', { kind: 'item', id: itemId, winner: DEMO })
    const before = balance('CANDY')
    const receipt = rowOf(await request('220106', pay('mh-1', { itemId, amount })))
    expect(() => assertCloudMutationReceipt({ itemId, amount }, receipt)).not.toThrow()
    expect(receipt.group).toMatchObject({ status: 'SETTLED', winner_entry_id: receipt.entryId, myWon: true })
    expect(before.minus(balance('CANDY')).toString()).toBe(amount)
    const order = await findRow(request, '220109', 'entry_id', id(receipt.entryId))
    expect(order).toMatchObject({ kind: 'CLOUD', status: 'WAIT_ADDRESS', total_paid: amount })
  })

  it('refuses more than the round lacks, and pays back a round that nobody fills', async () => {
    const request = requestOf(app)
    // Read before the refused attempt, so the difference of 5 further down also proves that the
    // refusal charged nothing.
    const before = balance('CANDY')
    const { itemId, groupId, amount } = await open(request)
    await expect(request('220106', pay('mh-1', { itemId, amount: String(Number(amount) + 5) }))).rejects.toThrow(
      'CONFLICT',
    )
    await request('220106', pay('mh-2', { itemId, amount: '5' }))
    expect(before.minus(balance('CANDY')).toString()).toBe('5')
    // Long enough for the round to pass its closing time unfilled, which cancels it.
    service.control('clock', { advanceMs: 80 * HOUR })
    expect(await request('220107', { id: groupId })).toMatchObject({ status: 'CANCELLED' })
    const ledger = service.world.wallets.ledger(DEMO).filter(({ changeType }) => changeType === 'CLOUD_REFUND')
    // Looks for the amount among the refunds without expecting it to be the sole one, as the demo
    // data may hold others.
    expect(ledger.map(({ amount: paidBack }) => String(paidBack))).toContain('5')
  })
})
