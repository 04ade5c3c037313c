import { spawn } from 'node:child_process'
import { readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { WEB_BUILD } from './app'
import { findBrowser } from './browser'

// Four journeys' files at a time, each with a browser and a local service of its own.
const CONCURRENCY = 4
const FILE_TIMEOUT_MS = 240_000

const changedAt = (path: string) => statSync(path, { throwIfNoEntry: false })?.mtimeMs ?? 0

/** Journeys through an older app than the one in the editor would tell nothing. */
const assertBuildIsCurrent = () => {
  // Whoever names a build means that one.
  if (process.env.WEB_BUILD) return
  const source = join(__dirname, '..', 'src')
  const files = readdirSync(source, { recursive: true }).map(String)
  const shipped = files.filter(file => /\.tsx?$/.test(file) && !/\.test\.|testing/.test(file))
  const newest = Math.max(...shipped.map(file => changedAt(join(source, file))))
  if (changedAt(join(WEB_BUILD, 'index.html')) > newest) return
  console.error('The exported app is older than src. Build it first: npm run build:web')
  process.exit(1)
}

const run = () => {
  const all = readdirSync(__dirname).filter(name => name.endsWith('.e2e.ts'))
  const asked = process.argv.slice(2)
  const unknown = asked.filter(part => !all.some(name => name.startsWith(part)))
  if (unknown.length) throw new Error(`No journeys begin with ${unknown.join(' or ')}: see the files in e2e`)
  const files = all.filter(name => asked.length === 0 || asked.some(part => name.startsWith(part)))
  assertBuildIsCurrent()
  // Unpacked once, before several browsers start from it.
  findBrowser()
  const options = [
    '--test',
    '--test-force-exit',
    `--test-concurrency=${CONCURRENCY}`,
    `--test-timeout=${FILE_TIMEOUT_MS}`,
  ]
  const tests = spawn(
    process.execPath,
    ['--import', 'tsx', ...options, '--test-reporter=spec', ...files.map(name => join(__dirname, name))],
    { stdio: 'inherit' },
  )
  tests.on('exit', code => process.exit(code ?? 1))
}

try {
  run()
} catch (error) {
  console.error((error as Error).message)
  process.exit(1)
}
