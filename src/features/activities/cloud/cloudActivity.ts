/*
 * Turns the server's activity reply, and the round replies gathered by id, into a CloudActivity.
 * Each item goes through cloudProduct, which first finds the item's round and then derives the
 * user's entry, the amounts, the reason against joining and the result from it. An item is sold
 * either by amount, when readCloudAmounts yields something, or as one share per user, and many
 * fields depend on that choice. Join rules that disagree throw and so fail the whole activity,
 * while a round that doesn't fit its item only leaves that product without a round.
 */
import { decimalUnits } from '#/core/backend/strictDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import {
  readCloudAmounts,
  readCloudParticipation,
  type CloudAmounts,
  type CloudParticipation,
} from '#/core/commerce/cloudAmounts'
import { cloudOwnEntry, cloudPersonalRows } from '#/core/commerce/cloudEntries'
import {
  beijingTime,
  count,
  id,
  items,
  money,
  rowOf,
  sameId,
  text,
  type Picture,
  type RecordId,
  type Row,
} from '#/core/commerce/values'

/**
 * Also the list of accepted rounds: currentRound drops a round whose status isn't a key here.
 */
const ROUND_STATUSES = {
  OPEN: 'open',
  SETTLED: 'completed',
  REFUNDING: 'refunding',
  CANCELLED: 'cancelled',
} as const

type CloudRoundStatus = (typeof ROUND_STATUSES)[keyof typeof ROUND_STATUSES] | 'drawing'
export type CloudResultOutcome = 'refunding' | 'cancelled' | 'won' | 'lost' | 'not-joined'

export interface CloudRound {
  readonly id: RecordId
  readonly number: number
  readonly requiredCount: number
  readonly joinedCount: number
  readonly winnerCount: number
  readonly closesAt?: number
  readonly status: CloudRoundStatus
}

export interface CloudProduct {
  readonly id: RecordId
  readonly name: string
  readonly image: Picture
  /**
   * An amount and its unit in one text, which OfferPanel takes apart again.
   */
  readonly valueText: string
  /** One share, in candy. */
  readonly participationPrice: AmountText
  readonly participationPriceText: string
  readonly requiredCount: number
  readonly winnerCount: number
  readonly joinedByMe: boolean
  /** The user's own entry in the current round. */
  readonly entryId?: RecordId
  /** Present when any whole number of shares can be bought at once, absent when each user has one. */
  readonly amounts?: CloudAmounts | CloudParticipation
  /**
   * Comes from joinRules together with amounts and maxJoinAmount; all three are absent for an item
   * sold as one share per user.
   */
  readonly serverCanJoin?: boolean
  readonly maxJoinAmount?: AmountText
  readonly participationDisabledReason?: string
  /**
   * Absent until the round is decided. It carries the round's id so that a reader can tell which
   * round it speaks of.
   */
  readonly result?: { readonly roundId: RecordId; readonly outcome: CloudResultOutcome }
  /**
   * Null when the item names no round, and also when the named one was turned down by
   * currentRound.
   */
  readonly round: CloudRound | null
}

/** Times are epoch milliseconds. */
export interface CloudActivity {
  readonly serverTime: number
  readonly opensAt: number
  readonly openingLabel?: string
  readonly endsAt?: number
  readonly status: 'open' | 'scheduled' | 'closed'
  readonly products: readonly CloudProduct[]
}

/**
 * NaN would slip past the ?? fallbacks below, so an unreadable time becomes undefined.
 */
const timeOrAbsent = (value: unknown) => {
  const time = beijingTime(value)
  return Number.isNaN(time) ? undefined : time
}

const statusOf = (round: Row): CloudRoundStatus | undefined =>
  Object.entries(ROUND_STATUSES).find(([status]) => status === round.status)?.[1]

/** The round that the item names, unless the two don't belong together. */
const currentRound = (item: Row, rounds: ReadonlyMap<RecordId, unknown>): Row | undefined => {
  if (item.group_id == null) return undefined
  const round = rowOf(rounds.get(id(item.group_id)))
  // Checked both ways: the reply must have the id that it was looked up by, and it must name this
  // item. Otherwise another item's round could be shown here.
  const belongs = sameId(round.id, item.group_id) && sameId(round.item_id, item.id) && round.kind === 'CLOUD'
  return belongs && statusOf(round) ? round : undefined
}

/**
 * The first reason that applies is the one shown, so a refund is named even when the product is no
 * longer active. Stock matters only without a round: a stock of 0 doesn't stop an item whose round
 * is already running.
 */
const disabledReason = (item: Row, round: Row | undefined) => {
  if (round?.status === 'REFUNDING') return '本期已关闭，退款中'
  if (item.product_status !== 'ACTIVE') return '商品暂未上架'
  if (!round && count(item.stock) === 0) return '当前无可开团库存'
  return round && round.status !== 'OPEN' ? '当前团次已结束，请刷新' : undefined
}

