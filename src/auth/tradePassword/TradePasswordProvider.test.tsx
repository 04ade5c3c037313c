/*
 * Drives the provider as a screen would: take the context value, start a payment, type into the
 * panel, then look at the payment's promise. A scripted session stands behind it, and its epoch
 * can be moved on to imitate a new sign-in.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native'

import { BackendError } from '#/core/backend/errors'
import { type TradePassword, useTradePassword } from '#/core/session/tradePassword'
import { held } from '#/platform/testing/held'

import { ScriptedSession } from '#/core/session/testing/ScriptedSession'
import { TradePasswordProvider } from './TradePasswordProvider'

/**
 * Configured and without a lock, so in pay mode the submit button depends on the password alone.
 */
const status = { configured: true, length: 6, remainingAttempts: 5, lockedUntil: null }

const openApp = async () => {
  // Kept outside the session's state because getSessionEpoch must read the current number at call
  // time.
  let epoch = 1
  const requestLifestyle = jest.fn(async (_code: string) => status)
  const session = new ScriptedSession({ sessionEpoch: epoch, getSessionEpoch: () => epoch, requestLifestyle })
  let offered: TradePassword | null = null
  const Screen = () => {
    offered = useTradePassword()
    return null
  }
  render(
    <TradePasswordProvider>
      <Screen />
    </TradePasswordProvider>,
    session,
  )
  // The increment happens before change is called, so the getter and the published state both say
  // 2.
  const signInAgain = () => act(async () => session.change({ sessionEpoch: ++epoch }))
  return { signInAgain, tradePassword: offered as unknown as TradePassword }
}

const enter = async (password: string) => {
  fireEvent.changeText(screen.getByLabelText('交易密码'), password)
  await act(async () => fireEvent.press(screen.getByRole('button', { name: '确认本次操作' })))
}

test('a payment asks until the password is right, and shows what it pays for', async () => {
  const { tradePassword } = await openApp()
  const wrong = { reason: 'TRADE_PASSWORD_INCORRECT', remainingAttempts: 4 }
  const pay = jest.fn(async (credentials: { tradePassword: string }) => {
    if (credentials.tradePassword === '123456') return 'paid'
    throw new BackendError('交易密码不正确', 'FORBIDDEN', undefined, undefined, wrong)
  })
  let result: Promise<string> | undefined
  // The promise is stored, not awaited: it settles only after a password is entered, so awaiting
  // it inside act would hang.
  await act(async () => void (result = tradePassword.confirmPayment('转赠给用户 1000002\n8 糖果', pay)))
  expect(screen.getByText('转赠给用户 1000002\n8 糖果')).toBeTruthy()

  await enter('111111')
  expect(screen.getByRole('alert')).toHaveTextContent('交易密码不正确')
  await enter('123456')
  await expect(result).resolves.toBe('paid')
  expect(screen.queryByText('确认交易密码')).toBeNull()
})

test('a new session cancels the open payment, even one under way', async () => {
  const { tradePassword, signInAgain } = await openApp()
  const outcome = held<string>()
  let failure: Promise<unknown> | undefined
  // The catch is attached at once, so the later rejection is never unhandled. The held outcome is
  // never settled, which leaves the session change as the sole cause of the failure.
  await act(async () => void (failure = tradePassword.confirmPayment('', () => outcome.promise).catch(error => error)))
  await enter('123456')
  await signInAgain()
  await expect(failure).resolves.toMatchObject({ code: 'TRADE_PASSWORD_CANCELLED' })
  expect(screen.queryByText('确认交易密码')).toBeNull()
})
