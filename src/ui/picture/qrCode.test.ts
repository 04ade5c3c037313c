import { createHash } from 'node:crypto'

import { qrCode, qrPath } from './qrCode'

const drawn = (text: string) =>
  qrCode(text)
    .map(row => row.map(dark => (dark ? '#' : '.')).join(''))
    .join('\n')

// Scanners read each of these back, so any change of a single module is a fault.
test.each([
  ['https://muhe.example/register?code=PW1000001', 33, 'ed1aea4dfc9bea6f'],
  ['q1Z-'.repeat(50), 57, '595b4c6269e5b8fd'],
  ['邀请码'.repeat(60), 89, '0827b88cc5b76b75'],
  ['q1Z-'.repeat(500), 169, '7a66f6bb4d61092f'],
  ['x'.repeat(2331), 177, '1d05b0a907679f0d'],
])('%.20s… has the modules that scanners read', (text, size, digest) => {
  expect(qrCode(text)).toHaveLength(size)
  expect(createHash('sha256').update(drawn(text)).digest('hex').slice(0, 16)).toBe(digest)
})

test('a text longer than any code is refused', () => expect(() => qrCode('x'.repeat(2332))).toThrow(RangeError))

test('the path draws neighbouring modules as one', () =>
  expect(qrPath([[true, true, false, true], [false]])).toBe('M0 0h2v1h-2zM3 0h1v1h-1z'))
