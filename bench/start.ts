import { execFileSync } from 'node:child_process'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { openApp } from '../e2e/app'
import { serveSite } from '../e2e/site'
import { signIn } from '../e2e/steps'
import type { BenchRow } from './measure'

const ROUNDS = 5
/** With reduced motion the launch animation lasts this long by design; it is not what is measured. */
const ANIMATION_MS = 910

/** Milliseconds from the arrival of the app's script to the first element with the role. */
const drawnAfter = async (page: Page, url: string, selector: string) => {
  await page.goto(url, { waitUntil: 'commit' })
  await page.waitForSelector(selector)
  return page.evaluate(
    () =>
      performance.now() -
      Math.max(
        ...performance
          .getEntriesByType('resource')
          .filter(({ name }) => name.includes('/entry-') || name.includes('/index-'))
          .map(entry => (entry as PerformanceResourceTiming).responseEnd),
      ),
  )
}

const median = (times: number[]) => times.sort((a, b) => a - b)[times.length >> 1] ?? NaN

/** The first screen of a signed-in user beside an empty page of the same framework. */
export const startRows = async (): Promise<BenchRow[]> => {
  const emptySite = join(__dirname, '..', '.cache', 'empty')
  execFileSync('npx', ['expo', 'export', '-p', 'web', '--output-dir', emptySite], {
    cwd: join(__dirname, 'empty'),
    env: { ...process.env, EXPO_OFFLINE: '1', CI: '1' },
    stdio: 'pipe',
  })
  const [app, empty] = await Promise.all([openApp(), serveSite(emptySite)])
  try {
    const page = await app.phone()
    await page.emulateMedia({ reducedMotion: 'reduce' })
    await signIn(page)
    const times = { ours: [] as number[], bare: [] as number[] }
    for (let round = 0; round < ROUNDS; round++) {
      times.ours.push((await drawnAfter(page, app.url, '[role=tab]')) - ANIMATION_MS)
      times.bare.push(await drawnAfter(page, empty.url, '[role=heading]'))
    }
    const [ours, bare] = [median(times.ours), median(times.bare)]
    return [
      {
        task: 'first tab drawn, session restored',
        ours: `${ours.toFixed(0)} ms`,
        bare: `${bare.toFixed(0)} ms`,
        ratio: Number((ours / bare).toFixed(2)),
      },
    ]
  } finally {
    await app.close()
    empty.close()
  }
}
