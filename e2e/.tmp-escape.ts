/*
 * Walks one signed-in phone through a round of the game and saves numbered screenshots to
 * /tmp/shots on the way. The arguments are screen size, step list, phone number and outcome. With
 * views in the step list it tours four side screens after the stake instead of ending the round.
 * Either way the finally block closes the app.
 */
import { openApp } from './app'
import { signIn } from './steps'
const size = (process.argv[2] ?? 'small') as 'small'
/**
 * Only views is looked for later, so all, like any other word, means the full round.
 */
const steps = (process.argv[3] ?? 'all').split(',')
const main = async () => {
  const app = await openApp()
  try {
    const page = await app.phone('/', size)
    page.on('pageerror', e => console.log('PAGEERROR', e.message))
    page.on('console', m => { if (['error','warning'].includes(m.type())) console.log(m.type(), m.text().slice(0, 400)) })
    await signIn(page, process.argv[4] ?? '13800000001')
    // Steered before the page is opened. The fixed waits up to the stake add up to 13 s, well
    // inside the 60 s of betting.
    app.service.control('game', { gameCode: 'VOD', players: 12 , bettingMs: 60000})
    await page.goto(app.url + '/ri-ded-aziri')
    const shot = async (n: string) => { await page.screenshot({ path: `/tmp/shots/${size}-${n}.png` }); console.log('shot', n) }
    await page.waitForTimeout(9000)
    await shot('1betting')
    await page.getByRole('button', { name: /选择投入/ }).click()
    await page.waitForTimeout(600); await shot('2menu')
    // The pattern would also match an amount such as 100, hence first().
    await page.getByRole('radio', { name: /^投入 10/ }).first().click()
    await page.getByRole('radio', { name: '选择实验室' }).click()
    await page.getByRole('button', { name: /参与实验室/ }).click()
    await page.waitForTimeout(900); await shot('3walking')
    await page.waitForTimeout(2500); await shot('4staked')
    if (steps.includes('views')) {
      for (const [n, name] of [['v1recent', '查看近期记录'], ['v2records', '查看记录'], ['v3rules', '玩法说明'], ['v4ranking', '查看排行榜']]) {
        await page.getByRole('button', { name, exact: true }).click()
        await page.waitForTimeout(2500); await shot(n!)
        if (n === 'v1recent') await page.getByRole('button', { name: '关闭近期记录', exact: true }).click()
        else if (n === 'v4ranking') await page.goBack().catch(() => 0)
        else await page.getByRole('button', { name: '返回vov' }).last().click()
        await page.waitForTimeout(500)
      }
      return
    }
    // Counted from here, the fixed waits put the shots at about 0.9, 4.4, 9.7, 11.2, 13.7 and 20.2
    // s, so changing one wait shifts all the later shots.
    app.service.control('game', { gameCode: 'VOD', outcome: Number(process.argv[5] ?? 2), phase: 'over' })
    await page.waitForTimeout(900); await shot('5warning')
    await page.waitForTimeout(3500); await shot('6hunt')
    await page.waitForTimeout(5300); await shot('7hit')
    await page.waitForTimeout(1500); await shot('8stones')
    await page.waitForTimeout(2500); await shot('9result')
    await page.waitForTimeout(6500); await shot('10after')
  } finally { await app.close() }
}
void main()
