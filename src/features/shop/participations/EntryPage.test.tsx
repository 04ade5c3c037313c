import { act } from '@testing-library/react-native'

import { clearLiveQueryCache } from '#/core/session/lifestyle'
import { openAccountPage } from '#/ui/account/testing/openAccountPage'

import { EntryPage } from './EntryPage'

beforeEach(() => {
  jest.useFakeTimers()
  clearLiveQueryCache()
})

test('a refund under way is followed every 5 seconds', async () => {
  const entry = { id: '7', group_id: '8', kind: 'AI', price: '1', candy_paid: '1', coupon_paid: '0' }
  const { sent } = await openAccountPage(
    EntryPage,
    { id: '7' },
    {
      '220108': { rows: [entry], total: 1, limit: 50 },
      '220107': { id: '8', kind: 'AI', status: 'REFUNDING' },
    },
  )
  const before = sent('220107').length
  await act(() => jest.advanceTimersByTimeAsync(5_000))
  expect(sent('220107')).toHaveLength(before + 1)
})
