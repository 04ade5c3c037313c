import type { SmsCaptchaConfig } from '#/core/backend/captcha'
import { BackendError } from '#/core/backend/errors'
import { held } from '#/platform/testing/held'
import { ManualClock, settle } from '#/platform/testing/ManualClock'
import { ScriptedAppState } from '#/platform/testing/ScriptedAppState'

import { CaptchaCancelledError } from '../captcha/errors'
import { PanelController } from './PanelController'
import { canSubmit } from './panelState'

const unset = { configured: false, length: 6, remainingAttempts: 5, lockedUntil: null }
const ready = { ...unset, configured: true }
// Eight minutes after the clock's start, as the server writes it: Beijing time without a zone.
const locked = { ...ready, remainingAttempts: 0, lockedUntil: '2026-03-02T12:08:00' }

type Answers = Record<string, unknown>

const openPanel = async (answers: Answers, onPay?: (tradePassword: string) => Promise<void>) => {
  const clock = new ManualClock()
  const appState = new ScriptedAppState()
  const sent: [string, object][] = []
  const request = async (code: string, data: object) => {
    sent.push([code, data])
    const answer = answers[code]
    if (answer instanceof Error) throw answer
    return answer
  }
  const captchaConfig = jest.fn(async () => ({ enabled: false }) as SmsCaptchaConfig)
  const captcha = { verify: jest.fn(async () => 'proof'), cancel: jest.fn() }
  const onClose = jest.fn()
  const services = { request, captchaConfig, deviceId: async () => 'device' }
  const panel = new PanelController({ services, captcha, clock, appState, onPay, onClose })
  const close = panel.open()
  await settle()
  return { panel, close, clock, appState, sent, answers, captchaConfig, captcha, onClose, state: panel.getSnapshot }
}

const refusal = (data: object) => new BackendError('服务器的说明', 'FORBIDDEN', undefined, undefined, data)
const newPassword = { password: '123456', confirmation: '123456' }

test('an account without a password sets one, and goes on to its payment', async () => {
  const { panel, state, sent } = await openPanel({ '200010': unset, '200011': ready }, jest.fn())
  expect(state()).toMatchObject({ mode: 'setup', loading: false })
  panel.edit({ password: '123456', confirmation: '123457' })
  await panel.submit()
  expect(state()).toMatchObject({ error: '两次输入的新密码不一致', password: '123456' })
  expect(sent).toHaveLength(1)

  panel.edit(newPassword)
  await panel.submit()
  expect(sent[1]).toEqual(['200011', { tradePassword: '123456' }])
  expect(state()).toMatchObject({
    mode: 'pay',
    password: '',
    notice: '交易密码已更新，请输入当前密码继续本次操作。',
    error: '',
  })
})

test('a wrong password empties the field before it is sent and tells the attempts left', async () => {
  const attempts: string[] = []
  const { panel, state, answers } = await openPanel({ '200010': ready }, async password => {
    attempts.push(password, panel.getSnapshot().password)
    throw refusal({ reason: 'TRADE_PASSWORD_INCORRECT', remainingAttempts: 3 })
  })
  answers['200010'] = new BackendError('offline')
  panel.edit({ password: '111111' })
  await Promise.all([panel.submit(), panel.submit()])
  await settle()
  expect(attempts).toEqual(['111111', ''])
  expect(state()).toMatchObject({ mode: 'pay', error: '服务器的说明', busy: false, status: { remainingAttempts: 3 } })
})

test('a lock allows only the reset, and ends by itself', async () => {
  const { panel, state, answers, clock } = await openPanel({ '200010': locked }, jest.fn())
  panel.edit({ password: '123456' })
  expect(canSubmit(state())).toBe(false)
  panel.changeMode('reset')
  panel.edit({ ...newPassword, smsCode: '1234' })
  expect(canSubmit(state())).toBe(true)

  answers['200010'] = ready
  await clock.advance(480_249)
  expect(state().status?.lockedUntil).toBe(locked.lockedUntil)
  await clock.advance(1)
  expect(state().status?.lockedUntil).toBeNull()
  expect(clock.pendingTimers).toBe(0)
})

test('a lock ends by itself too when the server is a little behind the phone', async () => {
  const { state, answers, clock } = await openPanel({ '200010': locked }, jest.fn())
  await clock.advance(481_000)
  expect(state().status?.lockedUntil).toBe(locked.lockedUntil)
  answers['200010'] = ready
  await clock.advance(5000)
  expect(state().status?.lockedUntil).toBeNull()
  expect(clock.pendingTimers).toBe(0)
})

