/*
 * Tests the sign-in form's controller without any screen: session, captcha, invite look-up and
 * effects are mocks, and time moves by hand. `openForm` builds a form that has been entered and
 * whose calls all succeed; a test then makes single calls fail or leaves the form midway. The
 * checks read the snapshot, the toasts and the focus requests, and count the calls that reached
 * the session. Several tests start two actions at once or leave before one is done, since order
 * and timing are what the controller has to get right.
 */
import type { SmsCaptchaConfig } from '#/core/backend/captcha'
import { BackendError } from '#/core/backend/errors'
import { ManualClock, settle } from '#/platform/testing/ManualClock'

import { CaptchaCancelledError, CaptchaConfigChangedError } from '../captcha/errors'
import { canSubmit, SignInController, type SignInField } from './SignInController'

const PHONE = '13800000001'
/**
 * The casts leave the other fields undefined, so the tests rest on the `enabled` flag alone.
 */
const off = { enabled: false } as SmsCaptchaConfig
const on = { enabled: true } as SmsCaptchaConfig

/**
 * By default the captcha is off, the code is sent, the login succeeds and there is no invite code.
 */
const openForm = ({ inviteCode = null as string | null } = {}) => {
  const clock = new ManualClock()
  const session = {
    getSmsCaptchaConfig: jest.fn(async () => off),
    requestSms: jest.fn(async (_phone: string, _proof?: string) => 300),
    login: jest.fn(async (_phone: string, _code: string, _inviteCode?: string | null) => undefined),
  }
  const captcha = { verify: jest.fn(async () => 'proof'), cancel: jest.fn() }
  const getInviteCode = jest.fn(async () => inviteCode)
  const toasts: string[] = []
  const effects = { toast: (text: string) => void toasts.push(text), dismissKeyboard: jest.fn(), haptic: jest.fn() }
  const form = new SignInController(session, captcha, getInviteCode, effects, clock)
  const focused: SignInField[] = []
  // Subscribed before the form is entered, so no focus request is missed.
  form.focus.subscribe(field => void focused.push(field))
  const leave = form.enter()
  // Makes the form ready for both sending and submitting, and returns it so that calls can be
  // chained.
  const fill = (phone = PHONE, code = '123456') => {
    form.changePhone(phone)
    form.changeCode(code)
    form.changeConsent(true)
    return form
  }
  // `state` is the snapshot function itself; call it again after each step, as an earlier result
  // may be out of date.
  return { clock, session, captcha, getInviteCode, toasts, form, focused, leave, fill, state: form.getSnapshot }
}

// A country code is dropped, and a complete new number replaces the held one. Of two numbers the
// first is kept. The last row is a 9 typed into the middle of a full number: 13|800000001 becomes
// 139800000001, twelve digits. Cutting that to eleven would give a different number, so the held
// one stays.
test.each([
  ['', '+86 138-0000-0001', PHONE],
  ['', '008613800000001', PHONE],
  ['13900000009', '+8613800000001', PHONE],
  ['', `${PHONE} 13900000009`, PHONE],
  [PHONE, '139800000001', PHONE],
])('a phone that held "%s" and gets "%s" holds %s', (held, text, phone) => {
  const { form, state } = openForm()
  form.changePhone(held)
  form.changePhone(text)
  expect(state().phone).toBe(phone)
})

describe('asking for a code', () => {
  test('checks the phone first, then consent, and sends nothing before both', async () => {
    const { form, session, state, focused } = openForm()
    form.changePhone('138-')
    await form.sendCode()
    expect(state()).toMatchObject({ phone: '138', phoneError: '请输入 11 位中国大陆手机号', codeError: null })
    expect(focused).toEqual(['phone'])
    form.changePhone(PHONE)
    await form.sendCode()
    expect(state().codeError).toBe('请先阅读并同意用户协议和隐私政策，再进行安全验证')
    // Checked once at the end, which covers both refused presses.
    expect(session.getSmsCaptchaConfig).not.toHaveBeenCalled()
  })

  test('sends once for two presses, then counts a minute down', async () => {
    const { clock, fill, session, state, toasts, focused } = openForm()
    const form = fill()
    // Both calls start before either can finish, so the second has to be stopped by the first one
    // still running. No proof is passed, as the captcha is off.
    await Promise.all([form.sendCode(), form.sendCode()])
    expect(session.requestSms.mock.calls).toEqual([[PHONE, undefined]])
    expect([toasts, focused, state().countdown]).toEqual([['验证码已发送，请留意短信'], ['code'], 60])
    // With one second left a further press must still send nothing.
    await clock.advance(59_000)
    await form.sendCode()
    expect([state().countdown, session.requestSms.mock.calls.length]).toEqual([1, 1])
    await clock.advance(1000)
    // The ticking timer must be gone once the count is at 0.
    expect([state().countdown, clock.pendingTimers]).toEqual([0, 0])
  })

  test('the wait for another code goes on while the app is in the background or the form is hidden', async () => {
    const { clock, fill, form, leave, state } = openForm()
    await fill().sendCode()
    const { monotonic } = clock
    // The clock jumps 40 s without running any timers, as when the app is suspended. After one
    // more second 41 s have passed and 60 − 41 = 19 remain, so the count must come from the clock
    // and not from the number of ticks.
    clock.monotonic = () => monotonic() + 40_000
    await clock.advance(1000)
    expect(state().countdown).toBe(19)
    leave()
    await clock.advance(10_000)
    form.enter()
    // Ten more seconds passed while the form was left: 60 − 51 = 9.
    expect(state().countdown).toBe(9)
  })

  // The last column counts reads of the configuration. Two failures mean that the known one is out
  // of date, so it is read again; after a closed captcha or a limit one read is enough. Closing
  // the captcha is the user's own choice and shows no error.
  test.each([
    ['a closed captcha', new CaptchaCancelledError(), null, 1],
    ['a captcha that was switched off', new CaptchaConfigChangedError(), '验证配置已更新，请重新获取验证码', 2],
    ['a server that wants a proof', new BackendError('', 'CAPTCHA_REQUIRED'), '请重新获取验证码并完成安全验证', 2],
    ['a limit', new BackendError('太频繁', 'RATE_LIMITED'), '太频繁', 1],
  ])('after %s shows the right text and can start again', async (_case, failure, codeError, reads) => {
    const { fill, session, captcha, state } = openForm()
    // The captcha must be on here, or `verify` would not be called and could not fail.
    session.getSmsCaptchaConfig.mockResolvedValue(on)
    captcha.verify.mockRejectedValue(failure)
    await fill().sendCode()
    expect(state()).toMatchObject({ codeError, countdown: 0, sendingCode: false, verifying: false })
    expect(session.getSmsCaptchaConfig).toHaveBeenCalledTimes(reads)
    expect(session.requestSms).not.toHaveBeenCalled()
  })

  test('shows why the configuration cannot be read when the second read fails', async () => {
    const { fill, session, state } = openForm()
    // The first read says no captcha is needed, yet the server asks for a proof, which causes the
    // second read. When that fails too, its message is the one the user sees.
    session.requestSms.mockRejectedValue(new BackendError('', 'CAPTCHA_REQUIRED'))
    session.getSmsCaptchaConfig
      .mockResolvedValueOnce(off)
      .mockRejectedValueOnce(new BackendError('请求超时，请稍后重试'))
    await fill().sendCode()
    expect(state().codeError).toBe('请求超时，请稍后重试')
  })

  test('forgets the outcome once the screen was left, and closes the captcha', async () => {
    const { fill, leave, form, captcha, state, toasts } = openForm()
    // Not awaited, so the form is left while the sending is still under way.
    const sending = fill().sendCode()
    leave()
    // Entering again must not revive the old run: its result belongs to the visit that ended and
    // may not start a countdown or show a toast.
    form.enter()
    await sending
    expect(captcha.cancel).toHaveBeenCalled()
    expect([toasts, state().countdown, state().sendingCode]).toEqual([[], 0, false])
  })
})

