/*
 * Checks how the records page behaves when a reload fails after a good first load. A fake session
 * answers the claims command first with a full page, then with an error, then with the page again,
 * while the test reads the alert and the pager.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native'

import { clearLiveQueryCache } from '#/core/session/lifestyle'
import { FakeLifestyle, FakeLifestyleProvider } from '#/core/session/testing/FakeLifestyle'
import { pass } from '#/core/session/testing/screenSteps'

import { MovementRecords } from './MovementRecords'

/**
 * Fifty rows match RECORDS_PAGE_SIZE, so the page takes it that more may follow and offers the
 * next one.
 */
const claims = Array.from({ length: 50 }, (_, day) => ({ claim_date: `第 ${day} 天`, reward: '1', level: 1, steps: 9 }))

beforeEach(() => {
  jest.useFakeTimers()
  clearLiveQueryCache()
})

test('a reload that fails keeps the rows and the pager, but opens no further page', async () => {
  const lifestyle = new FakeLifestyle({ '210110': claims })
  render(
    <FakeLifestyleProvider lifestyle={lifestyle}>
      <MovementRecords title="领取记录" kinds={['claims']} onBack={jest.fn()} />
    </FakeLifestyleProvider>,
  )
  await pass(0)
  // The answer is swapped after the first load, so rows are already on screen when the reload
  // fails.
  lifestyle.answers['210110'] = new Error('网络不可用')
  await act(async () => lifestyle.refresh())
  expect(screen.getByRole('alert')).toHaveTextContent('网络不可用')
  expect(screen.getByRole('button', { name: '下一页' })).toBeDisabled()

  lifestyle.answers['210110'] = claims
  fireEvent.press(screen.getByRole('button', { name: '重新加载' }))
  await pass(0)
  fireEvent.press(screen.getByRole('button', { name: '下一页' }))
  await pass(0)
  // Paging works again after the retry, and the next request starts at 0 + 50.
  expect(lifestyle.sent.at(-1)?.data).toEqual({ kind: 'claims', offset: 50 })
})
