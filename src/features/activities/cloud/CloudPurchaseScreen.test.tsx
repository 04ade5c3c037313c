import { render, screen } from '@testing-library/react-native'

import { press } from '#/core/session/testing/screenSteps'
import { AppFeedbackProvider } from '#/ui/feedback/AppFeedbackProvider'

import type { CloudActivity } from './cloudActivity'
import { CloudPurchaseScreen } from './CloudPurchaseScreen'

beforeEach(() => void jest.useFakeTimers())

const inRound = (id: string): CloudActivity => ({
  serverTime: 2000,
  opensAt: 1000,
  status: 'open',
  products: [
    {
      id: '7',
      name: '跑步鞋',
      image: { uri: '' },
      valueText: '329 购物券',
      participationPrice: '1',
      participationPriceText: '1 糖果',
      requiredCount: 50,
      winnerCount: 1,
      joinedByMe: false,
      round: { id, number: 1, requiredCount: 50, joinedCount: 0, winnerCount: 1, status: 'open' },
    },
  ],
})

test('a payment that failed because its round was over still says so', async () => {
  const message = '期次或每份价格已变化，请重新查看并确认。'
  const show = (data: CloudActivity) => (
    <AppFeedbackProvider>
      <CloudPurchaseScreen
        data={data}
        loadState="ready"
        refreshing={false}
        activityPicker={null}
        joinOpen={false}
        onBack={jest.fn()}
        onRetry={jest.fn()}
        onNavigate={jest.fn()}
        onJoin={async () => {
          screen.rerender(show(inRound('4')))
          throw new Error(message)
        }}
      />
    </AppFeedbackProvider>
  )
  render(show(inRound('3')))
  await press('查看并参与：跑步鞋')
  await press(/支付 1.00 糖果参与/)
  expect(screen.queryByText('云购详情')).toBeNull()
  expect(screen.getByText(message)).toBeTruthy()
})
