/*
 * Turns users and rewards into the plain objects that the promotion replies carry. Reward lists
 * come in from the caller and are summed by asset, source and business day, while claims, tiers
 * and team counts are looked up through the walks, the standings and the world. Nothing is stored
 * here, so a reply reflects the moment of the call. The methods are arrow properties and can be
 * handed over as callbacks, for example as the row function of the pager.
 */
import { addDays, Dec, isoTime, type User, type World } from '../../kit'
import type { Walks } from '../movement/walks'
import { kinds, paidAssets, type Reward, type Source, sources } from './rewards'
import type { Standings } from './tiers'

export const PAGE_SIZE = 20

/**
 * Every paid asset gets a key even when no reward matches, so readers need not check for missing
 * ones.
 */
const sumOf = (rewards: readonly Reward[]) =>
  Object.fromEntries(
    paidAssets.map(asset => [
      asset,
      Dec.sum(rewards.filter(reward => reward.asset === asset).map(({ amount }) => amount)),
    ]),
  )

export const blockOf = (rewards: readonly Reward[]) => ({
  assets: sumOf(rewards),
  bySource: Object.fromEntries(
    (Object.keys(sources) as Source[]).map(source => [
      source,
      sumOf(rewards.filter(reward => reward.source === source)),
    ]),
  ),
})

/** How the promotion replies show people and their income. */
export class Replies {
  constructor(
    private readonly world: World,
    private readonly walks: Walks,
    private readonly standings: Standings,
  ) {}

  clock = () => ({
    serverTime: this.world.clock.iso(),
    businessDate: this.world.clock.today,
    timezone: 'Asia/Shanghai',
  })

  /**
   * Days are compared as business dates, not as spans of 24 hours. The cumulative block covers the
   * whole list, today and yesterday included.
   */
  income = (rewards: readonly Reward[]) => {
    const { today } = this.world.clock
    const yesterday = addDays(today, -1)
    return {
      today: blockOf(rewards.filter(({ day }) => day === today)),
      yesterday: blockOf(rewards.filter(({ day }) => day === yesterday)),
      cumulative: blockOf(rewards),
    }
  }

  counts = (userId: number) => ({
    ...this.world.users.teamCounts(userId),
    ...this.standings.effectiveCounts(userId),
  })

  /** 1 for a friend, 2 for a friend's friend. */
  depthOf = (user: User, viewer: User) => {
    // The list above a user starts with the nearest inviter, so index 0 means depth 1 and index 1
    // means depth 2. A viewer further up, or not above the user at all, gives undefined. The
    // search compares objects, so the viewer must be the very object that the world holds.
    const place = this.world.users.above(user).indexOf(viewer)
    return place === 0 ? 1 : place === 1 ? 2 : undefined
  }

  user = ({ id, userNo, nickname, avatarUrl }: User) => ({ id, userNo, nickname, avatarUrl: avatarUrl || null })

  /**
   * The caller passes all rewards that may count in brought; those that came from this user are
   * picked here by object identity, not by id.
   */
  friend = (user: User, viewer: User, brought: readonly Reward[]) => {
    const { today } = this.world.clock
    const inviter = user.inviterId === null ? undefined : this.world.users.get(user.inviterId)
    return {
      id: user.id,
      user_no: user.userNo,
      nickname: user.nickname,
      avatar_url: user.avatarUrl || null,
      registered_at: isoTime(user.registeredAt),
      depth: this.depthOf(user, viewer),
      member: this.standings.member(user.id),
      claimStatus: {
        claimedToday: this.walks.claimOn(user.id, today) !== undefined,
        claimedYesterday: this.walks.claimOn(user.id, addDays(today, -1)) !== undefined,
      },
      inviter: inviter ? this.user(inviter) : null,
      contribution: this.income(brought.filter(({ from }) => from === user)),
    }
  }

  /**
   * Team and peer rewards can stem from members more than two steps below, in which case the depth
   * of the source user is undefined.
   */
  reward = ({ id, amount, asset, source, kind, at, from, business, explanation }: Reward, viewer: User) => ({
    id,
    amount,
    asset_code: asset,
    source_type: source,
    kind,
    sourceName: sources[source],
    kindName: kinds[kind],
    assetName: { EQUITY: '股权', CANDY: '糖果', COUPON: '购物券' }[asset],
    created_at: isoTime(at),
    sourceUser: { ...this.user(from), depth: this.depthOf(from, viewer) },
    businessInfo: business,
    calculation: { description: explanation },
  })

  /**
   * The page length is fixed, and the row function runs just for the rows shown. With 45 rows and
   * offset 40, five rows come back and hasMore is false, since 60 is not below 45.
   */
  page = <T, R>(all: readonly T[], offset: number, show: (row: T) => R) => ({
    ...this.clock(),
    rows: all.slice(offset, offset + PAGE_SIZE).map(show),
    offset,
    limit: PAGE_SIZE,
    total: all.length,
    hasMore: offset + PAGE_SIZE < all.length,
  })
}
