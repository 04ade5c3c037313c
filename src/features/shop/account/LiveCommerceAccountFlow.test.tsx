import { act, fireEvent, render, screen } from '@testing-library/react-native'

import { ScriptedSession } from '#/auth/testing/ScriptedSession'
import { BackendError, NotSentError } from '#/core/backend/errors'
import { clearLiveQueryCache } from '#/core/session/lifestyle'
import type { AppSession } from '#/core/session/AppSession'
import { FakeLifestyle, FakeLifestyleProvider } from '#/core/session/testing/FakeLifestyle'
import { button } from '#/core/session/testing/screenSteps'
import { AppFeedbackProvider } from '#/ui/feedback/AppFeedbackProvider'

import { LiveCommerceAccountFlow } from './LiveCommerceAccountFlow'

const home = {
  addressId: 5,
  recipientName: '林小鹿',
  phone: '13800000001',
  region: '浙江省 杭州市',
  detailAddress: '文三路 100 号',
  isDefault: true,
}
const office = { ...home, addressId: 6, recipientName: '公司', isDefault: false }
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

const settle = () => act(() => jest.advanceTimersByTimeAsync(0))
const press = async (name: string | RegExp) => {
  fireEvent.press(button(name))
  await settle()
}

const open = async (
  place: { page: string; id?: string; filter?: string },
  answers: Record<string, unknown>,
  operations: Partial<AppSession> = {},
) => {
  const lifestyle = new FakeLifestyle({ '100009': { items: [home, office] }, ...answers })
  const session = new ScriptedSession({
    user: { id: 3, userNo: '1000003', nickname: '小鹿', phone: '13800000003' },
    refreshLifestyle: lifestyle.refresh,
    ...operations,
  })
  const onNavigate = jest.fn()
  render(
    <AppFeedbackProvider>
      <FakeLifestyleProvider lifestyle={lifestyle}>
        <LiveCommerceAccountFlow {...place} onNavigate={onNavigate} onBack={jest.fn()} />
      </FakeLifestyleProvider>
    </AppFeedbackProvider>,
    { wrapper: session.wrapper },
  )
  await settle()
  const sent = (code: string) => lifestyle.sent.filter(each => each.code === code)
  return { lifestyle, onNavigate, sent }
}

