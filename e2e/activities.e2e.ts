/*
 * Covers three ways of buying with candy: a cloud join, a flash sale and automatic participation.
 * The service's clock is frozen, released or moved ahead, so that draws and openings need no real
 * waiting of minutes. Balances are read from the service itself, before and after a purchase. All
 * tests use the same service, which is reset before each one.
 */
import assert from 'node:assert/strict'
import { after, before, beforeEach, test } from 'node:test'
import { type App, openApp } from './app'
import { enterTradePassword, openAs } from './steps'

const USER = 100001

let app: App
before(async () => (app = await openApp()))
after(() => app.close())
beforeEach(() => app.service.control('reset', {}))

const candy = () => Number(app.service.world.wallets.of(USER, 'CANDY').available)

const open = (path: string) => openAs(app, path)

test('a cloud join whose reply was lost is found again, and paid once', async () => {
  const page = await open('/cloud-purchase')
  const had = candy()
  await page.getByRole('button', { name: '查看并参与：轻弹缓震跑步鞋' }).click()
  await page.getByRole('button', { name: '增加一份' }).click()
  app.service.control('drop-reply', { code: '220106' })
  // The name holds the price, so the click waits until the added share has brought it to 10.
  await page.getByRole('button', { name: '支付 10 糖果参与' }).click()
  await enterTradePassword(page)
  await page.getByText('参与结果待确认，请先查询记录，避免重复扣款。').waitFor({ timeout: 30_000 })
  await page.getByRole('button', { name: '关闭云购详情' }).click()

  // Asks about the earlier join instead of starting a new one, though the trade password is needed
  // again.
  await page.getByRole('button', { name: '核实上次参与' }).click()
  await enterTradePassword(page)
  await page.waitForURL(/\/lifestyle\/entry\?id=/)
  await page.getByText('本次购买').waitFor()
  // From 100 candy this must leave 90; a second charge would leave 80.
  assert.equal(candy(), had - 10)
})

test('a flash sale opens by the server’s clock while the user watches', async () => {
  const { world } = app.service
  // Eight seconds before midnight in UTC+8. Frozen, so that finding the right tab may take as long
  // as it needs without the sale opening meanwhile.
  const eve = `${world.clock.today}T23:59:52+08:00`
  app.service.control('clock', { at: eve, frozen: true })
  const page = await open('/flash-sale')
  await page.getByRole('tab', { selected: false }).last().waitFor()
  const tabs = page.getByRole('tab')
  const coming = page.getByRole('button', { name: /，即将开始$/ }).first()
  // Looks before each click and stops at the first tab with an item about to open, or when the
  // tabs run out. isVisible does not wait, hence the short pause for the list to be drawn.
  for (let place = 0; !(await coming.isVisible()) && place < (await tabs.count()); place++) {
    await tabs.nth(place).click()
    await page.getByText('同场同款每人限购 1 单，每单 1 件').waitFor()
    await page.waitForTimeout(500)
  }
  assert.equal(await coming.isDisabled(), true)

  // Time runs on towards midnight; the 40 s allowed below cover the eight seconds and the page's
  // own delay.
  app.service.control('clock', { frozen: false })
  const had = candy()
  await page
    .getByRole('button', { name: /，马上抢$/ })
    .first()
    .click({ timeout: 40_000 })
  await page.getByRole('button', { name: '提交订单' }).click()
  await enterTradePassword(page)
  await page.waitForURL(/\/lifestyle\/order\?id=/)
  // The item is whichever came first, so its price is not known here.
  assert.ok(candy() < had)
})

test('automatic participation starts, draws every minute, and pauses', async () => {
  const page = await open('/ai-purchase')
  await page.getByRole('button', { name: /^保温运动水壶 600ml，每次消耗 7.99 糖果/ }).click()
  await page.getByRole('button', { name: '开启自动参与' }).click()
  await page.getByRole('button', { name: '确认持续自动扣费', exact: true }).click()
  await enterTradePassword(page)
  await page.getByText('自动参与已启动，实际消耗与到账请查看参与结果。').waitFor()

  // One draw a minute: two minutes bring exactly the two results below.
  app.service.control('clock', { advanceMs: 2 * 60_000 })
  await page.getByText('第 1 次 · 中奖').waitFor()
  await page.getByText('第 2 次 · 未中奖').waitFor()
  await page.getByRole('button', { name: '暂停自动参与' }).click()
  await page.getByText('已暂停后续参与，正在结算的一次可能已经完成。').waitFor()

  // Had the pause not held, ten more minutes would have added a third draw and more.
  app.service.control('clock', { advanceMs: 10 * 60_000 })
  await page.getByRole('button', { name: '查看全部结果' }).click()
  // Waits for the list to arrive, since the count on the next line would also be 0 on an empty
  // page.
  await page.getByText('第 2 次', { exact: true }).waitFor()
  assert.equal(await page.getByText('第 3 次', { exact: true }).count(), 0)
  await page.getByRole('tab', { name: '自动参与任务' }).click()
  await page.getByRole('button', { name: /^保温运动水壶 600ml.*已暂停/ }).waitFor()
})

test('a start whose reply was lost can be paused without the trade password', async () => {
  const page = await open('/ai-auto-detail?productId=3')
  await page.getByRole('button', { name: /^(开启|恢复)自动参与$/ }).click()
  app.service.control('drop-reply', { code: '220123' })
  await page.getByRole('button', { name: '确认持续自动扣费', exact: true }).click()
  await enterTradePassword(page)
  // No trade password is entered after this press, which is the point of the test.
  await page.getByRole('button', { name: '暂停自动参与' }).click({ timeout: 40_000 })
  await page.getByText('已暂停后续参与，正在结算的一次可能已经完成。').waitFor()
  assert.equal(await page.getByText(/操作待确认/).count(), 0)
})
