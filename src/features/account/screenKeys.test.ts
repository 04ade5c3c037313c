/*
 * Checks that a page key is matched exactly, by case and by type, and that opening a page passes
 * its key and further parameters to the one prototype route.
 */
import { isPrototypeScreenKey, openPrototypeScreen } from './screenKeys'

test.each([
  ['park', true],
  ['Park', false],
  ['', false],
  [undefined, false],
  [['park'], false],
])('%p is a page of the set: %p', (value, known) => expect(isPrototypeScreenKey(value)).toBe(known))

test('a page opens with its key and what it needs besides', () => {
  const push = jest.fn()
  openPrototypeScreen({ push }, 'friends', { team: '2' })
  expect(push).toHaveBeenCalledWith({ pathname: '/prototype/[page]', params: { page: 'friends', team: '2' } })
})
