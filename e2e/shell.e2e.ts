/*
 * Plays through the app's outer frame in a browser page: signing in, the tabs, leaving for another
 * page and back, signing out, closed links and a start during maintenance. One app, opened before
 * the first test, serves them all, and its service is reset after each test so that accounts and
 * maintenance start fresh. The checks are mostly waits: a locator that finds nothing in time
 * throws, and that fails the test.
 */
import assert from 'node:assert/strict'
import { after, afterEach, before, test } from 'node:test'
import { type App, openApp } from './app'
import { dismissNotices, openAs, signIn } from './steps'

let app: App
before(async () => {
  app = await openApp()
})
after(() => app.close())
afterEach(() => app.service.reset())

test('a user signs in, sees all six tabs, and finds the session again after a restart', async () => {
  const page = await app.phone()
  await signIn(page)
  await dismissNotices(page)
  // 运动 comes last, so the tab open before the reload is also the one expected after it.
  for (const tab of ['激励', '商城', '盲盒', '娱乐', '我的', '运动']) {
    await page.getByRole('tab', { name: tab }).click()
    await page.getByRole('tab', { name: tab, selected: true }).waitFor()
  }
  await page.reload()
  await page.getByRole('tab', { name: '运动', selected: true }).waitFor()
})

test('a page opened from the profile tab leads back to it, and no second home screen piles up', async () => {
  const page = await openAs(app, '/?tab=profile')
  await page.getByRole('button', { name: '闪兑' }).click()
  await page.getByRole('heading', { name: '闪兑' }).waitFor()
  await page.getByRole('button', { name: '返回我的页面' }).click()
  await page.getByRole('tab', { name: '我的', selected: true }).waitFor()
  // Counted only after the wait above, since count() does not wait; a second home screen left in
  // the page would make it 2.
  assert.equal(await page.getByRole('tablist').count(), 1)
})

test('a user signs out from the settings, and the next one finds nothing of theirs', async () => {
  const page = await app.phone()
  await signIn(page)
  await dismissNotices(page)
  await page.getByRole('tab', { name: '我的' }).click()
  await page.getByText('用户编号 1000001').waitFor()
  await page.getByRole('button', { name: '设置', exact: true }).click()
  await page.getByRole('button', { name: '退出登录' }).click()
  await page.getByRole('button', { name: '确认退出' }).click()
  // The second of two quick presses, where the sign-in form has a button.
  await page.waitForTimeout(150)
  // The raw mouse presses where the click on 确认退出 left the pointer, whatever lies there now; a
  // locator would look for its button again.
  await page.mouse.down()
  await page.mouse.up()
  await page.getByRole('textbox', { name: /手机号/ }).waitFor()
  // A press that reached the empty form would have brought up this complaint about the phone
  // number.
  assert.equal(await page.getByText('请输入 11 位中国大陆手机号').count(), 0)
  await signIn(page, '13800000002')
  await dismissNotices(page)
  assert.equal(await page.getByRole('tablist').count(), 1)
  await page.getByRole('tab', { name: '我的' }).click()
  await page.getByText('用户编号 1000002').waitFor()
  assert.equal(await page.getByText('1000001').count(), 0)
})

test('links to closed routes land on the home screen; without a session every link asks to sign in', async () => {
  const page = await app.phone('/promotion')
  await page.getByRole('textbox', { name: /手机号/ }).waitFor()
  await signIn(page)
  for (const path of ['/tribe/camp', '/lifestyle/park', '/prototype/share-poster', '/nowhere']) {
    await page.goto(app.url + path)
    await page.getByRole('tab', { name: '运动', selected: true }).waitFor()
  }
})

test('a start while the service is down says so and goes on once it is back', async () => {
  app.service.control('maintenance', { message: '系统维护中，预计 08:00 恢复' })
  const page = await app.phone()
  await page.getByRole('textbox', { name: /手机号/ }).fill('13800000001')
  await page.getByRole('checkbox').click()
  await page.getByRole('button', { name: /获取验证码/ }).click()
  await page.getByText('系统维护中，预计 08:00 恢复').first().waitFor()
  app.service.control('maintenance', {})
  // signIn uses check(), which leaves the box ticked above as it is; a second click() would clear
  // it.
  await signIn(page)
})
