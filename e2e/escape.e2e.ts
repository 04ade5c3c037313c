/*
 * Plays the escape game in a browser, with the service steered so that each round goes as the test
 * needs. One app and one signed-in page serve all the tests, so each starts with enterGame, which
 * puts the game back into a waiting round and loads its page anew. The tests then stake, move or
 * reload on the page, and check candies against the service's wallet where the amount matters.
 */
import assert from 'node:assert/strict'
import { after, before, test } from 'node:test'
import type { Page } from 'playwright-core'
import { openApp, type App } from './app'
import { signIn } from './steps'

const USER = '13800000001'

let app: App
let page: Page
before(async () => {
  app = await openApp()
  page = await app.phone()
  await signIn(page, USER)
})
after(() => app.close())

/**
 * The change is spread last, so a gameCode inside it would replace the default.
 */
const steer = (change: object) => app.service.control('game', { gameCode: 'VOD', ...change })
const participate = () => page.getByRole('button', { name: /参与/ })
const ownStake = () => page.getByLabel(/^我的投入 /)
const candy = () => page.getByRole('radio', { name: /^糖果余额/ })
const candyHeld = () => Number(app.service.world.wallets.of(100001, 'CANDY').available)

/** Into a round that lasts as long as the journey needs it. */
const enterGame = async () => {
  // The lengths are set before the waiting phase begins, and other players join after it. Betting
  // lasts 120 seconds, enough for the clicks of a test.
  steer({ bettingMs: 120_000, pauseMs: 30_000, players: 0 })
  steer({ phase: 'waiting' })
  steer({ players: 4, room: '1', amount: '50' })
  await page.goto(`${app.url}/ri-ded-aziri`)
  await participate().waitFor()
}

test('a user hides, moves, escapes and finds the round in the records', async () => {
  await enterGame()
  await page.getByRole('button', { name: /选择投入糖果数量/ }).click()
  await page.getByRole('radio', { name: '投入 10.00 糖果' }).click()
  await page.getByRole('radio', { name: '选择实验室' }).click()
  await page.getByRole('button', { name: '投入 10.00 糖果参与实验室' }).click()
  await page.getByLabel('我的投入 10.00 糖果').waitFor()
  assert.match((await candy().getAttribute('aria-label')) ?? '', /本局已锁定/)

  await page.getByRole('radio', { name: '选择厨房' }).click()
  // The move must show as done before the round is ended below, or the outcome could meet the user
  // still in the first room.
  await page.getByRole('radio', { name: '选择厨房', checked: true }).waitFor()

  // The outcome falls on a room other than the kitchen the user moved to, hence the escape.
  steer({ outcome: 1, phase: 'over' })
  await page.getByText('糖果杀手入侵中').waitFor()
  await page.getByText('躲避成功').waitFor()
  await page.getByText('【杂物间】').waitFor()
  await page.getByRole('button', { name: '查看记录', exact: true }).click()
  await page.getByText('躲避成功').first().waitFor()
})

test('a stake whose reply was lost counts once', async () => {
  await enterGame()
  const before = candyHeld()
  // Only one reply is lost, so the check that follows can get its answer.
  app.service.control('drop-reply', { code: '004002', user: USER, times: 1 })
  await participate().click()
  const check = page.getByRole('button', { name: '核对原投入' })
  await check.waitFor()
  assert.equal(await participate().isDisabled(), true)
  await check.click()
  await page.getByText('上次投入已确认。').waitFor()
  await ownStake().waitFor()
  // The stake is 1 candy. Had the check staked again, the difference would be 2.
  assert.equal(before - candyHeld(), 1)
})

test('a reload in the middle of a round finds the stake where it was', async () => {
  await enterGame()
  await page.getByRole('radio', { name: '选择厨房' }).click()
  await participate().click()
  await ownStake().waitFor()
  await page.reload()
  await ownStake().waitFor()
  assert.equal(await page.getByRole('radio', { name: '选择厨房' }).getAttribute('aria-checked'), 'true')
})
