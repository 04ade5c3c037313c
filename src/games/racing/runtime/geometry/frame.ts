import type { Frame } from '#/games/kit/skeleton/Figure'

import type { Point } from '../scene'

export type { Frame }

export const WHOLE: Frame = [1, 0, 0, 1, 0, 0]
/** Between a figure, whose y points up, and the scene, whose y points down. */
export const UPSIDE_DOWN: Frame = [1, 0, 0, -1, 0, 0]

const RADIANS = Math.PI / 180

/** Turned by degrees, clockwise where y points down. */
export const frameOf = (x: number, y: number, rotation: number, scaleX: number, scaleY: number): Frame => {
  const cos = Math.cos(rotation * RADIANS)
  const sin = Math.sin(rotation * RADIANS)
  return [cos * scaleX, sin * scaleX, -sin * scaleY, cos * scaleY, x, y]
}

export const placed = ([a, b, c, d, left, top]: Frame, x: number, y: number): Point => ({
  x: a * x + c * y + left,
  y: b * x + d * y + top,
})

/** What lies in the inner frame, told in the terms of the frame around it. */
export const within = (outer: Frame, [a, b, c, d, x, y]: Frame): Frame => {
  const [oa, ob, oc, od] = outer
  const origin = placed(outer, x, y)
  return [oa * a + oc * b, ob * a + od * b, oa * c + oc * d, ob * c + od * d, origin.x, origin.y]
}

/** How much larger things look in it, both ways taken together. */
export const scaleOf = ([a, b, c, d]: Frame) => Math.sqrt(Math.abs(a * d - b * c))
