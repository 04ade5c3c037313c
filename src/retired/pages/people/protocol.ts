import { formatAsset } from '../formats'
import { type Reading, reading, unreadable } from '../frame/reading'

const readFriend = ({ text, count }: Reading) => ({
  userNo: text('userNo'),
  nickname: text('nickname'),
  avatarUrl: text('avatarUrl'),
  registeredAt: text('registeredAt'),
  dailyRate: `${formatAsset(text('contributionDailyRate'))}/天`,
  gems: formatAsset(text('contributedGem')),
  /** Only a search tells it. */
  team: count('referralLevel') === 1 ? '好友1队' : '好友2队',
})

export type Friend = ReturnType<typeof readFriend>

/** One at most; nobody is an answer too. */
export const readFoundFriends = (reply: unknown) => (reply == null ? [] : [readFriend(reading(reply))])

export const readFriends = (reply: unknown) => {
  const { rows, count } = reading(reply)
  return { items: rows('items', readFriend), total: count('total') }
}

export const readFriendCounts = (reply: unknown) => {
  const { count } = reading(reply)
  return { direct: count('directCount') ?? 0, indirect: count('indirectCount') ?? 0 }
}

const UNKNOWN = '--'

/** Cut after eight places, without zeros that say nothing. */
export const formatIncentiveAmount = (text: string) => {
  const amount = /^\s*([+-]?)0*(\d+)(?:\.(\d+))?\s*$/.exec(text)
  if (!amount) return UNKNOWN
  const [, sign, whole, fraction = ''] = amount
  const shown = formatAsset(`${whole}.${fraction}`)
  return sign === '-' && shown !== '0' ? `-${shown}` : shown
}

const readContributor = ({ text }: Reading) => ({
  userId: text('userId'),
  name: text('nickname').trim() || `用户${text('userNo')}`,
  avatarUrl: text('avatarUrl'),
  registeredAt: text('registeredAt'),
  today: formatIncentiveAmount(text('todayContributedReward')),
  yesterday: formatIncentiveAmount(text('yesterdayContributedReward')),
})

export type Contributor = ReturnType<typeof readContributor>

const LARGEST_PAGE = 100

export const readIncentiveDetail = (reply: unknown, team: number) => {
  const { rows, count, text } = reading(reply)
  const items = rows('items', readContributor)
  const [total, limit] = [count('total'), count('limit')]
  if (count('type') !== team || total === undefined) throw unreadable()
  const [today, yesterday] = [text('todayReward'), text('yesterdayReward')].map(formatIncentiveAmount)
  return {
    items,
    total,
    offset: count('offset'),
    /** Of the next page too. */
    limit: limit && limit <= LARGEST_PAGE ? limit : undefined,
    counts: [count('directCount'), count('indirectCount')],
    today,
    yesterday,
    hasUnknownAmounts: [today, yesterday, ...items.flatMap(row => [row.today, row.yesterday])].includes(UNKNOWN),
  }
}