describe('signing in', () => {
  test('the first press only fills in the code of the invite link; the second signs in with it', async () => {
    const { fill, session, getInviteCode, state } = openForm({ inviteCode: 'AB12' })
    const form = fill()
    // Filling in the code ends this press without a login, so that the user can see and change
    // whose code is used.
    await form.submit()
    expect(session.login).not.toHaveBeenCalled()
    expect(state()).toMatchObject({
      inviteCode: 'AB12',
      inviteNotice: '已读取邀请链接中的邀请码，请确认或修改后再次点击登录。',
      submitting: false,
    })
    await form.submit()
    expect(session.login.mock.calls).toEqual([[PHONE, '123456', 'AB12']])
    // The second press uses what the field holds and does not look the link up again.
    expect(getInviteCode).toHaveBeenCalledTimes(1)
  })

  test('what the user did with the invite field wins over the link', async () => {
    const { fill, session } = openForm({ inviteCode: 'AB12' })
    const form = fill()
    // Blank text counts as an answer: the link's code is not filled in, the first press signs in,
    // and the spaces are sent as null.
    form.changeInviteCode('   ')
    await form.submit()
    expect(session.login.mock.calls).toEqual([[PHONE, '123456', null]])
  })

  test('asks for consent before the install link is looked up', async () => {
    const { fill, getInviteCode, toasts, state } = openForm()
    const form = fill()
    form.changeConsent(false)
    expect(canSubmit(state())).toBe(false)
    // Calls `submit` although the button would be closed, as the keyboard's done key can.
    await form.submit()
    expect([toasts, getInviteCode.mock.calls]).toEqual([['请先阅读并同意相关协议'], []])
  })

  // An invalid argument goes to the invite field only if the error names that field; without the
  // name it becomes the general message. A conflict also goes to the invite field, and a failed
  // fetch gets a text the user can understand.
  test.each([
    [new BackendError('必填', 'INVALID_ARGUMENT', undefined, 400, { field: 'inviteCode' }), 'inviteError', '必填'],
    [new BackendError('请填写推荐人', 'CONFLICT'), 'inviteError', '请填写推荐人'],
    [new BackendError('验证码错误', 'INVALID_ARGUMENT'), 'message', '验证码错误'],
    [new TypeError('Failed to fetch'), 'message', '网络连接失败，请稍后重试'],
  ])('puts the failure %s where it belongs and keeps what was typed', async (failure, place, text) => {
    const { fill, session, state, focused } = openForm()
    session.login.mockRejectedValueOnce(failure)
    const form = fill()
    // Two presses at once must lead to one login.
    const submitting = Promise.all([form.submit(), form.submit()])
    // Edits made during the login are dropped, so the form still shows the values that were sent
    // when the failure comes back.
    form.changePhone('13900000009')
    form.changeCode('654321')
    form.changeInviteCode('AB12')
    await submitting
    expect(session.login.mock.calls).toEqual([[PHONE, '123456', null]])
    expect(state()).toMatchObject({ phone: PHONE, code: '123456', submitting: false, [place]: text })
    // The cursor moves only when the invite field is to blame.
    expect(focused).toEqual(place === 'inviteError' ? ['invite'] : [])
  })

  test('does not sign in for a user who left during the look-up', async () => {
    const { fill, leave, session } = openForm()
    const submitting = fill().submit()
    // Leaves while the invite look-up is pending; the login that would follow must not start.
    leave()
    await submitting
    await settle()
    expect(session.login).not.toHaveBeenCalled()
  })
})
