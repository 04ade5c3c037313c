import { isRecord } from '../read/fields'

const member = (value: unknown, name: string): unknown => (isRecord(value) ? value[name] : undefined)

/** The places where a build may have written what it is, the surest first. */
const releaseRecords = (manifest: unknown, embeddedConfig: unknown) => {
  const extra = member(manifest, 'extra')
  // The update service copies the app's configuration into its manifests under this name.
  const copiedConfig = member(extra, 'expoClient')
  return [
    member(extra, 'privateUpdate'),
    member(member(copiedConfig, 'extra'), 'ota'),
    member(member(embeddedConfig, 'extra'), 'ota'),
  ]
}

export const isValidManifestVersion = (value: unknown): value is string =>
  typeof value === 'string' && /^[1-9]\d{0,19}$/.test(value)

/** Compares two digit texts of any length: 1 when the first is the greater number, -1 when it is the smaller one. */
export const compareDecimalVersions = (first: string, second: string) => {
  const [a, b] = [BigInt(first), BigInt(second)]
  return a === b ? 0 : a > b ? 1 : -1
}

/** The version of the resources that a manifest describes; the first that never had one is "1". */
export const readManifestVersion = (manifest: unknown, embeddedConfig?: unknown): string =>
  releaseRecords(manifest, embeddedConfig)
    .map(record => member(record, 'manifestVersion'))
    .find(isValidManifestVersion) ?? '1'

const channels = ['development', 'staging', 'production'] as const
export type UpdateChannel = (typeof channels)[number]

/** The first channel named anywhere decides; one that is unknown means production. */
export const readUpdateChannel = (manifest: unknown, embeddedConfig?: unknown): UpdateChannel => {
  const named = releaseRecords(manifest, embeddedConfig)
    .map(record => member(record, 'channel'))
    .find(channel => typeof channel === 'string' && channel !== '')
  return channels.find(channel => channel === named) ?? 'production'
}
