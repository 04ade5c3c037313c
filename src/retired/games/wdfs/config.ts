/*
 * Checks the WDFS configuration and derives its types from the same rules, so that shape and
 * validation can't drift apart. Single fields are checked first, then the race rules are checked
 * against each other. The config takes in those rules as one nested record.
 */
import { isRecord } from '#/core/read/fields'
import { decimalUnits } from '#/core/backend/gameDecimals'
import { flag, isUnique, list, number, oneOf, type Read, record, type Rule, where, whole } from '../../contract/rules'
import { decimal, duration, identity, positive, positiveDecimal, rate, wdfsReader, WDFS_ITEMS } from './fieldRules'
import { WDFS_COMBOS } from './combos'

/** A map with exactly the given keys. */
const keyed =
  <const Key extends string, T>(keys: readonly Key[], rule: Rule<T>): Rule<Record<Key, T>> =>
  (value, at, row) => {
    // The same number of keys, with every expected one present, leaves room for none that is
    // unknown. This needs the given keys to be distinct.
    if (!isRecord(value) || Object.keys(value).length !== keys.length) return at.fail()
    if (!keys.every(key => Object.hasOwn(value, key))) return at.fail()
    return Object.fromEntries(keys.map(key => [key, rule(value[key], at.of(key), row)])) as Record<Key, T>
  }

const RANKS = ['1', '2', '3', '4', '5', '6', '7', '8', '9'] as const
const count = whole(0, 9)
/**
 * Single weights may be 0, but a weighted draw needs at least one above it.
 */
const isAnyAboveZero = (weights: readonly number[]) => weights.some(weight => weight > 0)

/**
 * A duration may be 0, so maxRaceMs rules that out separately. The map rules want an entry for
 * every item, rank and combo, so a new name in those lists makes older configurations fail.
 */
export const rules = record(
  {
    playerCount: oneOf(4),
    handLimit: whole(1, 9),
    initialCards: count,
    trackMeters: positive,
    drawMeters: list(positive, 0, 32),
    rankWeights: where(list(whole(), 9, 9), isAnyAboveZero),
    itemWeights: where(keyed(WDFS_ITEMS, whole()), weights => isAnyAboveZero(Object.values(weights))),
    maxRaceMs: where(duration, ms => ms > 0),
    drawCount: count,
    baseSpeed: positive,
    acceleration: positive,
    deceleration: positive,
    maxCardBoost: number(),
    countdownMs: duration,
    playCooldownMs: duration,
    boostDurationMs: duration,
    finishGraceMs: duration,
    ruleVersion: oneOf('wdfs-rules-v1'),
    maxSelectedCards: whole(1, 8),
    initialRanks: list(whole(1, 9)),
    rankScores: keyed(RANKS, number()),
    comboMultipliers: keyed(WDFS_COMBOS, positive),
    itemChance: number(0, 1),
    guaranteePair: flag,
    initialItemsAllowed: flag,
    cardBoostBase: number(),
    cardBoostPerScore: number(),
    minMultiplier: positive,
    items: keyed(WDFS_ITEMS, record({ durationMs: duration, magnitude: number(), drawCount: count })),
  },
  ({ handLimit, initialCards, drawMeters, trackMeters, maxSelectedCards, initialRanks }, at) => {
    at.must(initialCards <= handLimit, 'initialCards')
    // Draw marks rise strictly between start and finish. On a track of 100, the marks 20, 50 pass,
    // while 20, 20 and 50, 100 fail; an empty list passes.
    const isRising = drawMeters.every((meters, index) => meters < trackMeters && meters > (drawMeters[index - 1] ?? 0))
    at.must(isRising, 'drawMeters')
    at.must(maxSelectedCards <= handLimit, 'maxSelectedCards')
    // Each card of the opening hand has its rank listed, so both counts must match.
    at.must(initialRanks.length === initialCards, 'initialRanks')
  },
)

/**
 * Stakes are compared by their decimal units and not as text, so '1' and '1.0' count as
 * duplicates.
 */
export const config = record({
  playerCount: oneOf(4),
  stakes: where(list(positiveDecimal, 1, 32), stakes => isUnique(stakes.map(decimalUnits))),
  botFillDelayMs: whole(),
  winnerBaseStake: decimal,
  secondBaseStake: decimal,
  payoutRate: rate,
  vireZivaRate: rate,
  tribeRate: rate,
  fountainRate: rate,
  congBaoLossRate: rate,
  botStakeVirtual: flag,
  rules,
  bots: record({ reactionDelayMs: whole(), thinkIntervalMs: whole(1), lookaheadTurns: whole(1) }),
  configVersion: identity,
})

export type WdfsRules = Read<typeof rules>
export type WdfsConfig = Read<typeof config>
export const parseWdfsConfig = wdfsReader('config', config)
