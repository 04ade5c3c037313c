/*
 * Checks the formats for a real instant and for text that holds none.
 */
import { formatDisplayDate, formatDisplayDateTime } from './displayFormats'

test('a time is shown on the phone’s own clock, anything else as it came', () => {
  // Built from local parts, so the expected text holds in whichever time zone the test runs.
  const local = new Date(2024, 0, 5, 9, 7).toISOString()
  expect(formatDisplayDateTime(local)).toBe('2024/01/05 09:07')
  expect(formatDisplayDate(local)).toBe('2024/01/05')
  expect(['', '昨天'].map(formatDisplayDateTime)).toEqual(['', '昨天'])
})
