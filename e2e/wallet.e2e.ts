/*
 * Moves candy and gold between two users and reads the pages that record it, the ledger and the
 * paged lists. Each test starts from a reset service in one shared app and signs in on a page of
 * its own. Transfers are checked on both sides, by comparing the balances of sender and receiver
 * before and after, so that neither a double payment nor a missing credit goes unseen.
 */
import assert from 'node:assert/strict'
import { after, before, beforeEach, test } from 'node:test'
import type { Page } from 'playwright-core'
import { type App, openApp } from './app'
import { enterTradePassword, openAs } from './steps'

let app: App
before(async () => (app = await openApp()))
after(() => app.close())
beforeEach(() => app.service.control('reset', {}))

const openPage = (path: string, phone?: string) => openAs(app, path, phone)

const fillTransfer = async (page: Page, amount: string) => {
  await page.getByRole('textbox', { name: '收款人用户编号' }).fill('1000002')
  // The pattern fits the amount field of candy and of gold, whose label changes with the chosen
  // asset.
  await page.getByRole('textbox', { name: /^转赠.*数量$/ }).fill(amount)
  await page.getByRole('button', { name: '下一步' }).click()
}

const balanceOf = (userId: number, asset: 'CANDY' | 'GOLD') =>
  Number(app.service.world.wallets.of(userId, asset).available.toString())

/**
 * Sender first, then receiver: 100002 is the user whose number 1000002 fillTransfer enters.
 */
const balances = (asset: 'CANDY' | 'GOLD') => [balanceOf(100001, asset), balanceOf(100002, asset)] as const

test('candy and gold go to a friend, and both stand in the records', async () => {
  const page = await openPage('/lifestyle/transfer')
  const candy = balances('CANDY')
  await fillTransfer(page, '25')
  await page.getByRole('button', { name: /^确认转赠 25/ }).click()
  await enterTradePassword(page)
  await page.getByRole('dialog', { name: '转赠成功' }).waitFor()
  assert.deepEqual(balances('CANDY'), [candy[0] - 25, candy[1] + 25])
  await page.getByRole('button', { name: '完成' }).click()

  const gold = balances('GOLD')
  await page.getByRole('radio', { name: '转赠金币' }).click()
  await fillTransfer(page, '3')
  await page.getByRole('button', { name: '确认转赠 3 金币' }).click()
  await enterTradePassword(page)
  await page.getByRole('dialog', { name: '转赠成功' }).waitFor()
  assert.deepEqual(balances('GOLD'), [gold[0] - 3, gold[1] + 3])
  await page.getByRole('button', { name: '完成' }).click()

  await page.getByRole('button', { name: '查看收发记录' }).click()
  await page.getByLabel('金币 \u22123', { exact: true }).waitFor()
  await page.getByLabel('糖果 \u221225.00', { exact: true }).waitFor()
})

test('a transfer whose reply is lost is checked later, and paid once', async () => {
  const page = await openPage('/lifestyle/transfer')
  const [sender, receiver] = balances('CANDY')
  // The service carries the transfer out and only its answer is lost, so the later check must find
  // it and not send another 40.
  app.service.control('drop-reply', { code: '210108' })
  await fillTransfer(page, '40')
  await page.getByRole('button', { name: /^确认转赠 40/ }).click()
  await enterTradePassword(page)
  const check = page.getByRole('button', { name: '核对原转赠结果' })
  await check.waitFor({ timeout: 20_000 })

  // The app is closed and opened again before the user comes back to it.
  await page.reload()
  await page.getByText('上次转赠结果尚未确认，请核对原操作。').waitFor()
  assert.equal(await page.getByRole('textbox', { name: '收款人用户编号' }).inputValue(), '1000002')
  // The amount is locked while the result is open, so the check can only concern the original
  // transfer.
  assert.equal(await page.getByRole('textbox', { name: '转赠糖果数量' }).isEditable(), false)
  await check.click()
  // The page and the dialog have buttons of the same name; searching within the dialog picks the
  // right one.
  await page.getByRole('dialog', { name: '转赠结果待确认' }).getByRole('button', { name: '核对原转赠结果' }).click()
  await enterTradePassword(page)
  await page.getByRole('dialog', { name: '转赠成功' }).waitFor()
  assert.deepEqual(balances('CANDY'), [sender - 40, receiver + 40])
})

test('the ledger is read to its end, and a new change shows up by itself', async () => {
  const page = await openPage('/lifestyle/records')
  await page.getByRole('tab', { name: '减少' }).click()
  const spent = app.service.world.wallets
    .ledger(100001)
    .filter(({ assetCode, direction }) => assetCode === 'CANDY' && direction === 'OUT')
  const more = page.getByRole('button', { name: '加载更多' })
  // The list grows by 20 a click: 45 entries take two clicks, 40 take one, and 20 or fewer take
  // none.
  for (let shown = 20; shown < spent.length; shown += 20) {
    await more.click()
    await page.getByLabel('正在读取更多记录').waitFor({ state: 'hidden' })
  }
  // Adding eight hours makes toISOString, which prints UTC, show China's time: 20:30 UTC reads
  // 04:30 of the next day. The last entry is the one at the list's end.
  const first = new Date(Number(spent.at(-1)?.occurredAt) + 8 * 3_600_000)
  await page.getByText(first.toISOString().slice(0, 16).replace('T', ' ')).waitFor()
  assert.equal(await more.count(), 0)

  // The tab still shows decreases only, so 77 has to lie below the present balance for the
  // adjustment to appear.
  app.service.control('wallet', { user: 100001, assetCode: 'CANDY', available: '77' })
  await page.getByText('系统调整').waitFor()
})

test('every record is there, and long ones turn their pages', async () => {
  const page = await openPage('/lifestyle/levels', '13800000005')
  await page.getByText('当前 Lv.50 · 已满级').waitFor()
  await page.goto(`${app.url}/lifestyle/movement-records`)
  await page.getByText('已入账').first().waitFor()

  // incentive-records stands last because the 糖果分红 tab used after the loop is on that page.
  for (const path of ['transfer-records', 'incentive-records?filter=contribution']) {
    await page.goto(`${app.url}/lifestyle/${path}`)
    await page.getByRole('button', { name: '下一页' }).click()
    await page.getByText('第 2 页').waitFor()
    await page.getByRole('button', { name: '上一页' }).click()
    await page.getByText('第 1 页').waitFor()
  }
  await page.getByRole('tab', { name: '糖果分红' }).click()
  await page.getByText('已到账').first().waitFor()
})
