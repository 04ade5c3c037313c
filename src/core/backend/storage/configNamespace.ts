import { uniqueEndpoints } from '../endpoints'

/** Ties a record to one backend configuration, in characters that every store takes as a key. */
export const configNamespace = (bootstrapUrls: readonly string[]) => {
  const configuration = uniqueEndpoints(bootstrapUrls).sort().join(',')
  const units = Array.from({ length: configuration.length }, (_, index) => configuration.charCodeAt(index))
  return units.map(unit => unit.toString(16).padStart(4, '0')).join('') || 'unconfigured'
}
