import { act, fireEvent, screen } from '@testing-library/react-native'

import { BackendError } from '#/core/backend/errors'
import { clearLiveQueryCache } from '#/core/session/lifestyle'
import type { FakeLifestyle } from '#/core/session/testing/FakeLifestyle'
import { button, pass, press } from '#/core/session/testing/screenSteps'
import { openAccountPage } from '#/ui/account/testing/openAccountPage'

import { OrderPage } from './OrderPage'
import { OrdersPage } from './OrdersPage'

const orderRow = {
  id: '9007199254740993',
  kind: 'NORMAL',
  status: 'PENDING_SHIPMENT',
  payment_asset: 'COUPON',
  product_id: '7',
  product_name: '100糖果礼盒',
  unit_price: '59.9',
  total_paid: '59.9',
  quantity: 1,
  address_json: '{"recipient_name":"林小鹿"}',
}

beforeEach(() => {
  jest.useFakeTimers()
  clearLiveQueryCache()
})

describe('an order', () => {
  const open = (answers: Record<string, unknown>) =>
    openAccountPage(OrderPage, { id: orderRow.id }, { '100009': { items: [] }, ...answers })
  const steps = ['填写收货地址', '修改收货地址', '更多订单操作', '确认收货', '查看云购参与记录']

  test.each([
    ['WAIT_ADDRESS', 'CLOUD', false, ['填写收货地址', '查看云购参与记录']],
    ['WAIT_ADDRESS', 'NORMAL', true, ['修改收货地址']],
    ['PENDING_SHIPMENT', 'NORMAL', false, ['填写收货地址', '更多订单操作']],
    ['PENDING_SHIPMENT', 'FLASH', true, ['修改收货地址', '更多订单操作']],
    ['PENDING_SHIPMENT', 'CLOUD', true, ['修改收货地址', '查看云购参与记录']],
    ['SHIPPED', 'NORMAL', true, ['确认收货']],
    ['COMPLETED', 'NORMAL', true, []],
    ['CANCELLED', 'NORMAL', true, []],
  ])('%s of kind %s (with an address: %p) offers %p', async (status, kind, hasAddress, offered) => {
    const address = hasAddress ? orderRow.address_json : null
    await open({ '220110': { ...orderRow, status, kind, address_json: address } })
    expect(steps.filter(name => screen.queryByRole('button', { name }))).toEqual(offered)
  })

  test('a cancellation names the product as it is and shows the new state', async () => {
    const { lifestyle, sent } = await open({ '220110': orderRow, '220113': {} })
    await press('更多订单操作')
    await press('取消订单')
    expect(screen.getByText(/100糖果礼盒」后，已支付的/)).toBeTruthy()
    lifestyle.answers['220110'] = { ...orderRow, status: 'CANCELLED' }
    fireEvent.press(button('确认取消订单'))
    await press('确认取消订单')
    expect(sent('220113')).toEqual([
      { code: '220113', data: { orderId: orderRow.id }, scope: `commerce:cancel:${orderRow.id}` },
    ])
    expect(screen.getByText('操作成功')).toBeTruthy()
    expect(screen.getByText('已取消')).toBeTruthy()
  })

  test('an open change is not begun anew for as long as the journal holds it', async () => {
    const shipped = { ...orderRow, status: 'SHIPPED' }
    const entry = { scope: `commerce:receive:${orderRow.id}`, code: '220112', data: { orderId: orderRow.id } }
    const { lifestyle, sent, onNavigate } = await open({ '220110': shipped })
    const confirm = async () => {
      const buttons = screen.getAllByRole('button', { name: '确认收货' })
      // The page's own button stands beside that of the dialog.
      for (const each of buttons) fireEvent.press(each)
      await pass()
    }
    lifestyle.answers['220112'] = () => {
      lifestyle.setPending([{ ...entry, requestId: 'mh-1', createdAt: '' }])
      return new BackendError('结果未知', 'RESULT_UNKNOWN')
    }
    await press('确认收货')
    await confirm()
    await press('查看最新记录')
    expect(onNavigate).toHaveBeenCalledWith('/orders')
    expect(button('确认收货')).toBeDisabled()

    lifestyle.answers['220112'] = () => {
      lifestyle.setPending([])
      return new BackendError('当前订单不能确认收货', 'CONFLICT')
    }
    await press('核实确认收货')
    await confirm()
    expect(button('确认收货')).toBeEnabled()
    expect(sent('220112')).toHaveLength(2)
  })

  test('an open cancellation holds back other changes only on the page that got no answer', async () => {
    const entry = { scope: `commerce:cancel:${orderRow.id}`, code: '220113', data: { orderId: orderRow.id } }
    const leaveOpen = (lifestyle: FakeLifestyle) =>
      lifestyle.setPending([{ ...entry, requestId: 'mh-1', createdAt: '' }])
    const { lifestyle } = await open({ '220110': orderRow })
    lifestyle.answers['220113'] = () => {
      leaveOpen(lifestyle)
      return new BackendError('结果未知', 'RESULT_UNKNOWN')
    }
    await press('更多订单操作')
    await press('取消订单')
    await press('确认取消订单')
    await press('查看最新记录')
    expect(button('修改收货地址')).toBeDisabled()
    screen.unmount()

    const anew = await open({ '220110': orderRow })
    act(() => leaveOpen(anew.lifestyle))
    await press('更多订单操作')
    expect(button('修改收货地址')).toBeEnabled()
    expect(button('取消订单')).toBeDisabled()
  })
})

test('a longer list keeps its rows while the next page loads', async () => {
  const { lifestyle, sent } = await openAccountPage(
    OrdersPage,
    { filter: 'all' },
    { '220109': { rows: [orderRow], total: 51, limit: 50 } },
  )
  lifestyle.answers['220109'] = () => new Promise(() => undefined)
  await press('加载更多')
  expect(button('查看100糖果礼盒订单')).toBeTruthy()
  expect(sent('220109')).toHaveLength(2)
})

test.each([
  ['SHIPPED', { status: 'SHIPPED', offset: 0 }],
  ['all', { offset: 0 }],
])('the orders under the filter %s are asked for with %j', async (filter, data) => {
  const { sent } = await openAccountPage(OrdersPage, { filter })
  expect(sent('220109')[0]?.data).toEqual(data)
})
