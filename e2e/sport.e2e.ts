/*
 * Follows the lion on the home screen: activating it, walking, claiming rewards, buying a level
 * and passing midnight. The tests share one app, whose service is reset before each of them, and
 * sign in as different users because each story needs another starting state. Steps are fed
 * through the browser's storage, while the day, the activation codes and the balances come
 * straight from the service.
 */
import assert from 'node:assert/strict'
import { after, before, beforeEach, describe, test } from 'node:test'
import type { Page } from 'playwright-core'
import { DEMO, FRIEND } from '../local-service/families/account/people'
import { movement } from '../local-service/families/movement'
import { type App, openApp } from './app'
import { DEMO_PHONE, signIn } from './steps'

const FRIEND_PHONE = '13800000002'
const NEWCOMER_PHONE = '13800000003'

let app: App
before(async () => (app = await openApp()))
after(() => app.close())
beforeEach(() => app.service.control('reset', {}))

/** The home screen of this user, whose announcements are closed whenever they stand in the way. */
const openHome = async (phoneNumber: string) => {
  const page = await app.phone()
  const closeNotice = page.getByRole('button', { name: '关闭公告' })
  // Registered before signing in, so that a notice is closed whenever it appears and no test has
  // to know the moment.
  await page.addLocatorHandler(closeNotice, () => closeNotice.click())
  await signIn(page, phoneNumber)
  return page
}

/** The phone has counted this many steps today, and the user comes back to the app. */
const walk = (page: Page, steps: number) =>
  page.evaluate(
    walked => {
      // Steps are the day's total, so a later walk replaces the earlier one. The date is the
      // service's, whose clock may differ from the machine's.
      localStorage.setItem('muhe.steps', JSON.stringify(walked))
      document.dispatchEvent(new Event('visibilitychange'))
    },
    { date: app.service.world.clock.today, steps },
  )

/**
 * exact holds for strings alone, where it rules out longer names that contain this one; a RegExp
 * needs its own ^ and $.
 */
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).click()
const equityOf = (userId: number) => Number(app.service.world.wallets.of(userId, 'EQUITY').available.toString())

describe('walking', () => {
  test('the lion wakes up with a code, walks with the user and earns the first reward', async () => {
    const page = await openHome(NEWCOMER_PHONE)
    await page.getByRole('button', { name: '激活人物' }).first().click()
    const code = app.service.world.use(movement).codes.unusedOf(DEMO)[0]?.code ?? ''
    // Typed in lower case, so the code has to be accepted whichever way it is written.
    await page.getByRole('textbox', { name: '激活码' }).fill(code.toLowerCase())
    await press(page, '确认激活')
    await page.getByText('伙伴已激活，完成每日步数即可领取股权').waitFor()
    await press(page, '返回运动')
    await page.getByText('lv.1', { exact: true }).waitFor()

    await walk(page, 1200)
    // The first goal is 3100 steps: 1200 walked leave 1900, and the next walk reaches it exactly.
    await page.getByRole('button', { name: '还差 1900 步' }).waitFor()
    await walk(page, 3100)
    await press(page, '领取奖励')
    await press(page, '返回运动')
    await page.getByRole('button', { name: '已领取 1 股权' }).waitFor()
  })

  test('a level is bought with the trade password', async () => {
    const page = await openHome(DEMO_PHONE)
    await press(page, '人物升级')
    await press(page, /^消耗 112 股权升级$/)
    await page.getByText('人物 Lv.7 → Lv.8，消耗 112 股权').waitFor()
    await page.getByRole('textbox', { name: '交易密码' }).fill('123456')
    await press(page, '确认本次操作')
    await page.getByText('伙伴已升至 Lv.8').waitFor()
    await press(page, '我知道了')
    await page.getByText('lv.8', { exact: true }).waitFor()
  })

  test('a reward whose reply is lost is found again and paid once', async () => {
    const page = await openHome(FRIEND_PHONE)
    await walk(page, 5000)
    const before = equityOf(FRIEND)
    app.service.control('drop-reply', { code: '210104' })
    await press(page, '领取奖励')
    await press(page, '返回运动')
    await page.getByRole('button', { name: '已领取 9.8 股权' }).waitFor()
    // The service has paid although its reply was lost; a second payment would add 19.6 instead of
    // 9.8.
    assert.equal(equityOf(FRIEND), before + 9.8)
  })

  test('a new day begins while the page is open', async () => {
    const page = await openHome(DEMO_PHONE)
    await press(page, '领取奖励')
    await press(page, '返回运动')
    await page.getByRole('button', { name: /^已领取/ }).waitFor()
    // Ten seconds before midnight in China. The reward is claimed first, so the button's change
    // can be put down to the new day, without a reload.
    app.service.control('clock', { at: `${app.service.world.clock.today}T23:59:50+08:00` })
    await page.getByRole('button', { name: '等待步数同步' }).waitFor()
  })
})
