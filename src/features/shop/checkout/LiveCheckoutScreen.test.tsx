import { act, render, screen } from '@testing-library/react-native'

import { BackendError, NotSentError } from '#/core/backend/errors'
import { lineFailures } from '#/core/backend/realtime/lineFailures'
import { NEEDS_CONNECTION } from '#/core/session/life/guarded'
import { ScriptedSession } from '#/core/session/testing/ScriptedSession'
import { codedError } from '#/core/journal/codedError'
import { FakeLifestyle, FakeLifestyleProvider } from '#/core/session/testing/FakeLifestyle'
import { button, pass, press } from '#/core/session/testing/screenSteps'
import { held } from '#/platform/testing/held'
import { AppFeedbackProvider } from '#/ui/feedback/AppFeedbackProvider'

import type { OfferIds } from '../flashOffer'
import { addressRow, goodsRow, saleReply } from '../testing/replies'
import { LiveCheckoutScreen } from './LiveCheckoutScreen'

beforeEach(() => jest.useFakeTimers())

const open = async (offer: OfferIds = { productId: '7' }) => {
  const lifestyle = new FakeLifestyle({
    '220102': goodsRow(7),
    '220104': saleReply(),
    '220115': { candy: '50', coupon: '100', gold: '0' },
    '100009': { items: [addressRow(1)] },
  })
  const session = new ScriptedSession({ refreshLifestyle: lifestyle.refresh })
  const onNavigate = jest.fn()
  render(
    <AppFeedbackProvider>
      <FakeLifestyleProvider lifestyle={lifestyle}>
        <LiveCheckoutScreen {...offer} onNavigate={onNavigate} onBack={jest.fn()} />
      </FakeLifestyleProvider>
    </AppFeedbackProvider>,
    { wrapper: session.wrapper },
  )
  await pass()
  return { lifestyle, onNavigate }
}

test('an open purchase closes the page for as long as the journal holds it', async () => {
  const { lifestyle, onNavigate } = await open()
  const entry = { scope: 'commerce:buy', code: '220105', data: { productId: '7' }, requestId: 'mh-1', createdAt: '' }
  lifestyle.answers['220105'] = () => {
    lifestyle.setPending([entry])
    return codedError('RESULT_UNKNOWN', '操作结果待确认')
  }
  await press('提交订单')
  expect(screen.getByText('操作结果待确认')).toBeOnTheScreen()
  expect(screen.queryByRole('button', { name: '提交订单' })).toBeNull()
  await press('查看订单')
  expect(onNavigate).toHaveBeenCalledWith('/orders')

  lifestyle.answers['220105'] = () => {
    lifestyle.setPending([])
    return codedError('CONFLICT', '库存不足')
  }
  await press('核实上次购买')
  expect(screen.queryByText('操作结果待确认')).toBeNull()
  expect(button('提交订单')).toBeEnabled()
})

test('an order whose number cannot be read closes the page for good', async () => {
  const { lifestyle } = await open()
  lifestyle.answers['220105'] = { id: 0 }
  await press('提交订单')
  expect(screen.getByText(/无法读取订单回执/)).toBeOnTheScreen()
  await press('查看订单')
  expect(screen.queryByRole('button', { name: '提交订单' })).toBeNull()
})

test.each([
  ['purchase', '220105', new NotSentError(NEEDS_CONNECTION)],
  ['last look at the price', '220102', new BackendError(lineFailures.noReply)],
])('a %s that only lacked the connection is no failure any more once that is back', async (_, code, failure) => {
  const { lifestyle } = await open()
  const answer = lifestyle.answers[code]
  lifestyle.answers[code] = () => failure
  await press('提交订单')
  expect(screen.getByText(failure.message)).toBeOnTheScreen()
  lifestyle.answers[code] = answer
  act(() => lifestyle.setReady(false))
  act(() => lifestyle.setReady(true))
  await pass()
  expect(screen.queryByText(failure.message)).toBeNull()
  expect(button('提交订单')).toBeEnabled()
})

test('the order can be placed while the goods are read anew', async () => {
  const { lifestyle } = await open()
  lifestyle.answers['220102'] = () => held().promise
  await pass(15_000)
  expect(button('提交订单')).toBeEnabled()
})

test('after the one piece of a flash sale the balance is the new one', async () => {
  const { lifestyle } = await open({ productId: '7', itemId: '5', activityId: '31' })
  expect(screen.getByText('50.00')).toBeOnTheScreen()
  lifestyle.answers['220104'] = saleReply({ canBuy: false, unavailableReason: '您已购买过' })
  lifestyle.answers['220115'] = { candy: '40.001', coupon: '100', gold: '0' }
  act(lifestyle.refresh)
  await pass()
  expect(screen.getByText('您已购买过')).toBeOnTheScreen()
  expect(screen.getByText('40.00')).toBeOnTheScreen()
})
