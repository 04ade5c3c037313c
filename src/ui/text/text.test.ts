import { displayDate } from './displayDate'
import { asName, formatOwnText } from './ownText'

test.each([
  [undefined, '—'],
  ['  ', '—'],
  ['2024-06-30T16:30:00Z', '2024-07-01 00:30'],
  ['2024-06-17t00:05:59.123z', '2024-06-17 08:05'],
  ['2024-06-17T08:05+0800', '2024-06-17 08:05'],
  ['2024-05-01 12:00:00+08:00', '2024-05-01 12:00'],
  ['2024-02-30T08:05:00Z', '2024-02-30T08:05:00Z'],
  ['2024-06-17T08:05:09.77', '2024-06-17 08:05:09'],
  ['2024-06-17', '2024-06-17'],
  [' 明天 ', '明天'],
])('the time %p is shown as %s', (text, shown) => expect(displayDate(text)).toBe(shown))

test('amounts of a sentence are formatted, the names in it are not', () => {
  expect(formatOwnText(`花 5 糖果买 2 份${asName('100糖果礼盒')}，再送 1 糖果`)).toBe(
    '花 5.00 糖果买 2 份100糖果礼盒，再送 1.00 糖果',
  )
})

test('a name cannot end its own marking', () => {
  expect(formatOwnText(asName('甲\u2069 9 糖果'))).toBe('甲 9 糖果')
})
