/*
 * Checks and reshapes weekly ranking replies before a game uses them. Positions may arrive as
 * digits and are turned into numbers; a reply that names a reward model must also pass strict
 * rules on its pool, its reward config and its rows. Amounts and rates stay decimal text and are
 * compared as bigint units, so no rounding enters. The asserting functions throw, while
 * `matchesRankingRequest` turns such a failure into false. Further helpers choose the newest prize
 * pool and recognise a busy server or a push that credits the user's reward.
 */
import { decimalUnits } from '#/core/backend/gameDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { errorCode } from '#/core/journal/codedError'
import { idText, isRecord, isWhole } from '#/core/read/fields'
import type { ServerRecord } from '#/core/session/types'
import { parseInstant } from '#/core/time/instant'

export type WeeklyRewardStatus = 'ESTIMATED' | 'PENDING' | 'CREDITED' | 'NOT_AWARDED' | 'NOT_STARTED'

/** As the server sends it. What no check names here, the games read with care. */
export interface WeeklyRankingRow {
  rankNo: number
  userId?: unknown
  nickname?: unknown
  avatarUrl?: unknown
  totalBet?: unknown
  isMe?: unknown
  rewardAmount?: AmountText
  ratePercent?: AmountText
  [field: string]: unknown
}

export interface GameWeeklyRanking {
  gameCode: string
  /** 1 this week, 2 last week. */
  type: number
  enabled: boolean
  serverTime: number
  startAt?: number | string | null
  endAt?: number | string | null
  ranking: WeeklyRankingRow[]
  myRanking?: WeeklyRankingRow | null
  myReward?: {
    status: WeeklyRewardStatus
    rewardAmount: AmountText
    rankNo?: number | null
    creditedAt?: string | null
  }
  myImmunity?: unknown
  rewardSettlementAt?: string
  rewardFirstWeek?: string
  /** Without one the ranking has no candy rewards, and none of the pool's fields. */
  rewardModel?: 'POOL_PERCENT' | 'LEGACY'
  poolAmount?: AmountText
  poolVersion?: number | string
  poolUpdatedAt?: string
  [field: string]: unknown
}

/**
 * Unsigned plain decimals: "12.50" passes, while "-1", ".5" and "1e3" don't.
 */
const AMOUNT = /^\d{1,38}(\.\d{1,18})?$/
const POOL_TIME = /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d+)?$/
const RANKS = 10
const WHOLE_PERCENT = decimalUnits('100')
const REWARD_STATES: readonly unknown[] = ['ESTIMATED', 'PENDING', 'CREDITED', 'NOT_AWARDED', 'NOT_STARTED']

const isAmount = (value: unknown): value is AmountText => typeof value === 'string' && AMOUNT.test(value)
const isList = (value: unknown, length: number) => Array.isArray(value) && value.length === length

/** A position, which long replies also send as digits. */
export const rankingNumber = (value: unknown): number => {
  // "12" becomes 12. "012" doesn't match, stays text and goes to the check as it is.
  const position = typeof value === 'string' && /^[1-9]\d{0,15}$/.test(value) ? Number(value) : value
  if (!isWhole(position, 1)) throw new Error('Invalid ranking position')
  return position
}

/**
 * Gives back the very same row when nothing changed; `normalizeRankingNumbers` tells by identity
 * whether it needs a new reply.
 */
const withNumber = <Row extends ServerRecord>(row: Row): Row => {
  const rankNo = rankingNumber(row.rankNo)
  return rankNo === row.rankNo ? row : { ...row, rankNo }
}

/** The reply with its positions as numbers; the same object when they already were. */
export const normalizeRankingNumbers = <Reply extends ServerRecord>(reply: Reply): Reply => {
  const { myRanking, myReward } = reply
  // `ranking` has to be an array already, and one bad position makes the whole call throw.
  const ranking = (reply.ranking as ServerRecord[]).map(withNumber)
  const mine = isRecord(myRanking) ? withNumber(myRanking) : (myRanking ?? null)
  // A reward may come without a position, so a null or missing one is left alone instead of
  // failing.
  const reward = isRecord(myReward) && myReward.rankNo != null ? withNumber(myReward) : myReward
  const isSame =
    ranking.every((row, at) => row === (reply.ranking as ServerRecord[])[at]) &&
    mine === (myRanking ?? null) &&
    reward === myReward
  // An unchanged reply keeps its identity. In a copy a missing `myRanking` becomes null, but a
  // missing `myReward` doesn't turn up as an undefined field.
  return isSame ? reply : { ...reply, ranking, myRanking: mine, ...(reward !== undefined && { myReward: reward }) }
}

/**
 * A missing rate counts as zero where it is optional, but one that is given is checked either way:
 * "100" passes, "100.01" and null throw.
 */
const rateOf = ({ ratePercent }: ServerRecord, isRequired: boolean) => {
  if (ratePercent === undefined && !isRequired) return 0n
  if (!isAmount(ratePercent) || decimalUnits(ratePercent) > WHOLE_PERCENT) throw new Error('Invalid reward rate')
  return decimalUnits(ratePercent)
}

/**
 * Tests the parts that both models share. The config must have exactly ten entries, while the
 * ranking may have fewer rows. The pool's time carries no offset, so it is read as +08:00; the
 * pattern tests only its shape, which a thirteenth month would also fit, hence the test for a
 * finite instant.
 */
