/*
 * Takes screenshots of the game page in its awkward states: a huge balance, an account that has
 * not played, a stake without an answer and a broken connection. Three users take turns, each on a
 * phone of their own, while one service runs throughout. The states are brought about by control
 * calls, mostly while the page is already open.
 */
import { openApp } from './app'
import { signIn } from './steps'
const size = (process.argv[2] ?? 'large') as 'small'
const main = async () => {
  const app = await openApp()
  try {
    const open = async (phone: string) => {
      const page = await app.phone('/', size)
      page.on('pageerror', e => console.log('PAGEERROR', e.message))
      await signIn(page, phone)
      await page.goto(app.url + '/ri-ded-aziri')
      await page.getByRole('button', { name: /参与/ }).waitFor()
      return page
    }
    const steer = (x: object) => app.service.control('game', { gameCode: 'VOD', ...x })
    // Five minutes of betting, set once, so that the visits below need not race the end of a
    // round.
    steer({ bettingMs: 300000, players: 40 })
    let page = await open('13800000005')
    // Reads the variable page when called, so it follows each reassignment below.
    const shot = async (n: string) => { await page.screenshot({ path: `/tmp/shots/${size}-${n}.png` }); console.log('shot', n) }
    // Passed as a string because its 22 digits are more than a JavaScript number can hold exactly.
    app.service.control('wallet', { user: '13800000005', assetCode: 'CANDY', available: '98765432109876.12345678' })
    steer({ players: 60 })
    await page.waitForTimeout(4000); await shot('extreme')
    await page.getByRole('button', { name: '查看记录', exact: true }).click(); await page.waitForTimeout(2500); await shot('extremeRecords')
    await page.context().close()
    page = await open('13800000003')
    await page.waitForTimeout(2500); await shot('empty')
    // force skips the check that the button is enabled, so the click is made even if the page has
    // disabled it.
    await page.getByRole('button', { name: /参与/ }).click({ force: true }); await page.waitForTimeout(500); await shot('poor')
    await page.getByRole('button', { name: '查看记录', exact: true }).click(); await page.waitForTimeout(2500); await shot('emptyRecords')
    await page.context().close()
    page = await open('13800000001')
    // Armed only now, right before the stake, and for one reply of this user.
    app.service.control('drop-reply', { code: '004002', user: '13800000001', times: 1 })
    await page.getByRole('button', { name: /参与/ }).click()
    await page.getByRole('button', { name: '核对原投入' }).waitFor(); await page.waitForTimeout(500); await shot('lost')
    app.service.control('connection', { user: '13800000001', close: 'bye', refuseTickets: true })
    await page.waitForTimeout(2500); await shot('offline')
  } finally { await app.close() }
}
void main()
