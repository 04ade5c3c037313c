import { fireEvent, render, screen } from '@testing-library/react-native'

import { codedError } from '#/core/journal/codedError'
import { FakeLifestyle, FakeLifestyleProvider } from '#/core/session/testing/FakeLifestyle'
import { pass } from '#/core/session/testing/screenSteps'

import { PendingCommerce } from './PendingCommerce'

beforeEach(() => jest.useFakeTimers())

const show = async (code: string, answer: unknown) => {
  const lifestyle = new FakeLifestyle({ [code]: answer })
  lifestyle.setPending([{ scope: 'commerce:buy', code, data: {}, requestId: 'mh-1', createdAt: '' }])
  const onNavigate = jest.fn()
  render(
    <FakeLifestyleProvider lifestyle={lifestyle}>
      <PendingCommerce onNavigate={onNavigate} />
    </FakeLifestyleProvider>,
  )
  await pass()
  const check = async () => {
    fireEvent.press(screen.getByRole('button', { name: '核实上次操作' }))
    await pass()
  }
  return { lifestyle, onNavigate, check }
}

test.each([
  ['220105', { id: 88 }, '/order?id=88'],
  ['220106', { entryId: 5, groupId: 6 }, '/entry?id=5'],
])('the check of %s leads to what became of it', async (code, reply, path) => {
  const { onNavigate, check } = await show(code, reply)
  await check()
  expect(onNavigate.mock.calls).toEqual([[path]])
  expect(screen.queryByText(/结果待确认/)).toBeNull()
})

test('a refusal is read even though nothing is left to check', async () => {
  const refuse = () => {
    lifestyle.setPending([])
    return codedError('CONFLICT', '商品已售罄')
  }
  const { lifestyle, onNavigate, check } = await show('220105', () => refuse())
  await check()
  expect(screen.getByText('商品已售罄')).toBeOnTheScreen()
  expect(screen.queryByRole('button')).toBeNull()
  expect(onNavigate).not.toHaveBeenCalled()
})

test('closing the trade password says nothing', async () => {
  const { check } = await show('220105', codedError('TRADE_PASSWORD_CANCELLED', '已取消交易验证'))
  await check()
  expect(screen.queryByText('已取消交易验证')).toBeNull()
  expect(screen.getByRole('button', { name: '核实上次操作' })).toBeEnabled()
})
