import { decimalUnits } from '#/core/backend/gameDecimals'
import type { AmountText } from '#/core/backend/walletAmounts'
import { isRecord, isWhole } from '#/core/read/fields'

import {
  type AnyDfjcMode,
  dfjcSides,
  modesOf,
  type OptionAmounts,
  readOptionAmounts,
  readRanking,
  type RunnerCount,
} from './options'
import { ensure, isDecimal, type RaceFields, raceFields } from './raceFields'

export type RaceAsset = 'CANDY' | 'GOLD'
/** Races with six cars were also played for gems. */
export type AnyRaceAsset = RaceAsset | 'GEM'

const assets = ['CANDY', 'GOLD'] as const
const olderAssets = [...assets, 'GEM'] as const

export const readAsset = (row: RaceFields, withGem: boolean): AnyRaceAsset =>
  row.oneOf<AnyRaceAsset>('assetCode', withGem ? olderAssets : assets)

export interface DfjcConfig {
  runnerIds: number[]
  modes: AnyDfjcMode[]
  assetCodes: AnyRaceAsset[]
  betAmounts: AmountText[]
  allowCustomBetAmount: false
  payoutMultipliers: Partial<Record<AnyDfjcMode, AmountText>>
  sides: { size: ('small' | 'big')[]; parity: ('odd' | 'even')[] }
  ruleVersion: string
  /** The most that one player may put on each option in a round. */
  limits: OptionAmounts
}

const readModes = (row: RaceFields, count: RunnerCount): AnyDfjcMode[] => {
  const all = modesOf(count)
  if (count === 6 && row.isAbsent('modes')) return [...all]
  const modes = row.values('modes').map(mode => raceFields({ mode }, 'mode').oneOf('mode', all))
  ensure(modes.length === all.length && new Set(modes).size === all.length, 'modes')
  return modes
}

const readAssets = (row: RaceFields, count: RunnerCount): AnyRaceAsset[] => {
  const isOlder = count === 6
  const codes = isOlder && row.isAbsent('assetCodes') ? [row.record.assetCode] : row.values('assetCodes')
  const known = codes.map(assetCode => readAsset(raceFields({ assetCode }, 'assetCode'), isOlder))
  const isComplete = known.length > 0 && new Set(known).size === known.length
  ensure(isComplete && (isOlder || assets.every(asset => known.includes(asset))), 'assetCodes')
  return known
}

const readStakes = (row: RaceFields): AmountText[] => {
  const amounts = row.values('betAmounts')
  ensure(amounts.every(isDecimal), 'betAmounts')
  const units = amounts.map(decimalUnits)
  ensure(units.every(amount => amount > 0n) && new Set(units).size === units.length, 'betAmounts')
  return amounts
}

const checkSides = (value: unknown) => {
  const isList = Array.isArray(value)
  ensure(isList || isRecord(value), 'sides')
  for (const mode of ['size', 'parity'] as const) {
    const given: unknown = isList ? value : value[mode]
    ensure(Array.isArray(given) && dfjcSides[mode].every(side => given.includes(side)), `sides.${mode}`)
  }
}

export const readConfig = (value: unknown): DfjcConfig => {
  const row = raceFields(value, 'config')
  const runnerIds = readRanking(row.record.runnerIds)
  ensure(
    runnerIds.every((id, at) => id === at + 1),
    'config.runnerIds',
  )
  const count = runnerIds.length as RunnerCount
  const modes = readModes(row, count)
  const assetCodes = readAssets(row, count)
  const betAmounts = readStakes(row)
  ensure(
    row.record.allowCustomBetAmount === undefined || row.record.allowCustomBetAmount === false,
    'allowCustomBetAmount',
  )
  const multipliers = raceFields(row.record.payoutMultipliers, 'payoutMultipliers').record
  const payoutMultipliers: DfjcConfig['payoutMultipliers'] = {}
  for (const mode of modesOf(count)) {
    const multiplier = multipliers[mode]
    ensure(isDecimal(multiplier), 'payoutMultipliers')
    payoutMultipliers[mode] = multiplier
  }
  if (count === 10) checkSides(row.record.sides)
  return {
    runnerIds,
    modes,
    assetCodes,
    betAmounts,
    allowCustomBetAmount: false,
    payoutMultipliers,
    sides: count === 10 ? { size: [...dfjcSides.size], parity: [...dfjcSides.parity] } : { size: [], parity: [] },
    ruleVersion: row.filled('ruleVersion'),
    limits: readOptionAmounts(row.record.limits, count),
  }
}

/** Milliseconds since the start, and the distance from 0 to 600. */
export type PlanPoint = readonly [ms: number, distance: number]

export interface PlanRunner {
  id: number
  finishMs: number
  points: PlanPoint[]
}

export interface PlanProp {
  /** The car whose lane it lies on. */
  lane: number
  type: string
  atMs: number
  endMs: number
  distance: number
}

