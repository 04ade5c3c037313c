/*
 * Follows activation codes from one user to another, through the pages of both. The first test
 * hands over a code and uses it on the friend's own phone; the second loses the reply to a
 * transfer and settles it afterwards. They share one service that no hook resets, so the second
 * reads its stock instead of assuming a number.
 */
import assert from 'node:assert/strict'
import { after, before, test } from 'node:test'
import type { Page } from 'playwright-core'
import { type App, openApp } from './app'
import { enterTradePassword, openAs } from './steps'

let app: App
before(async () => (app = await openApp()))
after(() => app.close())

const openPage = (path: string, phone?: string) => openAs(app, path, phone)

/**
 * Goes all the way through the trade password; what the page shows next depends on whether the
 * reply arrives, and is left to the caller.
 */
const give = async (page: Page, userNo: string) => {
  await page.getByRole('textbox', { name: '接收方用户编号' }).fill(userNo)
  await page.getByRole('textbox', { name: '转出激活码数量' }).fill('1')
  await page.getByRole('radio', { name: '普通转出' }).click()
  await page.getByRole('button', { name: '下一步' }).click()
  await page.getByRole('button', { name: '确认转出' }).click()
  await enterTradePassword(page)
}

test('a code given to a friend wakes the friend’s partner', async () => {
  const giver = await openPage('/lifestyle/activation-transfer')
  await give(giver, '1000003')
  await giver.getByRole('dialog', { name: '转出成功' }).getByText('新来的朋友 · 1000003').waitFor()

  const friend = await openPage('/lifestyle/activation-codes', '13800000003')
  await friend.getByRole('button', { name: '本人激活' }).click()
  await friend.getByRole('button', { name: '确认本人激活' }).click()
  await friend.getByText('人物已激活').waitFor()
  await friend.getByText(/^已使用 /).waitFor()
  // count() does not wait, so it must follow the two waits above.
  assert.equal(await friend.getByRole('button', { name: '本人激活' }).count(), 0)
})

test('a transfer whose reply is lost is checked later, and happens once', async () => {
  const page = await openPage('/lifestyle/activation-transfer')
  // The text must be nothing but the number and its unit: 12 个 gives 12.
  const stock = async () => Number.parseInt(await page.getByText(/^\d+ 个$/).innerText())
  const before = await stock()
  app.service.control('drop-reply', { code: '210113' })
  await give(page, '1000002')
  // A locator is looked up anew at each use, so it still works after the reload.
  const check = page.getByRole('button', { name: '核对原操作' })
  await check.waitFor({ timeout: 20_000 })
  // The unsettled transfer has to outlive the page's memory.
  await page.reload()
  await check.click()
  await enterTradePassword(page)
  await page.getByRole('dialog', { name: '转出成功' }).getByRole('button', { name: '完成' }).click()
  // From 12 codes this must show 11; a transfer made twice would show 10.
  await page.getByText(`${before - 1} 个`).waitFor()
})
