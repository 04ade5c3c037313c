import { BackendError } from '#/core/backend/errors'
import { held } from '#/platform/testing/held'

import { PaymentConfirmations } from './PaymentConfirmations'

const refusal = new BackendError('密码错误', 'FORBIDDEN', undefined, undefined, { reason: 'TRADE_PASSWORD_INCORRECT' })
const cancelled = { code: 'TRADE_PASSWORD_CANCELLED', message: '已取消交易验证' }

/** A payment whose outcome the test decides. */
const heldPayment = (confirmations: PaymentConfirmations) => {
  const outcomes: ReturnType<typeof held<string>>[] = []
  const operation = jest.fn((_credentials: { tradePassword: string }) => {
    const outcome = held<string>()
    outcomes.push(outcome)
    return outcome.promise
  })
  return { operation, outcomes, result: confirmations.confirmPayment('升级', operation) }
}

test('a refused password leaves the payment open for the next one', async () => {
  const confirmations = new PaymentConfirmations()
  const { operation, outcomes, result } = heldPayment(confirmations)
  const wrong = confirmations.pay('111111')
  outcomes[0]?.reject(refusal)
  await expect(wrong).rejects.toBe(refusal)
  expect(confirmations.getSnapshot().open).not.toBeNull()

  const right = confirmations.pay('123456')
  outcomes[1]?.resolve('paid')
  await right
  await expect(result).resolves.toBe('paid')
  expect(operation.mock.calls).toEqual([[{ tradePassword: '111111' }], [{ tradePassword: '123456' }]])
  expect(confirmations.getSnapshot().open).toBeNull()
})

test('any other failure closes the panel and reaches the caller unchanged', async () => {
  const confirmations = new PaymentConfirmations()
  const { outcomes, result } = heldPayment(confirmations)
  const poor = new BackendError('余额不足', 'INSUFFICIENT_BALANCE')
  const paying = confirmations.pay('123456')
  outcomes[0]?.reject(poor)
  await paying
  await expect(result).rejects.toBe(poor)
  expect(confirmations.getSnapshot().open).toBeNull()
})

test('a second verification is refused at once and leaves the first alone', async () => {
  const confirmations = new PaymentConfirmations()
  const { result } = heldPayment(confirmations)
  await expect(confirmations.confirmPayment('', jest.fn())).rejects.toThrow('请先完成当前交易验证')
  confirmations.openSettings()
  expect(confirmations.getSnapshot().open?.payment?.summary).toBe('升级')
  confirmations.close()
  await expect(result).rejects.toMatchObject(cancelled)

  confirmations.openSettings()
  await expect(confirmations.confirmPayment('', jest.fn())).rejects.toThrow('请先完成当前交易验证')
})

test('closing waits for a running payment; a new session does not, and drops its late outcome', async () => {
  const confirmations = new PaymentConfirmations()
  const first = heldPayment(confirmations)
  const paying = confirmations.pay('123456')
  await confirmations.pay('123456')
  confirmations.close()
  expect([first.operation.mock.calls.length, confirmations.getSnapshot().open === null]).toEqual([1, false])
  confirmations.drop()
  await expect(first.result).rejects.toMatchObject(cancelled)

  const second = heldPayment(confirmations)
  const payingAgain = confirmations.pay('654321')
  first.outcomes[0]?.resolve('late')
  await paying
  confirmations.close()
  expect(confirmations.getSnapshot().open).not.toBeNull()
  second.outcomes[0]?.resolve('paid')
  await payingAgain
  await expect(second.result).resolves.toBe('paid')
})
