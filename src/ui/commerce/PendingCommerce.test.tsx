import { act, render, screen } from '@testing-library/react-native'
import { NavigationContext } from 'expo-router/react-navigation'
import type { ComponentProps } from 'react'

import { Emitter } from '#/core/async/Emitter'
import { codedError } from '#/core/journal/codedError'
import { FakeLifestyle, FakeLifestyleProvider } from '#/core/session/testing/FakeLifestyle'
import { button, pass, press } from '#/core/session/testing/screenSteps'
import { held } from '#/platform/testing/held'
import { AppFeedbackProvider } from '../feedback/AppFeedbackProvider'

import { PendingCommerce } from './PendingCommerce'

beforeEach(() => jest.useFakeTimers())

/** The screen that holds the banner; it can be covered by another one. */
const someScreen = () => {
  let isFocused = true
  const changed = new Emitter()
  const navigation = {
    isFocused: () => isFocused,
    addListener: (_event: string, listen: () => void) => changed.subscribe(listen),
  }
  const cover = () => {
    isFocused = false
    act(() => changed.emit())
  }
  return { cover, navigation: navigation as unknown as ComponentProps<typeof NavigationContext>['value'] }
}

const show = async (code: string, answer: unknown, answers: Record<string, unknown> = {}) => {
  const lifestyle = new FakeLifestyle({ ...answers, [code]: answer })
  lifestyle.setPending([
    { scope: 'commerce:any', code, data: { orderId: '9', quantity: 1 }, requestId: 'mh-1', createdAt: '' },
  ])
  const onNavigate = jest.fn()
  const { cover, navigation } = someScreen()
  render(
    <AppFeedbackProvider>
      <NavigationContext value={navigation}>
        <FakeLifestyleProvider lifestyle={lifestyle}>
          <PendingCommerce onNavigate={onNavigate} />
        </FakeLifestyleProvider>
      </NavigationContext>
    </AppFeedbackProvider>,
  )
  await pass()
  const resent = () => lifestyle.sent.filter(({ scope }) => scope).length
  return { lifestyle, onNavigate, cover, resent }
}

test.each([
  ['220105', '核实上次购买', { id: 88 }, '/order?id=88'],
  ['220106', '核实上次参与', { entryId: 5, groupId: 6 }, '/entry?id=5'],
  ['220111', '核实修改地址', { id: 9 }, '/order?id=9'],
])('%s: "%s" leads to what became of it', async (code, label, reply, path) => {
  const { onNavigate } = await show(code, reply)
  await press(label)
  expect(onNavigate.mock.calls).toEqual([[path]])
  expect(screen.queryByText(/结果待确认/)).toBeNull()
})

test.each([
  ['220112', '核实确认收货', '确认收货', 'SHIPPED', 'COMPLETED'],
  ['220113', '核实取消订单', '确认取消订单', 'PENDING_SHIPMENT', 'CANCELLED'],
])('%s is not sent again unasked, unless it has happened', async (code, label, confirm, status, done) => {
  const order = { product_name: '跑步鞋', status }
  const { lifestyle, resent } = await show(code, new Error('请稍后再试'), { '220110': order })
  await press(label)
  expect(screen.getByText(/「跑步鞋」/)).toBeOnTheScreen()
  await press('暂不操作')
  expect(resent()).toBe(0)
  await press(label)
  await press(confirm)
  expect(resent()).toBe(1)

  lifestyle.answers['220110'] = { ...order, status: done }
  await press(label)
  expect(resent()).toBe(2)
})

test.each([
  ['220112', '核实确认收货', '还未收到，撤回这次确认', 'SHIPPED'],
  ['220113', '核实取消订单', '不再取消，保留订单', 'PENDING_SHIPMENT'],
])('%s that has not happened can be given up', async (code, label, giveUp, status) => {
  const { lifestyle, resent } = await show(code, {}, { '220110': new Error('请稍后再试') })
  await press(label)
  expect(screen.queryByText(giveUp)).toBeNull()
  await press('暂不操作')

  lifestyle.answers['220110'] = { status }
  await press(label)
  await press(giveUp)
  expect(screen.queryByText(/结果待确认/)).toBeNull()
  expect(resent()).toBe(0)
})

test('a user who has gone on to another page stays there', async () => {
  const reply = held<unknown>()
  const { onNavigate, cover } = await show('220105', () => reply.promise)
  await press('核实上次购买')
  cover()
  reply.resolve({ id: 88 })
  await pass()
  expect(onNavigate).not.toHaveBeenCalled()
  expect(screen.getByText(/上次操作已确认/)).toBeOnTheScreen()
})

test('a refusal is read even though nothing is left to check', async () => {
  const refuse = () => {
    lifestyle.setPending([])
    return codedError('CONFLICT', '商品已售罄')
  }
  const { lifestyle, onNavigate } = await show('220105', () => refuse())
  await press('核实上次购买')
  expect(screen.getByText('商品已售罄')).toBeOnTheScreen()
  expect(screen.queryByRole('button')).toBeNull()
  expect(onNavigate).not.toHaveBeenCalled()
})

test('a purchase that goes through while it is checked leaves no failure behind', async () => {
  const goThrough = () => {
    lifestyle.setPending([])
    lifestyle.refresh()
    return { name: '跑步鞋', price: '329' }
  }
  const { lifestyle } = await show('220105', { id: 88 }, { '220102': () => goThrough() })
  await press('核实上次购买')
  expect(screen.queryByText(/待确认/)).toBeNull()

  const other = { scope: 'commerce:join', code: '220106', data: {}, requestId: 'mh-2', createdAt: '' }
  act(() => lifestyle.setPending([other]))
  act(lifestyle.refresh)
  await pass()
  expect(button('核实上次参与')).toBeEnabled()
  expect(screen.queryByText(/未找到待确认操作/)).toBeNull()
})

test('a purchase whose order the reply does not name is confirmed all the same', async () => {
  const { onNavigate } = await show('220105', { id: 0 })
  await press('核实上次购买')
  expect(screen.getByText(/上次操作已确认/)).toBeOnTheScreen()
  expect(onNavigate).not.toHaveBeenCalled()
})

test.each([
  ['changed', '2999', '价格已变化，请重新核实。'],
  ['could not be read again', undefined, '价格暂时无法核对，请重新核实。'],
])('a price that %s while the trade password was typed is not paid', async (_what, second, text) => {
  const prices = ['329', second, '2999', '2999']
  const goods = () => ({ name: '跑步鞋', price: prices.shift() })
  const { resent } = await show('220105', { id: 88 }, { '220102': goods })
  await press('核实上次购买')
  expect(screen.getByText(text)).toBeOnTheScreen()
  expect(resent()).toBe(0)
  await press('核实上次购买')
  expect(resent()).toBe(1)
})

test('closing the trade password says nothing', async () => {
  await show('220105', codedError('TRADE_PASSWORD_CANCELLED', '已取消交易验证'))
  await press('核实上次购买')
  expect(screen.queryByText('已取消交易验证')).toBeNull()
  expect(button('核实上次购买')).toBeEnabled()
})
