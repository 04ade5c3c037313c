import type { DfjcRacePlan } from '../protocol/round'

export const DESIGN_WIDTH = 1080

/** What the race's picture is made from. */
export interface RacingStageState {
  roundId: string
  phase: 'BETTING' | 'RACING' | 'SETTLED'
  /** Server time. */
  raceStartAt: number
  raceDurationMs: number
  /** Car numbers, the winner first; may be empty before the start. */
  finishOrder: number[]
  serverPlan: DfjcRacePlan | null
  reducedMotion: boolean
}

/** Parts of the stage that the screen covers, in design units. */
export interface Insets {
  top: number
  bottom: number
}

const ROAD_PICTURE = { height: 2207, margin: 100, lane: 205 }
const CAR_UNITS = 250
const COURSE_DISTANCE = 600
/** A car's rear before the start. */
export const GRID = 230
/** The finish line on a course that does not scroll. */
export const FINISH = 900
const SCROLLED = 3240

/** Every length of the stage, in design units. */
export const layTrack = (designHeight: number, { top, bottom }: Insets, reducedMotion: boolean) => {
  const sky = Math.max(top, Math.min(240, 0.095 * designHeight))
  const road = Math.max(1, designHeight - sky - bottom)
  const k = road / ROAD_PICTURE.height
  const lane = ROAD_PICTURE.lane * k
  const carScale = Math.min(0.55, (lane * 0.8) / 280)
  const carLength = CAR_UNITS * carScale
  const course = reducedMotion ? 0 : SCROLLED
  const travel = FINISH + course - carLength - GRID
  return {
    sky,
    road,
    k,
    lane,
    carScale,
    carLength,
    course,
    travel,
    xOf: (distance: number) => GRID + (distance / COURSE_DISTANCE) * travel,
    /** The height of a lane's ground, or of another part of the lane. */
    yOf: (number: number, part = 0.18) => sky + (ROAD_PICTURE.margin + (number - part) * ROAD_PICTURE.lane) * k,
    skyTile: (sky / 528) * 3300,
  }
}

export type Track = ReturnType<typeof layTrack>
