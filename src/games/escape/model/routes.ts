import { ghostSpawnPoint, type Point, roomAt, spawnPoint } from './rooms'

/** Points that a figure walks along at constant speed. */
export type VodRoute = readonly Point[]
/** 1 looks to the right, −1 to the left. */
export type Facing = 1 | -1

/** This part of an entrance brings a figure to the door, the rest to its place. */
const TO_DOOR = 0.85

const clamp = (progress: number) => Math.min(1, Math.max(0, progress))
const isSame = (a: Point, b: Point | undefined) => a[0] === b?.[0] && a[1] === b[1]
const lengthOf = (from: Point, to: Point) => Math.hypot(to[0] - from[0], to[1] - from[1])
const between = (from: Point, to: Point, share: number): Point => [
  from[0] + (to[0] - from[0]) * share,
  from[1] + (to[1] - from[1]) * share,
]

const routeFromSpawnToDoor = (start: Point, room: number): Point[] =>
  [start, spawnPoint, ...roomAt(room).doorRoute].filter((point, i, all) => !isSame(point, all[i - 1]))

/** From the gate to a place in the room. */
export const routeToRoom = (room: number, target: Point = roomAt(room).center): VodRoute => [
  ...routeFromSpawnToDoor(spawnPoint, room),
  roomAt(room).entry,
  target,
]

export const ghostRoute = (room: number): VodRoute => [
  ...routeFromSpawnToDoor(ghostSpawnPoint, room),
  roomAt(room).entry,
]

/** The share of the whole length at which each point lies. */
export const routeProgressStops = (route: VodRoute): number[] => {
  let length = 0
  const lengths = route.map((point, i) => (length += lengthOf(route[i - 1] ?? point, point)))
  return lengths.length > 1 ? lengths.map((at, i) => (i === 0 ? 0 : length ? at / length : 1)) : [0]
}

export const positionAlongRoute = (route: VodRoute, progress: number): Point => {
  const [first = [0, 0], ...others] = route
  const total = others.reduce((length, point, i) => length + lengthOf(route[i] ?? first, point), 0)
  let left = total * clamp(progress)
  let from = first
  for (const [i, to] of others.entries()) {
    const length = lengthOf(from, to)
    if (left <= length || i === others.length - 1) return between(from, to, length ? Math.min(1, left / length) : 1)
    left -= length
    from = to
  }
  return first
}

/** On the way up or down a figure keeps looking where it looked before. */
export const facingAlongRoute = (route: VodRoute, progress: number): Facing => {
  const stops = routeProgressStops(route)
  let facing: Facing = -1
  for (let i = 1; i < route.length; i++) {
    const turn = (route[i]?.[0] ?? 0) - (route[i - 1]?.[0] ?? 0)
    if (turn) facing = turn > 0 ? 1 : -1
    if ((stops[i] ?? 1) >= clamp(progress)) break
  }
  return facing
}

/** Figures hurry to the door and take their time inside. */
export const positionAlongEntranceRoute = (route: VodRoute, progress: number): Point => {
  const share = clamp(progress)
  if (route.length < 2) return positionAlongRoute(route, share)
  return share <= TO_DOOR
    ? positionAlongRoute(route.slice(0, -1), share / TO_DOOR)
    : positionAlongRoute(route.slice(-2), (share - TO_DOOR) / (1 - TO_DOOR))
}
