import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { router } from 'expo-router'

import { Refused } from '#/core/session/testing/ScriptedBackend'
import { calm, sessionRig } from '#/core/session/testing/sessionRig'
import { AppSessionContext } from '#/core/session/useAppSession'
import type { PrototypeScreenKey } from '#/features/account/screenKeys'
import { AppFeedbackProvider } from '#/ui/feedback/AppFeedbackProvider'
import RetiredPage from './RetiredPage'

// Toasts move by themselves.
beforeEach(() => void jest.useFakeTimers({ doNotFake: ['setImmediate', 'queueMicrotask', 'nextTick'] }))
let end = () => undefined as void
afterEach(() => {
  end()
  jest.useRealTimers()
})

const open = async (page: PrototypeScreenKey, commands: Record<string, (data: Record<string, unknown>) => unknown>) => {
  const rig = sessionRig()
  Object.assign(rig.backend.commands, commands)
  const { store, stop } = await rig.signIn()
  end = stop
  const view = render(
    <AppSessionContext value={store}>
      <AppFeedbackProvider>
        <RetiredPage page={page} params={{}} />
      </AppFeedbackProvider>
    </AppSessionContext>,
  )
  await act(calm)
  return view
}

const press = async (name: string) => {
  // A question stands over the page that asks it.
  const [button = null] = screen.getAllByRole('button', { name }).slice(-1)
  if (button) fireEvent.press(button)
  await act(calm)
}

test.each(['NETWORK_ERROR', 'SERVER_BUSY'])('a gift that ended in %s goes out again as the same gift', async code => {
  const gift = jest.fn((_data: Record<string, unknown>): unknown => {
    throw new Refused(code)
  })
  await open('gift', { 100006: ({ userNo }) => ({ userNo, nickname: '小鹿' }), 100007: gift })
  fireEvent.changeText(screen.getByLabelText('接收人编号'), '100 0007-9')
  fireEvent.changeText(screen.getByLabelText('赠送数量'), '1.5')
  await act(calm)
  await press('赠送')
  expect(gift).not.toHaveBeenCalled()
  await press('确认赠送')
  expect(screen.getByText('赠送结果尚未确认，请保持连接后重试')).toBeOnTheScreen()

  gift.mockReturnValue({ gemBalance: '3' })
  await press('赠送')
  await press('确认赠送')
  const [[first], [second]] = gift.mock.calls as [[object], [object]]
  expect(first).toMatchObject({ userNo: '1000007', number: '1.5' })
  expect(second).toEqual(first)
  expect(screen.getByLabelText('赠送数量').props.value).toBe('')
})

const order = { orderNo: 'CO1', status: 1, statusName: '待提货', quantity: 2 }
const address = (addressId: number, isDefault: boolean) => ({
  addressId,
  recipientName: `收件人${addressId}`,
  phone: '13800000001',
  region: '浙江省',
  detailAddress: '文三路 100 号',
  isDefault,
})

test.each([
  ['an unverified user', false, [address(1, true)], '需要实名认证'],
  ['a user without an address', true, [], '需要收货地址'],
])('%s picks nothing up', async (_who, verified, items, question) => {
  const pickup = jest.fn()
  const orders = () => ({ items: [order], hasMore: false })
  await open('orders', { 100009: () => ({ items }), 100013: () => ({ verified }), 300013: orders, 300014: pickup })
  await press('确认提货')
  expect(screen.getByText(question)).toBeOnTheScreen()
  expect(pickup).not.toHaveBeenCalled()
})

test('an order is picked up once, to the default address, and shows its new state', async () => {
  const pickup = jest.fn(() => ({ order: { ...order, status: 2, statusName: '等待店长发货' }, virtualCardCount: 2 }))
  await open('orders', {
    100009: () => ({ items: [address(1, false), address(2, true)] }),
    100013: () => ({ verified: true }),
    300002: () => [],
    300013: () => ({ items: [order], hasMore: false }),
    300014: pickup,
  })
  await press('确认提货')
  expect(screen.getByText(/收件人2/)).toBeOnTheScreen()
  await press('确认提货')
  expect(pickup.mock.calls).toEqual([[{ orderNo: 'CO1', addressId: 2 }]])
  expect(screen.getByText('等待店长发货')).toBeOnTheScreen()
})

test('contacts that were never read can not be saved over', async () => {
  const read = jest.fn((): unknown => {
    throw new Refused('SERVER_BUSY')
  })
  const save = jest.fn(() => null)
  await open('social', { 100016: save, 100017: read })
  expect(screen.queryByRole('button', { name: '保存' })).toBeNull()
  read.mockReturnValue({ wx: 'xiaolu', qq: null })
  await press('重新加载')
  await press('保存')
  expect(save.mock.calls).toEqual([[{ wx: 'xiaolu', qq: null }]])
})

test.each([
  [1, 'stayed'],
  [0, 'went back meanwhile'],
])('a saved form goes %i pages back when the user %s', async (steps, how) => {
  jest.spyOn(router, 'canGoBack').mockReturnValue(true)
  const back = jest.spyOn(router, 'back').mockReset()
  let answer = (_reply: unknown) => undefined as void
  const reply = new Promise(resolve => (answer = resolve))
  const { unmount } = await open('address-new', { 100009: () => ({ items: [] }), 100012: () => reply })
  fireEvent.changeText(screen.getByLabelText('收货人'), '小鹿')
  fireEvent.changeText(screen.getByLabelText('手机号'), '13800000001')
  fireEvent.changeText(screen.getByLabelText('所在地区'), '浙江省')
  fireEvent.changeText(screen.getByLabelText('详细地址'), '文三路 100 号')
  await press('保存收货地址')
  if (how !== 'stayed') unmount()
  answer(address(1, true))
  await act(calm)
  expect(back).toHaveBeenCalledTimes(steps)
})

test('closing an order returns to the tab that was open', async () => {
  await open('orders', { 300013: () => ({ items: [order], hasMore: false }), 300015: () => order })
  fireEvent.press(screen.getByRole('tab', { name: '待发货' }))
  await act(calm)
  await press('查看详情')
  expect(screen.getByText('订单详情')).toBeOnTheScreen()
  await press('返回')
  expect(screen.queryByText('订单详情')).toBeNull()
  expect(screen.getByRole('tab', { name: '待发货' })).toBeSelected()
})
