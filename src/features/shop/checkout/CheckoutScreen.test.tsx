import { act, fireEvent, render, screen } from '@testing-library/react-native'

import { codedError } from '#/core/journal/codedError'
import { held } from '#/platform/testing/held'

import { address, balances, product } from '../commerceReaders'
import { addressRow, goodsRow } from '../testing/replies'
import { CheckoutScreen, type CheckoutScreenProps } from './CheckoutScreen'

const show = (change: Partial<CheckoutScreenProps> = {}) => {
  const calls = { onBuy: jest.fn(async () => {}), onNavigate: jest.fn(), onAddresses: jest.fn(), onRefresh: jest.fn() }
  const page: CheckoutScreenProps = {
    product: product(goodsRow(7)),
    kind: 'NORMAL',
    balances: balances({ candy: '0', coupon: '1000', gold: '0' }),
    addresses: [addressRow(1), addressRow(2, true)].map(address),
    onBack: jest.fn(),
    ...calls,
    ...change,
  }
  render(<CheckoutScreen {...page} />)
  return calls
}

const press = async (name: string) => {
  fireEvent.press(screen.getByRole('button', { name }))
  await act(async () => {})
}

test('two quick presses buy once, with the quantity and address of the form', async () => {
  const purchase = held<void>()
  const onBuy = jest.fn(() => purchase.promise)
  show({ onBuy })
  await press('增加数量')
  const submit = screen.getByRole('button', { name: '提交订单' })
  // Both presses reach the handler of the same drawing.
  act(() => {
    fireEvent.press(submit)
    fireEvent.press(submit)
  })
  expect(onBuy.mock.calls).toEqual([[2, '2']])
  expect(screen.getByRole('button', { name: '返回商品' })).toBeDisabled()
  await act(async () => purchase.resolve())
  expect(submit).toBeEnabled()
})

test('a refused purchase can be corrected, and a cancelled one says nothing', async () => {
  const onBuy = jest.fn().mockRejectedValueOnce(new Error('请更换地址'))
  show({ onBuy })
  await press('提交订单')
  expect(screen.getByText('请更换地址')).toBeOnTheScreen()
  await press('增加数量')
  expect(screen.queryByText('请更换地址')).toBeNull()
  onBuy.mockRejectedValueOnce(codedError('TRADE_PASSWORD_CANCELLED', '已取消交易验证'))
  await press('提交订单')
  expect(screen.queryByText('已取消交易验证')).toBeNull()
  expect(screen.getByRole('button', { name: '提交订单' })).toBeEnabled()
})

test.each<[string, Partial<CheckoutScreenProps>]>([
  ['请先添加地址', { addresses: [] }],
  ['购物券余额不足', { balances: balances({ candy: '0', coupon: '19.989999999999999999', gold: '0' }) }],
  ['金额待确认', { product: product(goodsRow(7, { stock: 0 })) }],
  ['提交订单', { refreshing: true }],
])('%s: the order cannot be placed', async (label, change) => {
  show(change)
  expect(screen.getByRole('button', { name: label })).toBeDisabled()
})

test('changed goods are looked at before anything else, and then bought as they are', async () => {
  const { onRefresh } = show({ onBuy: jest.fn().mockRejectedValue(codedError('CONFLICT', '库存不足')) })
  await press('提交订单')
  await press('增加数量')
  expect(screen.getByText('库存不足')).toBeOnTheScreen()
  await press('刷新商品信息')
  expect(onRefresh).toHaveBeenCalled()
  expect(screen.queryByText('库存不足')).toBeNull()
  expect(screen.getByRole('button', { name: '提交订单' })).toBeEnabled()
})
