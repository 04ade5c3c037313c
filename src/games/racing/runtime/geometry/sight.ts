import { readColour } from '#/games/kit/skeleton/timelines'

import type { Point, VisibilityNode } from '../scene'

/** Triangles whose points have colours of their own. */
export interface Shaded {
  /** x, y of each point. */
  points: number[]
  /** Red, green, blue, alpha of each point. */
  colours: number[]
  triangles: number[]
}

const USUAL_RAYS = 64
const RADIANS = Math.PI / 180

/** How far a ray comes before a wall stops it; its direction has the length 1. */
const reachOf = (from: Point, across: number, down: number, radius: number, walls: VisibilityNode['segments']) => {
  let reach = radius
  for (const { a, b } of walls) {
    const wallX = b.x - a.x
    const wallY = b.y - a.y
    const slant = across * wallY - down * wallX
    if (!slant) continue
    const toX = a.x - from.x
    const toY = a.y - from.y
    const way = (toX * wallY - toY * wallX) / slant
    const along = (toX * down - toY * across) / slant
    if (way >= 0 && way < reach && along >= 0 && along <= 1) reach = way
  }
  return reach
}

interface Stop {
  offset: number
  colour: readonly number[]
}

const shadeAt = (stops: readonly Stop[], offset: number) => {
  const next = Math.max(
    1,
    stops.findIndex(stop => stop.offset >= offset),
  )
  const [from, to] = stops.slice(next - 1, next + 1)
  if (!from || !to) return [0, 0, 0, 0]
  const part = (offset - from.offset) / (to.offset - from.offset)
  return from.colour.map((value, i) => value + ((to.colour[i] ?? 0) - value) * part)
}

/**
 * What can be seen from a point, straight ahead being the way to the right, turned by the node's rotation. The walls are
 * places around the looker, like its own, so they stay when it walks and turns.
 */
export const sightOf = (
  { radius, halfAngleDegrees, rayCount = USUAL_RAYS, segments, gradient }: VisibilityNode,
  from: Point,
  rotation: number,
): Shaded => {
  const shaded: Shaded = { points: [], colours: [], triangles: [] }
  const stops = gradient.map(({ offset, color }) => ({ offset, colour: readColour(color.slice(1)) }))
  for (let ray = 0; ray < rayCount; ray++) {
    const angle = (rotation + halfAngleDegrees * ((2 * ray) / (rayCount - 1) - 1)) * RADIANS
    const across = Math.cos(angle)
    const down = Math.sin(angle)
    const reach = reachOf(from, across, down, radius, segments)
    stops.forEach(({ offset }, stop) => {
      const way = Math.min(reach, offset * radius)
      shaded.points.push(from.x + across * way, from.y + down * way)
      shaded.colours.push(...shadeAt(stops, way / radius))
      if (!ray || !stop) return
      const far = ray * stops.length + stop
      const before = far - stops.length
      shaded.triangles.push(before - 1, before, far, far, far - 1, before - 1)
    })
  }
  return shaded
}
