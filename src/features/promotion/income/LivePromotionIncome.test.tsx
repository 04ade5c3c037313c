import { fireEvent, render, screen } from '@testing-library/react-native'

import { type AppSessionSource, AppSessionContext } from '#/core/session/useAppSession'
import { clearLiveQueryCache } from '#/core/session/lifestyle'
import { FakeLifestyle, FakeLifestyleProvider } from '#/core/session/testing/FakeLifestyle'
import { pass, press } from '#/core/session/testing/screenSteps'

import { LivePromotionIncome } from './LivePromotionIncome'

const assets = { EQUITY: '1', CANDY: '2', COUPON: '3' }
const rewardsOn = (businessDate: string) => ({
  serverTime: `${businessDate}T08:00:00+08:00`,
  businessDate,
  timezone: 'Asia/Shanghai',
  rows: [],
  offset: 0,
  limit: 20,
  total: 0,
  hasMore: false,
  totals: { assets, bySource: { MOVEMENT: assets, BLIND_BOX: assets, AI: assets } },
})

const session = { applyTeamCountsSnapshot: jest.fn(), sessionEpoch: 1 }
const source = { subscribe: () => () => undefined, getSnapshot: () => session } as unknown as AppSessionSource

test('after a night in which the phone slept, "今日" is the new day at once', async () => {
  jest.useFakeTimers()
  clearLiveQueryCache()
  const lifestyle = new FakeLifestyle({ '260103': rewardsOn('2024-05-01') })
  render(
    <AppSessionContext value={source}>
      <FakeLifestyleProvider lifestyle={lifestyle}>
        <LivePromotionIncome onBack={jest.fn()} onNavigate={jest.fn()} />
      </FakeLifestyleProvider>
    </AppSessionContext>,
  )
  await pass()
  lifestyle.answers['260103'] = rewardsOn('2024-05-02')
  await press('筛选')
  fireEvent.press(screen.getByText('今日'))
  await pass()
  const days = lifestyle.sent.map(({ data }) => data.startDate)
  expect(days).toEqual([undefined, '2024-05-01', '2024-05-02'])
})
