/*
 * Compares how fast the app starts with a minimal page that makes the same demands on the service.
 * Both sites are served locally and opened in turns in one slowed browser page, and the medians of
 * nine rounds become one row. A second row compares the size of the scripts that their HTML names.
 */
import { execFileSync } from 'node:child_process'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { openApp } from '../e2e/app'
import { serveSite } from '../e2e/site'
import { signIn } from '../e2e/steps'
import { signIn as askForSession } from '../local-service/testing'
import { type BenchRow, median } from './measure'

const ROUNDS = 9
/** A phone's processor beside that of a computer. */
const SLOWDOWN = 4

const buildLimitPage = () => {
  const site = join(__dirname, '..', '.cache', 'limit')
  // Blocks until the export is done, so the folder is complete when it is served; a failed build
  // throws.
  execFileSync('npx', ['expo', 'export', '-p', 'web', '--output-dir', site], {
    cwd: join(__dirname, 'limit'),
    env: { ...process.env, EXPO_OFFLINE: '1', CI: '1' },
    stdio: 'pipe',
  })
  return site
}

/** Milliseconds from the arrival of the script to the first heading on the screen, without the launch animation. */
const timeStart = async (page: Page, url: string) => {
  // Returns as soon as the navigation commits, so that the wait below is in place early and not
  // only after loading.
  await page.goto(url, { waitUntil: 'commit' })
  // Runs on every animation frame; null keeps it waiting and the first number ends it.
  const time = await page.waitForFunction(
    () => {
      if (!document.querySelector('[role=heading]')?.checkVisibility()) return null
      const now = performance.now()
      const arrivals = performance
        .getEntriesByType('resource')
        .filter(({ name }) => /\/(entry|index)-/.test(name))
        .map(entry => (entry as PerformanceResourceTiming).responseEnd)
      // Takes the first two marks as the animation's start and end; a page without marks gets 0
      // for both and nothing is subtracted.
      const [begins = 0, ends = 0] = performance
        .getEntriesByType('mark')
        .filter(({ name }) => name.startsWith('launch animation'))
        .map(({ startTime }) => startTime)
      // A heading seen at 900 ms, with the script in at 300 and an animation from 400 to 700,
      // gives 900 - 300 - 300 = 300 ms.
      return now - Math.max(...arrivals) - (ends - begins)
    },
    undefined,
    { polling: 'raf' },
  )
  return Number(await time.jsonValue())
}

/** The script that a page loads before it draws anything. */
const scriptBytes = async (url: string) => {
  const html = await (await fetch(url)).text()
  const scripts = [...html.matchAll(/src="([^"]+\.js)"/g)].map(async ([, path]) => fetch(url + path))
  // Fetch unpacks a compressed reply, so these are the bytes the browser has to parse, not those
  // on the wire.
  const sizes = await Promise.all(scripts.map(async reply => (await (await reply).arrayBuffer()).byteLength))
  return sizes.reduce((sum, size) => sum + size, 0)
}

/**
 * The ratio comes from the unrounded numbers: 1234.6 beside 400 shows as 1235 and 400, with 3.09.
 */
const row = (task: string, ours: number, bare: number, unit: string, aim: string): BenchRow => ({
  task,
  ours: `${ours.toFixed(0)} ${unit}`,
  bare: `${bare.toFixed(0)} ${unit}`,
  ratio: Number((ours / bare).toFixed(2)),
  aim,
})

/** The start of a signed-in user beside a page of the same framework that does only what the service demands. */
export const startRows = async (): Promise<BenchRow[]> => {
  const [app, limit] = await Promise.all([openApp(), serveSite(buildLimitPage())])
  try {
    const page = await app.phone()
    await page.emulateMedia({ reducedMotion: 'reduce' })
    await signIn(page)
    // Another user, since a second sign-in would end the session of the first.
    const { data: session } = await askForSession(app.service, '13800000002')
    const limitParams = new URLSearchParams({ service: app.service.apiUrls[0] ?? '', token: session.accessToken })
    const processor = await page.context().newCDPSession(page)
    // Set after the sign-in, which needs no timing, and on the page that opens both sites, so it
    // slows them alike.
    await processor.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })

    const times = { ours: [] as number[], limit: [] as number[] }
    for (let round = 0; round < ROUNDS; round++) {
      times.ours.push(await timeStart(page, app.url))
      times.limit.push(await timeStart(page, `${limit.url}/?${limitParams}`))
    }
    const [ours, bare] = [median(times.ours), median(times.limit)]
    const [ourScript, bareScript] = await Promise.all([scriptBytes(app.url), scriptBytes(limit.url)])
    return [
      row('start until the home tab stands, slowed processor', ours, bare, 'ms', '≤ 3.5'),
      row('script loaded before the first picture', ourScript / 1000, bareScript / 1000, 'KB', '≤ 10'),
    ]
  } finally {
    await app.close()
    limit.close()
  }
}