/** What the server lets the user put in must agree with what the round still lacks. */
const joinRules = (item: Row, amounts: CloudAmounts, round: Row | undefined, participation?: CloudParticipation) => {
  const { canJoin, maxJoinAmount } = item
  // The maximum must equal what is still lacking, or zero when joining is barred: with 30
  // remaining, canJoin goes with a maximum of 30 and its refusal with 0. Amounts are compared as
  // units, not as text. A round must bring its participation too.
  const agrees =
    typeof canJoin === 'boolean' &&
    typeof maxJoinAmount === 'string' &&
    decimalUnits(maxJoinAmount) === (canJoin ? decimalUnits(amounts.remainingAmount) : 0n) &&
    (!round || participation)
  if (!agrees) throw new Error('本期投入规则尚未同步，请刷新。')
  // The round's participation, where there is one, takes the place of the item's own amounts.
  return { amounts: participation ?? amounts, serverCanJoin: canJoin, maxJoinAmount }
}

const cloudProduct = (item: Row, rounds: ReadonlyMap<RecordId, unknown>, userId?: RecordId): CloudProduct => {
  const round = currentRound(item, rounds)
  const ownRows = cloudPersonalRows(round, userId)
  const ownEntry = cloudOwnEntry(round, undefined, userId)
  const amounts = readCloudAmounts(item)
  const participation = round && readCloudParticipation(round)
  // Set only for an item sold by amount. The choices on byAmount below rest on this, and spreading
  // it into the product adds nothing when it is undefined.
  const byAmount = amounts && joinRules(item, amounts, round, participation)

  // Complete means that each row the server listed was recognised as the user's own: 3 listed and
  // 2 recognised is incomplete, and so is a missing list.
  const isListComplete = !!round && Array.isArray(round.myEntries) && round.myEntries.length === ownRows.length
  const joinedByMe = byAmount ? byAmount.amounts.myQuantity > 0 : ownRows.length > 0

  // Refund and cancellation are settled before the user's part is looked at, so somebody who never
  // joined gets those outcomes too.
  const outcomeOf = (current: Row): CloudResultOutcome => {
    if (current.status === 'REFUNDING') return 'refunding'
    if (current.status === 'CANCELLED') return 'cancelled'
    if (!joinedByMe) return 'not-joined'
    const hasWon = participation ? participation.myWon : ownRows.some(row => sameId(row.id, current.winner_entry_id))
    return hasWon ? 'won' : 'lost'
  }
  // A settled round also needs its winner and the complete list; otherwise a user whose winning
  // entry is missing from the list would be told "lost". Refund and cancellation don't depend on
  // entries.
  const isDecided =
    round?.status === 'REFUNDING' ||
    round?.status === 'CANCELLED' ||
    (round?.status === 'SETTLED' && round.winner_entry_id != null && isListComplete)
  // Asks for the item's group_id, not for the round, so that a named round which currentRound
  // turned down also blocks joining. Its message takes precedence over disabledReason.
  const isOutOfStep = item.group_id != null && !isListComplete

  const participationPrice = byAmount ? byAmount.amounts.unitPrice : money(item.price)
  return {
    id: id(item.id),
    name: text(item.product_name),
    image: { uri: text(item.image_url) },
    valueText: `${money(item.original_price)} 购物券`,
    participationPrice,
    participationPriceText: `${participationPrice} 糖果`,
    requiredCount: count(item.participants),
    winnerCount: 1,
    joinedByMe,
    entryId: ownEntry && id(ownEntry.id),
    ...byAmount,
    participationDisabledReason: isOutOfStep ? '本期参与信息正在同步，请刷新后重试。' : disabledReason(item, round),
    result: round && isDecided ? { roundId: id(round.id), outcome: outcomeOf(round) } : undefined,
    round: round
      ? {
          id: id(round.id),
          number: count(round.round_no),
          requiredCount: count(round.capacity),
          joinedCount: count(round.joined),
          winnerCount: 1,
          closesAt: timeOrAbsent(round.closes_at ?? item.closes_at),
          status: statusOf(round) ?? 'open',
        }
      : null,
  }
}

/** `rounds` holds the reply of every round that an item names, by its id. */
export const cloudActivity = (
  reply: unknown,
  rounds: ReadonlyMap<RecordId, unknown>,
  userId?: RecordId,
): CloudActivity => {
  const activity = rowOf(reply)
  const serverTime = beijingTime(activity.serverTime)
  // Without a readable start the activity counts as opened at serverTime, and openingLabel says
  // that no start was set.
  const opensAt = timeOrAbsent(activity.starts_at)
  return {
    serverTime,
    opensAt: opensAt ?? serverTime,
    openingLabel: opensAt === undefined ? '未设置开始时间' : undefined,
    endsAt: timeOrAbsent(activity.ends_at),
    status: activity.state === 'OPEN' ? 'open' : activity.state === 'UPCOMING' ? 'scheduled' : 'closed',
    products: items(activity).map(item => cloudProduct(rowOf(item), rounds, userId)),
  }
}
