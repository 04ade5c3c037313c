/*
 * Works out where a flash sale stands and whether an item can be ordered, and words its countdown
 * and dates. The functions are pure and take values that were already read, yet they check times
 * and counts again, because NaN and null are legal there. The phase of the sale and the offer of
 * an item are judged apart, so a caller has to ask for both. The clock texts round seconds up,
 * while the coarser remaining time rounds minutes down.
 */
import { decimalUnits } from '#/core/backend/strictDecimals'
import { isAmount, isWhole } from '#/core/read/fields'
import { beijingClock, beijingDay } from '#/core/time/beijing'
import type { FlashActivity, FlashItem } from './flashActivity'
import { isTime } from './values'

export type FlashSalePhase = 'none' | 'unavailable' | 'scheduled' | 'active' | 'ended' | 'closed'

export interface FlashSaleStock {
  readonly total: number | null
  readonly remaining: number | null
}

const SECOND = 1000
const MINUTE = 60 * SECOND
const DAY = 24 * 60 * MINUTE
const BEIJING_OFFSET = 8 * 60 * MINUTE

const two = (value: number) => String(value).padStart(2, '0')

/** Where the sale stands at the estimated server time; without one, when its reply was made. */
export const getFlashSalePhase = (
  activity: FlashActivity | null | undefined,
  now = activity?.serverTime,
): FlashSalePhase => {
  if (!activity) return 'none'
  const { startsAt, endsAt, serverTime, status } = activity
  // Must come before the comparisons: each of them is false for NaN, so an unreadable `now` would
  // otherwise fall through to "active".
  if (![startsAt, endsAt, serverTime].every(isTime) || !isTime(now)) return 'unavailable'
  if (endsAt <= startsAt || status === 'unavailable') return 'unavailable'
  // Stands before the check for "closed", so a closed sale whose end has passed reads as ended.
  if (status === 'ended' || now >= endsAt) return 'ended'
  if (status === 'closed') return 'closed'
  // The later of clock and server wins: a sale still marked scheduled stays so after its start
  // time, and one marked active waits for it.
  return now < startsAt || status === 'scheduled' ? 'scheduled' : 'active'
}

export const getFlashSaleStock = (item: Pick<FlashItem, 'totalQuantity' | 'remainingQuantity'>): FlashSaleStock => {
  const total = isWhole(item.totalQuantity) ? item.totalQuantity : null
  const remaining = isWhole(item.remainingQuantity) ? item.remainingQuantity : null
  // More left than there ever was contradicts itself, so 6 of 5 becomes unknown, and
  // canBuyFlashProduct treats unknown as nothing left.
  const exceedsTotal = total !== null && remaining !== null && remaining > total
  return { total, remaining: exceedsTotal ? null : remaining }
}

type Offer = Pick<FlashItem, 'price' | 'totalQuantity' | 'remainingQuantity'> & Partial<FlashItem>

/** One order of one piece for each user; the sale must be "active" besides. */
export const canBuyFlashProduct = (item: Offer): boolean => {
  // An absent limit passes, but 0 does not, so an item with no purchases remaining is refused.
  const isOne = (limit: number | undefined) => limit === undefined || limit === 1
  return (
    item.canBuy !== false &&
    (item.state === undefined || item.state === 'OPEN') &&
    item.purchased !== true &&
    [item.remainingPurchases, item.purchaseLimit, item.quantityPerOrder].every(isOne) &&
    isAmount(item.price) &&
    decimalUnits(item.price) > 0n &&
    (getFlashSaleStock(item).remaining ?? 0) > 0
  )
}

/** Hours, minutes and seconds; a second that has begun counts whole. */
const clockOf = (ms: number) => {
  // 59,001 ms gives 60 seconds, shown as 00:01:00; zero appears only once the time is up or can't
  // be read.
  const seconds = Number.isFinite(ms) && ms > 0 ? Math.ceil(ms / SECOND) : 0
  // Hours are not wrapped into days: 25 hours read "25:00:00".
  return [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60].map(two)
}

export const formatFlashSaleCountdown = (ms: number) => clockOf(ms).join(':')

export const formatFlashSaleRemaining = (ms: number, precise = false) => {
  if (!Number.isFinite(ms) || ms <= 0) return '已到期'
  // From a full day on, `precise` has no effect and the text with days is used.
  if (precise && ms < DAY) {
    const [hours, minutes, seconds] = clockOf(ms)
    return `${hours} 时 ${minutes} 分 ${seconds} 秒`
  }
  if (ms < MINUTE) return '不到 1 分钟'
  // 93,780,000 ms are 1563 minutes: 1 day, then 26 % 24 = 2 hours and 3 minutes, giving "1 天 2 时
  // 03 分".
  const minutes = Math.floor(ms / MINUTE)
  const days = Math.floor(minutes / 1440)
  return `${days ? `${days} 天 ` : ''}${Math.floor(minutes / 60) % 24} 时 ${two(minutes % 60)} 分`
}

/** Such as "5月1日 10:00—12:00", in Beijing time. */
export const formatFlashSalePeriod = (startsAt: number, endsAt: number) => {
  // The time moved to Beijing's clock must fit a calendar date too, which fails for the last eight
  // hours of the range.
  const areReadable = [startsAt, endsAt].every(time => isTime(time) && isTime(time + BEIJING_OFFSET))
  if (!areReadable || endsAt <= startsAt) return '时间待公布'
  const start = beijingClock(startsAt)
  const end = beijingClock(endsAt)
  // Both dates carry their year only when the sale runs from one year into another.
  const dateOf = ({ year, month, day }: typeof start) =>
    `${start.year === end.year ? '' : `${year}年`}${month}月${day}日`
  const timeOf = ({ hour, minute }: typeof start) => `${two(hour)}:${two(minute)}`
  if (beijingDay(startsAt) === beijingDay(endsAt)) return `${dateOf(start)} ${timeOf(start)}—${timeOf(end)}`
  // When both ends fall on midnight the clock times say nothing more, so only the dates are shown.
  if (timeOf(start) === '00:00' && timeOf(end) === '00:00') return `${dateOf(start)}—${dateOf(end)}`
  return `${dateOf(start)} ${timeOf(start)}—${dateOf(end)} ${timeOf(end)}`
}
