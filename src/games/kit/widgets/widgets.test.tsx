import { render, screen } from '@testing-library/react-native'

import { CandyJackpot } from './CandyJackpot'
import { VodAssetIcon } from './VodAssetIcon'

test.each([
  [' 2293.16375 ', '糖果奖池，2293.16'],
  ['  ', '糖果奖池，暂无数据'],
  [undefined, '糖果奖池，暂无数据'],
])('the jackpot of %p reads %s', (amount, label) => {
  render(<CandyJackpot amount={amount} width={200} />)
  expect(screen.getByLabelText(label)).toBeTruthy()
})

test.each([
  ['CANDY', '糖果'],
  ['GEM', '历史资产'],
  ['COUPON', '历史奖励'],
])('the icon of %s reads %s', (assetCode, label) => {
  render(<VodAssetIcon assetCode={assetCode} size={20} />)
  expect(screen.getByLabelText(label)).toBeTruthy()
})
