/*
 * Fills the promotion history with box payouts and automatic runs for two inviters. The payments
 * go through the same methods as live ones, inside the world's history calls, so rewards and
 * wallet entries arise together. An inviter with too few friends is skipped.
 */
import { dec, type World } from '../../kit'
import { DEMO, EXTREMES } from '../account/people'
import type { Rewards } from './rewards'

const BOX_DAYS = 20
/** What a friend's box yields each day. */
const PROFITS = [
  [DEMO, '38.5'],
  [EXTREMES, '98765432109876543.123456789012345678'],
] as const

/** Some friends open boxes and let the app take part for them, so that every source has paid something. */
export const seedRewards = (world: World, rewards: Rewards) => {
  const goods = [
    { name: '橙光糖盒', imageUrl: world.picture('products/03.webp') },
    { name: '会员日全自动家用多功能果蔬清洗机超长名称限量礼盒装', imageUrl: world.picture('products/11.webp') },
  ] as const
  for (const [inviterId, profit] of PROFITS) {
    // The first friend is left out, and the next three get a part each. The second one serves just
    // to reach a friend of their own, whose box pays the inviter the indirect share.
    const [first, second, third] = world.users.friends(inviterId).slice(1)
    const below = second && world.users.friends(second.id)[0]
    if (!first || !second || !third) continue
    for (let daysAgo = BOX_DAYS; daysAgo > 0; daysAgo--) {
      // Day numbers rise towards the present: 20 days ago is day 1, and yesterday is day 20, the
      // last of the term.
      const dayNo = BOX_DAYS - daysAgo + 1
      world.history(daysAgo, '00:00', () => {
        rewards.boxPaid(first, { ...goods[0], profit: dec(profit), dayNo, totalDays: BOX_DAYS })
        if (below) rewards.boxPaid(below, { ...goods[0], profit: dec('12.25'), dayNo, totalDays: BOX_DAYS })
      })
    }
    // The sequence is 10 minus the days ago, so these runs are numbered 1, 4, 7, 9 and 10. The one
    // three days ago is the win.
    for (const daysAgo of [9, 6, 3, 1, 0]) {
      world.history(daysAgo, '00:01', () =>
        rewards.ranAutomatically(third, {
          ...goods[1],
          sequence: BigInt(10 - daysAgo),
          won: daysAgo === 3,
          parent: { CANDY: dec('1.2'), COUPON: dec('0.6') },
          grandparent: { CANDY: dec('0.6') },
        }),
      )
    }
  }
}
