/*
 * Claims the daily share of a rental, once smoothly and once with the answer lost on its way. The
 * tests share one app, reset before each, and count credits in the service's ledger besides
 * reading the page.
 */
import assert from 'node:assert/strict'
import { after, before, beforeEach, test } from 'node:test'
import { type App, openApp } from './app'
import { openAs } from './steps'

let app: App
// Noon on March 4 in UTC+8; the date expected in the claim record follows from it.
before(async () => (app = await openApp({ now: Date.parse('2026-03-04T12:00:00+08:00') })))
after(() => app.close())
beforeEach(() => app.service.control('reset', {}))

/**
 * Counts the ledger lines of rental rewards, so a second credit is seen even when its amount is
 * small.
 */
const claims = () =>
  app.service.world.wallets.ledger(100001).filter(({ changeType }) => changeType === 'RENTAL_REWARD').length

const openLease = async () => {
  const page = await openAs(app, '/rentals')
  // Matches the end of the label, since other text may stand before it; the button on the page
  // that opens has the plain name.
  await page.getByRole('button', { name: /领取昨日收益$/ }).click()
  return page
}

test('the share of yesterday is claimed and stands in the records', async () => {
  const page = await openLease()
  await page.getByRole('button', { name: '领取昨日收益' }).click()
  await page.getByRole('button', { name: '今日已领取' }).waitFor()
  await page.getByRole('button', { name: '领取记录' }).click()
  await page.getByText('2026-03-04 · 第 16 期').waitFor()
})

test('a claim whose answer got lost is found again after a restart, and credited once', async () => {
  const page = await openLease()
  const before = claims()
  // Unlike a dropped request, this one reaches the service and only the reply is lost.
  app.service.control('drop-reply', { code: '230106' })
  await page.getByRole('button', { name: '领取昨日收益' }).click()
  await page.getByText('上次领取结果尚未确认', { exact: false }).waitFor({ timeout: 30_000 })
  // The open claim must survive the restart of the page.
  await page.reload()
  await page.getByText('有一笔领取结果尚未确认，请先确认上次结果。').waitFor()
  await page.getByRole('button', { name: '确认上次领取结果' }).click()
  await page.getByRole('button', { name: '今日已领取' }).waitFor()
  // Confirming must find the credit already made instead of adding another.
  assert.equal(claims(), before + 1)
})
