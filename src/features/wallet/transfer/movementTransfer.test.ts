import { readTransferAccount, readTransferReceipt, validateMovementTransfer } from './movementTransfer'

const user = { userNo: '123', transferDisabled: false }
const validate = (receiver: string, amount: string, balance = '10.5', asset: 'CANDY' | 'GOLD' = 'CANDY') =>
  validateMovementTransfer(receiver, amount, asset, user, balance)

test.each<[string, string, string]>([
  [' 00123 ', '1', '不能向自己的账户转赠糖果。'],
  ['12a', '1', '请输入正确的收款人用户编号。'],
  ['', '1', '请输入正确的收款人用户编号。'],
  ['1'.repeat(31), '1', '请输入正确的收款人用户编号。'],
  ...['0', '01', '1.5', ' 5', '', '1'.repeat(21)].map((amount): [string, string, string] => [
    '7',
    amount,
    '请输入不小于 1 的整数糖果数量。',
  ]),
  ['7', '11', '糖果余额不足，请修改转赠数量。'],
])('to %p the amount %p is refused: %s', (receiver, amount, message) =>
  expect(() => validate(receiver, amount)).toThrow(message),
)

test('a transfer of all that there is goes out as it was typed', () => {
  expect(validate(' 7 ', '10')).toEqual({ userNo: '7', amount: '10', assetCode: 'CANDY' })
  expect(validate('7', '9'.repeat(20), '9'.repeat(20), 'GOLD')).toMatchObject({ assetCode: 'GOLD' })
})

test('a barred account hears of that first', () => {
  const barred = { ...user, transferDisabled: true }
  expect(() => validateMovementTransfer('', '', 'GOLD', barred, '0')).toThrow('当前账户暂不支持转出金币。')
})

const request = { userNo: '123', amount: '100', assetCode: 'GOLD' }
const receipt = { assetCode: 'GOLD', amount: '100.000', fee: '0.00', balance: '0', receiverUserNo: '123' }

test('a receipt confirms by value, not by how amounts are written', () => {
  expect(readTransferReceipt(receipt, request)).toEqual(receipt)
  const { assetCode: _asset, ...unnamed } = receipt
  expect(readTransferReceipt(unnamed, { userNo: '123', amount: '100' })).toMatchObject({ assetCode: 'CANDY' })
})

test.each([
  [{ assetCode: undefined }],
  [{ assetCode: 'gold' }],
  [{ assetCode: 'CANDY' }],
  [{ amount: '99' }],
  [{ amount: 100 }],
  [{ fee: '0.01' }],
  [{ balance: '-1' }],
  [{ balance: undefined }],
  [{ receiverUserNo: '00123' }],
])('a reply with %p leaves the outcome open', change =>
  expect(() => readTransferReceipt({ ...receipt, ...change }, request)).toThrow(
    expect.objectContaining({ code: 'RESULT_UNKNOWN' }),
  ),
)

test('an unreadable request or reply is never taken for a confirmation', () => {
  const unknown = expect.objectContaining({ code: 'RESULT_UNKNOWN' })
  expect(() => readTransferReceipt(null, request)).toThrow(unknown)
  expect(() => readTransferReceipt(receipt, { ...request, assetCode: 'COUPON' })).toThrow(unknown)
})

test('a missing wallet counts as empty, a missing user as a failed load', () => {
  const home = { wallets: [{ asset_code: 'CANDY', available: '5' }] }
  expect(readTransferAccount(home, { user })).toMatchObject({ balances: { CANDY: '5', GOLD: '0' } })
  expect(() => readTransferAccount(home, {})).toThrow('账户资料暂未同步完整')
})
