/*
 * Checks that two games recover without a tap when pushes are lost, the server is busy or the
 * connection closes. Each game gets the same test: the local service is steered into trouble while
 * a signed-in page is open, and the page has to arrive at another round.
 */
import { after, before, test } from 'node:test'
import type { Page } from 'playwright-core'

import { type App, openApp } from './app'
import { openAs } from './steps'

const USER = '13800000002'
const GAMES = [
  { gameCode: 'VOD', path: '/ri-ded-aziri', round: /^第 \d+ 期$/, timing: { pauseMs: 1000 } },
  { gameCode: 'VAV', path: '/rivaderozari-zudezozid', round: /^第 \d+ 场$/, timing: {} },
]

let app: App
before(async () => (app = await openApp()))
after(() => app.close())

/**
 * The round's label is read before the trouble starts, since a quick change could otherwise be
 * taken for the old round. First the old label must go, then one of the same pattern must stand
 * there.
 */
const reachesNewRound = async (page: Page, round: RegExp, happen: () => void) => {
  const shown = (await page.getByLabel(round).getAttribute('aria-label')) ?? ''
  happen()
  await page.getByLabel(shown, { exact: true }).waitFor({ state: 'detached', timeout: 20_000 })
  await page.getByLabel(round).waitFor()
}

for (const { gameCode, path, round, timing } of GAMES) {
  test(`${gameCode} comes back by itself from lost pushes, a busy server and a cut line`, async () => {
    const steer = (change: object) => app.service.control('game', { gameCode, ...change })
    const beBusy = (code: string, times: number) =>
      app.service.control('refuse', { code, errorCode: 'SERVER_BUSY', user: USER, times })
    steer({ ...timing, players: 0, bettingMs: 4000 })
    steer({ phase: 'waiting' })
    // Set before the page opens, so that the refusal is waiting for it.
    beBusy('004015', 1)
    const page = await openAs(app, path, USER)
    await page.getByLabel(round).waitFor({ timeout: 20_000 })

    await reachesNewRound(page, round, () => steer({ phase: 'betting', losePushes: 3 }))
    // The refusals are set before the line is cut, so that they meet the page when it comes back.
    await reachesNewRound(page, round, () => {
      beBusy('004001', 4)
      steer({ bettingMs: 60_000, phase: 'waiting', losePushes: 0 })
      app.service.control('connection', { user: USER, close: '' })
    })
  })
}
