/*
 * Checks the pure rules around a code transfer: turning the form into a request, matching a
 * receipt against that request, and masking a code. Each table starts from a valid fixture and
 * changes one field, so a refusal can be traced to that field.
 */
import { maskStockCode, readCodeTransferReceipt, type TransferForm, validateCodeTransfer } from './activationCodes'

const owner = { userNo: '1000001', transferDisabled: false }
const form: TransferForm = { receiver: '1000002', quantity: '5', delivery: 'PERSONAL' }

test('a filled form becomes the request, with the number as it was typed', () =>
  expect(validateCodeTransfer({ ...form, receiver: ' 0001000002 ' }, owner, 5)).toEqual({
    userNo: '0001000002',
    quantity: 5,
    deliveryType: 'PERSONAL',
  }))

// The stock is 5, so a quantity of 6 is well formed and fails only on stock. The receiver
// 0001000001 equals the owner 1000001 once spaces and leading zeros are gone.
test.each<[Partial<TransferForm>, string]>([
  [{ receiver: '' }, '请输入正确的接收方用户编号。'],
  [{ receiver: ' 0001000001' }, '不能向自己的账户转出激活码。'],
  ...['0', '01', '1001', '1e3', ' 5', ''].map((quantity): [Partial<TransferForm>, string] => [
    { quantity },
    '转出数量须为 1～1000 的整数。',
  ]),
  [{ quantity: '6' }, '库存不足，请修改转出数量。'],
  [{ delivery: '' }, '请选择一种转出方式。'],
])('%j is refused', (change, message) =>
  expect(() => validateCodeTransfer({ ...form, ...change }, owner, 5)).toThrow(message),
)

const request = { userNo: '0001000002', quantity: 5, deliveryType: 'INVENTORY' }
const receipt = {
  transferId: '9007199254740993999999999',
  quantity: 5,
  deliveryType: 'INVENTORY',
  receiverUserNo: '0001000002',
  receiverNickname: '山间清风',
  stockCount: 0,
  transferredAt: '2024-05-01T04:00:00Z',
}

test('a receipt confirms what was asked', () =>
  expect(readCodeTransferReceipt(request, receipt)).toMatchObject({ nickname: '山间清风', stockCount: 0 }))

// The receiver must match as text: 1000002 doesn't confirm a request sent for 0001000002.
test.each([
  { transferId: '0' },
  { transferId: '012' },
  { transferId: 0 },
  { quantity: 4 },
  { deliveryType: 'PERSONAL' },
  { receiverUserNo: '1000002' },
  { stockCount: -1 },
  { stockCount: 2.5 },
  { transferredAt: 'soon' },
])('a receipt with %j leaves the outcome open', change =>
  expect(() => readCodeTransferReceipt(request, { ...receipt, ...change })).toThrow(
    expect.objectContaining({ code: 'RESULT_UNKNOWN' }),
  ),
)

test('a code in stock is shown by its ends', () => {
  // Of 32 characters, floor((32 - 5) / 2) = 13 are shown in front, 5 are starred, and the last 14
  // follow.
  expect(maskStockCode('ABCDEFGHIJKLMNOPQRSTUVWXYZ012345')).toBe('ABCDEFGHIJKLM*****STUVWXYZ012345')
  expect(maskStockCode('ABCDE')).toBe('*****')
})
