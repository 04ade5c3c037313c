/*
 * Renders the rigs to PNG files for looking at: the page of pictures and a strip of frames for
 * each chosen animation. Rigs are built and filmed one after another, and the paths written are
 * gathered and returned.
 */
import sharp from 'sharp'

import { film } from '../output/film'
import { drawPage } from '../output/rig'
import { write } from '../output/write'
import { rigs } from './index'

export const filmFolder = '.cache/rigs'

/**
 * Walks nested objects and lists for the greatest time, so keys at 0.3 and 1.2 give 1.2; an entry
 * without times gives 0.
 */
const lastKey = (entry: unknown): number =>
  typeof entry !== 'object' || !entry
    ? 0
    : Math.max(0, ...Object.entries(entry).map(([key, inner]) => (key === 'time' ? Number(inner) : lastKey(inner))))

/** Writes the page and a strip of frames of every animation; a name or an animation narrows it down. */
export const writeFilms = async (frames = 8, name = '', animation = '') => {
  const written: string[] = []
  const save = (file: string, picture: Buffer) => {
    write(`${filmFolder}/${file}`, picture)
    written.push(`${filmFolder}/${file}`)
  }
  for (const [key, { build, view }] of Object.entries(rigs)) {
    if (name && key !== name) continue
    const rig = build()
    const page = sharp(drawPage(rig).pixels, { raw: { width: rig.width, height: rig.height, channels: 4 } })
    save(`${key}.png`, await page.flatten({ background: view.ground }).png().toBuffer())
    for (const [title, entry] of Object.entries(rig.document.animations ?? {})) {
      if (animation && title !== animation) continue
      // Both ends are included: 8 frames of a 1.4 second animation stand 0.2 apart. The divisor
      // stays at least 1, so a single frame falls on time 0.
      const times = Array.from({ length: frames }, (_, i) => (i * lastKey(entry)) / Math.max(1, frames - 1))
      save(`${key}-${title}.png`, await film(rig, title, times, view))
    }
  }
  return written
}
