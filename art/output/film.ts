import sharp from 'sharp'

import { readAtlas } from '#/games/kit/skeleton/atlas'
import { Figure } from '#/games/kit/skeleton/Figure'
import { readSkeleton } from '#/games/kit/skeleton/skeletonData'
import { TriangleBatch, VERTEX_FLOATS } from '#/games/kit/skeleton/TriangleBatch'

import { drawPage, type Rig } from './rig'

export interface View {
  /** What a frame shows, in units of the skeleton; y points up. */
  x: number
  y: number
  width: number
  height: number
  /** Pixels of a unit. */
  zoom: number
  ground: string
}

const channels = (hex: string) => [1, 3, 5].map(at => parseInt(hex.slice(at, at + 2), 16))

/** Draws a batch as the app's surface does, on the processor. */
export const paint = (
  canvas: Float32Array,
  width: number,
  height: number,
  batch: TriangleBatch,
  rig: Rig,
  page: Buffer,
) => {
  const texel = (x: number, y: number, k: number) =>
    x < 0 || y < 0 || x >= rig.width || y >= rig.height ? 0 : (page[(y * rig.width + x) * 4 + k] ?? 0)
  const { vertices, indices } = batch
  for (let i = 0; i < batch.indexCount; i += 3) {
    const corners = [0, 1, 2].map(k => {
      const at = (indices[i + k] ?? 0) * VERTEX_FLOATS
      return vertices.subarray(at, at + VERTEX_FLOATS)
    })
    const [a, b, c] = corners as [Float32Array, Float32Array, Float32Array]
    const [ax = 0, ay = 0, bx = 0, by = 0, cx = 0, cy = 0] = [a[0], a[1], b[0], b[1], c[0], c[1]]
    const area = (bx - ax) * (cy - ay) - (cx - ax) * (by - ay)
    if (Math.abs(area) < 1e-6) continue
    const left = Math.max(0, Math.floor(Math.min(ax, bx, cx)))
    const right = Math.min(width - 1, Math.ceil(Math.max(ax, bx, cx)))
    const top = Math.max(0, Math.floor(Math.min(ay, by, cy)))
    const bottom = Math.min(height - 1, Math.ceil(Math.max(ay, by, cy)))
    for (let y = top; y <= bottom; y++)
      for (let x = left; x <= right; x++) {
        const px = x + 0.5
        const py = y + 0.5
        const wb = ((px - ax) * (cy - ay) - (cx - ax) * (py - ay)) / area
        const wc = ((bx - ax) * (py - ay) - (px - ax) * (by - ay)) / area
        const wa = 1 - wb - wc
        // A pixel on the seam of two triangles belongs to one of them.
        if (wa < 0 || wb < 0 || wc <= 0) continue
        const value = (k: number) => wa * (a[k] ?? 0) + wb * (b[k] ?? 0) + wc * (c[k] ?? 0)
        const u = value(2) * rig.width - 0.5
        const v = value(3) * rig.height - 0.5
        const [u0, v0] = [Math.floor(u), Math.floor(v)]
        const [fu, fv] = [u - u0, v - v0]
        const sample = (k: number) =>
          (texel(u0, v0, k) * (1 - fu) + texel(u0 + 1, v0, k) * fu) * (1 - fv) +
          (texel(u0, v0 + 1, k) * (1 - fu) + texel(u0 + 1, v0 + 1, k) * fu) * fv
        const cover = 1 - (sample(3) / 255) * value(7)
        const at = (y * width + x) * 3
        for (let k = 0; k < 3; k++) canvas[at + k] = sample(k) * value(4 + k) + (canvas[at + k] ?? 0) * cover
      }
  }
}

/** An animation as a strip of frames, drawn through the app's own figures. */
export const film = async (rig: Rig, name: string, seconds: readonly number[], view: View, columns = 8) => {
  const { atlas, pixels: page } = drawPage(rig)
  const data = readSkeleton(rig.document, readAtlas(atlas))
  const animation = data.animations.get(name)
  if (!animation) throw new Error(`${rig.page} has no animation ${name}`)
  const figure = new Figure(data, data.skins.keys().next().value)
  const width = Math.round(view.width * view.zoom)
  const height = Math.round(view.height * view.zoom)
  figure.scaleX = view.zoom
  figure.scaleY = -view.zoom
  figure.x = -view.x * view.zoom
  figure.y = (view.y + view.height) * view.zoom
  const batch = new TriangleBatch()
  const frames = seconds.map((time, i) => {
    const canvas = new Float32Array(width * height * 3)
    const ground = channels(view.ground)
    for (let k = 0; k < canvas.length; k++) canvas[k] = ground[k % 3] ?? 0
    figure.show(animation, time)
    batch.clear()
    figure.draw(batch, 0)
    paint(canvas, width, height, batch, rig, page)
    return {
      input: Buffer.from(Uint8ClampedArray.from(canvas)),
      raw: { width, height, channels: 3 as const },
      left: (i % columns) * (width + 4),
      top: Math.floor(i / columns) * (height + 4),
    }
  })
  const rows = Math.ceil(frames.length / columns)
  return sharp({
    create: {
      width: Math.min(columns, frames.length) * (width + 4),
      height: rows * (height + 4),
      channels: 3,
      background: '#fff',
    },
  })
    .composite(frames)
    .png()
    .toBuffer()
}
