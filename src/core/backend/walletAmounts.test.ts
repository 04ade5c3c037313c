/*
 * Shows by example how amounts move between decimal text and whole units of 10^-8, and how they
 * are shortened for display. Reading is lenient and yields zero for what it can't parse. The floor
 * functions work on units and go down for negative values too, while the candy formatters cut the
 * text itself and leave what they don't recognise as it was.
 */
import {
  assetToScaledUnits,
  floorAssetToFixed,
  floorAssetToMaximumFraction,
  formatCandyAmount,
  formatCandyText,
  formatGameAssetAmount,
  formatGameCurrency,
  projectDailyAsset,
  replaceDailyRateContribution,
  scaledUnitsToAsset,
} from './walletAmounts'

// Digits past the eighth place are dropped before the sign is applied, so -0.000000019 becomes -1
// unit and not -2.
test.each([
  ['1.5', 150_000_000n],
  [' 7 ', 700_000_000n],
  ['+.5', 50_000_000n],
  ['-0.000000019', -1n],
  ['90071992547409931.00000001', 9007199254740993100000001n],
])('reads %p as %p units', (text, units) => {
  expect(assetToScaledUnits(text)).toBe(units)
})

test.each(['.', '+', '', undefined, '1,000', '1e3', 'abc', '\u22121', '1.2.3'])('%p counts as zero', text => {
  expect(assetToScaledUnits(text)).toBe(0n)
})

test.each([
  [150_000_000n, '1.5'],
  [100_000_000n, '1'],
  [1_000_000_000n, '10'],
  [-1n, '-0.00000001'],
  [0n, '0'],
])('writes %p units as %p', (units, text) => {
  expect(scaledUnitsToAsset(units)).toBe(text)
})

// -0.001 is -100000 units; floored in steps of 10^6 that gives -1, hence -0.01. Places are held
// between 0 and 8, so 12 acts as 8 and -3 as 0.
test.each([
  ['1.999', undefined, '1.99'],
  ['-0.001', undefined, '-0.01'],
  ['abc', undefined, '0.00'],
  ['-1.5', 0, '-2'],
  ['1.5', 12, '1.50000000'],
  ['1.5', -3, '1'],
])('floors %p to %p fixed places', (text, places, floored) => {
  expect(floorAssetToFixed(text, places)).toBe(floored)
})

test.each([
  ['2.50000', '2.5'],
  ['1.23456', '1.2345'],
  ['-1.00001', '-1.0001'],
])('floors %p to four places at most', (text, floored) => {
  expect(floorAssetToMaximumFraction(text)).toBe(floored)
})

test.each([
  ['1,234.5', '1,234.50'],
  ['1234,567', '1234,567.00'],
  ['12.999', '12.99'],
  ['-0.001', '-0.00'],
  ['\u22125', '\u22125.00'],
  [3, '3.00'],
  [1e-7, '1e-7'],
  ['.5', '.5'],
  [' 12,34 ', ' 12,34 '],
])('shows %p candy as %p', (amount, shown) => {
  expect(formatCandyAmount(amount)).toBe(shown)
})

// The last amount is picked out by the loose pattern for sentences, then refused for its two-digit
// group and put back unchanged.
test('only amounts of candy change inside a sentence', () => {
  expect(formatCandyText('获得 12.3456 糖果，消耗1,000糖果，余 1.2345 金币，12,34糖果')).toBe(
    '获得 12.34 糖果，消耗1,000.00糖果，余 1.2345 金币，12,34糖果',
  )
})

test('game amounts follow their asset', () => {
  expect(formatGameCurrency('0.123456', 'GOLD', formatGameAssetAmount)).toBe('0.1234')
  expect(formatGameCurrency('0.123456', 'CANDY', formatGameAssetAmount)).toBe('0.12')
  expect(formatGameAssetAmount(undefined)).toBe('0')
})

test('a balance grows by its daily rate', () => {
  expect(projectDailyAsset(5n, 100_000_000n, 43_200_000.9)).toBe(50_000_005n)
  // A rate that isn't positive, or a time that is no number, leaves the balance alone.
  expect(projectDailyAsset(5n, -1n, 1000)).toBe(5n)
  expect(projectDailyAsset(5n, 1n, NaN)).toBe(5n)
})

test("one contributor's part of a daily rate is swapped, never below zero", () => {
  expect(replaceDailyRateContribution('10', '3', '4.5')).toBe('11.5')
  expect(replaceDailyRateContribution('1', '3', undefined)).toBe('0')
  expect(replaceDailyRateContribution(undefined, '3', '4')).toBeUndefined()
  expect(replaceDailyRateContribution('10', undefined, '4')).toBe('10')
})
