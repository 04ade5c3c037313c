/*
 * Plays the arena game through the page: one test from stake to record, one with a stake that
 * never reached the service. Each enters a fresh round that the control calls have emptied of
 * other players, so stakes, head count and winnings can be checked to the digit. The tests use
 * different accounts, because they share a service that is not reset between them.
 */
import { after, before, test } from 'node:test'
import type { Page } from 'playwright-core'

import { type App, openApp } from './app'
import { signIn } from './steps'

let app: App
before(async () => (app = await openApp()))
after(() => app.close())

const steer = (data: object) => app.service.control('game', { gameCode: 'VAV', ...data })
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/** In a round of which a minute is left, and in which nobody else plays. */
const enterArena = async (page: Page) => {
  // Ending the running round lets the new length and the empty field count from the start of the
  // next.
  steer({ bettingMs: 60_000, players: 0, phase: 'over' })
  // Drawn without a graphics card, a fight would take half a minute.
  await page.emulateMedia({ reducedMotion: 'reduce' })
  // Comes after the media setting, so the page loads with reduced motion from its first frame.
  await page.goto(`${app.url}/rivaderozari-zudezozid`)
  await page.getByRole('radio', { name: /^选择青岚/ }).waitFor()
}

/**
 * Leaves the amount at its default, which the second test expects to be 1.00.
 */
const stakeOn = async (page: Page, side: string) => {
  await page.getByRole('radio', { name: new RegExp(`^选择${side}`) }).click()
  await button(page, '投入糖果参与对决').click()
}

test('a user backs one side, changes over, sees it win and finds the round in the records', async () => {
  const page = await app.phone()
  await signIn(page)
  await enterArena(page)
  await page.getByRole('radio', { name: /^选择青岚/ }).click()
  await button(page, '当前单次投入 1.00 糖果').click()
  await page.getByRole('menuitem', { name: '投入 10.00 糖果' }).click()
  await button(page, '投入糖果参与对决').click()
  await page.getByLabel('本场我的投入 10.00 糖果，青岚').waitFor()
  // Choosing the other side after staking moves the whole stake: still 10.00, not 20.00.
  await page.getByRole('radio', { name: /^选择赤焰/ }).click()
  await page.getByLabel('本场我的投入 10.00 糖果，赤焰').waitFor()

  // Outcome 1 is the win of 赤焰, the side the stake has moved to.
  steer({ outcome: 1, phase: 'over' })
  await page.getByText('你支持的阵营获胜').waitFor({ timeout: 45_000 })
  await page.getByText('19.70', { exact: true }).waitFor()
  // The result has to go away by itself before the records button is used.
  await page.getByText('你支持的阵营获胜').waitFor({ state: 'hidden' })

  await button(page, '记录').click()
  await page.getByLabel('获得，19.70糖果').first().waitFor()
  await button(page, '返回vivo').click()
  await button(page, '退出vivo').click()
  await page.getByRole('tab', { name: '娱乐', selected: true }).waitFor()
})

test('a bet that got lost on its way is sent again after a restart', async () => {
  const page = await app.phone()
  await signIn(page, '13800000002')
  await enterArena(page)
  // The request is dropped here, not the reply, so the service knows nothing of this stake and the
  // check has to place it.
  app.service.control('drop-request', { code: '004002' })
  await stakeOn(page, '青岚')
  await page.getByText('1 笔投入确认中').waitFor()
  await page.reload()

  await button(page, '核对原投入').click()
  await page.getByText('上次投入已确认。').waitFor()
  await page.getByLabel('本场我的投入 1.00 糖果，青岚').waitFor()
  // One player and a total of 1 show that the stake was placed once.
  await page.getByRole('radio', { name: /^选择青岚，1人参与，总参与量1$/ }).waitFor()
})
