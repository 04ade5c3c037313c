/*
 * Drives one captcha call from start to end with a clock that is moved by hand. `openDialog` wires
 * up the captcha, the attempts for its request and the pages, then each test reports results or
 * lets time pass and looks at the phase and at how the promise settles. A page stays tied to the
 * attempt that was current when it was opened, so a test can keep an old page and show that its
 * messages no longer count.
 */
import type { SmsCaptchaConfig } from '#/core/backend/captcha'
import { ManualClock } from '#/platform/testing/ManualClock'

import { CaptchaAttempts } from './CaptchaAttempts'
import { CaptchaPage } from './CaptchaPage'
import { CaptchaCancelledError, CaptchaConfigChangedError } from './errors'
import { LoginCaptcha } from './LoginCaptcha'

const PAGE = 'https://api.muhe.test/captcha/sms.html'
const config: SmsCaptchaConfig = {
  provider: 'ALIYUN',
  architecture: 'V3',
  region: 'cn',
  enabled: true,
  prefix: 'p',
  sceneId: 's',
  pageUrl: PAGE,
}

/**
 * The pending proof is returned inside an object: an async function that returned the promise
 * itself would wait for it, and it settles only after a test reports something.
 */
const openDialog = async () => {
  const clock = new ManualClock()
  const captcha = new LoginCaptcha()
  const proof = captcha.verify(config)
  // There is no await before this read, so `verify` has to publish its request synchronously.
  const { request } = captcha.getSnapshot()
  if (!request) throw new Error('No dialog')
  const outcome = { onCancel: captcha.cancel, onComplete: captcha.complete, onFailure: captcha.fail }
  const attempts = new CaptchaAttempts(request, outcome, clock)
  const close = attempts.open()
  const openPage = () => {
    // The id is read when the page is opened, so a test must call `openPage` again after `reload`
    // to speak for the new attempt.
    const { attemptId } = attempts.getSnapshot()
    const page = new CaptchaPage(PAGE, attemptId, attempts.receive, () => attempts.loadFailed(attemptId))
    const report = (result: object) =>
      page.received(JSON.stringify({ type: 'pelwyn-captcha', requestId: attemptId, ...result }), PAGE)
    return { page, report }
  }
  return { clock, captcha, proof, attempts, close, openPage, phase: () => attempts.getSnapshot().phase }
}

const success = (captchaVerifyParam: string) => ({ event: 'success', captchaVerifyParam })

test('a proof settles the call and closes the dialog', async () => {
  const { captcha, proof, openPage, clock } = await openDialog()
  const { report } = openPage()
  report(success('first'))
  // The promise already holds the first value; this report must neither replace it nor throw.
  report(success('second'))
  await expect(proof).resolves.toBe('first')
  expect(captcha.getSnapshot().request).toBeNull()
  expect(clock.pendingTimers).toBe(0)
})

test('a page that does not load in 25 s, or gives nothing in 120 s, can be loaded again', async () => {
  const { clock, proof, attempts, openPage, phase } = await openDialog()
  const first = openPage()
  await clock.advance(25_000)
  expect(phase()).toBe('failed')

  attempts.reload()
  const second = openPage()
  // A fragment behind the address still counts as the expected page.
  second.page.loaded(`${PAGE}#x`)
  expect(phase()).toBe('ready')
  // One millisecond short of 120 s the page is still usable; the next step reaches the limit
  // exactly.
  await clock.advance(119_999)
  expect(phase()).toBe('ready')
  await clock.advance(1)
  expect(phase()).toBe('failed')
  second.report(success('too late'))

  attempts.reload()
  // Both older pages speak after the reload, and the new attempt must stay in its loading phase.
  first.report(success('of the first page'))
  second.page.failed()
  expect(phase()).toBe('loading')
  openPage().report(success('third'))
  await expect(proof).resolves.toBe('third')
})

test('a failed load is offered again; an error of the page ends the call', async () => {
  const { proof, attempts, openPage, phase } = await openDialog()
  openPage().page.failed()
  expect(phase()).toBe('failed')
  attempts.reload()
  openPage().report({ event: 'error', code: 'CAPTCHA_DISABLED' })
  await expect(proof).rejects.toBeInstanceOf(CaptchaConfigChangedError)
})

test('one verification at a time, and only its own cancellation ends it', async () => {
  const { captcha, proof, openPage } = await openDialog()
  await expect(captcha.verify(config)).rejects.toThrow('请先完成当前安全验证')
  // A cancellation that carries another id leaves the request open, while one without an id ends
  // the current call.
  captcha.cancel('captcha-other')
  expect(captcha.getSnapshot().request).not.toBeNull()
  captcha.cancel()
  openPage().report(success('after the end'))
  await expect(proof).rejects.toBeInstanceOf(CaptchaCancelledError)
  // The earlier call is over, so this rejection comes from the disabled configuration and not from
  // the one-at-a-time rule.
  await expect(captcha.verify({ ...config, enabled: false })).rejects.toThrow('验证配置已更新，请重新获取验证码')
})
