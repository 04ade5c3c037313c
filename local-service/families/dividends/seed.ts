import { dec, type World } from '../../kit'
import { DEMO, EXTREMES, FRIEND, RESTRICTED } from '../account/people'
import type { DividendPool } from './pool'

const POOL_AGE_DAYS = 26

const CONTRIBUTIONS: [userId: number, daysAgo: number, amount: string][] = [
  [FRIEND, 25, '1200'],
  [DEMO, 24, '320'],
  [RESTRICTED, 20, '60'],
  [DEMO, 17, '88.5'],
  [FRIEND, 12, '450.25'],
  [DEMO, 9, '200'],
  [DEMO, 3, '71.5'],
]

const EXTREME_ROWS_A_DAY = 10
// As long as amounts get, and yet a round sum, which everyone sees.
const EXTREME_AMOUNTS = ['2.000000000000000001', '1.999999999999999999'] as const

export const seedPool = (world: World, pool: DividendPool) => {
  const contribute = (userId: number, amount: string) => pool.contribute(world.users.must(userId), dec(amount))

  world.history(POOL_AGE_DAYS, '00:00', () => pool.open())
  for (const [userId, daysAgo, amount] of CONTRIBUTIONS) {
    world.history(daysAgo, '20:00', () => contribute(userId, amount))
  }
  for (let daysAgo = POOL_AGE_DAYS; daysAgo > 0; daysAgo--) {
    for (let row = 0; row < EXTREME_ROWS_A_DAY; row++) {
      world.history(daysAgo, `21:1${row}`, () => contribute(EXTREMES, EXTREME_AMOUNTS[row % 2 ? 1 : 0]))
    }
  }
  // Whoever of the simulated players has walked until then gives a part of what it earned.
  world.history(POOL_AGE_DAYS - 1, '21:00', () => {
    for (const user of world.users.all) {
      const { available } = world.wallets.of(user.id, 'EQUITY')
      if (user.simulated && available.isAbove(1)) pool.contribute(user, available.percent(60).cut(0))
    }
  })
}
