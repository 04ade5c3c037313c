/*
 * Pins down how trade password data is judged at the border to the server: entries, status
 * replies, SMS receipts and refusals. Most cases are tables that start from a valid value and
 * spoil one field, so a failing row points at one rule. The payment summaries and the cancellation
 * code, which live in neighbouring modules, are checked here too.
 */
import { BackendError } from '../backend/errors'
import { paymentSummary } from './moneyCommands'
import { isTradePasswordCancelled, tradePasswordCancelled } from './tradePasswordPayments'
import {
  lockEnd,
  readTradePasswordSms,
  readTradePasswordStatus,
  tradePasswordError,
  validTradePassword,
} from './tradePasswordProtocol'

// The pattern must match the whole text, so a space or a line break beside the digits fails, and
// full-width digits are not 0 to 9. A number is refused even when it has six digits.
test.each([
  ['012345', true],
  ['12345', false],
  ['1234567', false],
  [' 12345', false],
  ['123456\n', false],
  ['１２３４５６', false],
  [123456, false],
])('%j is a trade password: %s', (value, valid) => expect(validTradePassword(value)).toBe(valid))

const unset = { configured: false, length: 6, remainingAttempts: 5, lockedUntil: null }
const locked = { configured: true, length: 6, remainingAttempts: 0, lockedUntil: '2026-03-02T12:15:00' }

test.each([
  [unset, true],
  [{ ...unset, remainingAttempts: 4 }, false],
  [{ ...unset, configured: true, remainingAttempts: 0 }, true],
  [locked, true],
  [{ ...locked, lockedUntil: '2026-03-02T12:15:00.1234567890123+08:00' }, true],
  [{ ...locked, remainingAttempts: 1 }, false],
  [{ ...locked, lockedUntil: '2026-13-02T12:15:00Z' }, false],
  [{ ...locked, lockedUntil: undefined }, false],
  [{ ...unset, length: '6' }, false],
  [null, false],
])('accepts the status %j: %s', (reply, accepted) => {
  // The added field must not come through: the reader builds its result from the four known fields
  // only.
  if (accepted) expect(readTradePasswordStatus({ ...reply, extra: 1 })).toEqual(reply)
  else expect(() => readTradePasswordStatus(reply)).toThrow('交易密码状态暂未同步，请重试')
})

test('a lock end without a zone is Beijing time, wherever the phone is', () => {
  // 12:15 at +08:00 is 04:15 in UTC. `Date.UTC` counts months from zero, so 2 is March.
  expect(lockEnd('2026-03-02T12:15:00')).toBe(Date.UTC(2026, 2, 2, 4, 15))
  expect(lockEnd('2026-03-02T12:15:00Z')).toBe(Date.UTC(2026, 2, 2, 12, 15))
})

test.each([{ expiresInSeconds: 0 }, { expiresInSeconds: 1.5 }, { expiresInSeconds: '300' }, { requestNo: '  ' }])(
  'refuses an SMS receipt with %j',
  broken => {
    const receipt = { requestNo: ' n1', provider: 'p', expiresInSeconds: 300 }
    // The space in " n1" survives: a text has to hold more than blanks, but it is handed on as it
    // came.
    expect(readTradePasswordSms(receipt)).toEqual(receipt)
    expect(() => readTradePasswordSms({ ...receipt, ...broken })).toThrow('短信发送回执暂不完整，请稍后重试')
  },
)

// Unusable details are dropped without losing the refusal: "soon" is no deadline and 7 is above
// the limit of 5, while a null lock end is kept. "toString" is there because every plain object
// inherits that name, so a careless lookup would take it for a reason.
test.each([
  [
    '',
    { reason: 'TRADE_PASSWORD_INCORRECT', remainingAttempts: 3, lockedUntil: 'soon' },
    { reason: 'TRADE_PASSWORD_INCORRECT', message: '交易密码错误', remainingAttempts: 3 },
  ],
  [
    '密码不对',
    { reason: 'TRADE_PASSWORD_INCORRECT', remainingAttempts: 7, lockedUntil: null },
    { reason: 'TRADE_PASSWORD_INCORRECT', message: '密码不对', lockedUntil: null },
  ],
  ['余额不足', { reason: 'INSUFFICIENT_BALANCE' }, null],
  ['余额不足', { reason: 'toString' }, null],
  ['余额不足', undefined, null],
])('reads a refusal "%s" with %j', (message, data, info) => {
  expect(tradePasswordError(new BackendError(message, 'FORBIDDEN', undefined, undefined, data))).toEqual(info)
})

test.each([
  ['210108', { userNo: '1000002', amount: '8', assetCode: 'CANDY' }, '转赠给用户 1000002\n8 糖果'],
  ['210113', { userNo: '7', quantity: 2, deliveryType: 'PERSONAL' }, '转出给用户 7\n2 个激活码 · 仅限本人使用'],
  ['220106', {}, '核对原参与订单'],
  ['220106', { amount: '12.5' }, '核对原参与订单 · 12.5 糖果'],
  ['200011', {}, '确认本次操作'],
])('sums up the payment %s with %j', (code, data, summary) => expect(paymentSummary(code, data)).toBe(summary))

test('knows a cancellation by its code', () => {
  expect(isTradePasswordCancelled(tradePasswordCancelled())).toBe(true)
  expect(isTradePasswordCancelled('TRADE_PASSWORD_CANCELLED')).toBe(false)
})
