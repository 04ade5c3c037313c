/*
 * Places users on a ladder of tiers by how many of their friends, and friends of friends, are
 * effective. The counts are taken anew from the world and the walks for the displayed tier and the
 * progress towards the next one. Payments use a second path that remembers a user's tier for the
 * business day, so the two can differ within a day.
 */
import type { World } from '../../kit'
import type { Walks } from '../movement/walks'

const tier = (level: number, name: string, directRequired: number, indirectRequired: number, teamPercent: number) => ({
  level,
  name,
  directRequired,
  indirectRequired,
  teamPercent,
})

const first = tier(0, '星芽会员', 0, 0, 0)

/**
 * A tier's index must equal its level, since the next tier is looked up by level + 1. The
 * requirements must also rise from row to row, because the search takes the last row that is met.
 */
export const ladder = [
  first,
  tier(1, '铜穗会员', 3, 3, 2),
  tier(2, '蓝钢会员', 8, 8, 4),
  tier(3, '金穗会员', 15, 20, 6),
  tier(4, '碧晶会员', 30, 60, 8),
  tier(5, '紫耀会员', 60, 120, 10),
  tier(6, '黑金会员', 100, 180, 12),
]

export type Tier = (typeof ladder)[number]

/** Who stands on which tier, by the friends that count today. */
export class Standings {
  /** A day's rewards go by the tiers at its first one; asking anew for each would take seconds. */
  private paidTiers = { day: '', of: new Map<number, Tier>() }

  constructor(
    private readonly world: World,
    private readonly walks: Walks,
  ) {}

  /**
   * The friends of all direct friends are counted, also of those who aren't effective themselves.
   */
  effectiveCounts(userId: number) {
    const direct = this.world.users.friends(userId)
    const effective = (users: readonly { id: number }[]) => users.filter(({ id }) => this.walks.isEffective(id)).length
    return {
      directEffective: effective(direct),
      indirectEffective: direct.reduce((sum, { id }) => sum + effective(this.world.users.friends(id)), 0),
    }
  }

  tierOf(userId: number): Tier {
    // Someone who isn't effective stands on the first tier, however many friends count.
    if (!this.walks.isEffective(userId)) return first
    const { directEffective, indirectEffective } = this.effectiveCounts(userId)
    // Both requirements must hold. Ten direct and five indirect friends give tier 1, because tier
    // 2 asks for eight of each.
    return (
      ladder.findLast(
        ({ directRequired, indirectRequired }) =>
          directEffective >= directRequired && indirectEffective >= indirectRequired,
      ) ?? first
    )
  }

  paidTierOf(userId: number): Tier {
    const { today } = this.world.clock
    // The whole map is dropped when the business day changes. Within a day, a tier stays as it was
    // when first asked for, even if more friends become effective later.
    if (this.paidTiers.day !== today) this.paidTiers = { day: today, of: new Map() }
    const known = this.paidTiers.of.get(userId) ?? this.tierOf(userId)
    this.paidTiers.of.set(userId, known)
    return known
  }

  member(userId: number) {
    return {
      active: true,
      effective: this.walks.isEffective(userId),
      characterLevel: this.walks.levelOf(userId),
      tier: this.tierOf(userId),
    }
  }

  /** The way to the next tier; null on the last one. */
  progress(userId: number) {
    // Past the top of the ladder the lookup gives undefined, which becomes null. The tier used
    // here is the current one, not the one remembered for payments.
    const next = ladder[this.tierOf(userId).level + 1]
    if (!next) return null
    const { directEffective, indirectEffective } = this.effectiveCounts(userId)
    // For a user who isn't effective the next tier is level 1, and both remaining counts can be 0
    // all the same; selfEffective then tells what holds them back.
    return {
      nextName: next.name,
      directCurrent: directEffective,
      directRequired: next.directRequired,
      directRemaining: Math.max(0, next.directRequired - directEffective),
      indirectCurrent: indirectEffective,
      indirectRequired: next.indirectRequired,
      indirectRemaining: Math.max(0, next.indirectRequired - indirectEffective),
      selfEffective: this.walks.isEffective(userId),
    }
  }
}
