import { createInviteShareLink, formatVoyageElapsed, maskPhone } from './formats'

test.each([
  ['13800000001', '138 **** 0001'],
  ['+8613800000001', '+8613800000001'],
  ['1380000000', '1380000000'],
  ['138-0000-001', '138-0000-001'],
  ['13800000001\n', '13800000001\n'],
])('%j is masked as %j', (phone, masked) => expect(maskPhone(phone)).toBe(masked))

test.each([
  [0, '0天 00:00:00'],
  [86_399, '0天 23:59:59'],
  [86_400, '1天 00:00:00'],
  [11_787_132, '136天 10:12:12'],
])('%i seconds are %s', (seconds, text) => expect(formatVoyageElapsed(seconds)).toBe(text))

test('an invite link carries any user number', () =>
  expect(createInviteShareLink('https://muhe.test/i/', '10 01')).toBe('https://muhe.test/i/10%2001'))
