import { family, paid, read } from '../../kit'
import { DividendPool } from './pool'
import { seedPool } from './seed'

/** Permanent contributions of equity and the daily candy dividend. */
export const dividends = family<Pick<DividendPool, 'contributionsOf'>>('dividends', world => {
  const pool = new DividendPool(world)

  return {
    commands: {
      210106: paid(({ user, input }) => {
        pool.contribute(user, input.amount('amount'))
        return {}
      }),
      210107: read(({ user }) => pool.show(user.id)),
    },
    seed: () => seedPool(world, pool),
    api: pool,
  }
})
