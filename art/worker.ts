/*
 * Makes one asset for each job that the parent process sends, encoding pictures from their source
 * and letting other rows make their own content.
 */
import type { Job } from './make'
import { rows } from './manifest'
import { isPicture } from './manifest/row'
import { encode } from './output/encode'
import { write } from './output/write'

const byFile = new Map(rows.map(row => [row.file, row]))

const make = async ({ file, source, parts }: Job) => {
  const row = byFile.get(file)
  if (!row) throw new Error('no such row')
  const content = isPicture(row) ? await encode(row, source, parts) : await row.make()
  write(file, content)
}

// An empty reply means success; otherwise it names the file and the error.
process.on('message', (job: Job) => {
  make(job).then(
    () => process.send?.(''),
    (error: Error) => process.send?.(`${job.file}: ${error.message}`),
  )
})
