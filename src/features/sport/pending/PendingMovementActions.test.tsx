/*
 * Runs the list of open operations against a fake session, mostly through the rendered component
 * and once on the controller alone. The fake session supplies both the journal (`setPending`) and
 * the answers by command code. A press makes the controller send the operation again and then read
 * the journal anew. Whether the operation is still listed there decides if the parent is told, not
 * whether the call succeeded.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native'

import { codedError } from '#/core/journal/codedError'
import { FakeLifestyle, FakeLifestyleProvider } from '#/core/session/testing/FakeLifestyle'

import { PendingMovementActions } from './PendingMovementActions'
import { PendingMovementController } from './PendingMovementController'

const entry = (scope: string, code: string) => ({ scope, code, data: {}, requestId: scope, createdAt: '' })
const activation = entry('movement:activate', '210102')
const upgrade = entry('movement:upgrade', '210105')

/**
 * Renders with a fresh controller, so no failure or entry carries over between tests, and hands
 * back the mock that counts resolutions.
 */
const show = async (lifestyle: FakeLifestyle) => {
  const onResolved = jest.fn(async () => undefined)
  const controller = new PendingMovementController()
  render(
    <FakeLifestyleProvider lifestyle={lifestyle}>
      <PendingMovementActions
        controller={controller}
        scopes="movement:activate,movement:upgrade"
        attempt={0}
        onResolved={onResolved}
      />
    </FakeLifestyleProvider>,
  )
  // The journal is read in an effect and answers later; this lets the entries arrive before
  // anything is asserted.
  await act(async () => undefined)
  return onResolved
}
const press = (place = 0) => act(async () => fireEvent.press(screen.getAllByText('核对原操作')[place]!))

test('only operations of its own scopes are listed', async () => {
  const lifestyle = new FakeLifestyle()
  lifestyle.setPending([entry('movement:transfer', '210108')])
  await show(lifestyle)
  expect(screen.toJSON()).toBeNull()
  act(() => lifestyle.setPending([activation, upgrade]))
  await act(async () => lifestyle.refresh())
  expect(screen.getByText('有一笔激活结果待确认')).toBeOnTheScreen()
  expect(screen.getByText('有一笔升级结果待确认')).toBeOnTheScreen()
})

test('a confirmed operation leaves the list and is told to the parent', async () => {
  const lifestyle = new FakeLifestyle({ 210105: {} })
  lifestyle.setPending([upgrade])
  const onResolved = await show(lifestyle)
  await press()
  expect(screen.toJSON()).toBeNull()
  expect(onResolved).toHaveBeenCalledTimes(1)
})

test('a refusal settles an operation too; an uncertain answer does not', async () => {
  const lifestyle = new FakeLifestyle({
    210105: () => {
      throw codedError('RESULT_UNKNOWN', '结果待确认')
    },
  })
  lifestyle.setPending([upgrade])
  const onResolved = await show(lifestyle)
  await press()
  expect(screen.getByRole('alert')).toHaveTextContent('结果待确认')
  expect(onResolved).not.toHaveBeenCalled()

  // The refusal empties the journal before it throws. The controller's second read then finds no
  // entry of this scope and calls `onResolved`, while the message of the refusal stays on screen
  // without a list.
  lifestyle.answers[210105] = () => {
    lifestyle.setPending([])
    throw codedError('CONFLICT', '等级已变化')
  }
  await press()
  expect(screen.getByRole('alert')).toHaveTextContent('等级已变化')
  expect(onResolved).toHaveBeenCalledTimes(1)
})

test('an operation that is settled on another page takes the failure of its check along', async () => {
  const lifestyle = new FakeLifestyle({ 210102: codedError('RESULT_UNKNOWN', '结果待确认') })
  lifestyle.setPending([activation])
  await show(lifestyle)
  await press()
  expect(screen.getByRole('alert')).toHaveTextContent('结果待确认')
  // The next read finds no entry where there was one while no check is running, and that drop
  // clears the message as well.
  act(() => lifestyle.setPending([]))
  await act(async () => lifestyle.refresh())
  expect(screen.toJSON()).toBeNull()
})

test('an upgrade is checked under the cost that it still may have', async () => {
  const nextLevel = { level: 8, required_steps: 3800, upgrade_cost: '112', daily_reward: '6.6' }
  const home = { activated: true, status: 'WALKING', level: 7, steps: 0, requiredSteps: 3700, dailyReward: '5.8' }
  const lifestyle = new FakeLifestyle({ 210101: { ...home, businessDate: '2026-03-04', wallets: [], nextLevel } })
  // The cost is named only while the home's level equals `expectedLevel`: 7 and 7 here, so the
  // price of level 8, 112, goes into the text.
  const open = { ...upgrade, data: { expectedLevel: 7 } }
  const retryPending = jest.fn(async () => undefined)
  // `retryPending` is replaced to catch its second argument, the text for the password panel.
  const services = { api: { ...lifestyle.api(), retryPending }, scopes: open.scope, onResolved: async () => undefined }
  await new PendingMovementController().recheck(open, services)
  expect(retryPending).toHaveBeenCalledWith(open.scope, expect.stringContaining('将消耗 112 股权'))
})
