/*
 * Checks instants and Beijing days against moments built with Date.UTC, so the expected values
 * don't depend on the machine's zone. Its months count from 0, so 4 is May.
 */
import { beijingDate, beijingDateTime, nextBeijingMidnight } from './beijing'
import { parseInstant } from './instant'

test.each([
  ['2024-05-01T12:00:00Z', Date.UTC(2024, 4, 1, 12)],
  ['2024-05-01T12:00:00+08:00', Date.UTC(2024, 4, 1, 4)],
  ['2024-05-01T12:00:00.125+0800', Date.UTC(2024, 4, 1, 4, 0, 0, 125)],
  ['2024-05-01T12:00:00-0330', Date.UTC(2024, 4, 1, 15, 30)],
  ['2024-05-01T12:00:00', NaN],
  ['2023-02-29T12:00:00Z', NaN],
  ['2024-05-01T25:00:00Z', NaN],
  ['soon', NaN],
  [null, NaN],
])('reads the instant %p', (text, ms) => expect(parseInstant(text)).toBe(ms))

test('takes a text without a zone as Beijing time when told so', () => {
  expect(parseInstant('2024-05-01 08:00', '+08:00')).toBe(Date.UTC(2024, 4, 1))
})

test('the business day turns at midnight in Beijing', () => {
  // This is 23:59:59.999 in Beijing. One millisecond later is midnight itself, whose next midnight
  // is a full 86,400,000 ms further on.
  const lastMoment = Date.UTC(2024, 4, 1, 15, 59, 59, 999)
  expect(beijingDate(lastMoment)).toBe('2024-05-01')
  expect(beijingDateTime(lastMoment + 1)).toBe('2024-05-02 00:00')
  expect(nextBeijingMidnight(lastMoment)).toBe(lastMoment + 1)
  expect(nextBeijingMidnight(lastMoment + 1)).toBe(lastMoment + 86_400_001)
})
