import { BackendError } from '#/core/backend/errors'
import { compareAmount, decimalUnits } from '#/core/backend/gameDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { idText, isRecord, isWhole } from '#/core/read/fields'
import { parseInstant } from '#/core/time/instant'
import { gameWeekStart, nextGameWeek } from '#/games/kit/ranking/week'
import {
  assertPoolRanking,
  type GameWeeklyRanking,
  rankingNumber,
  type WeeklyRankingRow,
  type WeeklyRewardStatus,
} from '#/games/kit/ranking/weeklyRanking'

type Row = Record<string, unknown>
type Period = 1 | 2

const invalid = (label: string) => new BackendError(`razo排行榜数据无效：${label}`, 'INVALID_DFJC_RANKING')

function ensure(holds: boolean, label: string): asserts holds {
  if (!holds) throw invalid(label)
}

const TEXT = /^[^\u0000-\u001f\u007f]{1,4096}$/
const DATE_TIME = /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d+)?(Z|[+-]\d\d:\d\d)?$/
const ZONE = /(Z|[+-]\d\d:\d\d)$/
// Nobody's name or password belongs into the address of a picture.
const PICTURE = /^https?:\/\/[^\s/?#@\\]+([/?#].*)?$/i
const TOP = 10

const row = (value: unknown, label: string): Row => {
  ensure(isRecord(value), label)
  return value
}
const text = (value: unknown, label: string): string => {
  ensure(typeof value === 'string' && TEXT.test(value), label)
  return value
}
const nullableText = (value: unknown, label: string) => (value == null || value === '' ? null : text(value, label))
const integer = (value: unknown, label: string, min = 0, max?: number): number => {
  ensure(isWhole(value, min, max), label)
  return value
}
const bool = (value: unknown, label: string): boolean => {
  ensure(typeof value === 'boolean', label)
  return value
}
const amount = (value: unknown, label: string, places = 18): AmountText => {
  const written = text(value, label)
  const [, fraction = ''] = /^\d{1,38}(?:\.(\d{1,18}))?$/.exec(written) ?? []
  ensure(/^\d{1,38}(\.\d{1,18})?$/.test(written) && fraction.length <= places, label)
  return written
}
const identifier = (value: unknown, label: string): string => {
  const id = idText(value)
  ensure(id !== null, label)
  return id
}
const rankNumber = (value: unknown, label: string): number => {
  try {
    return rankingNumber(value)
  } catch {
    throw invalid(label)
  }
}

/** The text with its zone; without one the server means Beijing. */
const dateTime = (value: unknown, label: string): string => {
  const written = text(value, label)
  const zoned = ZONE.test(written) ? written : `${written}+08:00`
  ensure(DATE_TIME.test(written) && Number.isFinite(parseInstant(zoned)), label)
  return zoned
}
const monday = (value: unknown, label: string): string => {
  const day = text(value, label)
  const midnight = /^\d{4}-\d\d-\d\d$/.test(day) ? parseInstant(`${day}T00:00:00+08:00`) : NaN
  ensure(Number.isFinite(midnight) && gameWeekStart(midnight) === midnight, label)
  return day
}

export interface DfjcRankingRow extends WeeklyRankingRow {
  userId: string
  userNo: string | null
  nickname: string | null
  avatarUrl: string | null
  totalBet: AmountText
  roundCount: number | string
  reachedAt: string
  isMe: boolean
  rewardAmount: AmountText
  rewards: { rewardType: 'CANDY'; assetCode: 'CANDY'; rewardAmount: AmountText }[]
}

export interface DfjcMyReward {
  weekStart: string
  assetCode: 'CANDY'
  rankNo: number | null
  rewardAmount: AmountText
  status: WeeklyRewardStatus
  creditedAt: string | null
}

export interface DfjcRewardConfigRow {
  rankNo: number
  assetCode: 'CANDY'
  rewardAmount: AmountText
  enabled: boolean
  ratePercent?: AmountText
}

export interface DfjcWeeklyRanking extends GameWeeklyRanking {
  gameCode: 'ZAV'
  type: Period
  weekStart: string
  startAt: number
  endAt: number
  rewardConfirmed: boolean
  rewardsEnabled: boolean
  myReward: DfjcMyReward
  ranking: DfjcRankingRow[]
  myRanking: DfjcRankingRow | null
  rewardConfig: DfjcRewardConfigRow[]
}

const rate = (value: unknown, label: string) => (value === undefined ? {} : { ratePercent: amount(value, label) })

const readRewards = (value: unknown, rewardAmount: AmountText): DfjcRankingRow['rewards'] => {
  ensure(Array.isArray(value) && value.length <= 1, 'row.rewards')
  return value.map(entry => {
    const reward = row(entry, 'row reward')
    ensure(reward.rewardType === 'CANDY' && reward.assetCode === 'CANDY', 'row reward type/asset')
    const own = amount(reward.rewardAmount, 'row reward amount')
    ensure(compareAmount(own, rewardAmount) === 0, 'row reward amount mismatch')
    return { rewardType: 'CANDY', assetCode: 'CANDY', rewardAmount: own }
  })
}

const readRow = (value: unknown): DfjcRankingRow => {
  const item = row(value, 'ranking item')
  const rankNo = rankNumber(item.rankNo, 'rankNo')
  const rewardAmount = amount(item.rewardAmount, 'row.rewardAmount')
  const rewards = readRewards(item.rewards, rewardAmount)
  const { roundCount } = item
  const isLongCount = typeof roundCount === 'string' && /^\d{1,19}$/.test(roundCount) && BigInt(roundCount) < 1n << 63n
  ensure(isLongCount || isWhole(roundCount), 'roundCount')
  const avatarUrl = nullableText(item.avatarUrl, 'avatarUrl')
  ensure(avatarUrl === null || PICTURE.test(avatarUrl), 'avatarUrl')
  return {
    rankNo,
    userId: identifier(item.userId, 'userId'),
    userNo: nullableText(item.userNo, 'userNo'),
    nickname: nullableText(item.nickname, 'nickname'),
    avatarUrl,
    totalBet: amount(item.totalBet, 'totalBet'),
    roundCount: roundCount as number | string,
    reachedAt: dateTime(item.reachedAt, 'reachedAt'),
    isMe: bool(item.isMe, 'isMe'),
    rewardAmount,
    rewards,
    ...rate(item.ratePercent, 'row.ratePercent'),
  }
}

interface Week {
  type: Period
  weekStart: string
  rewardFirstWeek: string
  rewardConfirmed: boolean
  hasModel: boolean
}

const rewardStates = ['ESTIMATED', 'PENDING', 'CREDITED', 'NOT_AWARDED', 'NOT_STARTED'] as const

const readMyReward = (value: unknown, { type, weekStart, rewardFirstWeek, rewardConfirmed, hasModel }: Week) => {
  const item = row(value, 'myReward')
  ensure(item.weekStart === weekStart && item.assetCode === 'CANDY', 'myReward week/asset')
  const status = rewardStates.find(state => state === item.status)
  ensure(status !== undefined, 'myReward.status')
  const rankNo = item.rankNo === null ? null : rankNumber(item.rankNo, 'myReward.rankNo')
  const rewardAmount = amount(item.rewardAmount, 'myReward.rewardAmount')
  const creditedAt = item.creditedAt === null ? null : dateTime(item.creditedAt, 'myReward.creditedAt')
  const isNothing = decimalUnits(rewardAmount) === 0n
  if (status === 'CREDITED') {
    const isRanked = rankNo !== null && rankNo <= TOP
    ensure(type === 2 && rewardConfirmed && creditedAt !== null && isRanked && !isNothing, 'myReward credited state')
  } else {
    ensure(creditedAt === null, 'myReward creditedAt')
  }
  if (status === 'ESTIMATED') ensure(type === 1 && !rewardConfirmed, 'myReward estimated state')
  if (status === 'PENDING') ensure(type === 2 && !rewardConfirmed, 'myReward pending state')
  if (status === 'NOT_AWARDED') ensure(type === 2 && rewardConfirmed, 'myReward settled state')
  if (status === 'NOT_STARTED') ensure(weekStart < rewardFirstWeek && isNothing, 'myReward first week')
  if (status === 'PENDING' || status === 'NOT_AWARDED')
    ensure(isNothing && (hasModel || rankNo === null), 'myReward no award')
  return { weekStart, assetCode: 'CANDY', rankNo, rewardAmount, status, creditedAt } satisfies DfjcMyReward
}

const readRewardConfig = (value: unknown): DfjcRewardConfigRow[] => {
  ensure(Array.isArray(value) && value.length === TOP, 'rewardConfig')
  const ranks = new Set<number>()
  return value.map(entry => {
    const item = row(entry, 'rewardConfig item')
    const isOwn = item.gameCode === undefined || item.gameCode === 'ZAV'
    ensure(item.assetCode === 'CANDY' && isOwn, 'rewardConfig game/asset')
    const rankNo = integer(item.rankNo, 'rewardConfig.rankNo', 1, TOP)
    const rewardAmount = amount(item.rewardAmount, 'rewardConfig.rewardAmount', 8)
    const enabled = bool(item.enabled, 'rewardConfig.enabled')
    const share = rate(item.ratePercent, 'rewardConfig.ratePercent')
    ensure(!ranks.has(rankNo), 'duplicate rewardConfig rank')
    ranks.add(rankNo)
    return { rankNo, assetCode: 'CANDY', rewardAmount, enabled, ...share }
  })
}

const checkOrder = (ranking: readonly DfjcRankingRow[]) => {
  ensure(new Set(ranking.map(({ userId }) => userId)).size === ranking.length, 'duplicate user')
  ranking.forEach(({ rankNo, totalBet }, at) => {
    const before = ranking[at - 1]
    ensure(rankNo <= TOP && rankNo > (before?.rankNo ?? 0), 'ranking order')
    ensure(!before || compareAmount(totalBet, before.totalBet) <= 0, 'score order')
  })
}

const checkOwnRow = (ranking: readonly DfjcRankingRow[], mine: DfjcRankingRow | null) => {
  const marked = ranking.filter(({ isMe }) => isMe)
  ensure(marked.length <= 1 && (!mine || mine.isMe), 'isMe')
  ensure(!marked[0] || marked[0].userId === mine?.userId, 'myRanking missing/mismatch')
  if (!mine) return
  const listed = ranking.find(({ userId }) => userId === mine.userId)
  ensure(mine.rankNo > TOP || listed !== undefined, 'myRanking missing from top ten')
  const agrees =
    !listed ||
    (listed.isMe &&
      listed.rankNo === mine.rankNo &&
      compareAmount(listed.totalBet, mine.totalBet) === 0 &&
      compareAmount(listed.rewardAmount, mine.rewardAmount) === 0 &&
      listed.rewards.length === mine.rewards.length)
  ensure(agrees, 'myRanking disagrees with ranking')
}

const readPeriod = (reply: Row, type: Period) => {
  const weekStart = monday(reply.weekStart, 'weekStart')
  const startAt = integer(reply.startAt, 'startAt')
  const endAt = integer(reply.endAt, 'endAt')
  const serverTime = integer(reply.serverTime, 'serverTime')
  const thisWeek = gameWeekStart(serverTime)
  const isAsked = startAt === (type === 1 ? thisWeek : gameWeekStart(thisWeek - 1))
  const isWholeWeek = endAt === nextGameWeek(startAt) && parseInstant(`${weekStart}T00:00:00+08:00`) === startAt
  ensure(isAsked && isWholeWeek, 'period bounds')
  return { weekStart, startAt, endAt, serverTime }
}

const poolFields = (reply: Row) => ({
  rewardModel: reply.rewardModel as GameWeeklyRanking['rewardModel'],
  poolAmount: reply.poolAmount as AmountText,
  rewardBaseAmount: reply.rewardBaseAmount,
  poolVersion: String(reply.poolVersion),
  poolUpdatedAt: reply.poolUpdatedAt as string,
})

/** The race's ranking of one week; every part must agree with the others, or none of it is used. */
export const parseDfjcWeeklyRanking = (value: unknown, type: Period): DfjcWeeklyRanking => {
  ensure(type === 1 || type === 2, 'requestedType')
  const reply = row(value, 'ranking')
  try {
    assertPoolRanking(reply)
  } catch {
    throw invalid('pool rewards')
  }
  ensure(reply.gameCode === 'ZAV' && reply.type === type, 'gameCode/type')
  ensure(reply.scoreType === 'TOTAL_BET' && reply.weekBasis === 'SETTLED_AT', 'scoreType/weekBasis')
  const period = readPeriod(reply, type)
  const paysCandy = reply.rewardType === 'CANDY' && reply.rewardAssetCode === 'CANDY'
  ensure(paysCandy && reply.independentRewards === true, 'independent candy rewards')
  const rewardConfirmed = bool(reply.rewardConfirmed, 'rewardConfirmed')
  ensure(type === 2 || !rewardConfirmed, 'current rewardConfirmed')
  const rewardSettlementAt = dateTime(reply.rewardSettlementAt, 'rewardSettlementAt')
  ensure(parseInstant(rewardSettlementAt) === period.endAt, 'rewardSettlementAt')
  const rewardFirstWeek = monday(reply.rewardFirstWeek, 'rewardFirstWeek')
  const hasModel = reply.rewardModel !== undefined
  const week = { type, weekStart: period.weekStart, rewardFirstWeek, rewardConfirmed, hasModel }
  const myReward = readMyReward(reply.myReward, week)
  const enabled = bool(reply.enabled, 'enabled')
  const rewardsEnabled = bool(reply.rewardsEnabled, 'rewardsEnabled')
  ensure(Array.isArray(reply.ranking) && reply.ranking.length <= TOP, 'ranking')
  const ranking = reply.ranking.map(readRow)
  const myRanking = reply.myRanking === null ? null : readRow(reply.myRanking)
  checkOrder(ranking)
  checkOwnRow(ranking, myRanking)
  const rows = myRanking ? [...ranking, myRanking] : ranking
  ensure(type === 2 || enabled || rows.length === 0, 'disabled ranking')
  ensure(hasModel || rewardsEnabled || rows.every(({ rewards }) => !rewards.length), 'disabled row rewards')
  const { assetCodes } = reply
  const counted = hasModel ? ['CANDY'] : ['CANDY', 'GOLD']
  const countsThese = Array.isArray(assetCodes) && assetCodes.length === counted.length
  ensure(countsThese && counted.every(asset => assetCodes.includes(asset)), 'assetCodes')
  return {
    gameCode: 'ZAV',
    ...period,
    type,
    enabled,
    rewardsEnabled,
    scoreType: 'TOTAL_BET',
    scoreLabel: text(reply.scoreLabel, 'scoreLabel'),
    weekBasis: 'SETTLED_AT',
    assetCodes,
    rewardType: 'CANDY',
    rewardAssetCode: 'CANDY',
    independentRewards: true,
    rewardConfirmed,
    rewardSettlementAt,
    rewardFirstWeek,
    myReward,
    ranking,
    myRanking,
    rewardConfig: readRewardConfig(reply.rewardConfig),
    ...(hasModel && poolFields(reply)),
  }
}
