/** @jest-environment node */
import {
  assertAutoPauseReceipt,
  assertAutoStartReceipt,
  readAutoCatalogue,
  readAutoDraws,
  readAutoTasks,
} from '#/features/activities/auto/protocol'
import { startLocalService, type Service } from '../..'
import { connect } from '../../testing'
import { DEMO, FRIEND } from '../account/people'

/**
 * Each test fills this through begin with a service of its own, and afterEach stops it, so wallets
 * and the clock start afresh every time.
 */
let service: Service
afterEach(() => service.stop())

const NOON = '2026-03-04T12:00:00+08:00'
/**
 * Moving the frozen clock also makes the runs due up to that moment happen, so a check right after
 * it sees their results.
 */
const at = (moment: string) => service.control('clock', { at: moment, frozen: true })
const begin = async (phone = '13800000002') => {
  service = await startLocalService({ now: Date.parse(NOON) })
  at(NOON)
  return connect(service, phone)
}
/**
 * Version 1 is what the catalogue gives each product at first. The same object serves as the
 * expected request for the start receipt and the pause receipt.
 */
const start = { productId: 1, expectedVersion: 1, requestId: 'mh-start', tradePassword: '123456' }
const candy = (userId: number) => service.world.wallets.of(userId, 'CANDY').available

test('runs once a minute, fifteen times a day, and pays the player and the inviter', async () => {
  const { send, sendAsApp } = await begin()
  const [player, inviter] = [candy(FRIEND), candy(DEMO)]
  assertAutoStartReceipt(start, await sendAsApp(220123, start))
  // Starting at noon plans the first run one minute ahead, so exactly one has happened here. It
  // pays 59.22 against a price of 32.9, which leaves 26.32.
  at('2026-03-04T12:01:00+08:00')
  // The shoes cost 32.9: the first run wins 180 % of it, and the inviter gets 3 %.
  expect(String(candy(FRIEND).minus(player))).toBe('26.32')
  expect(String(candy(DEMO).minus(inviter))).toBe('0.987')

  // The fifteenth run falls at 12:15, so the rest of the afternoon adds none. The next one waits
  // for midnight at +08:00, which is 16:00 in UTC.
  at('2026-03-04T18:00:00+08:00')
  const { data: full } = await send(220122, { productId: 1 })
  expect(full.myProgress).toMatchObject({
    status: 'RUNNING',
    todayRemaining: 0,
    totalCount: 15,
    nextRunAt: '2026-03-04T16:00:00.000Z',
  })
  // The runs at 00:00, 00:01 and 00:02 make three for the new day and 15 + 3 = 18 in all.
  at('2026-03-05T00:02:00+08:00')
  expect((await send(220122, { productId: 1 })).data.myProgress).toMatchObject({ todayCount: 3, totalCount: 18 })
  // Product 1 wins its first run and then every sixth, so 1, 7 and 13 win among eighteen. The list
  // comes newest first.
  const draws = readAutoDraws(await sendAsApp(220126, { productId: 1, offset: 0 }), '1')
  expect(draws.rows.filter(({ won }) => won).map(({ sequenceNo }) => sequenceNo)).toEqual(['13', '7', '1'])

  assertAutoPauseReceipt(start, await sendAsApp(220124, { productId: 1, requestId: 'mh-pause' }))
  at('2026-03-05T09:00:00+08:00')
  expect((await send(220122, { productId: 1 })).data.myProgress.totalCount).toBe(18)
})

test.each([
  ['CONFIG_CHANGED', { kind: 'automatic', id: 1, price: '50' }],
  ['PRODUCT_DISABLED', { kind: 'automatic', id: 1, enabled: false }],
  ['INSUFFICIENT_BALANCE', { user: FRIEND, assetCode: 'CANDY', available: '32.8' }],
])('pauses by itself: %s', async (status, change) => {
  const { send } = await begin()
  await send(220123, start)
  // The two product changes stop the participation at once. The wallet change shows at the 12:01
  // run, where 32.8 is less than the price of 32.9, and that run is not counted.
  service.control('kind' in change ? 'catalogue' : 'wallet', change)
  at('2026-03-04T12:05:00+08:00')
  expect((await send(220122, { productId: 1 })).data.myProgress).toMatchObject({
    status,
    totalCount: 0,
    nextRunAt: null,
  })
})

test.each(['13800000001', '13800000003', '13800000005'])(
  'shows %s nothing that the app refuses to read',
  async phone => {
    const { sendAsApp } = await begin(phone)
    // The zones come from the whole catalogue, so both are listed whatever the offset of the page.
    expect(readAutoCatalogue(await sendAsApp(220121, { offset: 50 })).zones).toHaveLength(2)
    readAutoTasks(await sendAsApp(220125, { offset: 0 }))
    const { rows } = readAutoDraws(await sendAsApp(220126, { offset: 0 }))
    expect(rows.every(({ snapshot }) => snapshot)).toBe(true)
  },
)
