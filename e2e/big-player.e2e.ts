/*
 * Covers bidding for a seat, raising and refunding the deposit, and the contacts shown on a seat.
 * A bid freezes candy instead of spending it, so the tests compare the frozen amount at the
 * service with what the page says. bid stops before the trade password, which leaves the caller
 * free to check the new amount first. The service is reset before each test.
 */
import assert from 'node:assert/strict'
import { after, before, beforeEach, test } from 'node:test'
import type { Page } from 'playwright-core'
import { type App, openApp } from './app'
import { enterTradePassword, openAs, signIn } from './steps'

let app: App
before(async () => (app = await openApp()))
after(() => app.close())
beforeEach(() => app.service.control('reset', {}))

const frozen = () => String(app.service.world.wallets.of(100001, 'CANDY').frozen)

const openSeats = async () => {
  const page = await openAs(app, '/big-player')
  return page
}

/**
 * amount is the whole deposit after the bid, not the part added: raising 4000 to 6000 takes 6000
 * and freezes 2000 more.
 */
const bid = async (page: Page, amount: string, action = '参与竞拍') => {
  await page.getByRole('button', { name: `${action}，第 4 号席位` }).click()
  await page.getByRole('textbox', { name: '出价后的总押金' }).fill(amount)
  await page.getByRole('button', { name: /^确认(出价|追加)$/ }).click()
}

test('a user takes a seat, raises the deposit and asks for it back', async () => {
  const page = await openSeats()
  await bid(page, '4000')
  await page.getByText('本次新增冻结 4000 糖果').waitFor()
  await enterTradePassword(page)
  await page.getByText('我的席位').waitFor()
  await bid(page, '6000', '追加押金')
  await page.getByText('本次新增冻结 2000 糖果').waitFor()
  await enterTradePassword(page)
  await page.getByRole('button', { name: '申请退款' }).click()
  await page.getByRole('button', { name: '确认申请退款' }).click()
  await page.getByText('起可人工审核').waitFor()
  // Asking for a refund releases nothing yet; the candy stays frozen until the review below.
  assert.equal(frozen(), '6000')

  app.service.control('seat', { slotId: 4, review: 'REFUNDED' })
  await page.getByText('押金已退回', { exact: true }).waitFor()
  assert.equal(frozen(), '0')
  await page.getByRole('button', { name: '记录' }).click()
  await page.getByText('原位追加').first().waitFor()
  await page.getByRole('tab', { name: '退款' }).click()
  await page.getByText('已退款').first().waitFor()
})

test('a bid whose answer got lost is settled later, and frozen once', async () => {
  const page = await openSeats()
  app.service.control('drop-reply', { code: '240102' })
  await bid(page, '700')
  await enterTradePassword(page)
  await page.getByText('上次操作结果待确认').waitFor({ timeout: 30_000 })
  // The pattern leaves out the action, as only the seat number matters: no second bid may be made
  // there while the first is unsettled.
  assert.equal(await page.getByRole('button', { name: /第 4 号席位$/ }).isDisabled(), true)
  await page.getByRole('button', { name: '核对原操作' }).click()
  await enterTradePassword(page)
  await page.getByText('原操作已确认，请查看最新状态').waitFor()
  await page.getByText('上次操作结果待确认').waitFor({ state: 'hidden' })
  // A bid sent twice would have frozen 1400.
  assert.equal(frozen(), '700')
})

test('contacts that a holder publishes show on the seat', async () => {
  const page = await app.phone()
  await signIn(page, '13800000002')
  await page.goto(`${app.url}/social-info`)
  await page.getByRole('textbox', { name: '微信（选填）' }).fill('qingfeng-2026')
  await page.getByRole('button', { name: '保存社交信息' }).click()
  await page.getByText('社交信息已保存').waitFor()
  // The contacts are saved on one page and looked up on another, freshly loaded one.
  await page.goto(`${app.url}/big-player`)
  await page.getByRole('button', { name: '复制微信号 qingfeng-2026' }).waitFor()
})
