/*
 * Reads the weekly-ranking replies of two games into checked values, or throws the error of the
 * game concerned. One builder, rankingOf, makes the rules for rows, rewards and the player's own
 * row, and each game supplies its score fields and amount format. Each parser reads the same reply
 * several times with different rules and merges the parts, with later parts winning. The games
 * differ when a ranking is closed: GZQS throws its unavailable error, while BXXZ returns an empty
 * ranking.
 */
import { isRecord } from '#/core/read/fields'
import { parseInstant } from '#/core/time/instant'

import {
  contract,
  flag,
  isUnique,
  list,
  matching,
  nullable,
  nullish,
  oneOf,
  optional,
  type Read,
  record,
  type Rule,
  text,
  where,
  whole,
} from '../contract/rules'

/**
 * Limits the length of a ranking, the length of a reward list and the highest rank that can carry
 * a reward.
 */
const TOP = 10

/** Two closed games have weekly rankings of one form; each fails in its own words. */
const rankingError = (name: string, code: string, message: string) =>
  class extends Error {
    override readonly name = name
    readonly code = code

    constructor() {
      super(message)
    }
  }

/**
 * Each call to rankingError makes a class of its own, so instanceof tells these errors apart as
 * well as their codes do.
 */
export const GzqsWeeklyRankingUnavailableError = rankingError(
  'GzqsWeeklyRankingUnavailableError',
  'GZQS_RANKING_UNAVAILABLE',
  '逃生周榜暂时无法读取，请稍后重试',
)
export const GzqsWeeklyRankingInvalidResponseError = rankingError(
  'GzqsWeeklyRankingInvalidResponseError',
  'GZQS_RANKING_INVALID_RESPONSE',
  '逃生周榜数据暂时无法读取，请稍后重试',
)
export const BxxzWeeklyRankingUnavailableError = rankingError(
  'BxxzWeeklyRankingUnavailableError',
  'BXXZ_RANKING_UNAVAILABLE',
  '恶意收购排行榜暂未开放',
)
export const BxxzWeeklyRankingInvalidResponseError = rankingError(
  'BxxzWeeklyRankingInvalidResponseError',
  'BXXZ_RANKING_INVALID_RESPONSE',
  '恶意收购排行榜数据暂时无法读取，请稍后重试',
)

/** A week is named by its Monday. */
const weekStart = where(matching(/^\d{4}-\d\d-\d\d$/), day => {
  // The day is read as UTC midnight and its weekday is taken in UTC too, so the machine's time
  // zone can't shift it. 2026-09-14 gives 1, a Monday, and passes; 2026-09-15 gives 2 and fails.
  const at = parseInstant(`${day}T00:00Z`)
  return Number.isFinite(at) && new Date(at).getUTCDay() === 1
})

const rewardsOf = (gameCode: string, amount: Rule<string>) =>
  where(
    list(
      record({
        gameCode: optional(oneOf(gameCode)),
        rankNo: whole(1, TOP),
        assetCode: oneOf('GEM'),
        rewardAmount: amount,
        enabled: flag,
      }),
      0,
      TOP,
    ),
    rewards => isUnique(rewards.map(({ rankNo }) => rankNo)),
  )

/** The ranking's fields, given how a game scores: the parts that every game has, and its rows with their scores. */
const rankingOf = <Score extends Record<string, Rule<unknown>>>(
  gameCode: string,
  amount: Rule<string>,
  score: Score,
) => {
  const rewards = rewardsOf(gameCode, amount)
  // rankNo has no upper limit here because the same row rule reads myRanking, where a player may
  // stand at 57. The limit for listed rows is checked below.
  const person = {
    rankNo: whole(1),
    userId: whole(1),
    userNo: text(0),
    nickname: nullish(text(0)),
    avatarUrl: nullish(text(0)),
    isMe: flag,
    rewards,
  }
  // Reads one value twice, for the person and for the score, and merges both, since the score
  // fields depend on the game.
  const row: Rule<Read<ReturnType<typeof record<typeof person>>> & Read<ReturnType<typeof record<Score>>>> = (
    value,
    at,
    all,
  ) => {
    const who = record(person)(value, at, all)
    // A row may only carry the reward for its own rank. As ranks within a reward list are unique
    // and end at 10, a row has at most one reward, and a player at rank 57 has none.
    at.must(
      who.rewards.every(({ rankNo }) => rankNo === who.rankNo),
      'rewards',
    )
    return { ...who, ...record(score)(value, at, all) }
  }
  return record(
    { rewardsEnabled: flag, ranking: list(row, 0, TOP), myRanking: nullable(row), rewardConfig: rewards },
    ({ rewardsEnabled, ranking, myRanking, rewardConfig }, at) => {
      // Ranks and users must not repeat, and at most one row may be the player's own. Ranks may
      // have gaps, and their order isn't checked.
      const areRows =
        ranking.every(({ rankNo }) => rankNo <= TOP) &&
        isUnique(ranking.map(({ rankNo }) => rankNo)) &&
        isUnique(ranking.map(({ userId }) => userId)) &&
        ranking.filter(({ isMe }) => isMe).length <= 1
      // A null myRanking passes, because undefined is not false; a row there that isn't marked
      // isMe is refused.
      at.must(areRows && myRanking?.isMe !== false, 'ranking')
      // Gathers the configured rewards and those of each row, the player's own included. With
      // rewards switched off, a single entry in one of these lists refuses the reply.
      const given = [rewardConfig, ...[...ranking, ...(myRanking ? [myRanking] : [])].map(person => person.rewards)]
      at.must(rewardsEnabled || given.every(list => list.length === 0), 'rewards')
    },
  )
}

