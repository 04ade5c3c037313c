/*
 * Pins down the captcha rules: which configurations are accepted, where the page is loaded from,
 * and how long a proof may be.
 */
import { captchaPageTransportAllowed, parseSmsCaptchaConfig, validCaptchaProof } from './captcha'

const API = 'https://api.test:8443'
const off = { enabled: false, provider: 'ALIYUN', architecture: 'V3', region: 'cn', prefix: null, sceneId: null }
/**
 * Valid as it stands, so a refused variation below fails for the one thing it changes.
 */
const on = { ...off, enabled: true, prefix: 'pre_1', sceneId: 'scene-1' }

it('reads a configuration and finds the page on the API origin', () => {
  expect(parseSmsCaptchaConfig({ ...on, extra: 1 }, API)).toEqual({
    ...on,
    pageUrl: 'https://api.test:8443/captcha/sms.html',
  })
  expect(parseSmsCaptchaConfig(off, API)).toEqual({ ...off, pageUrl: null })
})

// Rows without a third value use the https API base. The last four keep the good record and vary
// the base instead.
it.each<[string, unknown, string?]>([
  ['no record', []],
  ['a region in capitals', { ...on, region: 'CN' }],
  ['a missing key while disabled', { ...off, prefix: undefined }],
  ['a key with a blank', { ...on, sceneId: 'a b' }],
  ['a base with a path', on, `${API}/api`],
  ['a base with credentials', on, 'https://user@api.test'],
  ['a base with a query', on, `${API}/?a`],
  ['a base over plain http', on, 'http://127.0.0.1:8787'],
])('refuses %s', (_, data, base = API) => {
  expect(() => parseSmsCaptchaConfig(data, base)).toThrow('安全验证暂不可用，请稍后重试')
})

// 172.31 is the last private block of its range and 172.32 the first outside; 10.test looks
// numeric but is a name. Without the test-build flag all of them are refused.
it.each([
  ['http://192.168.1.20', true],
  ['http://172.31.255.1', true],
  ['http://[fe80::1]', true],
  ['http://phone.local', true],
  ['http://172.32.0.1', false],
  ['http://8.8.8.8', false],
  ['http://10.test', false],
])('a test build loads the page from %s: %s', (address, allowed) => {
  expect(captchaPageTransportAllowed(new URL(address), true)).toBe(allowed)
  expect(captchaPageTransportAllowed(new URL(address))).toBe(false)
})

// The limit itself, 16,384 characters, still passes; one more does not.
it('takes a proof of sensible length', () => {
  expect(['x', ' ', 'x'.repeat(16_384), 'x'.repeat(16_385), null].map(validCaptchaProof)).toEqual([
    true,
    false,
    true,
    false,
    false,
  ])
})
