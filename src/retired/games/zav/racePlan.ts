/*
 * Checks a race plan and then replays it without any randomness: the same plan and time give the
 * same picture. validateZavRacePlan has to come first, since the sampling functions rely on
 * ordered keyframes, unique ids and a ranking that matches the finish times. sampleZavRace tells
 * how things stand at one moment, and getZavRaceEvents what happened between two moments.
 */
import { isRecord, isWhole } from '#/core/read/fields'

import { isUnique } from '../../contract/rules'

/** Milliseconds after the start, and the distance run by then. */
type Keyframe = readonly [time: number, distance: number]

/**
 * In a valid plan the points run from [0, 0] to [finishMs, trackLength], with time rising at each
 * step and distance never falling.
 */
export interface ZavPlanRunner {
  id: number
  finishMs: number
  points: readonly Keyframe[]
}

/**
 * lane is the id of the runner concerned. atMs and endMs must both be times of that runner's
 * keyframes, and distance is where the runner is at atMs.
 */
export interface ZavPlanProp {
  id: string
  lane: number
  type: 'accelerate' | 'slowdown'
  distance: number
  atMs: number
  endMs: number
}

/** The race as the server decided it before it began. */
export interface ZavRacePlan {
  roundId: string
  serverTime?: number
  startAt: number
  trackLength: number
  runners: readonly ZavPlanRunner[]
  ranking: readonly number[]
  props: readonly ZavPlanProp[]
}

export class ZavReplayError extends Error {
  override readonly name = 'ZavReplayError'

  constructor(reason: string) {
    super(`ZAV replay: ${reason}`)
  }
}

/**
 * Distances and speeds come from floating-point arithmetic, so they are compared with this
 * absolute margin rather than for equality.
 */
const TOLERANCE = 1e-6

/**
 * This doesn't narrow types for the compiler, which is why the code after it still uses casts and
 * fallback values.
 */
const must = (holds: boolean, reason: string) => {
  if (!holds) throw new ZavReplayError(reason)
}

const isName = (value: unknown) => typeof value === 'string' && value.length >= 1 && value.length <= 128
const isRunnerId = (value: unknown) => isWhole(value, 1, 6)
/**
 * NaN fails both comparisons and is refused without a test of its own.
 */
const isWithin = (value: unknown, min: number, max: number) => typeof value === 'number' && value >= min && value <= max
const isList = (value: unknown, min: number, max: number): value is readonly unknown[] =>
  Array.isArray(value) && value.length >= min && value.length <= max

const checkRunner = ({ finishMs, points }: ZavPlanRunner, trackLength: number) => {
  must(isWhole(finishMs, 1), 'invalid finish time')
  must(isList(points, 2, 128), 'invalid keyframes')
  points.forEach((point, index) => {
    must(isList(point, 2, 2) && isWhole(point[0]) && isWithin(point[1], 0, trackLength), 'invalid keyframe')
    const [time, distance] = point
    // The first keyframe is compared with time -1, so that its own time may be 0.
    const [timeBefore, distanceBefore] = points[index - 1] ?? [-1, 0]
    must(time > timeBefore && distance >= distanceBefore, 'keyframes must advance without reversing')
    // Only the last keyframe may be at the full track length; otherwise the runner would arrive
    // before finishMs.
    must(index === points.length - 1 || distance < trackLength, 'runner reaches finish early')
  })
  const [first, last] = [points[0], points.at(-1)]
  const isComplete = first?.[0] === 0 && first[1] === 0 && last?.[0] === finishMs && last[1] === trackLength
  must(isComplete, 'keyframes must begin at the start and end at finishMs')
}

/** The speed on the way to each keyframe from the one before. */
const speedsOf = (points: readonly Keyframe[]) =>
  points.map(([time, distance], index) => {
    const [timeBefore, distanceBefore] = points[index - 1] ?? [0, 0]
    // The first keyframe has none before it and gives 0 / 0, which is NaN. checkProp stays clear
    // of that entry by demanding a start index above 0.
    return (distance - distanceBefore) / (time - timeBefore)
  })

