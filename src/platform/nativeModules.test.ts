/*
 * Reads the Kotlin sources as text and compares the operations they declare, with their argument
 * counts, to tables typed by the TypeScript interfaces. A member added to an interface fails the
 * type check until its table has it too, and an operation that the Kotlin side lacks or has in
 * excess fails the test.
 */
import { readFileSync } from 'node:fs'

import type { StepSource } from './steps/StepSource'
import type { NativeAppInstaller } from './updates/packageInstaller'

/** The operations of a native module, each with the number of its arguments. */
const operationsOf = (file: string) => {
  const source = readFileSync(`modules/${file}`, 'utf8')
  // Matches only a body with an arrow before its first closing brace; "{ a: String, b: Long ->"
  // counts as two arguments, one for each ": ".
  const operations = source.matchAll(/AsyncFunction\("(\w+)"\) Coroutine \{([^}]*?)->/g)
  return {
    module: /Name\("(\w+)"\)/.exec(source)?.[1],
    operations: Object.fromEntries(Array.from(operations, ([, name, args]) => [name, args?.match(/: /g)?.length ?? 0])),
  }
}

// What may ask the user while it reads has no caller.
const steps: Record<Exclude<keyof StepSource, 'readToday' | 'readTodayFromCounter'>, number> = {
  getStatus: 0,
  requestAccess: 2,
  openPermissionSettings: 1,
  readTodayIfAuthorized: 1,
  readCounterIfAuthorized: 1,
}

const installer: Record<keyof NativeAppInstaller, number> = {
  canRequestPackageInstalls: 0,
  openInstallPermissionSettings: 0,
  verifyApk: 4,
  installVerifiedApk: 4,
}

test.each([
  ['SystemSteps', 'system-steps/android/src/main/java/app/muhe/steps/SystemStepsModule.kt', steps],
  [
    'NativeAppInstaller',
    'app-installer/android/src/main/java/app/muhe/installer/NativeAppInstallerModule.kt',
    installer,
  ],
])('%s offers on the phone what the app calls', (module, file, operations) =>
  expect(operationsOf(file)).toEqual({ module, operations }),
)
