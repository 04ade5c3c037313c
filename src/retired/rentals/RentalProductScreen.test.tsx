import { render, screen } from '@testing-library/react-native'

import { button, press } from '#/core/session/testing/screenSteps'

import { readRentalProduct } from './products'
import { RentalProductScreen, type RentalProductScreenProps } from './RentalProductScreen'

const productReply = {
  id: 3,
  name: '晨曦 5',
  image_url: '',
  project_name: '城市骑行',
  running_status: '',
  description: '',
  price: '600',
  duration_days: 30,
  total_reward: '640',
  stock: 4,
  status: 'ACTIVE',
  dailyReward: '1.5',
  lastDayReward: '1.50',
  serverTime: '',
}

beforeEach(() => jest.useFakeTimers())

test('a rent is confirmed at the latest price, and a new price takes the question back', async () => {
  const product = readRentalProduct(productReply)
  const props: RentalProductScreenProps = {
    ...{ product, unavailable: false, busy: false, uncertain: false, settled: false, loading: false },
    ...{ onPrepare: async () => product, onRent: jest.fn(), onBack: jest.fn(), onRetry: jest.fn() },
  }
  render(<RentalProductScreen {...props} />)
  expect(screen.queryByText('末期预计领取')).toBeNull()
  await press('租用一台')
  await press('确认支付 600.00 糖果')
  expect(props.onRent).toHaveBeenCalledTimes(1)

  screen.rerender(<RentalProductScreen {...props} busy />)
  screen.rerender(<RentalProductScreen {...props} uncertain />)
  expect(button('确认上次租用结果')).toBeEnabled()

  screen.rerender(<RentalProductScreen {...props} product={{ ...product, price: '700' }} />)
  expect(screen.queryByText('确认租用')).toBeNull()
})
