import { BackendError, CaptchaError, displayMessage, maintenanceMessage, preferredRequestError } from './errors'

test.each([
  ['系统正在维护，请稍后再试', '系统正在维护，请稍后再试'],
  ['  服务维护中 ', '服务维护中'],
  ['服务维护中\n', null],
  ['Down for Maintenance until noon', 'Down for Maintenance until noon'],
  ['Regular maintenances', null],
  ['TypeError : maintenance', null],
  ['an exception during maintenance', null],
  ['maintenance starts at 10:30', null],
  ['<b>系统维护</b>', null],
  ['系统维护'.padEnd(240, '。'), '系统维护'.padEnd(240, '。')],
  ['系统维护'.padEnd(241, '。'), null],
  [new TypeError('停服维护'), '停服维护'],
  [{ message: 503 }, null],
  [undefined, null],
])('a maintenance notice is told from technical text: %p', (input, notice) => {
  expect(maintenanceMessage(input)).toBe(notice)
})

test.each([
  [new BackendError('', 'UNAUTHORIZED'), '登录已失效'],
  [new BackendError('', 'FORBIDDEN'), '网络异常'],
  [new BackendError('余额不足', 'INSUFFICIENT_BALANCE'), '余额不足'],
  [new BackendError('server text', 'CAPTCHA_REQUIRED'), '请重新获取验证码并完成安全验证'],
  [new BackendError('停服维护', 'CAPTCHA_REQUIRED'), '停服维护'],
  [new CaptchaError('已取消安全验证'), '已取消安全验证'],
  [new CaptchaError(), '安全验证暂不可用，请稍后重试'],
  [new Error('ECONNRESET'), '网络连接失败，请稍后重试'],
  [undefined, '网络连接失败，请稍后重试'],
])('every failure has a text for the user: %p', (failure, text) => {
  expect(displayMessage(failure)).toBe(text)
})

describe('of two failures of one request', () => {
  const timeout = new BackendError('请求超时，请稍后重试')
  const answer = new BackendError('忙', 'SERVER_BUSY', undefined, 503)
  const laterAnswer = new BackendError('错误', 'INTERNAL_ERROR', undefined, 500)
  const bareAnswer = new BackendError('服务请求失败', 'NETWORK_ERROR', undefined, 502)
  const notice = new BackendError('系统维护中')

  test.each([
    ['the first is kept', undefined, timeout, timeout],
    ["a server's answer outlives a time-out", answer, timeout, answer],
    ["a server's answer outlives a reply without a code", answer, bareAnswer, answer],
    ['a later answer replaces an earlier one', answer, laterAnswer, laterAnswer],
    ['anything replaces a time-out', timeout, bareAnswer, bareAnswer],
    ['a maintenance notice outlives an answer', notice, answer, notice],
    ['a later maintenance notice replaces an answer', answer, notice, notice],
  ])('%s', (_, current, next, kept) => {
    expect(preferredRequestError(current, next)).toBe(kept)
  })
})
