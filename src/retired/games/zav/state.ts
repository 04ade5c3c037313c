/*
 * Checks the public state of the game: its configuration, opening hours, history and current
 * round. The round is the demanding part, because its phase decides whether a plan and a result
 * must, may or must not be there. The plan goes through the replay's own validation, so an
 * accepted round can be replayed.
 */
import { isRecord } from '#/core/read/fields'

import { flag, named, nullable, oneOf, type Read, record, type Rule, whole } from '../../contract/rules'
import { championStats, config, recentRaces } from './config'
import { game, longText, nullableTime, ranking, roundId, text, time, zavReader } from './fieldRules'
import { validateZavRacePlan, type ZavRacePlan } from './racePlan'

/**
 * A plan for another length is refused, even if it is consistent in itself.
 */
const TRACK_LENGTH = 600

/** Only a cancelled race may end without a champion. */
export const placing = (isCancelled: boolean) => {
  const maybe = <T>(rule: Rule<T>): Rule<T | null> => (isCancelled ? nullable(rule) : rule)
  return { ranking: maybe(ranking), championId: maybe(whole(1, 6)) }
}

const resultOf = (isCancelled: boolean) =>
  record({ ...placing(isCancelled), finishedAt: nullableTime, settledAt: nullableTime }, (result, at) =>
    at.must((result.ranking?.[0] ?? null) === result.championId, 'result.championId'),
  )

/**
 * The third argument is the round that holds the result; its phase decides whether ranking and
 * champion may be null.
 */
const raceResult: Rule<Read<ReturnType<typeof resultOf>>> = (value, at, round) =>
  resultOf(round.phase === 'CANCELLED')(value, at, round)

/**
 * Puts the reply's serverTime into a copy of the plan, replacing one that the plan may bring
 * along, and validates that copy.
 */
const planAt =
  (serverTime: unknown): Rule<ZavRacePlan> =>
  (value, at) => {
    try {
      return validateZavRacePlan(isRecord(value) ? { ...value, serverTime } : value)
    } catch {
      // Which rule the plan broke is for the replay alone.
      return at.fail()
    }
  }

/**
 * The time is passed in because the round has no field for it; publicState takes it from the raw
 * reply around the round.
 */
const roundAt = (serverTime: unknown) =>
  record(
    {
      phase: oneOf('BETTING', 'RACING', 'SETTLING', 'SETTLED', 'CANCELLED'),
      roundId,
      betOpenAt: time,
      betCloseAt: time,
      startAt: time,
      finishAt: time,
      plan: nullable(planAt(serverTime)),
      result: nullable(raceResult),
      roundNumber: text,
      revision: whole(1),
      ruleVersion: text,
      nextRoundAt: nullableTime,
    },
    ({ phase, plan, result, startAt, finishAt, ...round }, at) => {
      const { betOpenAt, betCloseAt } = round
      // Betting may close at the very moment the race starts, but not after it.
      at.must(betOpenAt < betCloseAt && betCloseAt <= startAt && startAt < finishAt, 'round.time')
      if (plan) {
        const isOwn = plan.roundId === round.roundId && plan.startAt === startAt && plan.trackLength === TRACK_LENGTH
        // finishMs counts from the start, so each runner must be done within finishAt - startAt.
        const isInTime = plan.runners.every(({ finishMs }) => finishMs <= finishAt - startAt)
        at.must(isOwn && isInTime, 'plan.round/time')
      }
      // Before betting closes, a plan or result would give away the winner. RACING, SETTLING and
      // SETTLED need both, while a cancelled round may have either or neither.
      at.must(phase !== 'BETTING' || (!plan && !result), 'BETTING must not disclose plan/result')
      at.must(phase === 'BETTING' || phase === 'CANCELLED' || (!!plan && !!result), 'missing race plan/result')
      // The orders are compared only if both are there; a cancelled result may have no ranking.
      const isAgreed = !plan || !result?.ranking || result.ranking.join() === plan.ranking.join()
      at.must(isAgreed, 'plan/result ranking')
    },
  )

export type ZavRound = Read<ReturnType<typeof roundAt>>
/**
 * For a round that comes without the public state around it, so the caller supplies the server
 * time.
 */
export const parseZavRound = (value: unknown, serverTime: number) => zavReader('round', roundAt(serverTime))(value)

/**
 * Puts openingHours in front of the field's name in errors, so that enabled here isn't mistaken
 * for the game's own flag.
 */
const inHours = <T>(name: string, rule: Rule<T>) => named(`openingHours.${name}`, rule)

const openingHours = record({
  enabled: inHours('enabled', flag),
  open: inHours('open', flag),
  startTime: inHours('startTime', text),
  endTime: inHours('endTime', text),
  timeZone: inHours('timeZone', text),
  opensAtMillis: nullableTime,
  closesAtMillis: nullableTime,
  nextOpensAtMillis: nullableTime,
  remainingMs: nullableTime,
  message: inHours('message', text),
})

/** What the page shows to everybody. */
export const publicState = record(
  {
    gameCode: game,
    gameId: oneOf(13),
    serverTime: time,
    config,
    round: nullable<ZavRound>((value, at, row) => roundAt(row.serverTime)(value, at, row)),
    openingHours,
    gameName: text,
    enabled: flag,
    ready: flag,
    maintenanceMessage: nullable(longText),
    championStats,
    recentRaces,
  },
  ({ round, config: { ruleVersion } }, at) =>
    at.must(!round || round.ruleVersion === ruleVersion, 'config/round ruleVersion'),
)

export type ZavPublicState = Read<typeof publicState>
/**
 * Also demands that the current round and the configuration have the same ruleVersion, so a round
 * isn't shown with the limits and payouts of other rules.
 */
export const parseZavPublicState = zavReader('object', publicState)
