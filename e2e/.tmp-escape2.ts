/*
 * Measures how smoothly the game page draws, first while betting is open and then after the round
 * is ended, and takes three screenshots of the ending. The frame count comes from the page itself,
 * the load figures from the browser's own counters. The arguments are size, phone number, outcome
 * and the wait before the first shot.
 */
import { openApp } from './app'
import { signIn } from './steps'
const size = (process.argv[2] ?? 'small') as 'small'
const main = async () => {
  const app = await openApp()
  try {
    const page = await app.phone('/', size)
    page.on('pageerror', e => console.log('PAGEERROR', e.message))
    await signIn(page, process.argv[3] ?? '13800000001')
    app.service.control('game', { gameCode: 'VOD', players: 16 , bettingMs: 40000, pauseMs: 60000})
    await page.goto(app.url + '/ri-ded-aziri')
    const shot = async (n: string) => { await page.screenshot({ path: `/tmp/shots/${size}-${n}.png` }); console.log('shot', n) }
    const cdp = await page.context().newCDPSession(page)
    // Has to come before the first getMetrics call, which reports on an enabled domain.
    await cdp.send('Performance.enable')
    const measure = async (name: string, ms: number) => {
      const read = async () => Object.fromEntries((await cdp.send('Performance.getMetrics')).metrics.map(m => [m.name, m.value]))
      const a = await read()
      // Counts animation frames until ms have passed; evaluate waits for the promise, so the two
      // reads enclose the whole span.
      const frames = await page.evaluate<number>(`new Promise(done => { let n = 0; const end = performance.now() + ${ms}; (function f() { n++; performance.now() < end ? requestAnimationFrame(f) : done(n) })() })`)
      const b = await read()
      // The counters are running totals in seconds, so only differences count: 0.6 s of script in
      // 3000 ms gives 0.6 / 3000 * 1e5 = 20 percent, and 180 frames give 60 fps.
      console.log(name, 'fps', (frames / ms * 1000).toFixed(0), 'script%', ((b.ScriptDuration! - a.ScriptDuration!) / ms * 1e5).toFixed(0), 'layout%', ((b.LayoutDuration! - a.LayoutDuration! + b.RecalcStyleDuration! - a.RecalcStyleDuration!) / ms * 1e5).toFixed(0), 'task%', ((b.TaskDuration! - a.TaskDuration!) / ms * 1e5).toFixed(0))
    }
    await page.getByRole('button', { name: /参与/ }).waitFor()
    await page.waitForTimeout(3000)
    await measure('betting', 3000)
    await page.getByRole('button', { name: /参与/ }).click()
    await page.waitForTimeout(2500)
    app.service.control('game', { gameCode: 'VOD', outcome: Number(process.argv[4] ?? 7), phase: 'over' })
    await page.waitForTimeout(1700)
    await measure('hunt', 4000)
    // With the default, this shot comes about 1700 + 4000 + 3150 = 8850 ms after the round was
    // ended.
    await page.waitForTimeout(Number(process.argv[5] ?? 3150)); await shot('hit')
    await page.waitForTimeout(1500); await shot('stones')
    await page.getByRole('button', { name: '关闭本轮结果' }).waitFor(); await page.waitForTimeout(300); await shot('dialog')
  } finally { await app.close() }
}
void main()
