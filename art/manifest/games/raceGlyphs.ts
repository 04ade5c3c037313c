import sharp from 'sharp'

import { raceGlyphs } from '#/games/racing/runtime/gl/glyphPage'

import { lettering } from '../../kit/lettering'
import { svg } from '../../kit/svg'
import { render } from '../../output/raster'
import type { Product } from '../row'

const { characters, cell, em, columns, reach } = raceGlyphs
/** The letters are drawn so much larger than their field, which holds distances and no edges. */
const finer = 4

const rows = Math.ceil(characters.length / columns)
const baseline = cell / 2 + em * 0.36

const letters = () =>
  svg(
    columns * cell,
    rows * cell,
    Array.from(characters, (character, i) =>
      lettering(character, ((i % columns) + 0.5) * cell, Math.floor(i / columns) * cell + baseline, em, {
        face: 'noto',
        anchor: 'middle',
      }),
    ).join(''),
  )

/** How far each point of the page lies from the nearest edge: grey on it, lighter inside. */
const field = () => {
  const { data, width, height } = render(letters(), columns * cell * finer)
  const isInside = (x: number, y: number) =>
    x >= 0 && y >= 0 && x < width && y < height && (data[4 * (y * width + x) + 3] ?? 0) > 127
  const far = reach * finer
  const [wide, high] = [columns * cell, rows * cell]
  const distances = Buffer.alloc(wide * high)
  for (let y = 0; y < high; y++)
    for (let x = 0; x < wide; x++) {
      const [cx, cy] = [Math.round((x + 0.5) * finer), Math.round((y + 0.5) * finer)]
      const own = isInside(cx, cy)
      let nearest = far * far
      for (let dy = -far; dy <= far; dy++)
        for (let dx = -far; dx <= far; dx++) {
          const distance = dx * dx + dy * dy
          if (distance < nearest && isInside(cx + dx, cy + dy) !== own) nearest = distance
        }
      const part = Math.sqrt(nearest) / far
      distances[y * wide + x] = Math.round(127.5 * (own ? 1 + part : 1 - part))
    }
  return { distances, wide, high }
}

/** The characters that the race writes on its stage, for a renderer without fonts. */
export const glyphPage: Product = {
  file: 'glyphs.png',
  from: () => letters() + JSON.stringify(raceGlyphs),
  make: () => {
    const { distances, wide, high } = field()
    return sharp(distances, { raw: { width: wide, height: high, channels: 1 } })
      .toColourspace('srgb')
      .png({ compressionLevel: 9 })
      .toBuffer()
  },
}
