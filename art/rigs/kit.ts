/*
 * Small builders for the parts of a skeleton document: picture regions, numbered names, the header
 * and timeline keys. The timeline helpers take short rows of time, value and optional curve and
 * turn them into key objects, with `lead` adding the curve fields. `slides` and `sizes` only
 * reshape their rows and leave the rest to `moves`.
 */
import type { Key, RegionEntry, SkeletonDocument } from '#/games/kit/skeleton/document'

import type { Region, Rig } from '../output/rig'

/** A region that its attachment shows at `width` × `height`: drawn around 0,0 and stored at half that size. */
export const piece = (width: number, height: number, drawing: string): Region => ({
  width: Math.ceil(width / 2),
  height: Math.ceil(height / 2),
  drawing,
  box: [-width / 2, -height / 2, width, height],
})

/** Pictures of a series, named by a loop; `part` runs from 0 to 1. */
export const series = (names: readonly string[], draw: (part: number, i: number) => Region): Record<string, Region> =>
  Object.fromEntries(names.map((name, i) => [name, draw(names.length > 1 ? i / (names.length - 1) : 0, i)]))

/**
 * Both ends are included: 0 to 14 gives fifteen names, the first ending in `00000`. Numbers longer
 * than `digits` are not cut.
 */
export const numbered = (prefix: string, from: number, to: number, digits = 5, suffix = '') =>
  Array.from({ length: to - from + 1 }, (_, i) => prefix + String(from + i).padStart(digits, '0') + suffix)

/**
 * An argument replaces the default as a whole, so a caller that passes bounds must repeat `images`
 * to keep it.
 */
export const header = (more: Record<string, unknown> = { images: './images/' }) => ({
  hash: '',
  spine: '3.8.99',
  ...more,
  audio: '',
})

/**
 * The curve shapes the way from this key to the next one, unlike an ease in `score`, which leads
 * up to its key.
 */
type Row<T> = readonly [time: number, value: T, lead?: 'stepped' | readonly [number, number, number, number]]

/**
 * Without a shape no field is written, which means a straight line; four numbers are spread over
 * `curve`, `c2`, `c3` and `c4`.
 */
const lead = (shape: Row<unknown>[2]): Key =>
  !shape ? {} : shape === 'stepped' ? { curve: shape } : { curve: shape[0], c2: shape[1], c3: shape[2], c4: shape[3] }

export const turns = (...rows: Row<number>[]) => rows.map(([time, angle, shape]) => ({ time, angle, ...lead(shape) }))
export const moves = (...rows: Row<readonly [x: number, y: number]>[]) =>
  rows.map(([time, [x, y], shape]) => ({ time, x, y, ...lead(shape) }))
export const slides = (...rows: Row<number>[]) => moves(...rows.map(([t, x, s]) => [t, [x, 0], s] as const))
/** Both ways alike. */
export const sizes = (...rows: Row<number>[]) => moves(...rows.map(([t, size, s]) => [t, [size, size], s] as const))
export const tints = (...rows: Row<string>[]) => rows.map(([time, color, shape]) => ({ time, color, ...lead(shape) }))
/**
 * Null takes the picture away. Names cannot be blended, so these rows have no curve.
 */
export const shows = (...rows: (readonly [time: number, name: string | null])[]) =>
  rows.map(([time, name]) => ({ time, name }))

export const easeOut = [0.12, 0.6, 0.4, 1] as const

/** Times on the grid of thirtieths of a second, as four decimals. */
export const frame = (count: number) => Math.round((count / 30) * 1e4) / 1e4

/**
 * The names share one entry object, so a change to it would show under each of them.
 */
export const attachments = (names: readonly string[], entry: RegionEntry) =>
  Object.fromEntries(names.map(name => [name, entry]))

export const rig = (
  page: string,
  width: number,
  height: number,
  regions: Record<string, Region>,
  document: SkeletonDocument,
): Rig => ({ page, width, height, regions, document })
