import { spawn } from 'node:child_process'
import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { findBrowser } from './browser'

// Four journeys' files at a time, each with a browser and a local service of its own.
const CONCURRENCY = 4
const FILE_TIMEOUT_MS = 240_000

const run = async () => {
  // Unpacked once, before several browsers start from it.
  await findBrowser()
  const asked = process.argv.slice(2)
  const files = readdirSync(__dirname).filter(
    name => name.endsWith('.e2e.ts') && (asked.length === 0 || asked.some(part => name.startsWith(part))),
  )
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

void run()
