/*
 * Checks the headers, the balance's font size, the gradient stops and the scrolling of a turned
 * list. Measures are tested as plain functions with numbers on both sides of their limits, the
 * rest through rendered components.
 */
import { fireEvent, render, screen } from '@testing-library/react-native'
import { ActivityIndicator, ScrollView } from 'react-native'

import { gradientStops } from '../backdrop/SportGradient'
import { OffsetPager } from '../list/Paging'
import { GoldButton } from '../press/GoldButton'
import { balanceFontSize } from './HomeAssetHeader'
import { homeHeaderMeasures, HomeTabHeader } from './HomeTabHeader'
import { LifestylePage } from './LifestylePage'

test('a busy gold button keeps its name, shows that it works, and takes no second press', () => {
  const onPress = jest.fn()
  render(<GoldButton label="支付 5 糖果" busy onPress={onPress} />)
  // The name is asked for as 5.00 though the label says 5, so this also holds the button to its
  // way of writing amounts.
  fireEvent.press(screen.getByRole('button', { name: '支付 5.00 糖果', busy: true, disabled: true }))
  expect(onPress).not.toHaveBeenCalled()
  expect(screen.UNSAFE_getByType(ActivityIndicator)).toBeTruthy()
})

test('the tab header is a heading, drawn for the six tabs and written for any other title', () => {
  render(<HomeTabHeader title="商城" />)
  expect(screen.getByRole('header', { name: '商城' })).toBeOnTheScreen()
  // Found by its label but not as text, so the title was drawn as a picture.
  expect(screen.queryByText('商城')).toBeNull()
  screen.rerender(<HomeTabHeader title="活动" />)
  expect(screen.getByText('活动')).toBeOnTheScreen()
})

test('low and narrow pages have a compact header', () => {
  // Here only the height is too small (600 - 24 - 100 = 476); in the next case only the width is,
  // exactly at its limit of 340.
  expect(homeHeaderMeasures({ width: 400, height: 600 }, 24, 100).side).toBe(14)
  expect(homeHeaderMeasures({ width: 340, height: 900 }, 24, 100).side).toBe(14)
  expect(homeHeaderMeasures({ width: 400, height: 900 }, 24, 100)).toEqual({ side: 16, top: 900 * 0.066 })
})

test('a balance stays readable whatever its length', () => {
  expect(balanceFontSize(393, false, '1')).toBe(21)
  // Thirteen characters come to about 21.3 and are still at the upper limit. Sixty would come to
  // about 4.6, and the lower limit lifts them to 10.
  expect(balanceFontSize(393, false, '1234567890.12')).toBe(21)
  expect(balanceFontSize(360, false, '123456789012.12')).toBe(16)
  expect(balanceFontSize(393, false, '9'.repeat(60))).toBe(10)
})

test('gradient colours are spread evenly, but for the middle one of three', () => {
  // The second argument places the middle stop of three; with four colours it has no effect.
  expect(gradientStops(3, 0.26)).toEqual([0, 0.26, 1])
  expect(gradientStops(4, 0.26)).toEqual([0, 1 / 3, 2 / 3, 1])
  expect(gradientStops(1)).toEqual([0])
})

test('a list that is turned to another page is read from its top; a filter and a longer list move nobody', () => {
  const scrollTo = jest.mocked(ScrollView.prototype.scrollTo)
  const show = (page: { offset: number; total: number }) => (
    <LifestylePage title="记录" bottomInset={0}>
      <OffsetPager page={{ ...page, limit: 50 }} onChange={jest.fn()} />
    </LifestylePage>
  )
  render(show({ offset: 0, total: 120 }))
  fireEvent.press(screen.getByRole('button', { name: '下一页' }))
  // The total grows while the asked-for part has not arrived: the offset is still 0 and not the
  // awaited 50, so nothing may scroll.
  screen.rerender(show({ offset: 0, total: 170 }))
  expect(scrollTo).not.toHaveBeenCalled()
  // The awaited part is here. Nothing on this page marks where the list starts, so it scrolls to
  // 0.
  screen.rerender(show({ offset: 50, total: 170 }))
  expect(scrollTo).toHaveBeenCalledWith({ y: 0, animated: false })
  // The offset returns to 0 without a press, as a filter would cause it, and the count must stay
  // at one.
  screen.rerender(show({ offset: 0, total: 90 }))
  expect(scrollTo).toHaveBeenCalledTimes(1)
})
