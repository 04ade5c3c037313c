/** @jest-environment node */
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import sharp from 'sharp'

import { rows } from './manifest'
import { isPicture } from './manifest/row'

const files = new Set(rows.map(row => row.file))

test('no two rows make one file', () => {
  expect(files.size).toBe(rows.length)
})

test('every picture has its size, and a transparent ground exactly where its row promises one', async () => {
  const wrong = await Promise.all(
    rows.filter(isPicture).map(async ({ file, width, height, opaque = false }) => {
      const made = await sharp(file).metadata()
      const right = made.width === width && made.height === height && made.hasAlpha !== opaque
      return right ? [] : [`${file}: ${made.width} × ${made.height}, ${made.hasAlpha ? 'transparent' : 'opaque'}`]
    }),
  )
  expect(wrong.flat()).toEqual([])
})

test('everything that the app requires is made', () => {
  const required = readdirSync('src', { recursive: true, withFileTypes: true })
    .filter(entry => entry.isFile() && /\.tsx?$/.test(entry.name))
    .flatMap(entry => [
      ...readFileSync(join(entry.parentPath, entry.name), 'utf8').matchAll(
        /['"`](?:@|[./]+\/)((?:assets|font)\/[^'"`]+\.\w+)['"`]/g,
      ),
    ])
    .map(([, file = '']) => file)
  expect(required.length).toBeGreaterThan(0)
  expect([...new Set(required)].filter(file => !files.has(file))).toEqual([])
})
