/*
 * Writes `art/sheet.html`, a page for looking over the manifest's pictures and sounds and any film
 * strips passed in. Manifest rows are split into pictures, grouped by folder and turned into
 * cards, and sounds, which become players. File paths are used as they stand for reading sizes and
 * with `../` in the page, so the code has to run from the folder that contains `art`.
 */
import { statSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'

import { sky as morning } from './kit/colours'
import { rows } from './manifest'
import { isPicture } from './manifest/row'

const sky = `linear-gradient(${morning.join(', ')})`

/** The ground that each folder's pictures live on; the first that fits counts. */
const grounds: [path: string, ground: string][] = [
  ['sport-home/art-v2/wordmark', sky],
  ['sport-home/art-v2/', '#F5EFFC'],
  ['sport-home/', sky],
  ['team-invite', '#7652B4'],
  ['lifestyle/', '#F5EFFC'],
  ['blind-box/', 'linear-gradient(#D9E7FF, #E9DAFF, #F7C9F8)'],
  ['assets/app/', '#8B83F5'],
  ['game/', '#2F2656'],
  ['', '#FFFFFF'],
]

const picture = (file: string, width: number) => `<img src="../${file}" style="width:${width}px">`

/**
 * A picture 1200 wide appears at 400 and 480, one 300 wide at 100 and 300, so the larger view
 * never exceeds its real width. A file missing from disk throws here, before the page is written.
 */
const card = (file: string, width: number, height: number) => {
  const ground = grounds.find(([path]) => file.includes(path))?.[1] ?? ''
  return `<figure><div style="background:${ground}">${picture(file, width / 3)}${picture(file, Math.min(width, 480))}</div>
    <figcaption>${file.split('/').pop()}<br>${width} × ${height}, ${Math.round(statSync(file).size / 1024)} kB</figcaption></figure>`
}

const style = `body{font:12px sans-serif;margin:16px;background:#fff;color:#12131A}img{vertical-align:middle}figure{display:inline-block;margin:6px;vertical-align:top}figure div{padding:8px;border-radius:8px}figure img{margin:4px}`

/** Every picture on its ground, small and large. */
export const writeSheet = (films: string[] = []) => {
  const pictures = rows.filter(isPicture)
  // The set drops repeats but keeps the order in which folders first appear in the manifest.
  const folders = [...new Set(pictures.map(({ file }) => dirname(file)))]
  const groups = folders.map(
    folder =>
      `<h2>${folder}</h2>${pictures
        .filter(({ file }) => dirname(file) === folder)
        .map(({ file, width, height }) => card(file, width, height))
        .join('')}`,
  )
  const sounds = rows
    .filter(({ file }) => /\.(ogg|wav)$/.test(file))
    .map(({ file }) => `<p><audio controls loop src="../${file}"></audio> ${file}</p>`)
  const strips = films.map(file => `<p>${file.split('/').pop()}<br><img src="../${file}" style="max-width:100%"></p>`)
  writeFileSync(
    'art/sheet.html',
    `<!doctype html><meta charset="utf-8"><title>Contact sheet</title><style>${style}</style>${groups.join('')}<h2>Sounds</h2>${sounds.join('')}<h2>Figures in motion</h2>${strips.join('')}`,
  )
}
