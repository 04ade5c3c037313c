/*
 * Turns an activity reply into sale windows, each with a status and with products quoted for the
 * user's coupons. The daily start and end texts become moments on a Beijing date, cut to the span
 * of the activity, and are compared with the reply's own `serverTime` instead of the device's
 * clock. Amounts stay bigint units until the quote is written out, so no floating-point error gets
 * in.
 */
import { decimalText, decimalUnits } from '#/core/backend/strictDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import {
  beijingTime,
  count,
  id,
  imageUrl,
  items,
  money,
  rowOf,
  text,
  type RecordId,
  type Row,
} from '#/core/commerce/values'
import { beijingDate, DAY_MS } from '#/core/time/beijing'
import type { SpendableBalances } from '#/features/shop/commerceReaders'

// Group purchases can no longer be joined; this reads what their activities offered.

const ONE = decimalUnits('1')
/**
 * Used when `windows` is not an array; an empty array gives no windows at all. The end is the
 * midnight that closes the day.
 */
const WHOLE_DAY = [{ start: '00:00:00', end: '24:00:00' }]

/**
 * Both numbers carry the scale of ONE, so their product carries it twice and one is divided out.
 * The bigint division drops any remainder.
 */
const times = (amount: bigint, factor: bigint) => (amount * factor) / ONE
const factorOf = (row: Row, name: string) => decimalUnits(money(row[name]))

/** What the user would pay, coupons first, and get back over the days after a win or a loss. */
const aiProduct = (row: Row, coupons: AmountText, group: Row | undefined) => {
  const price = money(row.price)
  const units = decimalUnits(price)
  const couponRatio = factorOf(row, 'coupon_ratio')
  // A ratio above 1 would make the coupons exceed the win and leave a negative amount of candy.
  if (couponRatio > ONE) throw new Error('活动权益配置暂不可用，请稍后重试。')
  const owned = decimalUnits(coupons)
  // Coupons cover the price at most: 150 owned against a price of 100 pays 100 in coupons and no
  // candy.
  const couponPart = owned < units ? owned : units
  const won = times(units, factorOf(row, 'win_multiplier'))
  // The candy is later taken as the win less this part, so the two add up exactly even where this
  // one lost a remainder.
  const wonCoupons = times(won, couponRatio)
  const lost = times(units, factorOf(row, 'lose_multiplier'))
  // Zero days must not reach the division below, because dividing a bigint by zero throws.
  const loseDays = count(row.lose_days)
  return {
    id: id(row.id),
    name: text(row.product_name),
    image: { uri: imageUrl(row.image_url) },
    price,
    participants: count(row.participants),
    groupId: group && id(group.id),
    joined: count(group?.joined),
    payment: { coupon: decimalText(couponPart), candy: decimalText(units - couponPart) },
    win: {
      coupon: decimalText(wonCoupons),
      candy: decimalText(won - wonCoupons),
      days: count(row.win_days),
      note: '次日起每日自动发放',
    },
    lose: {
      candy: decimalText(lost),
      days: loseDays,
      eachText: loseDays ? `约 ${decimalText(lost / BigInt(loseDays))} 糖果` : '待确认',
      note: '每日一次',
      couponNote: '已使用购物券不另返还',
    },
  }
}

/** The sale windows of the activity's current day, and of the next one when today's are over. */
export const aiActivity = (
  reply: unknown,
  { coupon }: Pick<SpendableBalances, 'coupon'>,
  groups: ReadonlyMap<RecordId, unknown>,
) => {
  const activity = rowOf(reply)
  const activityId = id(activity.id)
  const now = beijingTime(activity.serverTime)
  const startsAt = beijingTime(activity.starts_at)
  const endsAt = beijingTime(activity.ends_at)
  const daily = (Array.isArray(activity.windows) ? activity.windows : WHOLE_DAY).map(rowOf)

  const windowsOn = (moment: number) => {
    const date = beijingDate(moment)
    return daily.map(({ start, end }) => ({
      id: `${activityId}:${date}:${text(start)}`,
      startsAt: Math.max(startsAt, beijingTime(`${date}T${text(start)}`)),
      endsAt: Math.min(endsAt, beijingTime(`${date}T${text(end)}`)),
    }))
  }
  // Before the start this is the first day, after the end the last. The 1 ms matters for an end at
  // midnight: 5 March 00:00 still belongs to 4 March.
  const moment = startsAt > now ? startsAt : endsAt <= now ? endsAt - 1 : now
  const today = windowsOn(moment)
  const windows = today.some(window => window.endsAt > now) ? today : [...today, ...windowsOn(moment + DAY_MS)]

  const statusOf = (window: (typeof today)[number]) => {
    if (activity.state === 'ENDED' || activity.state === 'DISABLED' || window.endsAt <= now) return 'ended'
    return activity.state === 'OPEN' && window.startsAt <= now ? 'active' : 'scheduled'
  }
  // Cutting to the activity can leave a window that ends at or before its start, such as one on
  // the day after the last; those are dropped.
  return windows
    .filter(window => window.startsAt < window.endsAt)
    .map(window => {
      const status = statusOf(window)
      // Only an active window gets its groups. Going through `id` lets a numeric 9 in the row find
      // the key '9'.
      const groupOf = ({ group_id }: Row) =>
        status === 'active' && group_id != null && groups.has(id(group_id))
          ? rowOf(groups.get(id(group_id)))
          : undefined
      const products = items(activity)
        .map(rowOf)
        .map(row => aiProduct(row, coupon, groupOf(row)))
      return { ...window, status, products }
    })
}
