import { type Point, roomAt } from './rooms'

/** From 0 to below 1; the same for the same number, so that every visit shows the same scene. */
export const seededRandom = (seed: number): number => {
  const value = Math.sin(seed * 91.177) * 43_758.5453
  return value - Math.floor(value)
}

/** FNV-1a over the text's code units. */
export const vodPeriodSeed = (text: string): number => {
  let hash = 2_166_136_261
  for (let i = 0; i < text.length; i++) hash = Math.imul(hash ^ text.charCodeAt(i), 16_777_619)
  return hash >>> 0
}

/** Off the walls, so that nobody stands in one. */
const SIDE = 30
const END = 38

export const randomPointInRoom = (room: number, seed: number): Point => {
  const [left, top, width, height] = roomAt(room).safeZone
  return [
    left + SIDE + seededRandom(seed + 31) * Math.max(1, width - 2 * SIDE),
    top + END + seededRandom(seed + 47) * Math.max(1, height - 2 * END),
  ]
}

/** Sets a figure's idling apart from its neighbours'. */
export const phaseOffsetOf = (seed: number) => seededRandom(seed + 83) * 2 * Math.PI
