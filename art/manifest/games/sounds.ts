import { readdirSync, readFileSync } from 'node:fs'

import { vorbis, wav } from '../../output/sound'
import { cues } from '../../sounds/cues'
import { music } from '../../sounds/music'
import { inFolder, type Product } from '../row'

// Sounds are made anew when any of these changes: they share their instruments and their room.
const sources = () =>
  [...readdirSync('art/sounds').map(name => `art/sounds/${name}`), 'art/output/sound.ts', 'art/kit/svg.ts']
    .map(file => readFileSync(file, 'utf8'))
    .join('')

export const sounds: Product[] = inFolder('assets/game', [
  ...Object.entries(music).map(([name, take]) => ({ file: `${name}.ogg`, from: sources, make: () => vorbis(take()) })),
  ...Object.entries(cues).map(([name, { take, peak }]) => ({
    file: `${name}.wav`,
    from: sources,
    make: async () => wav(take(), peak),
  })),
])
