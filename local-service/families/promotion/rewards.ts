/*
 * Pays users for what the people they invited do, and keeps the list of those payments. Three
 * entry points take a claim, a box payout or an automatic run, walk up the chain of inviters and
 * work out who gets how much. All of them end in one private method, which stores the reward and
 * books the same amount to the wallet, so list and wallet stay in step. For claims, the tiers come
 * from the standings as fixed for the day, and the walks decide who is effective and how much a
 * level may earn.
 */
import { ASSETS, dayOf, type Dec, dec, type Day, type User, type World } from '../../kit'
import { termsOf } from '../movement/levels'
import type { Claim, Walks } from '../movement/walks'
import type { Standings } from './tiers'

export const sources = { MOVEMENT: '运动', BLIND_BOX: '糖盒', AI: 'AI购' } as const
export const kinds = { DIRECT: '直推奖励', INDIRECT: '间推奖励', TEAM: '团队极差奖励', PEER: '同级奖励' } as const
export const paidAssets = ['EQUITY', 'CANDY', 'COUPON'] as const

export type Source = keyof typeof sources
export type Kind = keyof typeof kinds
type PaidAsset = (typeof paidAssets)[number]

export interface Reward {
  id: bigint
  amount: Dec
  asset: PaidAsset
  source: Source
  kind: Kind
  day: Day
  at: number
  from: User
  business: object
  explanation: string
}

interface Product {
  name: string
  imageUrl: string
}

/** One day's payout of a box's equipment. */
interface BoxPayout extends Product {
  profit: Dec
  dayNo: number
  totalDays: number
}

type Share = Partial<Record<'CANDY' | 'COUPON', Dec>>

/** One automatic participation; the product says what the two inviters get. */
interface AutomaticRun extends Product {
  sequence: bigint
  won: boolean
  parent: Share
  grandparent: Share
}

const DIRECT_PERCENT = 10
const PEER_PERCENT = 10
/**
 * The index is the place above the user: 0 for the inviter, 1 for the inviter's inviter. The same
 * index picks the kind below.
 */
const BOX_PERCENTS = [10, 5]
const twoAbove = ['DIRECT', 'INDIRECT'] as const

/** What users earn by those whom they invited. */
export class Rewards {
  /**
   * Keyed by the id of the receiver. Rewards are appended as they are paid, and reading returns a
   * reversed copy, so callers can't disturb the order kept here.
   */
  private readonly paid = new Map<number, Reward[]>()

  constructor(
    private readonly world: World,
    private readonly walks: Walks,
    private readonly standings: Standings,
  ) {}

  /** Newest first. */
  of = (userId: number): readonly Reward[] => this.paid.get(userId)?.toReversed() ?? []

  /** The inviter gets a share of the claim, those above the differences of their tiers. */
  claimed = (from: User, { date, reward }: Claim) => {
    const business = { businessDate: date }
    // The first entry is the direct inviter, who is paid differently from the rest; without one
    // there is nobody to pay.
    const [inviter, ...above] = this.world.users.above(from)
    if (!inviter) return
    const pay = (to: User, kind: Kind, amount: Dec, explanation: string) => {
      // A single reward is capped at the daily reward of the receiver's own level. Levels below 1
      // are capped by the terms of level 1.
      const most = termsOf(Math.max(1, this.walks.levelOf(to.id))).daily_reward
      this.pay(to, { amount: amount.min(most), asset: 'EQUITY', source: 'MOVEMENT', kind, from, business, explanation })
    }
    // An inviter who isn't effective misses the direct share, but the walk up the chain still goes
    // on for the others.
    if (this.walks.isEffective(inviter.id)) {
      pay(inviter, 'DIRECT', reward.percent(DIRECT_PERCENT), `好友领取 ${reward} 股权 × ${DIRECT_PERCENT}%`)
    }
    // The inviter's own tier sets the starting percentage, so those above earn just what their
    // tier adds to it.
    let percent = this.standings.paidTierOf(inviter.id).teamPercent
    let lower: { level: number; amount: Dec } | null = null
    for (const user of above) {
      // Users who aren't effective are passed over without changing the percentage reached or the
      // last team reward.
      if (!this.walks.isEffective(user.id)) continue
      const { level, teamPercent } = this.standings.paidTierOf(user.id)
      // For a claim of 100 with an inviter at 2%, a user at 6% gets 4. The next one on the same
      // tier gets 10% of that as a peer, 0.4. One at 10% further up then gets 4 again, for the
      // step from 6% to 10%.
      if (teamPercent > percent) {
        const amount = reward.percent(teamPercent - percent)
        pay(user, 'TEAM', amount, `成员领取 ${reward} 股权 ×（${teamPercent}% − ${percent}%）`)
        percent = teamPercent
        // The amount is remembered before the cap, so a peer's share is worked out from the
        // uncapped team reward.
        lower = { level, amount }
      } else if (lower?.level === level) {
        pay(user, 'PEER', lower.amount.percent(PEER_PERCENT), `同级成员的团队奖励 ${lower.amount} × ${PEER_PERCENT}%`)
        // Clearing it limits a team reward to one peer; a third user on the same tier gets
        // nothing.
        lower = null
      }
    }
  }

  /** For the boxes: call it with every daily payout. */
  boxPaid(from: User, { profit, ...business }: BoxPayout) {
    // Box rewards depend on the place in the chain alone: neither effectiveness nor the cap by
    // level is checked here. With one inviter above, just the direct share is paid.
    this.world.users
      .above(from)
      .slice(0, 2)
      .forEach((to, place) => {
        const percent = BOX_PERCENTS[place] ?? 0
        const explanation = `糖盒当期盈利 ${profit} 糖果 × ${percent}%`
        const kind = twoAbove[place] ?? 'INDIRECT'
        this.pay(to, {
          amount: profit.percent(percent),
          asset: 'CANDY',
          source: 'BLIND_BOX',
          kind,
          from,
          business,
          explanation,
        })
      })
  }

  /** For automatic participation: call it with every run. */
  ranAutomatically(from: User, { parent, grandparent, ...business }: AutomaticRun) {
    const explanation = `按商品${business.won ? '中奖' : '未中奖'}配置发放`
    this.world.users
      .above(from)
      .slice(0, 2)
      .forEach((to, place) => {
        // Place 0 is the direct inviter and takes the parent's share; place 1 takes the
        // grandparent's.
        const share = place ? grandparent : parent
        const kind = twoAbove[place] ?? 'INDIRECT'
        for (const asset of ['CANDY', 'COUPON'] as const) {
          // An asset that the product doesn't grant counts as zero, which the payment below drops.
          this.pay(to, { amount: share[asset] ?? dec(0), asset, source: 'AI', kind, from, business, explanation })
        }
      })
  }

  private pay(to: User, reward: Omit<Reward, 'id' | 'day' | 'at'>) {
    // Zero amounts leave no trace, neither a reward in the list nor a wallet entry.
    if (reward.amount.isZero) return
    const { clock, wallets } = this.world
    const paid = { ...reward, id: this.world.newLongId(), day: dayOf(clock.now()), at: clock.now() }
    const rows = this.paid.get(to.id)
    if (rows) rows.push(paid)
    else this.paid.set(to.id, [paid])
    // The reward's id goes into the business number, so a wallet entry can be traced back to its
    // reward.
    wallets.book(to.id, reward.asset, reward.amount, {
      changeType: 'PROMOTION_REWARD',
      sourceType: 'PROMOTION',
      description: `${sources[reward.source]}推广${ASSETS[reward.asset]}`,
      businessNo: `PROMOTION-${paid.id}`,
    })
  }
}
