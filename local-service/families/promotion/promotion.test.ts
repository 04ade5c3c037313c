/** @jest-environment node */
import { dec } from '../../kit'
import { startLocalService, type Service } from '../../index'
import { connect, signIn } from '../../testing'
import { DEMO, FRIEND } from '../account/people'
import { movement } from '../movement'
import { promotion } from './index'

/**
 * The service is started once for this file, with its clock at noon in Shanghai, so the tests
 * share balances and sign-ups and have to compare with what they read beforehand.
 */
let service: Service
beforeAll(async () => {
  service = await startLocalService({ now: Date.parse('2026-03-04T12:00:00+08:00') })
})
afterAll(() => service.stop())

it('pays the inviter for a claim at once, and tells where it came from', async () => {
  const { send, settle, log } = await connect(service, '13800000001')
  const walks = service.world.use(movement)
  const friend = service.world.users.must(FRIEND)
  // The balance is read before the claim, so the assertion sees just the difference that this one
  // claim makes.
  const before = service.world.wallets.of(DEMO, 'EQUITY').available
  walks.walk(FRIEND, 20_000)
  const { reward } = walks.claim(friend)
  // Ten percent is the direct share. It arrives whole as long as the inviter is effective and the
  // amount stays under the daily reward of the inviter's own level.
  expect(service.world.wallets.of(DEMO, 'EQUITY').available.minus(before)).toEqual(reward.percent(10))

  const { data } = await send(260103, { friendId: FRIEND, scope: 'SELF', offset: 0, limit: 20 })
  // Rewards are listed newest first, so the claim made a moment ago is row 0.
  expect(data.rows[0]).toMatchObject({ kind: 'DIRECT', source_type: 'MOVEMENT', sourceUser: { id: FRIEND, depth: 1 } })
  await settle()
  expect(log).toContainEqual(expect.objectContaining({ code: 'WALLET_CHANGED' }))
})

it('pays the two inviters above for a box', async () => {
  const { users, wallets } = service.world
  const rewards = service.world.use(promotion)
  // Signing up with the friend's invite code puts FRIEND directly above the new player and DEMO
  // second.
  await signIn(service, '13911112222', users.must(FRIEND).inviteCode)
  const player = users.byPhone('13911112222') ?? users.must(0)
  const candy = () => [FRIEND, DEMO].map(id => Number(wallets.of(id, 'CANDY').available))
  const [friend = 0, demo = 0] = candy()
  const goods = { name: '糖盒', imageUrl: '' }
  rewards.boxPaid(player, { ...goods, profit: dec(100), dayNo: 1, totalDays: 20 })
  // A profit of 100 gives 10% to the nearest inviter and 5% to the next, hence 10 and 5.
  expect(candy()).toEqual([friend + 10, demo + 5])
})

it('finds friends by name and status, page by page', async () => {
  const { send } = await connect(service, '13800000005')
  const list = async (query: object) =>
    (await send(260102, { depth: 1, keyword: '', offset: 0, limit: 20, ...query })).data
  // With 260 friends, offset 240 asks for the last page: 20 rows, and 240 + 20 is not below 260,
  // so nothing follows.
  const all = await list({ offset: 240 })
  expect(all).toMatchObject({ total: 260, hasMore: false, counts: { total: 260 } })
  expect(all.rows).toHaveLength(20)
  const idle = await list({ effective: false })
  expect(idle.total).toBe(all.counts.ineffective)
  expect(await list({ keyword: all.rows[3].user_no })).toMatchObject({ total: 1, rows: [{ id: all.rows[3].id }] })
  expect(await send(260104, { friendId: DEMO })).toMatchObject({ errorCode: 'NOT_FOUND' })
})
