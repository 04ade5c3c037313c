import { runInNewContext } from 'node:vm'

import { createCaptchaBridgeScript } from './bridgeScript'

const PAGE = 'https://api.muhe.test/captcha/sms.html'
const SUCCESS = { type: 'success', captchaVerifyParam: 'proof' }

interface CaptchaWindow {
  PwCaptchaBridge?: { onResult: (text: unknown) => void }
  webkit?: { messageHandlers: Record<string, { postMessage: (result: unknown) => void }> }
  ReactNativeWebView?: { postMessage: (text: string) => void }
  [name: string]: unknown
}

/** A page at an address, with the app at the other end of its channel. */
const openPage = (href = PAGE, members: Partial<CaptchaWindow> = {}) => {
  const received: unknown[] = []
  const page: CaptchaWindow = {
    location: { href },
    ReactNativeWebView: { postMessage: text => void received.push(JSON.parse(text)) },
    ...members,
  }
  page.top ??= page
  const inject = (attemptId = 'captcha-1-0') =>
    runInNewContext(createCaptchaBridgeScript(PAGE, attemptId, false), { window: page, URL })
  return { page, received, inject, report: (result: unknown) => page.PwCaptchaBridge?.onResult(JSON.stringify(result)) }
}

const relayed = { type: 'pelwyn-captcha', requestId: 'captcha-1-0', event: 'success', captchaVerifyParam: 'proof' }

test('relays the first valid result of the page, once, through either entry', () => {
  const android = openPage()
  expect(android.inject()).toBe(true)
  android.inject()
  android.report({ type: 'error', code: 'SOMETHING_ELSE' })
  android.report({ type: 'success', captchaVerifyParam: ' ' })
  android.report({ type: 'success', captchaVerifyParam: 'x'.repeat(16_385) })
  android.page.PwCaptchaBridge?.onResult('{broken')
  android.report(SUCCESS)
  android.report({ ...SUCCESS, captchaVerifyParam: 'second' })
  expect(android.received).toEqual([relayed])

  const other = { postMessage: jest.fn() }
  const apple = openPage(PAGE, { webkit: { messageHandlers: { other } } })
  apple.inject()
  apple.page.webkit?.messageHandlers.pwCaptcha?.postMessage(SUCCESS)
  expect(apple.received).toEqual([relayed])
  expect(apple.page.webkit?.messageHandlers.other).toBe(other)
})

test('keeps a result until the channel to the app exists', () => {
  const { page, received, inject, report } = openPage()
  const channel = page.ReactNativeWebView
  delete page.ReactNativeWebView
  inject()
  report({ type: 'error', code: 'CAPTCHA_DISABLED' })
  page.ReactNativeWebView = channel
  inject()
  inject()
  expect(received).toEqual([
    { type: 'pelwyn-captcha', requestId: 'captcha-1-0', event: 'error', code: 'CAPTCHA_DISABLED' },
  ])
})

test.each([
  ['another origin', 'https://evil.test/captcha/sms.html'],
  ['another path', 'https://api.muhe.test/other.html'],
  ['a query', `${PAGE}?next=1`],
  ['credentials', 'https://user:secret@api.muhe.test/captcha/sms.html'],
  ['no address', 'about:blank'],
])('installs nothing in a page with %s', (_difference, href) => {
  const { page, inject } = openPage(href)
  inject()
  expect(page.PwCaptchaBridge).toBeUndefined()
  expect(page.__pelwynSmsCaptchaBridge).toBeUndefined()
})

test('installs nothing in a frame, and relays nothing once the page has moved on', () => {
  const framed = openPage(PAGE, { top: {} })
  framed.inject()
  expect(framed.page.PwCaptchaBridge).toBeUndefined()

  const { page, received, inject, report } = openPage()
  inject()
  page.location = { href: 'https://evil.test/' }
  report(SUCCESS)
  expect(received).toEqual([])
})

test('opens its entry over one that the page has frozen shut', () => {
  const bridge = Object.defineProperty({}, 'onResult', { configurable: true, get: () => null })
  const { received, inject, report } = openPage(PAGE, { PwCaptchaBridge: bridge as CaptchaWindow['PwCaptchaBridge'] })
  inject()
  report(SUCCESS)
  expect(received).toEqual([relayed])
})

test.each([
  ['http://api.muhe.test/captcha/sms.html', 'captcha-1-0'],
  ['https://user:secret@api.muhe.test/captcha/sms.html', 'captcha-1-0'],
  [PAGE, ''],
])('builds no script for %s with attempt "%s"', (url, attemptId) => {
  expect(() => createCaptchaBridgeScript(url, attemptId, false)).toThrow('Invalid CAPTCHA bridge configuration')
})