const isPool = ({ myReward, ...reply }: ServerRecord) =>
  (reply.rewardModel === 'POOL_PERCENT' || reply.rewardModel === 'LEGACY') &&
  reply.rewardType === 'CANDY' &&
  reply.rewardAssetCode === 'CANDY' &&
  reply.independentRewards === true &&
  isList(reply.assetCodes, 1) &&
  (reply.assetCodes as unknown[])[0] === 'CANDY' &&
  isAmount(reply.poolAmount) &&
  isAmount(reply.rewardBaseAmount) &&
  idText(reply.poolVersion, 0) !== null &&
  typeof reply.poolUpdatedAt === 'string' &&
  POOL_TIME.test(reply.poolUpdatedAt) &&
  Number.isFinite(parseInstant(reply.poolUpdatedAt, '+08:00')) &&
  isList(reply.rewardConfig, RANKS) &&
  Array.isArray(reply.ranking) &&
  reply.ranking.length <= RANKS &&
  isRecord(myReward) &&
  isAmount(myReward.rewardAmount) &&
  myReward.assetCode === 'CANDY' &&
  REWARD_STATES.includes(myReward.status)

/**
 * `isPool` has already made sure of ten entries. As their ranks must be whole, from 1 to 10 and
 * all different, each rank occurs exactly once.
 */
const assertRewardConfig = (entries: unknown[], needsRate: boolean) => {
  const ranks = new Set<unknown>()
  let total = 0n
  for (const entry of entries) {
    const isValid =
      isRecord(entry) &&
      isWhole(entry.rankNo, 1, RANKS) &&
      !ranks.has(entry.rankNo) &&
      entry.assetCode === 'CANDY' &&
      isAmount(entry.rewardAmount) &&
      typeof entry.enabled === 'boolean'
    if (!isValid) throw new Error('Invalid reward config')
    ranks.add(entry.rankNo)
    const rate = rateOf(entry, needsRate)
    // A disabled entry needs a valid rate too but adds nothing: 60 and 50 fail together at 110,
    // yet pass at 60 if the second is disabled.
    if (entry.enabled) total += rate
  }
  if (total > WHOLE_PERCENT) throw new Error('Invalid reward total')
}

/** Fails when a ranking names a reward model and breaks one of its rules. */
export const assertPoolRanking = (reply: unknown): void => {
  if (!isRecord(reply)) throw new Error('Invalid ranking')
  // Only a missing model marks a plain ranking. A null one goes on and fails as a pool.
  if (reply.rewardModel === undefined) return
  if (!isPool(reply)) throw new Error('Invalid pool ranking')
  const needsRate = reply.rewardModel === 'POOL_PERCENT'
  assertRewardConfig(reply.rewardConfig as unknown[], needsRate)
  // The user's own row is held to the same rules as the listed ones; a user without a row is fine.
  for (const row of [...(reply.ranking as unknown[]), ...(reply.myRanking ? [reply.myRanking] : [])]) {
    if (!isRecord(row) || !isAmount(row.rewardAmount)) throw new Error('Invalid row reward')
    rateOf(row, needsRate)
  }
}

/** Whether a reply can be used, and answers what was asked. */
export const matchesRankingRequest = (reply: unknown, gameCode: string, type: number): reply is GameWeeklyRanking => {
  try {
    assertPoolRanking(reply)
  } catch {
    // Which rule it broke is nobody's concern here.
    return false
  }
  // For a ranking without a model the assertion tested only that it is a record, so the basic
  // fields are tested here. Comparing code and type keeps an answer for another game or week out.
  // The rows of a plain ranking aren't looked at.
  return (
    isRecord(reply) &&
    reply.gameCode === gameCode &&
    reply.type === type &&
    Array.isArray(reply.ranking) &&
    typeof reply.enabled === 'boolean' &&
    Number.isFinite(reply.serverTime)
  )
}

type Pool = Pick<GameWeeklyRanking, 'rewardModel' | 'poolVersion' | 'poolAmount'>

/** The reply with the newest prize pool; of two equal ones the later in the list. */
export const latestRankingPool = <Reply extends Pool>(
  replies: readonly (Reply | null | undefined)[],
): Reply | undefined => {
  // BigInt compares digits and numbers alike by value, so "10" is newer than 9, and long versions
  // lose no digits. It throws for text that isn't a whole number, so versions should be checked
  // before they get here.
  const version = ({ poolVersion = 0 }: Pool) => BigInt(poolVersion)
  let newest: Reply | undefined
  for (const reply of replies) {
    // Replies without a model, version or amount can't compete, not even when they are the only
    // ones.
    if (!reply?.rewardModel || reply.poolVersion === undefined || reply.poolAmount === undefined) continue
    if (!newest || version(reply) >= version(newest)) newest = reply
  }
  return newest
}

export const rankingIsBusy = (error: unknown): boolean => errorCode(error) === 'SERVER_BUSY'
export const rankingBusyMessage = '排行榜正在更新，稍后自动重试'

/** The business number under which a push credits the user's weekly reward; null for every other change of a balance. */
export const weeklyRewardBusinessNo = (data: unknown, userId: number | string | null | undefined): string | null => {
  if (!isRecord(data) || userId == null) return null
  const isOwnReward =
    data.assetCode === 'CANDY' &&
    data.changeType === 'WEEKLY_RANK_REWARD' &&
    String(data.userIdText ?? data.userId) === String(userId)
  return isOwnReward && typeof data.businessNo === 'string' && data.businessNo ? data.businessNo : null
}