describe('an order', () => {
  const place = { page: 'order', id: orderRow.id }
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
    await open(place, { '220110': { ...orderRow, status, kind, address_json: address } })
    expect(steps.filter(name => screen.queryByRole('button', { name }))).toEqual(offered)
  })

  test('a cancellation names the product as it is and shows the new state', async () => {
    const { lifestyle, sent } = await open(place, { '220110': orderRow, '220113': {} })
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

  test('an open change keeps the order from others for as long as the journal holds it', async () => {
    const shipped = { ...orderRow, status: 'SHIPPED' }
    const entry = { scope: `commerce:receive:${orderRow.id}`, code: '220112', data: { orderId: orderRow.id } }
    const { lifestyle, sent, onNavigate } = await open(place, { '220110': shipped })
    const confirm = async () => {
      const buttons = screen.getAllByRole('button', { name: '确认收货' })
      // The page's own button stands beside that of the dialog.
      for (const each of buttons) fireEvent.press(each)
      await settle()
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
})

describe('the address book', () => {
  const edit = (id?: string) => ({ page: 'address-edit', id })

  test.each([
    ['the first address is the default and stays it', undefined, [], true],
    ['another new address need not be', undefined, [home], false],
    ['the default address stays it', '5', [home, office], true],
    ['another address may become it', '6', [home, office], false],
  ])('%s', async (_name, id, items, isDefault) => {
    await open(edit(id), { '100009': { items } })
    expect(screen.getByLabelText('设为默认地址').props).toMatchObject({ on: isDefault, enabled: !isDefault })
  })

  test('what the user typed outlives a reload of the book', async () => {
    const { lifestyle } = await open(edit('6'), {})
    fireEvent.changeText(screen.getByLabelText('收货人'), ' 林妈妈 ')
    act(() => lifestyle.refresh())
    await settle()
    lifestyle.answers['100012'] = {}
    await press('保存地址')
    expect(lifestyle.sent.find(({ code }) => code === '100012')?.data).toMatchObject({
      addressId: '6',
      recipientName: '林妈妈',
      isDefault: false,
    })
  })

  test('a change that never left the phone can be saved again', async () => {
    const { lifestyle, onNavigate } = await open(edit('6'), { '100012': new NotSentError('连接恢复后可继续操作') })
    await press('保存地址')
    expect(screen.getByText('连接恢复后可继续操作')).toBeTruthy()
    lifestyle.answers['100012'] = {}
    await press('保存地址')
    expect(onNavigate).toHaveBeenCalledWith('/addresses')
  })

  test('a change without an answer is not sent again', async () => {
    await open(edit('6'), { '100012': new BackendError('实时请求超时，请稍后重试') })
    await press('保存地址')
    expect(screen.getByText('结果待确认')).toBeTruthy()
    expect(button('保存地址')).toBeDisabled()
  })
})

test('a longer list keeps its rows while the next page loads', async () => {
  const { lifestyle, sent } = await open(
    { page: 'orders', filter: 'all' },
    { '220109': { rows: [orderRow], total: 51, limit: 50 } },
  )
  lifestyle.answers['220109'] = () => new Promise(() => undefined)
  await press('加载更多')
  expect(button('查看100糖果礼盒订单')).toBeTruthy()
  expect(sent('220109')).toHaveLength(2)
})

test('a refund under way is followed every 5 seconds', async () => {
  const entry = { id: '7', group_id: '8', kind: 'AI', price: '1', candy_paid: '1', coupon_paid: '0' }
  const { sent } = await open(
    { page: 'entry', id: '7' },
    {
      '220108': { rows: [entry], total: 1, limit: 50 },
      '220107': { id: '8', kind: 'AI', status: 'REFUNDING' },
    },
  )
  const before = sent('220107').length
  await act(() => jest.advanceTimersByTimeAsync(5_000))
  expect(sent('220107')).toHaveLength(before + 1)
})

test('feedback without an answer keeps its words and is not sent again', async () => {
  const submitFeedback = jest.fn().mockRejectedValue(new BackendError('网络连接失败'))
  await open({ page: 'feedback' }, {}, { submitFeedback })
  await press('提交反馈')
  expect(screen.getByText('请先填写问题描述。')).toBeTruthy()
  fireEvent.changeText(screen.getByLabelText('问题描述'), ' 看不到步数 ')
  await press('提交反馈')
  expect(submitFeedback).toHaveBeenCalledWith('功能问题', '看不到步数', [])
  expect(button('反馈结果待确认')).toBeDisabled()
  expect(screen.getByDisplayValue(' 看不到步数 ')).toBeTruthy()
})

test('a nickname whose fate is unknown is read before another is saved', async () => {
  const updateNickname = jest.fn().mockRejectedValue(new BackendError('未确认', 'RESULT_UNKNOWN'))
  const refreshUserProfile = jest.fn().mockResolvedValue({ user: { id: 3, nickname: '鹿鸣' } })
  await open({ page: 'settings' }, {}, { updateNickname, refreshUserProfile })
  await press('修改昵称')
  fireEvent.changeText(screen.getByLabelText('账号昵称'), '鹿\n')
  await press('保存昵称')
  expect(updateNickname).not.toHaveBeenCalled()
  fireEvent.changeText(screen.getByLabelText('账号昵称'), ' 鹿鸣 ')
  await press('保存昵称')
  expect(updateNickname).toHaveBeenCalledWith('鹿鸣')
  expect(screen.queryByRole('button', { name: '保存昵称' })).toBeNull()
  await press('读取最新昵称')
  expect(button('保存昵称')).toBeEnabled()
  expect(screen.getByDisplayValue('鹿鸣')).toBeTruthy()
})
