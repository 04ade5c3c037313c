import type { Point } from '../scene'

/** Twice the area of a triangle; its sign tells which way round it runs. */
const turn = (a: Point, b: Point, c: Point) => (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x)

/** Cuts a polygon, which may have bays but does not cross itself, into triangles of its points' numbers. */
export const trianglesOf = (points: readonly Point[]): number[] => {
  const triangles: number[] = []
  const left = points.map((_, i) => i)
  const at = (i: number) => points[left[(i + left.length) % left.length] ?? 0] ?? { x: 0, y: 0 }
  const area = points.reduce((sum, point, i) => sum + turn({ x: 0, y: 0 }, point, at(i + 1)), 0)
  const way = area < 0 ? -1 : 1

  /** Nothing else of the polygon lies in this corner, so it can be cut off; a point on a straight edge always can. */
  const isEar = (i: number) => {
    const corner = [at(i - 1), at(i), at(i + 1)] as const
    const [a, b, c] = corner
    const size = turn(a, b, c) * way
    if (size <= 0) return size === 0
    return !left.some((_, other) => {
      const point = at(other)
      if (corner.some(({ x, y }) => x === point.x && y === point.y)) return false
      return turn(a, b, point) * way >= 0 && turn(b, c, point) * way >= 0 && turn(c, a, point) * way >= 0
    })
  }
  while (left.length > 2) {
    const ear = Math.max(
      0,
      left.findIndex((_, i) => isEar(i)),
    )
    const corner = [ear - 1, ear, ear + 1].map(i => left[(i + left.length) % left.length] ?? 0)
    triangles.push(...corner)
    left.splice(ear, 1)
  }
  return triangles
}
