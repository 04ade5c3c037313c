/*
 * Buys products through the page and compares what it shows with what the local service holds,
 * which these tests read and change directly in their own process. Before each test the service is
 * reset; the test then sets the coupons and stock it needs. Lost requests, lost replies and sudden
 * sell-outs are ordered through app.service.control just before the step they should hit. An
 * outcome is proved by the order count and the coupons left.
 */
import assert from 'node:assert/strict'
import { after, before, beforeEach, test } from 'node:test'
import type { Page } from 'playwright-core'
import { commerce } from '../local-service/families/commerce'
import { type App, openApp } from './app'
import { enterTradePassword, openAs } from './steps'

/**
 * The service's own id of the user openAs signs in by default; the app shows 1000001 for the same
 * person.
 */
const USER = 100001

let app: App
before(async () => (app = await openApp()))
after(() => app.close())
beforeEach(() => app.service.control('reset', {}))

const orders = () => app.service.world.use(commerce).orders.of(USER)
/**
 * Compared as text, which keeps every decimal place that a number would round away.
 */
const coupons = () => String(app.service.world.wallets.of(USER, 'COUPON').available)
const setCoupons = (available: string) => app.service.control('wallet', { user: USER, assetCode: 'COUPON', available })
const setStock = (id: string, stock: number) => app.service.control('catalogue', { kind: 'product', id, stock })

const open = (path: string) => openAs(app, path)

const submit = (page: Page) => page.getByRole('button', { name: '提交订单' })

test('a search leads to a product, and the product to a paid order', async () => {
  setCoupons('200')
  const had = orders().length
  const page = await open('/?tab=shop')
  await page.getByRole('textbox', { name: '搜索精选商品名称或编码' }).fill('  水壶 ')
  await page.getByRole('button', { name: '搜索商品' }).click()
  await page.getByRole('button', { name: /^查看保温运动水壶 600ml/ }).click()
  await page.getByRole('button', { name: '立即购买' }).click()
  await page.getByRole('button', { name: '增加数量' }).click()
  await page.getByRole('button', { name: /更换/ }).click()
  await page.getByRole('radio', { name: /林妈妈/ }).click()
  await submit(page).click()
  // Two bottles at 79.9 make 159.8, which leaves 40.2 of the 200 coupons.
  await page.getByText('本次消耗 159.8 购物券').waitFor()
  await enterTradePassword(page)
  await page.waitForURL(/\/lifestyle\/order\?id=/)
  await page.getByText('待发货').first().waitFor()

  assert.equal(orders().length, had + 1)
  assert.equal(coupons(), '40.2')
})

test('a purchase that never arrived names its present price before it is made after all', async () => {
  setCoupons('3000')
  const page = await open('/checkout?productId=1')
  // Here the request is lost before the service acts, so nothing is paid; the page cannot tell
  // this from a lost reply and has to offer a check.
  app.service.control('drop-request', { code: '220105' })
  await submit(page).click()
  await enterTradePassword(page)
  await page.getByRole('button', { name: '查看订单' }).waitFor({ timeout: 30_000 })

  app.service.control('catalogue', { kind: 'product', id: '1', price: '2999' })
  await page.getByRole('button', { name: '核实上次购买' }).click()
  await page.getByText(/若上次未成交，将按现价支付\s2999 购物券/).waitFor()

  // 3000 coupons would cover the new price of 2999, so the empty stock is what stops this second
  // attempt.
  setStock('1', 0)
  await enterTradePassword(page)
  await page.getByText('商品已售罄', { exact: true }).waitFor()
  assert.equal(coupons(), '3000')
  setStock('1', 3)
  await submit(page).waitFor({ timeout: 20_000 })
})

test('a purchase whose reply was lost is found again after a restart, and paid once', async () => {
  setCoupons('1000')
  const had = orders().length
  const page = await open('/checkout?productId=1')
  // Unlike drop-request, this lets the purchase happen and loses only the answer.
  app.service.control('drop-reply', { code: '220105' })
  await submit(page).click()
  await enterTradePassword(page)
  await page.getByRole('button', { name: '查看订单' }).waitFor({ timeout: 30_000 })

  await page.reload()
  await page.getByRole('button', { name: '核实上次购买' }).click()
  await enterTradePassword(page)
  await page.waitForURL(/\/lifestyle\/order\?id=/)
  // One payment of 329 leaves 671 of 1000; paying again on the check would leave 342 and add a
  // second order.
  assert.equal(orders().length, had + 1)
  assert.equal(coupons(), '671')
})

test('what sells out before the payment costs nothing, and can be bought once it is back', async () => {
  setCoupons('1000')
  const page = await open('/checkout?productId=1')
  // The page must have offered the product before the stock goes, or the test would not reach the
  // refusal at payment.
  await submit(page).waitFor()
  setStock('1', 0)
  await submit(page).click()
  await enterTradePassword(page)
  await page.getByText('商品已售罄', { exact: true }).first().waitFor()
  assert.equal(coupons(), '1000')

  setStock('1', 3)
  await page.getByRole('button', { name: '刷新商品信息' }).click()
  await submit(page).click()
  await enterTradePassword(page)
  await page.waitForURL(/\/lifestyle\/order\?id=/)
  assert.equal(coupons(), '671')
})

test('one smallest unit too few is too few', async () => {
  // As a JavaScript number this would round to 329 and seem enough, so it shows whether the app
  // compares exact decimals.
  setCoupons('328.999999999999999999')
  const page = await open('/checkout?productId=1')
  const short = page.getByRole('button', { name: '购物券余额不足' })
  await short.waitFor()
  assert.equal(await short.isDisabled(), true)
  setCoupons('329')
  await submit(page).waitFor()
})
