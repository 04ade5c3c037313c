/*
 * Runs the account pages from end to end: orders, addresses, nickname and feedback. The tests
 * share one app and no hook resets it, so what one changes at the service is still there for the
 * next. They act through the page, and use the control calls for what a user cannot do, such as
 * shipping a parcel or cutting the line. Results are read from the page, except for the coupon
 * balance, which comes straight from the service.
 */
import assert from 'node:assert/strict'
import { after, before, describe, test } from 'node:test'
import type { Page } from 'playwright-core'

import { type App, openApp } from './app'
import { openAs } from './steps'

const NEW_USER = '13800000003'
const PIXEL = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='
/**
 * Built in memory, so the upload needs no file on disk.
 */
const PICTURE = { name: 'parcel.png', mimeType: 'image/png', buffer: Buffer.from(PIXEL, 'base64') }

let app: App
before(async () => (app = await openApp()))
after(() => app.close())

const openAccount = (path: string, phone?: string) => openAs(app, `/lifestyle/${path}`, phone)

/**
 * Several buttons can match, since a string name also matches as a part of a longer one; last()
 * takes the one furthest down the document, which is how a confirmation gets pressed rather than
 * the button that led to it.
 */
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last().click()
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true }).waitFor()

describe('an order', () => {
  // Works only while the page shows a single order, whose id is in the address; otherwise it gives
  // null.
  const idOf = (page: Page) => new URL(page.url()).searchParams.get('id')

  test('that was won gets an address, another one, a parcel and its end', async () => {
    const page = await openAccount('orders?status=WAIT_ADDRESS')
    await press(page, /^查看.*订单$/)
    await press(page, '填写收货地址')
    await press(page, /^林小鹿 138/)
    await press(page, '使用此地址')
    await press(page, '完成')
    await heading(page, '待发货')

    await press(page, '修改收货地址')
    await press(page, /^林妈妈/)
    await press(page, '使用此地址')
    await press(page, '完成')
    await page.getByText(/人民南路四段/).waitFor()

    // The page is not reloaded after this, so the tracking number has to reach it while it is
    // open.
    app.service.control('order', { id: idOf(page), status: 'SHIPPED', trackingNo: 'SF0001' })
    await page.getByText('运单号 SF0001').waitFor()
    // Pressed twice on purpose: the first press asks for confirmation, the second gives it.
    await press(page, '确认收货')
    await press(page, '确认收货')
    await press(page, '完成')
    await heading(page, '已完成')
  })

  test('that is cancelled gives the coupons back, also when its reply is lost', async () => {
    const coupons = () => Number(app.service.world.wallets.of(100001, 'COUPON').available)
    const page = await openAccount('orders?status=PENDING_SHIPMENT')
    await press(page, /^查看运动智能手表订单$/)
    await press(page, '更多订单操作')
    await press(page, '取消订单')
    const before = coupons()
    // Armed after the balance was read and just before the cancellation, so that it is the
    // cancellation whose answer goes missing.
    app.service.control('drop-reply', { code: '220113' })
    await press(page, '确认取消订单')
    // The page must first give up waiting for the reply, hence the longer timeout.
    await page.getByText('结果待确认', { exact: true }).waitFor({ timeout: 20_000 })
    await press(page, '查看最新记录')
    await press(page, '核实取消订单')
    await heading(page, '已取消')
    // An exact sum shows that checking the result did not refund again: from 1000 coupons it must
    // be 1699, not 2398.
    assert.equal(coupons(), before + 699)
  })
})

test('the address book always has one default address', async () => {
  const page = await openAccount('addresses', NEW_USER)
  // Fills in the form but does not save it, so that the caller can look at the default switch
  // first.
  const add = async (name: string) => {
    await press(page, '新增收货地址')
    await page.getByRole('textbox', { name: '所在地区' }).fill('浙江省 杭州市')
    await page.getByRole('textbox', { name: '详细地址' }).fill('文三路 100 号')
    await page.getByRole('textbox', { name: '收货人' }).fill(name)
    await page.getByRole('textbox', { name: '联系电话' }).fill('13800000003')
  }
  const saved = async (name: string) => {
    await press(page, '保存地址')
    await page.getByText(new RegExp(`^${name}`)).waitFor()
  }
  const defaultOf = (name: string) => page.getByRole('radio', { name: `设为${name}的默认地址` })

  await add('小禾')
  // The first address has to be the default, so its switch is on and cannot be turned off.
  assert.equal(await page.getByRole('switch').isChecked(), true)
  assert.equal(await page.getByRole('switch').isDisabled(), true)
  await saved('小禾')
  await add('阿穗')
  assert.equal(await page.getByRole('switch').isChecked(), false)
  await saved('阿穗')

  await press(page, '管理')
  await defaultOf('阿穗').click()
  // isDisabled reads the state of the moment, so the change has to be confirmed before the next
  // line looks.
  await page.getByText('已设为默认地址').waitFor()
  assert.equal(await defaultOf('小禾').isDisabled(), false)
  await press(page, '删除阿穗的收货地址')
  await press(page, '删除地址')
  await defaultOf('阿穗').waitFor({ state: 'detached' })
  // A disabled radio marks the present default: deleting the default address has handed the role
  // to the one that is left.
  assert.equal(await defaultOf('小禾').isDisabled(), true)
})

test('an address is kept while the line is down and saved when it is back', async () => {
  const page = await openAccount('address-edit?id=501')
  await page.getByRole('textbox', { name: '收货人' }).fill('小鹿')
  // Closing the line alone would let the page reconnect; refusing tickets keeps it down until the
  // call below.
  app.service.control('connection', { refuseTickets: true, close: 'offline' })
  await page.getByText('连接暂不可用，恢复后自动刷新').waitFor()
  await press(page, '保存地址')
  await page.getByText('连接恢复后可继续操作').first().waitFor()
  app.service.control('connection', { refuseTickets: false })
  await page.getByText('连接暂不可用，恢复后自动刷新').waitFor({ state: 'detached', timeout: 20_000 })
  // The name is not typed again, so this also shows that the form kept it.
  await press(page, '保存地址')
  await page.getByText(/^小鹿/).waitFor()
})

test('a new nickname shows everywhere', async () => {
  const page = await openAccount('settings')
  await press(page, '修改昵称')
  await page.getByRole('textbox', { name: '账号昵称' }).fill('踏雪寻鹿')
  await press(page, '保存昵称')
  await page.getByText('踏雪寻鹿').waitFor()
  // A full page load, so the name cannot come from what the settings page held in memory.
  await page.goto(`${app.url}/?tab=profile`)
  await page.getByText('踏雪寻鹿').waitFor()
})

test('feedback with a picture gets a ticket', async () => {
  const page = await openAccount('feedback')
  await page.getByRole('tab', { name: '订单问题' }).click()
  await page.getByRole('textbox', { name: '问题描述' }).fill('包裹的外壳有裂纹')
  // Started before the click and awaited after it, or the event could pass unnoticed.
  const chooser = page.waitForEvent('filechooser')
  await press(page, /^添加图片/)
  await (await chooser).setFiles(PICTURE)
  await press(page, '预览附件 1')
  await press(page, '关闭预览')
  await press(page, '提交反馈')
  await heading(page, '反馈已提交')
  await page.getByText(/^FB\d+/).waitFor()
})
