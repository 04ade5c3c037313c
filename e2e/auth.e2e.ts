import assert from 'node:assert/strict'
import { after, before, beforeEach, describe, test } from 'node:test'
import type { Page } from 'playwright-core'
import { type App, openApp } from './app'
import { signIn } from './steps'

const NEW_PHONE = '13900000008'

let app: App
before(async () => (app = await openApp()))
after(() => app.close())
beforeEach(() => app.service.control('reset', {}))

const fill = async (page: Page, phone: string, inviteCode = '') => {
  await page.getByRole('textbox', { name: '手机号' }).fill(phone)
  await page.getByRole('textbox', { name: '邀请码' }).fill(inviteCode)
  await page.getByRole('checkbox').click()
}

const askForCode = (page: Page) => page.getByRole('button', { name: '获取验证码' }).click()

const submit = async (page: Page, code = '123456') => {
  await page.getByRole('textbox', { name: '短信验证码' }).fill(code)
  await page.getByRole('button', { name: '登录' }).click()
}

const atHome = (page: Page) => page.getByRole('tab', { name: '我的' }).waitFor()

describe('signing in', () => {
  test('the documents can be read first, and the form stays as it was', async () => {
    const page = await app.phone()
    await fill(page, '13800000001')
    await page.getByRole('link', { name: '《隐私政策》' }).click()
    await page.getByText('1. 我们处理的信息').waitFor()
    await page.getByRole('button', { name: '返回' }).last().click()
    assert.equal(await page.getByRole('textbox', { name: '手机号' }).inputValue(), '13800000001')
    await askForCode(page)
    await submit(page)
    await atHome(page)
  })

  test('a captcha stands before the code when the server asks for one', async () => {
    app.service.control('captcha', { enabled: true })
    const page = await app.phone()
    await fill(page, '13800000001')
    await askForCode(page)
    await page.getByRole('button', { name: '取消安全验证' }).click()
    await askForCode(page)
    await page.frameLocator('iframe').getByRole('button', { name: '我不是机器人' }).click()
    await page.getByText('验证码已发送，请留意短信').waitFor()
    await submit(page)
    await atHome(page)
  })

  test('a wrong code is refused, and the right one still works', async () => {
    const page = await app.phone()
    await fill(page, '13800000001')
    await askForCode(page)
    await submit(page, '000000')
    await page.getByText(/验证码.*(错误|不正确)/).waitFor()
    await submit(page)
    await atHome(page)
  })

  test('a lost reply costs nothing but another press', async () => {
    app.service.control('drop-reply', { code: '/api/v1/auth/sms/login', times: 2 })
    const page = await app.phone()
    await fill(page, '13800000001')
    await askForCode(page)
    await submit(page)
    await page.getByText(/请稍后重试/).waitFor({ timeout: 60_000 })
    await submit(page)
    await atHome(page)
  })

  test('a new phone needs the invite code of a friend', async () => {
    const page = await app.phone()
    await fill(page, NEW_PHONE)
    await askForCode(page)
    await submit(page)
    await page
      .getByText(/邀请码/)
      .nth(2)
      .waitFor()
    await page.getByRole('textbox', { name: '邀请码' }).fill('PW1000001')
    await submit(page)
    await atHome(page)
    const again = await app.phone()
    await signIn(again, NEW_PHONE)
  })
})
