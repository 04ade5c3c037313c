import { sampleGameRuntimeTrack } from '../runtime/sampleTrack'
import {
  GAME_RUNTIME_LIMITS,
  type GameRuntimeKeyframe,
  type GameRuntimeTimeline,
  type GroupNode,
} from '../runtime/scene'
import { DESIGN_WIDTH, GRID, type RacingStageState, type Track } from './raceTrack'

/** How a car drives when the server has told no more than the order. */
export const racingCarFrames = (
  carId: number,
  place: number,
  durationMs: number,
  { travel }: Pick<Track, 'travel'>,
): GameRuntimeKeyframe[] => {
  const q = Math.max(0, place)
  const ways: [part: number, way: number][] = [
    [0, 0],
    [0.15, travel * (0.15 + 0.012 * (carId % 3))],
    [0.35, travel * (0.39 + 0.023 * (carId % 4))],
    [0.55, travel * (0.62 + 0.029 * (carId % 3))],
    [0.72 + 0.028 * q, travel],
    [1, travel + 55 - 3 * q],
  ]
  return ways.map(([part, way]) => ({ atMs: part * durationMs, value: GRID + way }))
}

export interface CarDrive {
  frames: GameRuntimeKeyframe[]
  finishMs: number
}

export const driveOf = (carId: number, state: RacingStageState, track: Track): CarDrive => {
  const { serverPlan, finishOrder, raceDurationMs } = state
  if (!serverPlan) {
    const frames = racingCarFrames(carId, finishOrder.indexOf(carId), raceDurationMs, track)
    return { frames, finishMs: frames.at(-2)?.atMs ?? 0 }
  }
  const runner = serverPlan.runners.find(({ id }) => id === carId)
  if (!runner) throw new Error('Missing runner trajectory')
  const frames = runner.points.map(([atMs, distance]) => ({ atMs, value: track.xOf(distance) }))
  return { frames, finishMs: runner.finishMs }
}

const STEP_MS = 100
const MOST_STEPS = 200
/** The leader is held here. */
const HOLD = 0.46 * DESIGN_WIDTH
/** The camera eases in and out over twice this way. */
const EASE = 0.13 * DESIGN_WIDTH

const eased = (way: number) => Math.max(0, way + EASE) ** 2 / (4 * EASE)

/** The camera's way along the course while it follows the leader, as keyframes until the winner is in. */
export const followCamera = (drives: readonly CarDrive[], course: number): GameRuntimeKeyframe[] => {
  const durationMs = Math.min(...drives.map(({ finishMs }) => finishMs))
  const steps = Math.min(MOST_STEPS, Math.max(1, Math.ceil(durationMs / STEP_MS)))
  return Array.from({ length: steps + 1 }, (_, step) => {
    const atMs = (durationMs * step) / steps
    const leader = Math.max(
      ...drives.map(({ frames }) => sampleGameRuntimeTrack({ property: 'x', keyframes: frames }, atMs)),
    )
    const way = leader - HOLD
    const position = way < EASE ? eased(way) : way > course - EASE ? course - eased(course - way) : way
    return { atMs, value: -position }
  })
}

interface Drive {
  /** Groups between the course and the car, outermost first. */
  groups: GroupNode[]
  parentId: string
  timeline: GameRuntimeTimeline
}

/** A long way is cut into timelines of the allowed length; the places of the chained groups add up to the car's. */
export const attachDrive = (carId: number, frames: readonly GameRuntimeKeyframe[], raceStartAt: number): Drive => {
  if (frames.length < 2) throw new Error('Missing trajectory points')
  const step = GAME_RUNTIME_LIMITS.keyframes - 1
  const timelines = Array.from({ length: Math.ceil((frames.length - 1) / step) }, (_, chunk): GameRuntimeTimeline => {
    const from = chunk * step
    const own = frames.slice(from, from + step + 1)
    const first = own[0] ?? { atMs: 0, value: 0 }
    const origin = chunk ? first.value : 0
    return {
      id: chunk ? `drive-${carId}-${from}` : `drive-${carId}`,
      startMs: raceStartAt + first.atMs,
      durationMs: (own.at(-1)?.atMs ?? 0) - first.atMs,
      tracks: [
        {
          property: 'x',
          keyframes: own.map(({ atMs, value }) => ({ atMs: atMs - first.atMs, value: value - origin })),
        },
      ],
    }
  })
  const parentOf = (chunk: number) => timelines[chunk - 1]?.id ?? 'course'
  const last = timelines.length - 1
  const groups = timelines
    .slice(0, last)
    .map((timeline, chunk): GroupNode => ({ id: timeline.id, type: 'group', parentId: parentOf(chunk), timeline }))
  return { groups, parentId: parentOf(last), timeline: timelines[last] as GameRuntimeTimeline }
}

/** One property that changes at once or along keyframes. */
export const timelineOf = (
  id: string,
  startMs: number,
  property: 'x' | 'alpha',
  keyframes: GameRuntimeKeyframe[],
): GameRuntimeTimeline => ({
  id,
  startMs,
  durationMs: keyframes.at(-1)?.atMs ?? 0,
  tracks: [{ property, keyframes }],
})
