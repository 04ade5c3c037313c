import type { Page } from 'playwright-core'
import type { App } from './app'

export const DEMO_PHONE = '13800000001'

/** Signs in through the form and waits for the home screen. */
export const signIn = async (page: Page, phone = DEMO_PHONE) => {
  await page.getByRole('textbox', { name: /手机号/ }).fill(phone)
  await page.getByRole('checkbox').check()
  const sent = page.waitForResponse(response => response.url().includes('/auth/sms/send'))
  await page.getByRole('button', { name: /获取验证码/ }).click()
  await sent
  await page.getByRole('textbox', { name: /验证码/ }).fill('123456')
  await page.getByRole('button', { name: /登录/ }).click()
  await page.getByRole('tab', { name: '我的' }).waitFor()
}

/** A new phone whose user has signed in and opened this page. */
export const openAs = async (app: App, path: string, phone?: string) => {
  const page = await app.phone()
  await signIn(page, phone)
  await page.goto(app.url + path)
  return page
}

/** Reads away the notices that pop up on the sport tab. */
export const dismissNotices = async (page: Page) => {
  const read = page.getByRole('button', { name: '我知道了' })
  await read.waitFor()
  while (await read.isVisible()) {
    // The dialog may close between the look and the click.
    await read.click({ timeout: 1000 }).catch(() => undefined)
    await page.waitForTimeout(400)
  }
}

/** Confirms a payment in the panel that asks for the trade password. */
export const enterTradePassword = async (page: Page) => {
  await page.getByRole('textbox', { name: '交易密码' }).fill('123456')
  await page.getByRole('button', { name: '确认本次操作' }).click()
}