const checkProp = (prop: ZavPlanProp, { runners, trackLength, props }: ZavRacePlan) => {
  const { id, lane, type, distance, atMs, endMs } = prop
  const runner = runners.find(({ id: runnerId }) => runnerId === lane)
  must(isRunnerId(lane) && (type === 'accelerate' || type === 'slowdown'), 'invalid prop lane/type')
  must(isWithin(distance, 0, trackLength) && distance > 0 && distance < trackLength, 'invalid prop distance')
  // The effect must end before the finish, so that a keyframe follows it and the return to base
  // speed can be checked. An unknown runner counts as finishing at 0 and fails.
  const isInterval = isWhole(atMs, 1) && isWhole(endMs, 1) && endMs > atMs && endMs < (runner?.finishMs ?? 0)
  must(isInterval, 'invalid effect interval')

  const points = runner?.points ?? []
  const [start, end] = [atMs, endMs].map(ms => points.findIndex(([time]) => time === ms)) as [number, number]
  const isOnTrack = start > 0 && end > start && Math.abs((points[start]?.[1] ?? NaN) - distance) <= TOLERANCE
  must(isOnTrack, 'prop does not match its trajectory')
  // Take the points [0, 0], [1000, 100], [2000, 300], [5000, 600] and an accelerate prop from 1000
  // to 2000. Then start is 1, end is 2 and the speeds are NaN, 0.1, 0.2, 0.1. The base is 0.1, the
  // effect runs at 0.2, and the speed after it is 0.1 again, so the prop fits.
  const speeds = speedsOf(points)
  const base = speeds[start] ?? NaN
  for (const speed of speeds.slice(start + 1, end + 1)) {
    if (type === 'slowdown') must(speed > 0 && speed < base, 'slowdown speed must be positive and below base speed')
    else must(speed > base, 'prop effect disagrees with trajectory speed')
  }
  must(Math.abs((speeds[end + 1] ?? NaN) - base) <= TOLERANCE, 'effect does not end at endMs')
  // The comparisons are strict, so effects that only touch don't overlap. The id test keeps a prop
  // from clashing with itself and relies on ids being unique.
  const overlaps = (other: ZavPlanProp) =>
    other.id !== id && other.lane === lane && other.atMs < endMs && other.endMs > atMs
  must(!props.some(overlaps), 'overlapping lane effects are not supported')
}

/** Gives the very same plan, once it is sure that it can be replayed. */
export const validateZavRacePlan = (value: unknown): ZavRacePlan => {
  must(isRecord(value), 'expected a plan')
  const plan = value as ZavRacePlan
  const { runners, ranking, props, trackLength, serverTime } = plan
  const isDated = isName(plan.roundId) && isWhole(plan.startAt) && (serverTime === undefined || isWhole(serverTime))
  must(isDated, 'invalid round/time')
  // The upper bound keeps Infinity out.
  must(isWithin(trackLength, 0, Number.MAX_VALUE) && trackLength > 0, 'invalid track length')
  must(isList(runners, 6, 6), 'expected six runners')
  must(isList(ranking, 6, 6) && ranking.every(isRunnerId) && isUnique(ranking), 'invalid ranking')
  must(isList(props, 0, 128), 'invalid prop list')
  const areRunners = runners.every(runner => isRecord(runner) && isRunnerId(runner.id))
  must(areRunners && isUnique(runners.map(({ id }) => id)), 'invalid or duplicate runner')
  // Runners are checked before the props, because checkProp takes their keyframes as valid.
  for (const runner of runners) checkRunner(runner, trackLength)
  // Sorts a copy, as the caller gets the same plan back and its runner order must not change.
  const finishers = [...runners].sort((a, b) => a.finishMs - b.finishMs)
  // Finish times must rise strictly, so a tie is refused: the ranking couldn't be derived from it.
  const isAgreed = finishers.every(
    ({ id, finishMs }, place) => id === ranking[place] && finishMs > (finishers[place - 1]?.finishMs ?? 0),
  )
  must(isAgreed, 'ranking disagrees with finish times')
  const areProps = props.every(prop => isRecord(prop) && isName(prop.id))
  must(areProps && isUnique(props.map(({ id }) => id)), 'invalid or duplicate prop')
  for (const prop of props) checkProp(prop, plan)
  return plan
}

