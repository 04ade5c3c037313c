/*
 * Checks how versions compare and where the manifest version and the update channel are taken from
 * when several places name them.
 */
import { compareDecimalVersions, isValidManifestVersion, readManifestVersion, readUpdateChannel } from './manifest'

/**
 * Fills both places of a running manifest; privateUpdate is searched before ota.
 */
const manifest = (privateUpdate: object, ota: object = {}) => ({
  extra: { privateUpdate, expoClient: { extra: { ota } } },
})
/**
 * The built-in configuration has no expoClient layer around its `extra`.
 */
const embedded = (ota: object) => ({ extra: { ota } })

// Leading zeros don't count, and the last pair would be equal as ordinary numbers, which can't
// hold 20 digits exactly.
test.each([
  ['0012', '12', 0],
  ['100', '99', 1],
  ['9', '10', -1],
  ['000', '0', 0],
  ['99999999999999999999', '99999999999999999998', 1],
])('%s against %s: %i', (a, b, order) => expect(compareDecimalVersions(a, b)).toBe(order))

test.each(['0', '01', '1.2', ' 1', '9'.repeat(21), 7])('%p is no manifest version', value =>
  expect(isValidManifestVersion(value)).toBe(false),
)

test('the manifest version skips what is not valid; the channel does not', () => {
  // '01' is invalid, so the search goes on to '7'; 'beta' is a filled text, so it ends the search
  // and, being unknown, means production.
  const running = manifest({ manifestVersion: '01', channel: 'beta' }, { manifestVersion: '7', channel: 'staging' })
  expect(readManifestVersion(running)).toBe('7')
  expect(readUpdateChannel(running)).toBe('production')
  // An empty channel names nothing, so the next place is asked.
  expect(readUpdateChannel(manifest({ channel: '' }, { channel: 'staging' }))).toBe('staging')
})

test('the configuration built into the package speaks last', () => {
  const built = embedded({ manifestVersion: '3', channel: 'development' })
  expect(readManifestVersion({}, built)).toBe('3')
  expect(readManifestVersion(manifest({ manifestVersion: '4' }), built)).toBe('4')
  expect(readUpdateChannel(null, built)).toBe('development')
  expect(readManifestVersion(null)).toBe('1')
})
