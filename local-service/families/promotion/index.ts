/*
 * Answers the questions about a user's team: its members, tiers and the rewards it has brought.
 * Claims made in movement reach the rewards through a listener, and the commands here only read
 * what has gathered. They first narrow the viewer's own rewards or team and then hand the result
 * to Replies for paging and shaping, so a viewer sees only friends within their own team.
 */
import { family, read, refuse, type Input, type User } from '../../kit'
import { movement } from '../movement'
import { blockOf, Replies } from './replies'
import { kinds, paidAssets, type Reward, Rewards, type Source, sources } from './rewards'
import { seedRewards } from './seed'
import { ladder, Standings } from './tiers'

/**
 * Object.keys gives plain strings; the cast keeps the table's own key names, so a list of allowed
 * inputs cannot drift from its table.
 */
const keysOf = <Key extends string>(table: Record<Key, unknown>) => Object.keys(table) as Key[]

/** Teams, their tiers, and what they earn for those above them. */
export const promotion = family<Rewards>('promotion', world => {
  const { users } = world
  const walks = world.use(movement)
  const standings = new Standings(world, walks)
  const rewards = new Rewards(world, walks, standings)
  const replies = new Replies(world, walks, standings)
  // Earlier claims are not replayed to a new listener, so this has to be in place before the first
  // claim, the seeded ones included.
  walks.onClaim(rewards.claimed)

  // Depth 2 holds the friends of friends only; the direct friends are not part of it.
  const teamAt = (user: User, depth: 1 | 2): readonly User[] =>
    depth === 1 ? users.friends(user.id) : users.friends(user.id).flatMap(({ id }) => users.friends(id))

  const friendOf = (viewer: User, input: Input): User => {
    const friend = users.get(Number(input.id('friendId')))
    // An unknown id and a user outside the viewer's team get the same refusal, so the answer does
    // not tell which of them it was.
    return friend && replies.depthOf(friend, viewer) ? friend : refuse('NOT_FOUND', '好友不存在')
  }

  /** What a friend has brought, what those below the friend have, or both. */
  const broughtBy = (friend: User, all: readonly Reward[]) => {
    const self = all.filter(({ from }) => from === friend)
    // Whoever has the friend anywhere above them counts as the friend's team. The comparison is by
    // object, so it relies on users handing out the same User each time.
    const team = all.filter(({ from }) => users.above(from).includes(friend))
    // Filters the full list instead of joining the two parts, which keeps the original order.
    return { SELF: self, TEAM: team, ALL: all.filter(reward => self.includes(reward) || team.includes(reward)) }
  }

  const matching = (viewer: User, input: Input) => {
    const all = rewards.of(viewer.id)
    const scope = input.has('scope') ? input.oneOf('scope', ['SELF', 'TEAM', 'ALL']) : 'SELF'
    // The scope matters only together with a friendId; without one, all of the viewer's rewards
    // are taken.
    const listed = input.has('friendId') ? broughtBy(friendOf(viewer, input), all)[scope] : all
    const start = input.has('startDate') ? input.day('startDate') : ''
    // Days are compared as text: '' sorts before every day and '9999' after them, so a missing
    // bound leaves that side open. Both bounds are inclusive.
    const end = input.has('endDate') ? input.day('endDate') : '9999'
    const source = input.has('sourceType') ? input.oneOf<Source>('sourceType', keysOf(sources)) : null
    const kind = input.has('kind') ? input.oneOf('kind', keysOf(kinds)) : null
    const asset = input.has('assetCode') ? input.oneOf('assetCode', paidAssets) : null
    return listed.filter(
      reward =>
        reward.day >= start &&
        reward.day <= end &&
        (!source || reward.source === source) &&
        (!kind || reward.kind === kind) &&
        (!asset || reward.asset === asset),
    )
  }

  return {
    commands: {
      260101: read(({ user }) => ({
        ...replies.clock(),
        inviteCode: user.inviteCode,
        member: standings.member(user.id),
        tiers: ladder,
        teamCounts: replies.counts(user.id),
        income: replies.income(rewards.of(user.id)),
        upgradeProgress: standings.progress(user.id),
      })),

      260102: read(({ user, input }) => {
        const team = teamAt(user, input.oneOf('depth', [1, 2]))
        // An empty keyword is allowed and finds everyone, since every text includes the empty one.
        const keyword = input.text('keyword', { min: 0, max: 64 })
        // Null means no filter, which differs from false: false asks for the ineffective members
        // only.
        const effective = input.has('effective') ? input.flag('effective') : null
        const found = team.filter(
          ({ id, nickname, userNo }) =>
            (nickname.includes(keyword) || userNo.includes(keyword)) &&
            (effective === null || walks.isEffective(id) === effective),
        )
        // Counted over the whole team at this depth, not over what was found, so a search does not
        // change the totals. With 10 members and 4 effective, ineffective is 6.
        const active = team.filter(({ id }) => walks.isEffective(id)).length
        const brought = rewards.of(user.id)
        return {
          ...replies.page(found, input.offset(), friend => replies.friend(friend, user, brought)),
          counts: { total: team.length, effective: active, ineffective: team.length - active },
        }
      }),

      260103: read(({ user, input }) => {
        // The totals cover all matching rewards, while the list holds just the page at the offset.
        const found = matching(user, input)
        return {
          ...replies.page(found, input.offset(), reward => replies.reward(reward, user)),
          totals: blockOf(found),
        }
      }),

      260104: read(({ user, input }) => {
        const friend = friendOf(user, input)
        const all = rewards.of(user.id)
        const { SELF, TEAM, ALL } = broughtBy(friend, all)
        return {
          ...replies.clock(),
          friend: replies.friend(friend, user, all),
          teamCounts: replies.counts(friend.id),
          income: { self: replies.income(SELF), team: replies.income(TEAM), all: replies.income(ALL) },
        }
      }),
    },
    seed: () => seedRewards(world, rewards),
    api: rewards,
  }
})
