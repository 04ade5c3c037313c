/*
 * Plays the car race against a local service whose phases, results and failures the tests set. A
 * helper opens a race that is taking bets, another places a bet on a car; then the service runs
 * the race, loses a request or cuts the line. Candy is counted in the service's wallet, so a wrong
 * charge shows even if the page looks right.
 */
import assert from 'node:assert/strict'
import { after, before, beforeEach, test } from 'node:test'
import type { Page } from 'playwright-core'
import { type App, openApp } from './app'
import { openAs } from './steps'

let app: App
before(async () => (app = await openApp()))
after(() => app.close())
// Bets and steering from one test would otherwise reach the next.
beforeEach(() => app.service.control('reset', {}))

const steer = (data: object) => app.service.control('game', { gameCode: 'ZAV', ...data })
/**
 * Reads the wallet of user 100001 in the service, not the balance on the screen.
 */
const candy = () => Number(app.service.world.wallets.of(100001, 'CANDY').available.toString())

/** Opens the game from the entertainment tab, on a race that waits long enough for bets. */
const enterRace = async () => {
  // The lengths are set before the phase is entered. Two minutes of betting leave time to act, and
  // the long pause keeps a finished race from giving way to the next.
  steer({ bettingMs: 120_000, raceMs: 4000, pauseMs: 60_000 })
  steer({ phase: 'betting' })
  const page = await openAs(app, '/?tab=entertainment')
  await page.getByRole('button', { name: '进入razo' }).click()
  await page.getByRole('img', { name: '十辆赛车正在等待发车' }).waitFor()
  return page
}

/**
 * The car's name must match in full, while the button is found by the beginning of its label.
 */
const bet = async (page: Page, car: string) => {
  await page.getByRole('radio', { name: car }).click()
  await page.getByRole('button', { name: new RegExp(`^参与猜冠军，${car}`) }).click()
}

test('a bet on the winning car pays, and the race goes into the records and the trend', async () => {
  const page = await enterRace()
  const before = candy()
  await page.getByRole('button', { name: '选择投入档位' }).click()
  await page.getByRole('radio', { name: '10.00糖果' }).click()
  await bet(page, '3 号宸霄')
  await page.getByRole('radio', { name: '3 号宸霄，已投10.00糖果' }).waitFor()
  await page.getByText('糖果 · 本局已选').waitFor()
  // The stake leaves the wallet when the bet is placed, not when the race ends.
  assert.equal(candy(), before - 10)

  // Fixes car 3 as the winner, so that the bet is sure to pay.
  steer({ outcome: [3], phase: 'racing' })
  await page.getByRole('img', { name: '十辆赛车正在比赛' }).waitFor()
  await page.getByText('我的结算').waitFor()
  await page.getByText('冠军\u30003 号 宸霄').waitFor()
  await page.getByText(/猜冠军 · 3 号\s已命中/).waitFor()
  // A stake of 10 pays 95 in all: a balance of 100 falls to 90 and ends at 185.
  assert.equal(candy(), before - 10 + 95)
  // Each panel is closed before the next one is opened from the page beneath.
  await page.getByRole('button', { name: '关闭', exact: true }).click()

  await page.getByRole('button', { name: '记录' }).click()
  await page.getByText('所选\u30003 号').first().waitFor()
  await page.getByRole('button', { name: '关闭', exact: true }).click()
  await page.getByRole('button', { name: '走势' }).click()
  await page
    .getByLabel(/场，冠军 3 号$/)
    .first()
    .waitFor()
  await page.getByRole('button', { name: '关闭', exact: true }).click()
  await page.getByRole('button', { name: '排行榜' }).click()
  await page
    .getByText(/^razo · 本周/)
    .first()
    .waitFor()
})

test('a bet that never arrived is offered again after a new start of the app', async () => {
  const page = await enterRace()
  const before = candy()
  // Has to be set before the bet, which then never reaches the service.
  app.service.control('drop-request', { code: '004060' })
  await bet(page, '5 号灼锋')
  await page.getByText('糖果 · 本局已选').waitFor()
  // A reload drops what the page holds in memory, so the retry can only be offered from something
  // stored.
  await page.reload()
  const retry = page.getByRole('button', { name: /^重试猜冠军 · 5 号灼锋/ })
  await retry.click()
  await page.getByRole('radio', { name: '5 号灼锋，已投1.00糖果' }).waitFor()
  // The offer has to vanish once the bet is in, or it could be placed again.
  await retry.waitFor({ state: 'detached' })
  // No stake was chosen, so the bet is 1.00, and it may be charged just once.
  assert.equal(candy(), before - 1)
})

test('the race comes back by itself from lost pushes, a busy server and a cut line', async () => {
  const page = await enterRace()
  // The push that announces the race is lost, so the page must find out by itself. A race of 60
  // seconds is still running when it does, even near the end of the 30 allowed.
  steer({ raceMs: 60_000, losePushes: 1, phase: 'racing' })
  await page.getByRole('img', { name: '十辆赛车正在比赛' }).waitFor({ timeout: 30_000 })
  // The refusals are in place before the connection closes, so that coming back does not succeed
  // at the first try.
  app.service.control('refuse', { code: '004001', errorCode: 'SERVER_BUSY', times: 4 })
  app.service.control('connection', { close: '' })
  steer({ phase: 'betting' })
  await page.getByRole('img', { name: '十辆赛车正在等待发车' }).waitFor({ timeout: 30_000 })
})