test.each([
  ['a time-out', new BackendError('实时请求超时，请稍后重试')],
  ['an unreadable reply', { configured: true }],
  ['a reply that reports no password', unset],
])('after %s it says that the outcome is open, and reads the status', async (_case, answer) => {
  const { panel, state, sent } = await openPanel({ '200010': ready, '200011': answer })
  panel.changeMode('change')
  panel.edit({ ...newPassword, currentPassword: '000000' })
  await panel.submit()
  await settle()
  expect(state()).toMatchObject({ mode: 'change', password: '', currentPassword: '' })
  expect(state().error).toBe('结果尚未确认，请勿重复提交。可使用新密码继续付款，或重新获取短信验证码重置。')
  expect(sent.map(([code]) => code)).toEqual(['200010', '200011', '200010'])
  expect(sent[1]?.[1]).toEqual({ tradePassword: '123456', oldTradePassword: '000000' })
})

test('an account whose password is gone is asked to set one', async () => {
  const { panel, state, answers } = await openPanel({ '200010': ready }, async () => {
    throw refusal({ reason: 'TRADE_PASSWORD_NOT_SET' })
  })
  answers['200010'] = unset
  panel.edit({ password: '123456' })
  await panel.submit()
  await settle()
  expect(state()).toMatchObject({ mode: 'setup', error: '服务器的说明', status: unset })
})

describe('the reset SMS', () => {
  const answers = { '200010': ready, '200012': { requestNo: 'n', provider: 'p', expiresInSeconds: 300 } }

  test('carries a proof when one is asked for, and can be sent again after a minute', async () => {
    const { panel, state, sent, captchaConfig, clock } = await openPanel(answers)
    captchaConfig.mockResolvedValue({ enabled: true } as SmsCaptchaConfig)
    await panel.sendSms()
    await panel.sendSms()
    expect(sent.slice(1)).toEqual([['200012', { deviceId: 'device', captchaVerifyParam: 'proof' }]])
    expect(state().notice).toBe('验证码已发送至本账号绑定手机，300 秒内有效。')
    expect(state().resendSeconds).toBe(60)
    await clock.advance(60_000)
    expect([state().resendSeconds, clock.pendingTimers]).toEqual([0, 0])
  })

  test('says nothing of a captcha that the user closed', async () => {
    const { panel, state, captchaConfig, captcha } = await openPanel(answers)
    captchaConfig.mockResolvedValue({ enabled: true } as SmsCaptchaConfig)
    captcha.verify.mockRejectedValue(new CaptchaCancelledError())
    await panel.sendSms()
    expect(state()).toMatchObject({ error: '', notice: '', busy: false, resendSeconds: 0 })
  })
})

test('leaving the foreground empties the fields and closes the panel, unless a payment is under way', async () => {
  const payment = held<void>()
  const { panel, appState, onClose, captcha, state } = await openPanel({ '200010': ready }, () => payment.promise)
  panel.edit({ password: '123456' })
  const paying = panel.submit()
  appState.change('background')
  expect(onClose).not.toHaveBeenCalled()
  payment.resolve()
  await paying

  panel.edit({ password: '123456' })
  appState.change('background')
  expect(onClose).toHaveBeenCalledTimes(1)
  expect(captcha.cancel).toHaveBeenCalled()
  expect(state().password).toBe('')
})

test('a reset waits while its code is read in another app, and keeps no password', async () => {
  const { panel, appState, answers, onClose, state } = await openPanel({ '200010': ready }, jest.fn())
  panel.changeMode('reset')
  panel.edit(newPassword)
  appState.change('background')
  expect(onClose).not.toHaveBeenCalled()
  answers['200010'] = new BackendError('连接恢复后可继续操作')
  appState.change('active')
  await settle()
  expect(state()).toMatchObject({ mode: 'reset', password: '', confirmation: '', error: '', loading: false })
})

test('the panel is not left while a new password is being set', async () => {
  const { panel, onClose } = await openPanel({ '200010': unset, '200011': ready })
  panel.edit(newPassword)
  const saving = panel.submit()
  panel.close()
  expect(onClose).not.toHaveBeenCalled()
  await saving
  panel.close()
  expect(onClose).toHaveBeenCalledTimes(1)
})

test('a panel that has gone changes nothing any more and leaves no timer', async () => {
  const { panel, close, state, clock, sent } = await openPanel({ '200010': locked, '200011': ready })
  panel.changeMode('setup')
  panel.edit(newPassword)
  const saving = panel.submit()
  close()
  await saving
  expect([state().mode, clock.pendingTimers, sent.length]).toEqual(['setup', 0, 2])
})
