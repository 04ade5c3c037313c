import { readFileSync } from 'node:fs'
import sharp from 'sharp'

import type { RigFile, SkeletonDocument } from '#/games/kit/skeleton/document'

import { svg } from '../kit/svg'
import type { Product } from '../manifest/row'
import { pack, type Size } from './pack'
import { render } from './raster'

/** One picture of a page: a drawing and the box of it that fills the frame. */
export interface Region extends Size {
  drawing: string
  box: readonly [x: number, y: number, width: number, height: number]
}

export interface Rig extends Size {
  /** The page's name inside the atlas. */
  page: string
  regions: Record<string, Region>
  document: SkeletonDocument
}

interface Trimmed extends Size {
  left: number
  top: number
  /** Upright pixels, colour multiplied by alpha. */
  data: Buffer
}

/** Draws a frame at twice its size, halves it and cuts its transparent edges, unless it must stay whole. */
const trimmed = ({ drawing, box, width, height }: Region, whole: boolean): Trimmed => {
  const source = svg(2 * width, 2 * height, drawing, box.join(' ')).replace('<svg', '<svg preserveAspectRatio="none"')
  const large = render(source, 2 * width).data
  const data = Buffer.alloc(width * height * 4)
  let [left, top, right, bottom] = whole ? [0, 0, width, height] : [width, height, 0, 0]
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      const from = (4 * y * width + 2 * x) * 4
      const at = (y * width + x) * 4
      for (let k = 0; k < 4; k++) {
        const below = from + 8 * width
        const sum =
          (large[from + k] ?? 0) + (large[from + 4 + k] ?? 0) + (large[below + k] ?? 0) + (large[below + 4 + k] ?? 0)
        data[at + k] = Math.round(sum / 4)
      }
      if ((data[at + 3] ?? 0) < 3) continue
      left = Math.min(left, x)
      top = Math.min(top, y)
      right = Math.max(right, x + 1)
      bottom = Math.max(bottom, y + 1)
    }
  if (right <= left) return { left: 0, top: 0, width: 1, height: 1, data: Buffer.alloc(4) }
  const cut = Buffer.concat(
    Array.from({ length: bottom - top }, (_, y) =>
      data.subarray(((y + top) * width + left) * 4, ((y + top) * width + right) * 4),
    ),
  )
  return { left, top, width: right - left, height: bottom - top, data: cut }
}

export interface Page {
  atlas: string
  pixels: Buffer
}

/** A mesh may show every corner of its region's frame, so nothing else may lie there. */
const shownWhole = ({ document: { skins = [] } }: Rig) =>
  new Set(
    skins.flatMap(({ attachments = {} }) =>
      Object.values(attachments).flatMap(entries =>
        Object.entries(entries).flatMap(([key, entry]) => (entry.type === 'mesh' ? [entry.name ?? key] : [])),
      ),
    ),
  )

const made = new Map<Rig, Page>()

/** The page's pixels, premultiplied, and the text that says where each region lies. */
export const drawPage = (rig: Rig): Page => {
  const known = made.get(rig)
  if (known) return known
  const names = Object.keys(rig.regions)
  const whole = shownWhole(rig)
  const pieces = Object.entries(rig.regions).map(([name, region]) => trimmed(region, whole.has(name)))
  const spots = pack(rig.page, rig, pieces)
  const pixels = Buffer.alloc(rig.width * rig.height * 4)
  const blocks = pieces.map(({ left, top, width, height, data }, i) => {
    const { x, y, turned } = spots[i] ?? { x: 0, y: 0, turned: false }
    for (let py = 0; py < height; py++)
      for (let px = 0; px < width; px++) {
        // A turned picture lies a quarter turn counter-clockwise.
        const at = turned ? (y + width - 1 - px) * rig.width + x + py : (y + py) * rig.width + x + px
        data.copy(pixels, at * 4, (py * width + px) * 4, (py * width + px + 1) * 4)
      }
    const frame = rig.regions[names[i] ?? ''] ?? { width, height }
    return `${names[i]}
  rotate: ${turned}
  xy: ${x}, ${y}
  size: ${width}, ${height}
  orig: ${frame.width}, ${frame.height}
  offset: ${left}, ${frame.height - top - height}
  index: -1
`
  })
  const head = `
${rig.page}
size: ${rig.width},${rig.height}
format: RGBA8888
filter: Linear,Linear
repeat: none
`
  const page = { atlas: head + blocks.join(''), pixels }
  made.set(rig, page)
  return page
}

const picture = (rig: Rig) =>
  sharp(drawPage(rig).pixels, { raw: { width: rig.width, height: rig.height, channels: 4 } })
    .png({ compressionLevel: 9 })
    .toBuffer()

/** The files of a rig: its page under `texture`, and whatever else is made of it. */
export const rigFiles = (
  texture: string,
  build: () => Rig,
  others: Record<string, (rig: Rig, atlas: string) => string> = {
    [texture.replace(/png$/, 'rig.json')]: ({ document }, atlas) =>
      JSON.stringify({ atlas, json: document } satisfies RigFile),
  },
): Product[] => {
  let rig: Rig | undefined
  const built = () => (rig ??= build())
  const from = () =>
    JSON.stringify(built()) + ['pack', 'rig'].map(name => readFileSync(`art/output/${name}.ts`, 'utf8')).join('')
  return [
    { file: texture, from, make: () => picture(built()) },
    ...Object.entries(others).map(([file, write]) => ({
      file,
      from,
      make: async () => write(built(), drawPage(built()).atlas),
    })),
  ]
}
