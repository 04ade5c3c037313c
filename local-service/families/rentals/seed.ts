/*
 * Creates past leases with their claims, so that rentals show running, finished and partly
 * forgotten terms. Leases begin and shares are claimed through the ordinary methods inside the
 * world's history calls, which lets the usual rules and wallet bookings apply. One account gets a
 * few hand-picked leases more than another, and a third gets a long list with very large amounts.
 */
import { dec, type World } from '../../kit'
import { DEMO, EXTREMES, FRIEND } from '../account/people'
import type { Lease, Leases, Model } from './leases'

/**
 * The total needn't be the daily share times the days, since the last share makes up the
 * difference. For the first model, 30 × 21.33 is 639.90, and the last day pays 0.10 more to reach
 * 640.
 */
const MODELS: [name: string, project: string, price: string, days: number, daily: string, total: string][] = [
  ['晨曦 5 标准版', '城市骑行数据项目', '600', 30, '21.33', '640'],
  ['远山 3 Pro', '社区步道影像项目', '1280', 45, '31.28', '1408'],
  ['青屿 2 轻薄版', '校园运动打卡项目', '300', 20, '15.9', '318'],
  ['星野 7 旗舰版', '湖畔夜跑灯光项目', '2600', 60, '47.66', '2860'],
  [
    '云岭 9 超长续航典藏纪念版',
    '高原马拉松赛道环境监测与实时影像回传联合项目',
    '88888888888888',
    90,
    '1086419753086.419753086419753086',
    '97777777777777.777777777777777777',
  ],
]

/** Model, first day, and how often its share was forgotten: every so many days. */
const RENTED: [userId: number, model: number, daysAgo: number, forgottenEvery: number][] = [
  [DEMO, 3, 34, 7],
  [DEMO, 1, 16, 5],
  [FRIEND, 2, 21, 9],
]

const EXTREME_LEASES_A_DAY = 5
const EXTREME_DAYS = 30

export const seedLeases = (world: World, leases: Leases) => {
  const models = MODELS.map(([name, project, price, days, daily, total], index): Model => ({
    id: world.newLongId(),
    no: index + 1,
    name,
    project,
    price: dec(price),
    days,
    daily: dec(daily),
    total: dec(total),
  }))
  const begin = (userId: number, no: number): Lease | undefined => {
    // Model numbers start at 1. One outside the list gives undefined, and no lease is begun.
    const model = models[no - 1]
    return model && leases.begin(world.users.must(userId), model)
  }

  for (const [userId, no, daysAgo, forgottenEvery] of RENTED) {
    world.history(daysAgo, '16:20', () => {
      const lease = begin(userId, no)
      // Claims stop at the end of the term or yesterday, whichever is earlier. The lease from 34
      // days ago has a term of 20 days and gets up to 20 claims; the one from 16 days ago stops at
      // 15.
      const days = Math.min(daysAgo - 1, lease?.model.days ?? 0)
      // Share number day is claimed that many days after the start, which is the day after it was
      // earned. Multiples of forgottenEvery are skipped: with 5 and 15 days, shares 5, 10 and 15
      // lapse.
      for (let day = 1; day <= days; day++) {
        // Today's share waits for the user.
        if (lease && day % forgottenEvery) world.history(daysAgo - day, '08:10', () => leases.claim(lease))
      }
    })
  }

  for (let daysAgo = EXTREME_DAYS; daysAgo > 0; daysAgo--) {
    world.history(daysAgo, '07:00', () => {
      // The counter also picks the model, so the leases per day must not outnumber the models.
      for (let each = 0; each < EXTREME_LEASES_A_DAY; each++) {
        const lease = begin(EXTREMES, each + 1)
        // Just the first share is claimed, on the day after the start. For a lease begun yesterday
        // that day is today, so its share is left to the user.
        if (lease && daysAgo > 1) world.history(daysAgo - 1, '09:00', () => leases.claim(lease))
      }
    })
  }
}
