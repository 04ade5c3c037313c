import { mkdirSync, renameSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'

import type { Job } from './make'
import { rows } from './manifest'
import { isPicture } from './manifest/row'
import { encode } from './output/encode'

const byFile = new Map(rows.map(row => [row.file, row]))

const make = async ({ file, source, parts }: Job) => {
  const row = byFile.get(file)
  if (!row) throw new Error('no such row')
  const content = isPicture(row) ? await encode(row, source, parts) : await row.make()
  mkdirSync(dirname(file), { recursive: true })
  // Moved into place whole, since a bundler may be reading.
  writeFileSync(`${file}.${process.pid}`, content)
  renameSync(`${file}.${process.pid}`, file)
}

process.on('message', (job: Job) => {
  make(job).then(
    () => process.send?.(''),
    (error: Error) => process.send?.(`${job.file}: ${error.message}`),
  )
})