const gzqs = rankingOf('GZQS', matching(/^\d+(\.\d+)?$/), {
  escapedAmount: matching(/^\d+(\.\d+)?$/),
  escapeCount: whole(),
  reachedAt: text(0),
})
const gzqsHead = record({ weekStart, scoreLabel: text(0) })
const readGzqs = contract({ error: () => new GzqsWeeklyRankingInvalidResponseError() })

const isGzqsOpen = ({ enabled, rewardsEnabled, scoreType, independentRewards }: Record<string, unknown>) =>
  enabled === true && typeof rewardsEnabled === 'boolean' && scoreType === 'ESCAPED_GEM' && independentRewards === true

export const parseGzqsWeeklyRankingResponse = (reply: unknown, type: number) => {
  // This must run before the contract reads, which would report a closed ranking as an invalid
  // response. A reply for another game skips it and fails on gameCode below.
  if (isRecord(reply) && reply.gameCode === 'GZQS' && !isGzqsOpen(reply)) throw new GzqsWeeklyRankingUnavailableError()
  // The week type must be the one asked for: a reply of type 2 to a request for type 1 is refused,
  // although 2 is in range.
  const asked = record({ gameCode: oneOf('GZQS'), type: where(whole(1, 2), week => week === type) })
  return {
    ...readGzqs('reply', asked)(reply),
    ...readGzqs('reply', gzqsHead)(reply),
    enabled: true,
    scoreType: 'ESCAPED_GEM' as const,
    independentRewards: true,
    ...readGzqs('reply', gzqs)(reply),
  }
}

/**
 * Unlike the GZQS amounts, these allow no leading zeros: '0', '7' and '0.5' pass, '007' doesn't.
 */
const bxxzAmount = matching(/^(0|[1-9]\d*)(\.\d+)?$/)
const bxxz = rankingOf('BXXZ', bxxzAmount, {
  totalBet: bxxzAmount,
  roundCount: whole(),
  reachedAt: where(text(), time => Number.isFinite(parseInstant(time, '+08:00'))),
})
const bxxzHead = record({
  weekStart,
  scoreLabel: text(),
  scoreType: oneOf('TOTAL_BET'),
  independentRewards: optional(oneOf(true)),
})
const readBxxz = contract({ error: () => new BxxzWeeklyRankingInvalidResponseError() })

/** A ranking that is switched off is an answer too: an empty one. */
const BXXZ_OFF = { weekStart: null, scoreType: 'TOTAL_BET' as const, scoreLabel: '累计投入宝石' }

export const parseBxxzWeeklyRankingResponse = (reply: unknown, type: number) => {
  const asked = record({ gameCode: oneOf('BXXZ'), type: where(whole(1, 2), week => week === type), enabled: flag })
  const head = readBxxz('reply', asked)(reply)
  const ranking = readBxxz('reply', bxxz)(reply)
  // rewardConfig needs no check here, since rankingOf already demands empty reward lists when
  // rewardsEnabled is false.
  const isEmpty = !ranking.rewardsEnabled && !ranking.ranking.length && !ranking.myRanking
  if (!head.enabled && !isEmpty) throw new BxxzWeeklyRankingInvalidResponseError()
  // The week and score fields are read only from an open ranking. A closed one gets fixed values,
  // whatever its reply holds there.
  const score = head.enabled ? readBxxz('reply', bxxzHead)(reply) : BXXZ_OFF
  return { ...head, ...score, independentRewards: true, ...ranking }
}

/**
 * Only a literal true opens a ranking; a missing flag, 1 or 'true' leaves it closed.
 */
const isRankingOpen = (config: unknown): config is Record<string, unknown> =>
  isRecord(config) && config.rankingEnabled === true

export const isBxxzWeeklyRankingAvailable = (config: unknown) => isRankingOpen(config)
/**
 * The rewards flag may be true or false, but it has to be present as a boolean.
 */
export const isGzqsWeeklyRankingAvailable = (config: unknown) =>
  isRankingOpen(config) && typeof config.rankingRewardsEnabled === 'boolean'
