import { parseCaptchaMessage, parseNativeCaptchaMessage } from './messages'
import { captchaNavigationAllowed, sameCaptchaMessageSource } from './pageAddress'

const PAGE = 'https://api.muhe.test/captcha/sms.html'

const message = (fields: object) => ({ type: 'pelwyn-captcha', requestId: 'r1', ...fields })

test.each([
  [{ event: 'ready' }, { event: 'ready' }],
  [{ event: 'cancel', extra: 1 }, { event: 'cancel' }],
  [
    { event: 'success', captchaVerifyParam: ' p ' },
    { event: 'success', captchaVerifyParam: ' p ' },
  ],
  [{ event: 'success' }, null],
  [{ event: 'error' }, { event: 'error' }],
  [
    { event: 'error', code: 'CAPTCHA_DISABLED' },
    { event: 'error', code: 'CAPTCHA_DISABLED' },
  ],
  [{ event: 'error', code: 'lower' }, null],
  [{ event: 'error', code: null }, null],
  [{ event: 'ready', requestId: 'r0' }, null],
  [{ event: 'ready', type: 'other' }, null],
  [{ event: 'other' }, null],
])('reads the message %j as %j', (fields, read) => {
  expect(parseCaptchaMessage(message(fields), 'r1')).toEqual(read)
  expect(parseCaptchaMessage(JSON.stringify(message(fields)), 'r1')).toEqual(read)
})

test('ignores texts that are too long or no JSON', () => {
  const padded = (length: number) => JSON.stringify(message({ event: 'ready' })).padEnd(length)
  expect(parseCaptchaMessage(padded(100_000), 'r1')).toEqual({ event: 'ready' })
  expect(parseCaptchaMessage(padded(100_001), 'r1')).toBeNull()
  expect(parseCaptchaMessage('{', 'r1')).toBeNull()
})

test('the page can only report results, never that it is ready or cancelled', () => {
  const read = (fields: object) => parseNativeCaptchaMessage(JSON.stringify(message(fields)), 'r1')
  const success = message({ event: 'success', captchaVerifyParam: 'p' })
  expect(read({ event: 'success', captchaVerifyParam: 'p', extra: 1 })).toEqual(success)
  for (const event of ['ready', 'cancel', 'error']) expect(read({ event })).toBeNull()
  expect(read({ event: 'error', code: 'OTHER' })).toBeNull()
})

test.each([
  [PAGE, true, true],
  [`${PAGE}#step`, true, true],
  [`${PAGE}?a=1`, true, false],
  ['https://api.muhe.test/', true, false],
  ['https://other.test/captcha/sms.html', true, false],
  ['about:blank', true, false],
  ['about:blank', false, true],
  ['https://other.test/frame', false, true],
  ['https://a:b@other.test/frame', false, false],
  ['http://other.test/frame', false, false],
])('navigation to %s with top frame %s is allowed: %s', (target, isTopFrame, allowed) => {
  expect(captchaNavigationAllowed(target, PAGE, isTopFrame)).toBe(allowed)
})

test.each([
  [PAGE, 'ios', true],
  ['https://api.muhe.test', 'android', true],
  ['https://api.muhe.test/', 'android', true],
  ['https://api.muhe.test', 'ios', false],
  ['https://api.muhe.test/other', 'android', false],
  ['https://other.test', 'android', false],
  ['', 'android', false],
])('a message from "%s" on %s counts: %s', (source, platform, counts) => {
  expect(sameCaptchaMessageSource(source, PAGE, platform)).toBe(counts)
})
