/*
 * Collects triangles given in a node's own terms, moves them onto the surface and clips them to
 * the sides that its groups leave open. A frame and its sides are set first and hold for whatever
 * is added until they are set again. Each addition appends its vertices, places them, and only
 * then cuts its triangles, because the sides are compared with placed positions. Cutting rewrites
 * the newest indices and may append vertices; those cut away stay in the batch without an index.
 */
import { TriangleBatch, VERTEX_FLOATS } from '#/games/kit/skeleton/TriangleBatch'

import { insideOf, type Side } from '../geometry/clip'
import { type Frame, placed, WHOLE } from '../geometry/frame'
import type { Shaded } from '../geometry/sight'

const LIGHT = [1, 1, 1, 1] as const

/** Takes triangles in the terms of the node that they belong to, and cuts off what its groups don't show. */
export class SceneBatch extends TriangleBatch {
  private frame: Frame = WHOLE
  private sides: readonly Side[] = []

  /** Where what is added from here on lies. */
  enter(frame: Frame, sides: readonly Side[]) {
    this.frame = frame
    this.sides = sides
  }

  override add(...[texture, points, uvs, triangles, colour, additive]: Parameters<TriangleBatch['add']>) {
    const first = this.vertexCount
    super.add(texture, points, uvs, triangles, colour, additive)
    this.place(first)
    this.cut(triangles.length)
  }

  addShaded(texture: number, { points, colours, triangles }: Shaded, alpha: number) {
    const first = this.vertexCount
    const corners = new Float32Array(points.length)
    // The parent's add is called directly, since the colours must be written before the cut, which
    // mixes them into its new vertices.
    super.add(texture, Float32Array.from(points), corners, triangles, LIGHT, false)
    for (let i = 0; i < colours.length; i += 4) {
      const [red = 0, green = 0, blue = 0, own = 0] = colours.slice(i, i + 4)
      const seen = own * alpha
      // The colour is multiplied by its alpha: red 1 with an own alpha of 0.5 in a node of alpha
      // 0.5 is stored as 0.25, 0, 0, 0.25.
      this.vertices.set([red * seen, green * seen, blue * seen, seen], (first + i / 4) * VERTEX_FLOATS + 4)
    }
    this.place(first)
    this.cut(triangles.length)
  }

  private place(first: number) {
    const { vertices, frame } = this
    for (let at = first * VERTEX_FLOATS; at < this.vertexCount * VERTEX_FLOATS; at += VERTEX_FLOATS) {
      const { x, y } = placed(frame, vertices[at] ?? 0, vertices[at + 1] ?? 0)
      vertices[at] = x
      vertices[at + 1] = y
    }
  }

  /** Draws the last triangles once more, each as the polygon that is left of it. */
  private cut(count: number) {
    const run = this.runs.at(-1)
    if (!this.sides.length || !run) return
    // A copy, as one triangle can become several and their indices would overwrite corners not yet
    // read.
    const corners = this.indices.slice(this.indexCount - count, this.indexCount)
    this.indexCount -= count
    run.count -= count
    for (let i = 0; i < count; i += 3) {
      const polygon = this.sides.reduce<number[]>(
        (left, side) => this.cutAt(side, left),
        [...corners.subarray(i, i + 3)],
      )
      // A triangle cut by straight sides stays convex, so a fan from its first corner fills it;
      // fewer than three corners give nothing.
      const [first = 0] = polygon
      this.reserve(0, 3 * polygon.length)
      for (let corner = 2; corner < polygon.length; corner++) {
        this.indices.set([first, polygon[corner - 1] ?? 0, polygon[corner] ?? 0], this.indexCount)
        this.indexCount += 3
        run.count += 3
      }
    }
  }

  private cutAt(side: Side, polygon: readonly number[]) {
    const insides = polygon.map(vertex => {
      const at = vertex * VERTEX_FLOATS
      return insideOf(side, this.vertices[at] ?? 0, this.vertices[at + 1] ?? 0)
    })
    return polygon.flatMap((vertex, i) => {
      const next = (i + 1) % polygon.length
      const inside = insides[i] ?? 0
      const nextInside = insides[next] ?? 0
      const kept = inside >= 0 ? [vertex] : []
      if (inside >= 0 === nextInside >= 0) return kept
      // The signs differ here, so the divisor is not zero. With 3 inside and -1 outside, the new
      // vertex lies 3 / 4 of the way.
      return [...kept, this.between(vertex, polygon[next] ?? 0, inside / (inside - nextInside))]
    })
  }

  /** A new vertex on the way from one to another. */
  private between(from: number, to: number, part: number) {
    this.reserve(1, 0)
    const { vertices } = this
    const own = this.vertexCount++
    for (let i = 0; i < VERTEX_FLOATS; i++) {
      const start = vertices[from * VERTEX_FLOATS + i] ?? 0
      vertices[own * VERTEX_FLOATS + i] = start + ((vertices[to * VERTEX_FLOATS + i] ?? 0) - start) * part
    }
    return own
  }
}
