import type { GroupNode } from '../scene'
import type { Frame } from './frame'
import type { Surface } from './surface'

/** What a border leaves: the points where `a * x + b * y + c` is not negative. */
export type Side = readonly [a: number, b: number, c: number]

const NOTHING: Side = [0, 0, -1]
const ROUNDING = 1e-6

export const insideOf = ([a, b, c]: Side, x: number, y: number) => a * x + b * y + c

/** The borders of a rectangle that lies in a frame; those that run outside the surface cut nothing and are left out. */
export const sidesOf = (
  { x, y, width, height }: NonNullable<GroupNode['clipRect']>,
  [a, b, c, d, left, top]: Frame,
  surface: Pick<Surface, 'width' | 'height'>,
): Side[] => {
  const size = a * d - b * c
  if (!size) return [NOTHING]
  const across: Side = [d / size, -c / size, (c * top - d * left) / size]
  const down: Side = [-b / size, a / size, (b * left - a * top) / size]
  const after = ([p, q, r]: Side, edge: number): Side => [p, q, r - edge]
  const before = ([p, q, r]: Side, edge: number): Side => [-p, -q, edge - r]
  const sides = [after(across, x), before(across, x + width), after(down, y), before(down, y + height)]
  const corners = [0, surface.width].flatMap(right => [0, surface.height].map(up => [right, up] as const))
  return sides.filter(side => corners.some(([right, up]) => insideOf(side, right, up) < -ROUNDING))
}
