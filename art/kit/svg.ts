import { createHash } from 'node:crypto'

/**
 * Gradients and blurs are named by what they are: `sphere('#FFF', '#000')` is a paint, and `svg` writes the definition
 * of every paint that its body uses. A colour may carry its place in per cent: '#FFF@30'.
 */
const paint =
  (kind: string) =>
  (...colours: string[]) =>
    `url(#${kind}${colours.map(colour => '-' + colour.replace('#', '').replace('@', '_')).join('')})`

export const sphere = paint('sphere')
export const halo = paint('halo')
/** Light that fades like mist, without a bright point or an edge. `strength` is that of its middle. */
export const mist = (colour: string, strength: number) => {
  const fade = [1, 0.93, 0.76, 0.53, 0.32, 0.15, 0.05, 0]
  return halo(
    ...fade.map(
      part =>
        colour +
        Math.round(part * strength * 255)
          .toString(16)
          .padStart(2, '0'),
    ),
  )
}
export const down = paint('down')
export const across = paint('across')
export const slant = paint('slant')
export const diagonal = paint('diagonal')
export const blur = (size: number) => `filter="url(#blur-${size})"`

const frames: Record<string, string> = {
  sphere: 'radialGradient cx=".36" cy=".26" r=".85"',
  halo: 'radialGradient',
  down: 'linearGradient x2="0" y2="1"',
  across: 'linearGradient',
  slant: 'linearGradient x1=".15" x2=".85" y2="1"',
  diagonal: 'linearGradient x2="1" y2="1"',
}

const definition = (id: string) => {
  const [kind = '', ...stops] = id.split('-')
  if (kind === 'blur')
    return `<filter id="${id}" x="-100%" y="-100%" width="300%" height="300%" color-interpolation-filters="sRGB"><feGaussianBlur stdDeviation="${stops[0]}"/></filter>`
  const drawn = stops.map((stop, i) => {
    const [colour = '', at = (100 * i) / Math.max(1, stops.length - 1)] = stop.split('_')
    const opacity = colour.length === 8 ? ` stop-opacity="${parseInt(colour.slice(6), 16) / 255}"` : ''
    return `<stop offset="${at}%" stop-color="#${colour.slice(0, 6)}"${opacity}/>`
  })
  const frame = frames[kind] ?? ''
  return `<${frame} id="${id}">${drawn.join('')}</${frame.split(' ')[0]}>`
}

export const svg = (width: number, height: number, body: string, box = `0 0 ${width} ${height}`) => {
  const named = new Set(
    [...body.matchAll(/url\(#((?:sphere|halo|down|across|slant|diagonal|blur)-[^)]+)\)/g)].map(([, id = '']) => id),
  )
  const defs = [...named].map(definition).join('')
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${box}"><defs>${defs}</defs>${body}</svg>`
}

export const line = (d: string, width: number, colour: string, more = '') =>
  `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" ${more}/>`
export const shape = (d: string, fill: string, more = '') => `<path d="${d}" fill="${fill}" ${more}/>`
export const disc = (x: number, y: number, r: number, fill: string, more = '') =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="${fill}" ${more}/>`
export const oval = (x: number, y: number, rx: number, ry: number, fill: string, more = '') =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}" ${more}/>`
export const block = (x: number, y: number, width: number, height: number, round: number, fill: string, more = '') =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${round}" fill="${fill}" ${more}/>`
export const place = (x: number, y: number, turn: number, size: number, drawing: string) =>
  `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${size})">${drawing}</g>`
export const faded = (opacity: number, drawing: string) => `<g opacity="${opacity}">${drawing}</g>`
export const both = (draw: (side: -1 | 1) => string) => draw(-1) + draw(1)
/** The row of a list that starts anew at its end. */
export const cycle = <T>(list: readonly [T, ...T[]] | readonly T[], i: number) => list[i % list.length] as T

export const times = (count: number, draw: (i: number) => string) =>
  Array.from({ length: count }, (_, i) => draw(i)).join('')

const sprites = new Map<string, string>()
export const spriteSource = (key: string) => sprites.get(key)

/** Lays a whole drawing into another as pixels, so that neither its ids nor its filters meet those around it. */
export const sprite = (drawing: string, x: number, y: number, width: number, height: number, more = '') => {
  const key = createHash('sha1').update(drawing).digest('hex').slice(0, 20)
  sprites.set(key, drawing)
  return `<image href="sprite:${key}" x="${x}" y="${y}" width="${width}" height="${height}" ${more}/>`
}

/** Numbers from 0 to 1 that are the same in every run. */
export const scatter = (seed: string) => {
  let state = createHash('sha1').update(seed).digest().readUInt32LE()
  return () => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296
  }
}
