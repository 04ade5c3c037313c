/*
 * Follows the equity contribution and its dividend through the page, with the clock of the local
 * service under the tests' control. Helpers open the tab, contribute behind the trade password and
 * read the total from the screen; the tests compare that total before and after, or move the clock
 * close to a settlement and watch the page change by itself.
 */
import assert from 'node:assert/strict'
import { after, before, beforeEach, test } from 'node:test'
import type { Page } from 'playwright-core'
import { type App, openApp } from './app'
import { enterTradePassword, openAs } from './steps'

let app: App
// Starts at 20:00 on March 4 in UTC+8, four hours before the midnight that settles the dividend.
// The dates expected below depend on it.
before(async () => (app = await openApp({ now: Date.parse('2026-03-04T20:00:00+08:00') })))
after(() => app.close())
// The tests share one service, and both contributions and clock changes would otherwise reach the
// next test.
beforeEach(() => app.service.control('reset', {}))

const openIncentive = async () => {
  const page = await openAs(app, '/?tab=incentive')
  await page.getByText('我的本期参与').waitFor()
  return page
}

const contribute = async (page: Page, amount: string) => {
  await page.getByRole('button', { name: '投入股权', exact: true }).click()
  await page.getByRole('textbox', { name: '投入股权数量' }).fill(amount)
  // A second press must not answer the question that the first one brings up.
  await page.getByRole('button', { name: '下一步' }).dblclick()
  await page.getByRole('button', { name: /^确认投入/ }).click()
  await enterTradePassword(page)
}

/**
 * Takes the text of the column around the caption, removes the caption and reads the rest as a
 * number. A thousands separator or a unit would turn the result into NaN.
 */
const contributions = async (page: Page) => {
  await page.getByText('累计永久投入').waitFor()
  const column = page.getByText('累计永久投入').locator('..')
  return Number((await column.innerText()).replace('累计永久投入', '').trim())
}

/** The service's clock just before a moment; the app learns it at once and then waits by itself. */
const nearly = (moment: string) =>
  app.service.control('clock', { at: new Date(Date.parse(moment) - 2500).toISOString() })

test('equity is contributed for good, behind the trade password', async () => {
  const page = await openIncentive()
  const before = await contributions(page)
  await contribute(page, '12.50')
  await page.getByText('已永久投入').waitFor()
  await page.getByRole('button', { name: '完成' }).click()
  assert.equal(await contributions(page), before + 12.5)
})

test('midnight settles the dividend and 01:00 pays it while the page is open', async () => {
  const page = await openIncentive()
  // Before midnight the next payment is that of March 5; once the day has changed, the page must
  // name March 6.
  await page.getByText('03/05 01:00 发放').waitFor()
  // Sets the clock to 23:59:57.5, so the timeout below covers 2.5 seconds of waiting and the
  // page's own update.
  nearly('2026-03-05T00:00:00+08:00')
  await page.getByText('结算更新中').waitFor({ timeout: 8000 })
  await page.getByText('03/06 01:00 发放').waitFor()
  await page.getByText('待发放').waitFor({ timeout: 15_000 })
  nearly('2026-03-05T01:00:00+08:00')
  await page.getByText('已到账').waitFor({ timeout: 8000 })
})

test('a contribution that got lost is checked, and booked once', async () => {
  const page = await openIncentive()
  const before = await contributions(page)
  // Must come before the contribution, because it is that request which has to get lost.
  app.service.control('drop-request', { code: '210106' })
  await contribute(page, '5')
  await page.getByText('投入结果待确认', { exact: true }).waitFor({ timeout: 20_000 })
  await page.getByRole('button', { name: '关闭', exact: true }).click()
  await page.getByRole('button', { name: '核对原操作' }).click()
  await enterTradePassword(page)
  await page.getByText('有一笔投入结果待确认').waitFor({ state: 'detached' })
  // A total raised by 10 would mean that the check booked the amount twice, an unchanged one that
  // it was never booked.
  assert.equal(await contributions(page), before + 5)
})
