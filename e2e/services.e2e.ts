/*
 * Covers the services around the app: customer chat, notices, update offers and safe mode. Each
 * test opens its own page on a shared app and uses the local service's controls to play the other
 * side, as an agent who writes or as a server that announces a release. The service is reset after
 * each test, so that a safe mode or an ended chat does not meet the next one.
 */
import { after, afterEach, before, test } from 'node:test'
import { type App, openApp } from './app'
import { dismissNotices, openAs, signIn } from './steps'

let app: App
before(async () => {
  app = await openApp()
})
after(() => app.close())
afterEach(() => app.service.reset())

const SOON = '1.1.0'
/**
 * The answer to the app's version check; the test looks for its version and notes on the screen.
 */
const offer = {
  action: 'OPTIONAL_STORE_UPDATE',
  latestVersion: SOON,
  latestVersionCode: 11,
  releaseNotes: '步数同步更快了。',
  storeUrl: 'https://muhe.test/app',
}

test('a question to customer service is answered by an agent', async () => {
  const page = await openAs(app, '/?tab=profile')
  await page.getByRole('button', { name: '在线客服' }).click()
  // Waits for an earlier message first, so that the conversation is loaded before the question is
  // typed.
  await page.getByText('不客气，祝您运动愉快。').waitFor()
  await page.getByRole('textbox', { name: '输入客服消息' }).fill('我的快递到哪里了？')
  await page.getByRole('button', { name: '发送' }).click()
  await page.getByText('我的快递到哪里了？').waitFor()
  // The agent's side names the customer by phone number, the one this page is signed in with.
  app.service.control('chat', { user: '13800000001', message: '已经到您的城市了。' })
  await page.getByText('已经到您的城市了。').waitFor()
})

test('a message after the end of a conversation begins another one, and both sides see it', async () => {
  const page = await openAs(app, '/?tab=profile')
  const chat = (data: object) => app.service.control('chat', { user: '13800000001', ...data })
  // Returns only when the message stands in the chat, so the steps that follow cannot overtake it.
  const write = async (text: string) => {
    await page.getByRole('textbox', { name: '输入客服消息' }).fill(text)
    await page.getByRole('button', { name: '发送', exact: true }).click()
    await page.getByText(text, { exact: true }).waitFor()
  }
  await page.getByRole('button', { name: '在线客服' }).click()
  await page.getByText('会话进行中').waitFor()
  chat({ status: 'OVER' })
  await page.getByText('会话已结束').waitFor()
  // Writing after the end must bring the conversation back to running without another step by the
  // user.
  await write('还有一个问题')
  await page.getByText('会话进行中').waitFor()
  chat({ status: 'OVER' })
  await page.getByText('会话已结束').waitFor()
  // This time the agent writes first after the end, and the message must still reach the open
  // page.
  chat({ message: '请问还需要帮助吗？' })
  await page.getByText('请问还需要帮助吗？').waitFor()
})

test('a notice that was read no longer counts as unread', async () => {
  const page = await openAs(app, '/?tab=profile')
  await page.getByRole('button', { name: '平台公告' }).click()
  const unread = page.getByRole('button', { name: /未读/ })
  // Counting does not wait for anything, so the first unread notice must be there before the count
  // is taken.
  await unread.first().waitFor()
  const before = await unread.count()
  await unread.first().click()
  await page.getByRole('heading', { name: '公告详情' }).waitFor()
  await page.getByRole('button', { name: '返回' }).last().click()
  // Polls until fewer marks are left than before: with three unread at first, two are enough to
  // pass.
  await page.waitForFunction(count => document.querySelectorAll('[aria-label="未读"]').length < count, before)
})

test('an update is offered, and the user goes on without it', async () => {
  // Set before the app starts, so that its first check already finds the offer.
  app.service.control('release', offer)
  const page = await app.phone()
  await page.getByText(`V${SOON}`).waitFor()
  await page.getByText('步数同步更快了。').waitFor()
  await page.getByRole('button', { name: '稍后更新' }).click()
  // Signing in shows that the declined offer no longer stands in the way.
  await signIn(page)
})

test('in safe mode the app waits for the service, and goes on where it may', async () => {
  const page = await app.phone()
  await signIn(page)
  await dismissNotices(page)
  app.service.control('release', { action: 'SAFE_MODE', message: '今晚升级，预计 08:00 恢复' })
  // Starting again makes the app ask for the release state, which has changed since it was loaded.
  await page.reload()
  await page.getByText('今晚升级，预计 08:00 恢复').waitFor()
  // The notice alone is not enough: the tabs must be gone as well while safe mode lasts.
  await page.getByRole('tab', { name: '我的' }).waitFor({ state: 'detached' })
  app.service.control('release', {})
  // The way back is the button, without another reload, and the user must still be signed in.
  await page.getByRole('button', { name: '重新检查' }).click()
  await page.getByRole('tab', { name: '我的' }).waitFor()
})
