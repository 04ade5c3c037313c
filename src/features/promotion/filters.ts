import { idText } from '#/core/read/fields'
import { LAST_OFFSET } from '#/core/read/offsetPage'
import { beijingDate, DAY_MS } from '#/core/time/beijing'
import { parseInstant } from '#/core/time/instant'

export const promotionSources = ['MOVEMENT', 'BLIND_BOX', 'AI'] as const
export const promotionAssets = ['EQUITY', 'CANDY', 'COUPON'] as const
export const promotionKinds = ['DIRECT', 'INDIRECT', 'TEAM', 'PEER'] as const

export type PromotionSource = (typeof promotionSources)[number]
export type PromotionAsset = (typeof promotionAssets)[number]
export type PromotionKind = (typeof promotionKinds)[number]
export type PromotionPeriod = 'ALL' | 'TODAY' | 'YESTERDAY' | 'WEEK' | 'MONTH' | 'CUSTOM'

/** Whose rewards a friend's list shows: the friend's own, those of the friend's team, or both. */
export type PromotionScope = 'SELF' | 'TEAM' | 'ALL'

/** An empty text stands for all. */
export interface PromotionFilters {
  sourceType: PromotionSource | ''
  kind: PromotionKind | ''
  assetCode: PromotionAsset | ''
  period: PromotionPeriod
  /** Used by the period "CUSTOM" only. */
  startDate: string
  endDate: string
}

export const emptyPromotionFilters: Readonly<PromotionFilters> = {
  sourceType: '',
  kind: '',
  assetCode: '',
  period: 'ALL',
  startDate: '',
  endDate: '',
}

/** The server's time and the day to which it books what happens now. */
export interface BusinessClock {
  serverTime: string
  businessDate: string
}

export const PROMOTION_PAGE_SIZE = 20
const INCOMPLETE = '推广资料暂不完整，请重新加载。'
export const incompletePromotion = () => new Error(INCOMPLETE)
export const invalidFriend = () => new Error('好友编号无效，请返回团队重新选择。')

export const promotionId = (value: unknown): string => {
  const id = idText(value)
  if (id === null) throw invalidFriend()
  return id
}

/** The source that a link names; any other text stands for all. */
export const promotionSourceOf = (text: unknown): PromotionSource | '' =>
  promotionSources.find(source => source === text) ?? ''

const utcMidnight = (date: string) => Date.parse(`${date}T00:00:00Z`)
const addDays = (date: string, days: number) => new Date(utcMidnight(date) + days * DAY_MS).toISOString().slice(0, 10)

/** "2026-05-01" of this century, and a day that the calendar has. */
export const validPromotionDate = (text: string) => /^20\d\d-\d\d-\d\d$/.test(text) && isCalendarDay(text)

const isCalendarDay = (date: string) => {
  // Some engines roll 30 February over into March, others refuse it.
  const midnight = utcMidnight(date)
  return !Number.isNaN(midnight) && new Date(midnight).toISOString().startsWith(date)
}

const daysBack: Record<Exclude<PromotionPeriod, 'ALL' | 'CUSTOM'>, [start: number, end: number]> = {
  TODAY: [0, 0],
  YESTERDAY: [1, 1],
  WEEK: [6, 0],
  MONTH: [29, 0],
}

/** The dates that a period stands for; the failure's message is for the user. */
export const promotionDateRange = (
  { period, startDate, endDate }: Pick<PromotionFilters, 'period' | 'startDate' | 'endDate'>,
  businessDate: string,
): { startDate: string; endDate: string } | null => {
  if (period === 'ALL') return null
  if (period === 'CUSTOM') {
    if (!validPromotionDate(startDate) || !validPromotionDate(endDate) || endDate < startDate) {
      throw new Error('请输入有效日期，结束日期不能早于开始日期。')
    }
    return { startDate, endDate }
  }
  if (!validPromotionDate(businessDate)) throw new Error('正在同步统计日期，请稍后重试。')
  const [start, end] = daysBack[period]
  return { startDate: addDays(businessDate, -start), endDate: addDays(businessDate, -end) }
}

export const serverInstant = ({ serverTime }: Pick<BusinessClock, 'serverTime'>) => parseInstant(serverTime, '+08:00')

/** When the clock's business date began. */
const businessDayStart = ({ businessDate }: Pick<BusinessClock, 'businessDate'>) =>
  parseInstant(`${businessDate}T00:00:00+08:00`)

/** The business date now, from a clock that arrived so many milliseconds ago; it never goes back. */
export const promotionBusinessDate = (clock: BusinessClock, elapsedMs = 0): string => {
  const start = businessDayStart(clock)
  const now = serverInstant(clock) + Math.max(0, elapsedMs)
  return beijingDate(Math.max(start, now))
}

/** How long the clock's business date still lasts; negative when it is over. */
export const businessDayLeft = (clock: BusinessClock) => businessDayStart(clock) + DAY_MS - serverInstant(clock)

const oneOf = <const T extends string>(values: readonly T[], value: string) => {
  if (!(values as readonly string[]).includes(value)) throw incompletePromotion()
  return value as T
}

/** The request of one page of rewards. Fails before anything is sent, with a message for the user. */
export const promotionRewardRequest = (
  filters: PromotionFilters,
  businessDate: string,
  offset: number,
  friendId?: string,
  scope: PromotionScope = 'SELF',
) => {
  oneOf(['SELF', 'TEAM', 'ALL'], scope)
  if (!Number.isInteger(offset) || offset < 0 || offset > LAST_OFFSET) {
    throw new Error('分页位置无效，请刷新列表。')
  }
  if (friendId === undefined && scope !== 'SELF') throw new Error('请先选择团队中的好友。')
  const { sourceType, kind, assetCode } = filters
  return {
    ...promotionDateRange(filters, businessDate),
    ...(sourceType && { sourceType: oneOf(promotionSources, sourceType) }),
    ...(kind && { kind: oneOf(promotionKinds, kind) }),
    ...(assetCode && { assetCode: oneOf(promotionAssets, assetCode) }),
    ...(friendId !== undefined && { friendId: promotionId(friendId), scope }),
    offset,
    limit: PROMOTION_PAGE_SIZE,
  }
}
