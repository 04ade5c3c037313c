import { fork } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readFileSync, rmSync } from 'node:fs'
import { cpus } from 'node:os'
import { join } from 'node:path'

import { spriteSource } from './kit/svg'
import { rows } from './manifest'
import { isPicture, type Row } from './manifest/row'
import { readIcons } from './output/library'
import type { Parts } from './output/raster'
import { write } from './output/write'
import { writeFilms } from './rigs/films'
import { writeSheet } from './sheet'

// npm run art [pattern] [--sheet]: makes every file whose source changed; the pattern picks files by a part of their path.
process.chdir(join(__dirname, '..'))
const record = 'assets/.made.json'
const pattern = process.argv.slice(2).find(word => !word.startsWith('--')) ?? ''

const hash = (...texts: string[]) => {
  const sum = createHash('sha1')
  for (const text of texts) sum.update(text).update('\0')
  return sum.digest('hex')
}

const version = (name: string): string => JSON.parse(readFileSync(`node_modules/${name}/package.json`, 'utf8')).version
const tools = hash(
  ...['@resvg/resvg-js', 'sharp', 'subset-font', '@iconify-json/fluent-emoji'].map(version),
  ...['art/kit/icons.ts', 'art/output/raster.ts', 'art/output/encode.ts'].map(file => readFileSync(file, 'utf8')),
)

const named = (kind: 'icon' | 'sprite', texts: string[]) =>
  texts.flatMap(text => [...text.matchAll(new RegExp(`href="${kind}:([^",]+)`, 'g'))].map(([, name = '']) => name))

/** A drawing's text and those of all sprites in it, by key. */
const withSprites = (source: string, sprites: Record<string, string> = {}) => {
  for (const key of named('sprite', [source])) {
    const inner = spriteSource(key)
    if (!inner || sprites[key]) continue
    sprites[key] = inner
    withSprites(inner, sprites)
  }
  return sprites
}

export interface Job {
  file: string
  source: string
  parts: Parts
}

const plan = (row: Row) => {
  if (!isPicture(row)) return { row, source: '', sprites: {}, cost: 3e6, sum: hash(tools, row.from()) }
  const source = row.draw()
  const sprites = withSprites(source)
  const sum = hash(tools, source, ...Object.keys(sprites), `${row.width}x${row.height}${row.opaque ? ' opaque' : ''}`)
  return { row, source, sprites, cost: row.width * row.height + 1e6 * named('icon', [source]).length, sum }
}

type Plan = ReturnType<typeof plan>

const draw = async (todo: Plan[], done: (plan: Plan) => void) => {
  const texts = todo.flatMap(({ source, sprites }) => [source, ...Object.values(sprites)])
  const names = new Set(named('icon', texts))
  const icons = names.size ? readIcons(names) : {}
  const queue = [...todo].sort((a, b) => b.cost - a.cost)
  /** All files of one drawing, for one worker, which then draws it once. */
  const takeDrawing = () => {
    const first = queue[0]
    const taken = queue.filter(plan => plan === first || (plan.source && plan.source === first?.source))
    for (const plan of taken) queue.splice(queue.indexOf(plan), 1)
    return taken
  }
  const failures: string[] = []
  await Promise.all(
    Array.from({ length: Math.min(cpus().length, todo.length) }, () => {
      const worker = fork(join(__dirname, 'worker.ts'), { serialization: 'advanced' })
      let mine: Plan[] = []
      let current: Plan | undefined
      const next = () => {
        if (!mine.length) mine = takeDrawing()
        current = mine.shift()
        if (!current) return worker.disconnect()
        const { row, source, sprites } = current
        const used = named('icon', [source, ...Object.values(sprites)])
        const parts = { sprites, icons: Object.fromEntries(used.map(name => [name, icons[name] ?? ''])) }
        worker.send({ file: row.file, source, parts } satisfies Job)
      }
      worker.on('message', (problem: string) => {
        if (problem) failures.push(problem)
        else if (current) done(current)
        next()
      })
      next()
      return new Promise<void>(resolve =>
        worker.on('exit', () => {
          if (current) failures.push(`${current.row.file}: the worker broke down`)
          resolve()
        }),
      )
    }),
  )
  if (failures.length) throw new Error(failures.join('\n'))
}

const make = async () => {
  const started = Date.now()
  const made: Record<string, string> = existsSync(record) ? JSON.parse(readFileSync(record, 'utf8')) : {}
  const plans = rows.map(plan)
  const listed = new Set(rows.map(row => row.file))
  for (const file of Object.keys(made).filter(name => !listed.has(name))) {
    rmSync(file, { force: true })
    delete made[file]
  }
  const todo = plans.filter(
    ({ row, sum }) => row.file.includes(pattern) && !(made[row.file] === sum && existsSync(row.file)),
  )
  try {
    if (todo.length) await draw(todo, ({ row, sum }) => (made[row.file] = sum))
  } finally {
    if (todo.length || !existsSync(record)) write(record, JSON.stringify(made, null, 1))
  }
  if (process.argv.includes('--sheet')) writeSheet(await writeFilms())
  console.log(`art: ${todo.length} of ${rows.length} files made in ${((Date.now() - started) / 1000).toFixed(1)} s`)
}

make().catch((error: Error) => {
  console.error(error.message)
  process.exitCode = 1
})