export interface DfjcRacePlan {
  ranking: number[]
  runners: PlanRunner[]
  props: PlanProp[]
}

export const COURSE = 600

const isDistance = (value: unknown): value is number => typeof value === 'number' && value >= 0 && value <= COURSE

const readPoint = (point: unknown): PlanPoint => {
  ensure(Array.isArray(point) && point.length === 2, 'point')
  const [ms, distance]: unknown[] = point
  ensure(isWhole(ms), 'point time')
  ensure(isDistance(distance), 'distance')
  return [ms, distance]
}

const readRunner = (row: RaceFields, count: RunnerCount): PlanRunner => {
  const id = raceFields({ runnerId: row.record.id }, 'runner').integer('runnerId', 1, count)
  const finishMs = row.integer('finishMs', 1)
  const points = row.values('points').map(readPoint)
  const [start] = points
  const end = points.at(-1)
  const isWholeCourse = start?.[0] === 0 && start[1] === 0 && end?.[0] === finishMs && end[1] === COURSE
  const leadsOn = points.every(([ms, distance], at) => {
    const before = points[at - 1]
    return !before || (ms > before[0] && distance >= before[1])
  })
  ensure(points.length >= 2 && isWholeCourse && leadsOn, 'points')
  return { id, finishMs, points }
}

const readPlan = (value: unknown, count: RunnerCount): DfjcRacePlan => {
  const row = raceFields(value, 'plan')
  const ranking = readRanking(row.record.ranking, count)
  const runners = row.rows('runners', 'runner', runner => readRunner(runner, count))
  const finishes = new Map(runners.map(({ id, finishMs }) => [id, finishMs]))
  ensure(runners.length === count && finishes.size === count, 'runners')
  const order = ranking.map(id => finishes.get(id) ?? 0)
  ensure(
    order.every((ms, at) => ms >= (order[at - 1] ?? 0)),
    'finish order',
  )
  const props = row.rows('props', 'prop', prop => {
    const lane = prop.integer('lane', 1, count)
    const atMs = prop.integer('atMs')
    const endMs = prop.integer('endMs', atMs, finishes.get(lane))
    ensure(typeof prop.record.type === 'string' && prop.record.type !== '', 'prop type')
    ensure(isDistance(prop.record.distance), 'distance')
    return { lane, type: prop.record.type, atMs, endMs, distance: prop.record.distance }
  })
  return { ranking, runners, props }
}

export const dfjcPhases = ['BETTING', 'RACING', 'SETTLING', 'SETTLED', 'CANCELLED'] as const
export type DfjcPhase = (typeof dfjcPhases)[number]

export interface DfjcResult {
  ranking: number[] | null
  championId: number | null
  finishedAt: number | null
  settledAt: number | null
}

/** One race; its times are the server's. */
export interface DfjcRound {
  roundId: string
  /** As users see it. */
  roundNumber: string
  ruleVersion: string
  revision: number
  phase: DfjcPhase
  betCloseAt: number
  startAt: number
  finishAt: number
  nextRoundAt: number | null
  plan: DfjcRacePlan | null
  result: DfjcResult | null
}

const readResult = (value: unknown, count: RunnerCount): DfjcResult => {
  const row = raceFields(value, 'result')
  return {
    ranking: row.isAbsent('ranking') ? null : readRanking(row.record.ranking, count),
    championId: row.isAbsent('championId') ? null : row.integer('championId', 1, count),
    finishedAt: row.time('finishedAt'),
    settledAt: row.time('settledAt'),
  }
}

export const readRound = (value: unknown, config: DfjcConfig): DfjcRound => {
  const count = config.runnerIds.length as RunnerCount
  const row = raceFields(value, 'round')
  const phase = row.oneOf('phase', dfjcPhases)
  const plan = row.isAbsent('plan') ? null : readPlan(row.record.plan, count)
  const result = row.isAbsent('result') ? null : readResult(row.record.result, count)
  ensure(phase !== 'BETTING' || (!plan && !result), 'betting plan/result')
  ensure(phase !== 'RACING' || plan !== null, 'racing plan')
  ensure(phase !== 'SETTLED' || !!result?.ranking, 'settled ranking')
  if (result?.ranking) {
    const isPlanned = !plan || result.ranking.every((id, at) => id === plan.ranking[at])
    ensure(result.ranking[0] === result.championId && isPlanned, 'result order')
  }
  const betCloseAt = row.integer('betCloseAt')
  const startAt = row.integer('startAt', betCloseAt)
  const finishAt = row.integer('finishAt', startAt)
  const ruleVersion = row.oneOf('ruleVersion', [config.ruleVersion])
  return {
    roundId: row.roundId(),
    roundNumber: row.filled('roundNumber'),
    ruleVersion,
    revision: row.integer('revision'),
    phase,
    betCloseAt,
    startAt,
    finishAt,
    nextRoundAt: row.time('nextRoundAt'),
    plan,
    result,
  }
}
