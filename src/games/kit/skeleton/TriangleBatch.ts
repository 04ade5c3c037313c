/** Floats of one vertex: x, y, u, v, then red, green, blue, alpha, already multiplied by alpha. */
export const VERTEX_FLOATS = 8

/** Neighbouring triangles of one texture, to be drawn with one call. */
export interface Run {
  texture: number
  firstIndex: number
  count: number
}

/**
 * Collects the triangles of a frame in drawing order, in the form in which a GPU takes them.
 *
 * Additive light has its colour but no alpha, so one blend function (one, one minus source alpha) draws everything and
 * a transparent surface stays as transparent as it was.
 */
export class TriangleBatch {
  vertices = new Float32Array(1024 * VERTEX_FLOATS)
  indices = new Uint16Array(2048)
  vertexCount = 0
  indexCount = 0
  runs: Run[] = []

  clear() {
    this.vertexCount = 0
    this.indexCount = 0
    this.runs = []
  }

  /** Takes as many of the points (x, y pairs) as there are texture points. */
  add(
    texture: number,
    points: Float32Array,
    uvs: Float32Array,
    triangles: readonly number[],
    [red, green, blue, alpha]: readonly [number, number, number, number],
    additive: boolean,
  ) {
    const count = uvs.length / 2
    this.reserve(count, triangles.length)
    const { vertices, indices } = this
    let at = this.vertexCount * VERTEX_FLOATS
    for (let i = 0; i < 2 * count; i += 2) {
      vertices[at++] = points[i] ?? 0
      vertices[at++] = points[i + 1] ?? 0
      vertices[at++] = uvs[i] ?? 0
      vertices[at++] = uvs[i + 1] ?? 0
      vertices[at++] = red * alpha
      vertices[at++] = green * alpha
      vertices[at++] = blue * alpha
      vertices[at++] = additive ? 0 : alpha
    }
    const run = this.runs.at(-1)
    if (run?.texture === texture) run.count += triangles.length
    else this.runs.push({ texture, firstIndex: this.indexCount, count: triangles.length })
    for (const corner of triangles) indices[this.indexCount++] = this.vertexCount + corner
    this.vertexCount += count
  }

  protected reserve(vertexCount: number, indexCount: number) {
    if (this.vertexCount + vertexCount > 65536) throw new Error('Too many vertices for one batch')
    if ((this.vertexCount + vertexCount) * VERTEX_FLOATS > this.vertices.length) {
      const grown = new Float32Array(2 * this.vertices.length + vertexCount * VERTEX_FLOATS)
      grown.set(this.vertices)
      this.vertices = grown
    }
    if (this.indexCount + indexCount > this.indices.length) {
      const grown = new Uint16Array(2 * this.indices.length + indexCount)
      grown.set(this.indices)
      this.indices = grown
    }
  }
}
