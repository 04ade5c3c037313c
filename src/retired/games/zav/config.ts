/*
 * Holds the rules for the game's configuration and for its recent history, which the public state
 * reuses and which can also be read on their own. Beyond the shape of each field, they check that
 * values fit together: payouts match the constants here, counts add up and races come in order.
 */
import { decimalUnits } from '#/core/backend/gameDecimals'

import { isUnique, list, named, oneOf, type Read, record, where, whole } from '../../contract/rules'
import {
  amount,
  game,
  gems,
  isEqual,
  nullableTime,
  ranking,
  roundId,
  stake,
  text,
  time,
  TOTALS,
  zavReader,
} from './fieldRules'

export const PAYOUTS = { champion: '5.7', 'not-champion': '1.16' } as const

/**
 * The multiplier is compared in decimal units, not as text, with the constant for its mode.
 * Changing PAYOUTS also changes what settled items must show.
 */
const payout = (mode: keyof typeof PAYOUTS) =>
  named(
    'payoutMultipliers',
    where(amount, multiplier => isEqual(multiplier, PAYOUTS[mode])),
  )
const yes = named('limits', oneOf(true))

/**
 * runnerIds must be exactly 1 to 6 in ascending order, although the ranking rule alone would take
 * them in any order.
 */
export const config = record({
  assetCode: named('config asset/payout', gems),
  /** A winning stake pays stake times multiplier in all. */
  payoutIncludesStake: named('config asset/payout', oneOf(true)),
  runnerIds: where(ranking, ids => ids.every((id, index) => id === index + 1)),
  betAmounts: where(list(stake, 1), stakes => isUnique(stakes.map(decimalUnits))),
  payoutMultipliers: record({ champion: payout('champion'), 'not-champion': payout('not-champion') }),
  limits: record({
    ...TOTALS,
    scope: named('limits', oneOf('USER_ROUND_OPTION')),
    allowMultipleOptions: yes,
    allowBothModes: yes,
    allowAppend: yes,
  }),
  ruleVersion: text,
  bettingSeconds: whole(1),
  raceSeconds: whole(1),
  resultSeconds: whole(),
})
export type ZavConfig = Read<typeof config>
export const parseZavConfig = zavReader('config', config)

export const championStats = record(
  {
    scope: named('championStats.scope', oneOf('LAST_100_SETTLED')),
    sampleSize: whole(0, 100),
    counts: named('championStats.counts', list(named('championStats.count', whole(0, 100)), 6, 6)),
    fromAt: named('championStats.fromAt', nullableTime),
    toAt: named('championStats.toAt', nullableTime),
  },
  ({ sampleSize, counts, fromAt, toAt }, at) => {
    // The six counts share out the sample: a sampleSize of 3 fits counts of 1, 0, 2, 0, 0, 0.
    at.must(counts.reduce((sum, count) => sum + count, 0) === sampleSize, 'championStats.sum')
    const isSpan = fromAt !== null && toAt !== null && fromAt <= toAt
    // An empty sample has no time span, so both ends must be null; otherwise both are needed, in
    // order.
    at.must(sampleSize === 0 ? fromAt === null && toAt === null : isSpan, 'championStats.time')
  },
)

/**
 * In recentRaces, settledAt may repeat but not rise: 300, 200, 200 passes and 200, 300 fails. The
 * first race is compared with Infinity, so it has no limit.
 */
const recentRace = record({ roundId, roundNumber: text, settledAt: time, ranking })

/** Newest first. */
export const recentRaces = named(
  'recentRaces.order',
  where(
    named('recentRaces', list(recentRace, 0, 10)),
    races =>
      isUnique(races.map(race => race.roundId)) &&
      races.every(({ settledAt }, index) => settledAt <= (races[index - 1]?.settledAt ?? Infinity)),
  ),
)

export const parseZavRecentReply = zavReader(
  'object',
  record({ gameCode: game, serverTime: time, races: recentRaces, championStats }),
)