/** Between two keyframes a runner keeps its speed. */
export const sampleDistance = (points: readonly Keyframe[], ms: number): number => {
  must(Number.isFinite(ms), 'invalid sample time')
  // Finds the first keyframe at or after ms. With the points [1000, 100] and [2000, 300], 1500
  // gives 100 + 200 * 500 / 1000 = 200. Past the last keyframe nothing is found, and the runner
  // stays at its final distance.
  const next = points.findIndex(([time]) => time >= ms)
  const [time, distance] = points[next] ?? points.at(-1) ?? [0, 0]
  const before = points[next - 1]
  if (!before || time === ms) return distance
  return before[1] + ((distance - before[1]) * (ms - before[0])) / (time - before[0])
}

export const sampleZavRace = ({ runners, props, ranking }: ZavRacePlan, ms: number) => {
  must(Number.isFinite(ms), 'invalid sample time')
  // A time before the start shows the runners at the start line.
  const elapsedMs = Math.max(0, ms)
  const finished = new Set(runners.filter(({ finishMs }) => finishMs <= elapsedMs).map(({ id }) => id))
  // An effect includes its first millisecond but not its last. A prop stops being visible at the
  // same atMs at which it becomes active.
  const active = props.filter(({ atMs, endMs }) => atMs <= elapsedMs && elapsedMs < endMs)
  return {
    elapsedMs,
    runners: runners.map(({ id, points }) => ({
      id,
      distance: sampleDistance(points, elapsedMs),
      finished: finished.has(id),
      activePropIds: active.filter(({ lane }) => lane === id).map(prop => prop.id),
    })),
    visiblePropIds: props.filter(({ atMs }) => elapsedMs < atMs).map(({ id }) => id),
    finishedOrder: ranking.filter(id => finished.has(id)),
  }
}

export type ZavRaceEvent =
  | { type: 'prop'; atMs: number; runnerId: number; propId: string }
  | { type: 'finish'; atMs: number; runnerId: number; rank: number }

/**
 * Props count as rank 0, so at equal times a prop comes before a finish.
 */
const rankOf = (event: ZavRaceEvent) => (event.type === 'finish' ? event.rank : 0)

/** What happens after `from` and up to `to`: intervals that follow one another tell each event once. */
export const getZavRaceEvents = (
  { runners, props, ranking }: ZavRacePlan,
  from: number,
  to: number,
): ZavRaceEvent[] => {
  must(Number.isFinite(from) && Number.isFinite(to), 'invalid event interval')
  // The rank is the position in the ranking plus one; a validated plan lists every runner there,
  // so it is never 0.
  const finishes = runners.map(({ id, finishMs }) => ({
    type: 'finish' as const,
    atMs: finishMs,
    runnerId: id,
    rank: ranking.indexOf(id) + 1,
  }))
  const reached = props.map(({ id, lane, atMs }) => ({ type: 'prop' as const, atMs, runnerId: lane, propId: id }))
  // An event exactly at from is left out and one exactly at to is included. With the intervals 0
  // to 1000 and 1000 to 2000, an event at 1000 belongs to the first alone. Props at the same time
  // are ordered by runner id.
  return [...reached, ...finishes]
    .filter(({ atMs }) => from < atMs && atMs <= to)
    .sort((a, b) => a.atMs - b.atMs || rankOf(a) - rankOf(b) || a.runnerId - b.runnerId)
}
