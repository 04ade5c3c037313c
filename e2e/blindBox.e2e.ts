/*
 * Drives the blind box tab in a browser against an app and service started once for all tests
 * here. The service is reset before each test, which then works from two sides: it clicks through
 * the page as a user would, while service.control changes the catalogue, the clock or the replies
 * behind it. What was paid is read from the service's wallets, not from the screen.
 */
import assert from 'node:assert/strict'
import { after, before, beforeEach, test } from 'node:test'
import type { Page } from 'playwright-core'
import { type App, openApp } from './app'
import { enterTradePassword, openAs } from './steps'

let app: App
// The clock starts at 20:00 in UTC+8, so the first test has a midnight ahead of it to step over.
before(async () => (app = await openApp({ now: Date.parse('2026-03-04T20:00:00+08:00') })))
after(() => app.close())
beforeEach(() => app.service.control('reset', {}))

const openTab = async () => {
  const page = await openAs(app, '/?tab=blind-box')
  return page
}

const payForBox = async (page: Page) => {
  await page.getByRole('button', { name: '开启盲盒' }).click()
  await page.getByRole('button', { name: '确认支付并开盒' }).click()
  await enterTradePassword(page)
}

const candy = () => Number(app.service.world.wallets.of(100001, 'CANDY').available)

test('a box reveals its prize, which pays after midnight', async () => {
  const page = await openTab()
  app.service.control('catalogue', { kind: 'zone', id: 1, quality: 5 })
  await page.getByRole('button', { name: /^追风帽盒/ }).click()
  await payForBox(page)
  await page.getByRole('dialog', { name: '盲盒开盒动画' }).waitFor()
  await page.getByRole('button', { name: '查看装备' }).click()
  await page.getByText('产出中 · 已到账 0 / 20 期').waitFor()
  // One second past midnight. The test does not reload, so the open page has to show the first
  // payment by itself.
  app.service.control('clock', { at: '2026-03-05T00:00:01+08:00' })
  await page.getByText('产出中 · 已到账 1 / 20 期').waitFor()
  await page.getByRole('button', { name: '到账记录' }).click()
  await page.getByText('第 1 期').waitFor()
})

test('an opening whose answer got lost is settled from the tab, and paid once', async () => {
  const page = await openTab()
  const before = candy()
  await page.getByRole('button', { name: /^晨光衫盒/ }).click()
  // Set before paying, because the reply to lose is the one that the payment brings.
  app.service.control('drop-reply', { code: '250103' })
  await payForBox(page)
  await page.getByText('开盒结果暂未确认，请核对原操作，确认前不会再次扣款。').waitFor({ timeout: 20_000 })
  assert.equal(await page.getByRole('button', { name: '开启盲盒' }).isDisabled(), true)
  await page.getByRole('button', { name: '返回' }).click()
  await page.getByRole('button', { name: '核对原操作' }).click()
  // Playwright refuses to click when a name fits several buttons, so last() picks the later one in
  // the page.
  await page.getByRole('button', { name: '核对原操作' }).last().click()
  await enterTradePassword(page)
  await page.getByText('获得装备').waitFor()
  // One charge of 68.00 gives 6800 and two would give 13600. Rounding removes the error of
  // subtracting decimal fractions.
  assert.equal(Math.round((before - candy()) * 100), 6800)
})
