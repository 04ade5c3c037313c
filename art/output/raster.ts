import { Resvg } from '@resvg/resvg-js'
import sharp from 'sharp'

import { recolour } from '../kit/icons'
import { faces } from '../kit/lettering'
import { missingGlyphs } from './glyphs'

/** What a drawing refers to: icons by name, sprites by key. */
export interface Parts {
  icons: Record<string, string>
  sprites: Record<string, string>
}

export interface Pixels {
  data: Buffer
  width: number
  height: number
}

// Icons are drawn larger than they are shown, since the edges of their filters are jagged; their time grows with the area.
const largestIcon = 1000
const drawn = new Map<string, Promise<string>>()

const straight = (data: Buffer) => {
  for (let i = 0; i < data.length; i += 4) {
    const alpha = data[i + 3] ?? 0
    if (alpha === 0 || alpha === 255) continue
    for (let k = i; k < i + 3; k++) data[k] = Math.min(255, Math.round(((data[k] ?? 0) * 255) / alpha))
  }
  return data
}

const fontsOf = (source: string) => {
  const used = Object.values(faces).filter(face => source.includes(`font-family="${face.family}"`))
  for (const { family, file } of used)
    for (const [, text = ''] of source.matchAll(
      new RegExp(`<text [^>]*font-family="${family}"[^>]*>([^<]*)</text>`, 'g'),
    )) {
      const missing = missingGlyphs(file, text)
      if (missing.length) throw new Error(`${family} cannot write ${missing.join('')}`)
    }
  return used.map(face => face.file)
}

/** Draws SVG text without icons or sprites. Its colour is multiplied by its alpha. */
export const render = (source: string, width: number): Pixels => {
  const image = new Resvg(source, {
    fitTo: { mode: 'width', value: width },
    font: { loadSystemFonts: false, fontFiles: fontsOf(source) },
  }).render()
  return { data: image.pixels, width: image.width, height: image.height }
}

const part = async (kind: string, name: string, width: number, parts: Parts) => {
  const [key = '', ...ramp] = name.split(',')
  const source = kind === 'icon' ? parts.icons[key] : parts.sprites[key]
  if (!source) throw new Error(`Nothing is drawn as ${kind} ${key}`)
  const pixels =
    kind === 'icon'
      ? render(ramp.length ? recolour(source, ramp) : source, Math.max(width, Math.min(2 * width, largestIcon)))
      : await raster(source, width, parts)
  const png = await sharp(kind === 'icon' ? straight(pixels.data) : pixels.data, {
    raw: { width: pixels.width, height: pixels.height, channels: 4 },
  })
    .resize(width)
    .png({ compressionLevel: 1 })
    .toBuffer()
  return `data:image/png;base64,${png.toString('base64')}`
}

/** Draws SVG text to straight RGBA of this width, with every icon and sprite in it. */
export const raster = async (source: string, width: number, parts: Parts): Promise<Pixels> => {
  const zoom = width / Number(source.match(/width="([\d.]+)"/)?.[1])
  const pieces = source.split(/(href="(?:icon|sprite):[^>]+?width="[\d.]+")/)
  const whole = await Promise.all(
    pieces.map(async piece => {
      const found = piece.match(/^href="(icon|sprite):([^"]+)"(.*width="([\d.]+)")$/)
      if (!found) return piece
      const [, kind = '', name = '', rest = '', size] = found
      const px = Math.max(1, Math.round(Number(size) * zoom))
      const key = `${kind}:${name}:${px}`
      const image = drawn.get(key) ?? part(kind, name, px, parts)
      drawn.set(key, image)
      return `href="${await image}"${rest}`
    }),
  )
  const pixels = render(whole.join(''), width)
  return { ...pixels, data: straight(pixels.data) }
}
