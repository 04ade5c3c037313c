import { startLocalService, type Service } from '../..'
import { connect } from '../../testing'

let service: Service
afterEach(() => service.stop())

const at = (time: string) => service.control('clock', { at: `2026-03-${time}+08:00`, frozen: true })
const start = async (time = '04T20:00:00') => {
  service = await startLocalService({ now: Date.parse(`2026-03-${time}+08:00`) })
  at(time)
  return connect(service, '13800000001')
}

test('a contribution counts until midnight, and pays from 01:00 on', async () => {
  const app = await start()
  const { data: before } = await app.send(210107)
  const give = (requestId: string) => app.send(210106, { amount: '12.50', requestId, tradePassword: '123456' })
  await give('mh-1')
  await give('mh-1')
  const { data: given } = await app.send(210107)
  expect(Number(given.position) - Number(before.position)).toBe(12.5)
  expect(Number(before.availableEquity) - Number(given.availableEquity)).toBe(12.5)

  at('05T00:00:00')
  expect((await app.send(210107)).data.yesterday).toMatchObject({ status: 'PENDING_SNAPSHOT', rewardAmount: null })
  at('05T00:00:10')
  await give('mh-2')
  const { data: cutOff } = await app.send(210107)
  const { estimatedReward, plannedAmount } = given.today
  expect(cutOff.yesterday).toMatchObject({ status: 'READY', credited: false, rewardAmount: estimatedReward })
  expect(cutOff.yesterday.myEligibleEquity).toBe(given.position)
  expect(Number(cutOff.today.plannedAmount) - Number(plannedAmount)).toBe(100)

  at('05T01:00:00')
  const { data: paid } = await app.send(210107)
  expect(paid.yesterday).toMatchObject({ status: 'COMPLETED', credited: true, creditedAmount: estimatedReward })
  expect(paid.rewards[0]).toMatchObject({ release_date: '2026-03-05', candy_amount: estimatedReward })
  const { data: ledger } = await app.send(200002, { assetCode: 'CANDY', direction: 'IN', offset: 0, limit: 20 })
  expect(ledger.rows[0]).toMatchObject({ changeType: 'DIVIDEND', amount: estimatedReward })
})

test('the first release was 1,000 candy, each later one 100 more, and all of it was shared out', async () => {
  await start()
  const paid = new Map<string, number>()
  for (const { id } of service.world.users.all) {
    for (const row of service.world.wallets.ledger(id)) {
      if (row.changeType !== 'DIVIDEND') continue
      const day = new Date(row.occurredAt).toISOString()
      paid.set(day, (paid.get(day) ?? 0) + Number(row.amount))
    }
  }
  const amounts = [...paid].sort().map(([, amount]) => Math.round(amount * 1e6) / 1e6)
  expect(amounts.slice(0, 3)).toEqual([1000, 1100, 1200])
  expect(amounts.at(-1)).toBe(1000 + 100 * (amounts.length - 1))
})

test('nobody contributes without a partner or beyond the balance', async () => {
  await start()
  const attempt = async (phone: string, amount: string) => {
    const device = await connect(service, phone)
    return (await device.send(210106, { amount, requestId: 'mh-1', tradePassword: '123456' })).errorCode
  }
  service.world.passwords.set(100003, '123456')
  expect(await attempt('13800000003', '1')).toBe('FORBIDDEN')
  expect(await attempt('13800000004', '99999')).toBe('INSUFFICIENT_BALANCE')
})
