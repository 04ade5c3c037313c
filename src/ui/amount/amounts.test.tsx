/*
 * Checks the amount components by what they draw and what they speak, and the fitting arithmetic
 * by its numbers. The layout engine does not run here, so the last test sends layout events by
 * hand to give the hidden copy and the box their widths.
 */
import { fireEvent, render, screen } from '@testing-library/react-native'
import { Text } from 'react-native'

import { Picture } from '../picture/Picture'
import { assetPictures } from '../pictures'
import { asName } from '../text/ownText'
import { AssetAmount } from './AssetAmount'
import { AssetText } from './AssetText'
import type { DisplayAsset } from './displayAsset'
import { fitVireZivaAmountFont, VireZivaAmount, vireZivaAmountNeedsFullWidth } from './VireZivaAmount'

// Candy is cut to two decimals, not rounded: 12.3456 gives 12.34. Gold keeps its digits, and zero
// is an amount, unlike a missing value.
test.each<[DisplayAsset, string | number | undefined, string, string]>([
  ['candy', '12.3456', '12.34', '糖果 12.34'],
  ['candy', 5, '5.00', '糖果 5.00'],
  ['gold', '12.3456', '12.3456', '金币 12.3456'],
  ['gold', 0, '0', '金币 0'],
  ['candy', undefined, '—', '糖果 待更新'],
])('%s of %p is shown as %s and spoken as %s', (asset, value, shown, spoken) => {
  render(<AssetAmount asset={asset} value={value} />)
  expect(screen.getByText(shown)).toBeOnTheScreen()
  expect(screen.getByLabelText(spoken)).toBeOnTheScreen()
})

const drawn = () => screen.UNSAFE_queryAllByType(Picture).map(({ props }) => props.source)

// The identity normalizer keeps the no-break spaces, which the default one would collapse. The
// last row shows that a name containing "100糖果" is left as it is.
test.each([
  ['消耗 100 糖果', '消耗 \u00A0100.00', ['candy']],
  ['退回 -5 金币和+20抵扣券', '退回 \u00A0-5 和\u00A0+20', ['gold', 'coupon']],
  ['共 3 件', '共 3 件', []],
  [`购买${asName('100糖果礼盒')}`, '购买100糖果礼盒', []],
] as [string, string, DisplayAsset[]][])('%s stands with the pictures of its assets', (text, shown, assets) => {
  render(<AssetText testID="text">{text}</AssetText>)
  expect(screen.getByTestId('text')).toHaveTextContent(shown, { normalizer: own => own })
  expect(drawn()).toEqual(assets.map(asset => assetPictures[asset]))
})

// `{7}` and the text after it are joined into "7 糖果", while the nested element keeps 8 apart from
// its word, so one picture is drawn.
test('an amount is found across joined texts, but not across an element between them', () => {
  render(
    <AssetText>
      {7} 糖果，8<Text>！</Text>糖果
    </AssetText>,
  )
  expect(drawn()).toEqual([assetPictures.candy])
  expect(screen.getByLabelText('7.00 糖果，8！糖果')).toBeOnTheScreen()
})

test('the font that fits never grows and never turns negative', () => {
  expect(fitVireZivaAmountFont(18, 0, 100)).toBe(18)
  expect(fitVireZivaAmountFont(18, 200, 0)).toBe(18)
  expect(fitVireZivaAmountFont(18, 50, 100)).toBe(18)
  // 18 × (100 − 2) / 200 = 8.82.
  expect(fitVireZivaAmountFont(18, 200, 100)).toBeCloseTo(8.82)
  // The padding would leave −1, so the width is held at 1.
  expect(fitVireZivaAmountFont(18, 200, 1)).toBeCloseTo(18 / 200)
  // Ten characters × 12 × 0.7 = 84, which just fits; a width of 83 does not.
  expect(vireZivaAmountNeedsFullWidth(['1234567890'], 84)).toBe(false)
  expect(vireZivaAmountNeedsFullWidth(['1', '1234567890'], 83)).toBe(true)
})

test('an amount with equal figures is measured once for each shape', () => {
  const sizes: number[] = []
  const amount = (value: string) => (
    <VireZivaAmount
      value={value}
      style={{ fontSize: 20, fontVariant: ['tabular-nums'] }}
      containerStyle={{ opacity: 1 }}
      renderValue={size => {
        sizes.push(size)
        return null
      }}
    />
  )
  const layout = (width: number) => ({ nativeEvent: { layout: { width } } })
  render(amount('1000.00'))
  const copy = () => screen.getByText(/\d/, { includeHiddenElements: true })
  fireEvent(copy(), 'layout', layout(200))
  fireEvent(screen.root, 'layout', layout(102))
  // The box of 102 less the padding of 2 leaves 100 for a natural width of 200, so 20 is halved.
  expect(sizes.at(-1)).toBe(10)
  screen.rerender(amount('2999.99'))
  // 2999.99 has the same shape as 1000.00, so the measured 200 still holds without another layout
  // event.
  expect(sizes.at(-1)).toBe(10)
  // One more figure: the estimate of 0.75 of the size for each character stands until it is measured.
  screen.rerender(amount('12999.99'))
  // Eight characters at the test's font scale of 2 are estimated at 240 wide, which gives about
  // 8.33.
  expect(sizes.at(-1)).toBeCloseTo((20 * 100) / (8 * 20 * 0.75 * 2), 5)
})
