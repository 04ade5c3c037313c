/*
 * Checks the windows and quotes that `aiActivity` derives from a reply. `read` puts a test's
 * changes over a base activity at noon on 4 March, with 30 coupons and one group.
 */
import { aiActivity } from './aiActivity'

const item = {
  id: 1,
  group_id: 9,
  price: '100',
  win_multiplier: '1.2',
  lose_multiplier: '1.1',
  coupon_ratio: '0.25',
  win_days: 30,
  lose_days: 20,
}
const activity = {
  id: 3,
  state: 'OPEN',
  serverTime: '2026-03-04T12:00:00+08:00',
  starts_at: '2026-03-01T00:00:00+08:00',
  ends_at: '2026-03-05T10:00:00+08:00',
  windows: [{ start: '09:00:00', end: '11:00:00' }],
  items: [item],
}
const groups = new Map([['9', { id: 9, joined: 4 }]])
const read = (change: object) => aiActivity({ ...activity, ...change }, { coupon: '30' }, groups)

it('offers the windows of the day, and tomorrow’s once they are over, within the activity', () => {
  const windows = read({})
  expect(windows.map(({ id, status }) => [id, status])).toEqual([
    ['3:2026-03-04:09:00:00', 'ended'],
    ['3:2026-03-05:09:00:00', 'scheduled'],
  ])
  // The daily window would run to 11:00, but the activity itself ends at 10:00 that day.
  expect(windows[1]?.endsAt).toBe(Date.parse(activity.ends_at))
})

it('quotes what is paid and what comes back, to the last unit', () => {
  const [window] = read({ windows: undefined })
  expect(window).toMatchObject({ status: 'active' })
  // A price of 100 less 30 coupons leaves 70 candy. The win is 120, a quarter of it coupons; the
  // loss is 110 over 20 days, so 5.5 each.
  expect(window?.products[0]).toMatchObject({
    groupId: '9',
    payment: { coupon: '30', candy: '70' },
    win: { coupon: '30', candy: '90' },
    lose: { candy: '110', eachText: '约 5.5 糖果' },
  })
  expect(() => read({ items: [{ ...item, coupon_ratio: '1.1' }] })).toThrow('活动权益配置暂不可用，请稍后重试。')
})
