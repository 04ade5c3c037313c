/*
 * Walks through the invitation pages: finding a friend and their contributions, saving the poster,
 * and naming an inviter. The tests share one app and nothing resets it between them, so what one
 * changes remains for the next. Results are checked on the screen, in the downloaded file and in
 * the service's own data.
 */
import assert from 'node:assert/strict'
import { readFileSync } from 'node:fs'
import { after, before, test } from 'node:test'
import sharp from 'sharp'
import { type App, openApp } from './app'
import { openAs } from './steps'

let app: App
before(async () => (app = await openApp()))
after(() => app.close())

const openPage = (path: string, phone?: string) => openAs(app, path, phone)

test('from the team to a friend, and what the friend has brought', async () => {
  const page = await openPage('/promotion')
  await page.getByRole('button', { name: /^查看直推好友/ }).click()
  await page.getByRole('textbox', { name: '搜索好友昵称或用户号' }).fill('2000005')
  await page.getByText('筛选结果 1 人').waitFor()
  await page.getByRole('button', { name: '查看演示玩家005的贡献详情' }).click()
  await page.getByRole('tab', { name: 'AI购' }).click()
  await page
    .getByText(/第10次 · 未中奖/)
    .first()
    .waitFor()
  // More than one page can carry a back button at a time; the last in the document is taken as
  // that of the page on top.
  await page.getByRole('button', { name: '返回' }).last().click()
  // The search must still be in place after coming back.
  await page.getByText('筛选结果 1 人').waitFor()
})

test('the invite poster is saved as a picture of its full size', async () => {
  const page = await openPage('/invite-friends')
  // Listening starts before the press and is awaited after it, so that a quick download is not
  // missed.
  const download = page.waitForEvent('download')
  await page.getByRole('button', { name: '保存海报' }).click()
  const file = readFileSync(await (await download).path())
  const { width, height, format } = await sharp(file).metadata()
  // The size is fixed, whatever the size of the phone that shows the poster.
  assert.deepEqual({ width, height, format }, { width: 1080, height: 1485, format: 'png' })
  // The lion stands on it, not only the sky.
  const mane = await sharp(file).extract({ left: 500, top: 360, width: 80, height: 40 }).toBuffer()
  // sharp takes its statistics from the input image and ignores pending steps, hence the cut-out
  // is written to a buffer first. Without that the colour would be that of the whole poster.
  const { dominant } = await sharp(mane).stats()
  // More red than blue tells the warm mane from a blue sky.
  assert.ok(dominant.r > dominant.b, 'the picture has no lion')
  await page.getByText('分享海报已保存到下载文件夹').waitFor()
})

test('an inviter is named once and for good, and gains a friend', async () => {
  const page = await openPage('/my-inviter', '13800000003')
  const friends = () => app.service.world.users.friends(100002).length
  const before = friends()
  // The spaces around the code are part of the test: it must be accepted as if pasted carelessly.
  await page.getByRole('textbox', { name: '推荐邀请码' }).fill(' PW1000002 ')
  // A second press must not answer the question that the first one brings up.
  await page.getByRole('button', { name: '下一步' }).dblclick()
  await page.getByRole('button', { name: '确认绑定' }).click()
  await page.getByText('山间清风').waitFor()
  await page.getByText('已绑定的邀请关系不能更换或解除。').waitFor()
  // Counted in the service, where exactly one friend must have been added despite the double
  // press.
  assert.equal(friends(), before + 1)
})
