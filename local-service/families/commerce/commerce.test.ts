/** @jest-environment node */
import { startLocalService, type Service } from '../../index'
import { connect } from '../../testing'

const NOON = Date.parse('2026-03-04T12:00:00+08:00')
const PHONE = '13800000001'
const DEMO = 100001

let service: Service
beforeEach(async () => {
  service = await startLocalService({ now: NOON })
})
afterEach(() => service.stop())

const balance = (asset: 'CANDY' | 'COUPON') => service.world.wallets.of(DEMO, asset).available.toString()

it('x', async () => {
  const app = await connect(service, PHONE)
  for (const [c, d] of [[220101, { keyword: '', sort: 'DEFAULT', offset: 0 }], [220109, { offset: 0 }], [220115, {}], [220102, { id: 7 }]] as const) {
    const r = await app.send(c, d)
    console.log(app.texts.at(-1)?.slice(0, 1500), balance('COUPON'), r.success)
  }
})
