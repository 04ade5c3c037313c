/*
 * Pins down which notice ids are accepted, which day a notice is dated by and which text a failure
 * gets.
 */
import { noticeDate, noticeError, noticeId } from './notices'

// Ids end at 2^63 - 1 as text, while 2 ** 53 is refused because a bare number is no longer exact
// there.
test.each([
  [7, '7'],
  ['9223372036854775807', '9223372036854775807'],
  ['9223372036854775808', null],
  [2 ** 53, null],
  ['07', null],
  [0, null],
  [1.5, null],
  [undefined, null],
])('reads the notice id %p as %p', (value, id) => expect(noticeId(value)).toBe(id))

test('dates a notice by the day in Beijing', () => {
  // 16:30 UTC is already 00:30 of the next day in Beijing.
  expect(noticeDate('2025-03-06T16:30:00Z')).toBe('2025年3月7日')
  expect(noticeDate('yesterday')).toBe('')
})

test('a failure without a text of its own asks to check the network', () => {
  expect(noticeError({ code: 'NOT_FOUND' })).toBe('公告已失效，请返回公告列表刷新')
  expect(noticeError(new Error('offline'))).toBe('公告暂时无法加载，请检查网络后重试')
})
