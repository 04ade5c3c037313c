/*
 * Covers signing in and the trade password, including what happens when an entry is wrong, a reply
 * is lost or a captcha is demanded. The sign-in tests build on fill, askForCode and submit, in
 * that order, because a code has to be requested before it can be entered. The password tests
 * start a transfer and then pay for it. The service is reset before each test, so attempts and
 * locks do not add up across tests.
 */
import assert from 'node:assert/strict'
import { after, before, beforeEach, describe, test } from 'node:test'
import type { Page } from 'playwright-core'
import { type App, openApp } from './app'
import { openAs, signIn } from './steps'

const NEW_PHONE = '13900000008'

let app: App
before(async () => (app = await openApp()))
after(() => app.close())
beforeEach(() => app.service.control('reset', {}))

/**
 * Call it once per form: the click toggles the checkbox, so a second call would take the consent
 * back.
 */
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
    // The form is not filled in again, so the consent must have survived the visit to the document
    // too.
    await askForCode(page)
    await submit(page)
    await atHome(page)
  })

  test('a captcha stands before the code when the server asks for one', async () => {
    app.service.control('captcha', { enabled: true })
    const page = await app.phone()
    await fill(page, '13800000001')
    await askForCode(page)
    // Cancelling must not block the next request: the captcha is expected to appear again.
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
    // No new code is requested, so the wrong entry must not have used up the first one.
    await submit(page)
    await atHome(page)
  })

  test('a lost reply costs nothing but another press', async () => {
    // The login is named by its path here, not by a number. Two replies are dropped, and the long
    // timeout below gives the page time to give up.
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
    await page.getByText('新用户注册需要填写邀请码').waitFor()
    // Only the invite code is added; the phone number, the consent and the SMS code are those of
    // the refused attempt.
    await page.getByRole('textbox', { name: '邀请码' }).fill('PW1000001')
    await submit(page)
    await atHome(page)
    // A new phone has nothing stored, so signing in here without an invite code shows that the
    // account really exists.
    const again = await app.phone()
    await signIn(again, NEW_PHONE)
  })
})

/** Fills in a transfer of 8 candy to a friend, up to the panel that asks for the trade password. */
const startTransfer = async (page: Page) => {
  await page.getByRole('textbox', { name: '收款人用户编号' }).fill('1000002')
  await page.getByRole('textbox', { name: /^转赠.*数量$/ }).fill('8')
  await page.getByRole('button', { name: '下一步' }).click()
  await confirmTransfer(page)
}

const confirmTransfer = async (page: Page) => {
  await page.getByRole('button', { name: /^确认转赠/ }).click()
  await page.getByText('确认交易密码').waitFor()
}

const pay = async (page: Page, password: string) => {
  // The match must be exact, because the names of other fields, such as 新交易密码, contain this one.
  await page.getByRole('textbox', { name: '交易密码', exact: true }).fill(password)
  await page.getByRole('button', { name: '确认本次操作' }).click()
}

/**
 * Kept as text, so that two balances are compared digit by digit, without rounding.
 */
const candyOfDemoUser = () => String(app.service.world.wallets.of(100001, 'CANDY').available)

describe('the trade password', () => {
  const openTransfer = async () => {
    const page = await openAs(app, '/lifestyle/transfer')
    return page
  }

  test('a payment dropped after a wrong password leaves nothing pending and nothing charged', async () => {
    const page = await openTransfer()
    const before = candyOfDemoUser()
    await startTransfer(page)
    await pay(page, '000000')
    await page.getByText(/还可输入 4 次/).waitFor()
    await page.getByRole('button', { name: '取消交易验证' }).click()
    await page.reload()
    // Waits for the form to be back after the reload; the count below does not wait and would find
    // nothing on a blank page.
    await page.getByRole('button', { name: '下一步' }).waitFor()
    assert.equal(await page.getByText('核对原转赠结果').count(), 0)
    assert.equal(candyOfDemoUser(), before)
  })

  test('five wrong entries lock it; a reset by SMS unlocks it and the payment goes on', async () => {
    const page = await openTransfer()
    await startTransfer(page)
    // Each round waits for its own message before the next entry is sent. Four entries count down
    // from 4 to 1, and the fifth, after the loop, sets the lock.
    for (const left of [4, 3, 2, 1]) {
      await pay(page, '000000')
      await page.getByText(`还可输入 ${left} 次，`).waitFor()
    }
    await pay(page, '000000')
    await page.getByText(/交易密码已锁定至/).waitFor()
    assert.equal(await page.getByRole('textbox', { name: '交易密码', exact: true }).isEditable(), false)

    await page.getByRole('button', { name: /短信重置/ }).click()
    await page.getByRole('button', { name: '获取验证码' }).click()
    await page.getByText(/验证码已发送至本账号绑定手机/).waitFor()
    await page.getByRole('textbox', { name: '重置短信验证码' }).fill('123456')
    await page.getByRole('textbox', { name: '新交易密码' }).fill('654321')
    await page.getByRole('textbox', { name: '再次输入新密码' }).fill('654321')
    await page.getByRole('button', { name: '重置交易密码' }).click()
    await page.getByText('交易密码已更新，请输入当前密码继续本次操作。').waitFor()
    // The transfer is not filled in again: the payment that was waiting behind the lock goes
    // through with the new password.
    await pay(page, '654321')
    await page.getByText('转赠成功').waitFor()
  })
})
