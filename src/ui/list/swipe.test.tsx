/*
 * Plays touches on the swipe container and presses on the pager, and checks which tab or offset is
 * reported. The swipe helper calls the responder props by hand in the order of a real touch:
 * start, move and, only if the move is taken, grant and release. The pager is drawn again at other
 * offsets, with one mock collecting the calls from all of them.
 */
import { fireEvent, render, screen } from '@testing-library/react-native'
import { Dimensions } from 'react-native'

import { OffsetPager } from './Paging'
import { SwipeTabs } from './SwipeTabs'

const { width } = Dimensions.get('window')
const touch = (x: number, y: number, fingers = 1) => ({
  nativeEvent: { pageX: x, pageY: y, touches: Array.from({ length: fingers }) },
})

/** Plays a swipe as the touch system would; the answer tells whether the container took it over. */
const swipe = (selected: string, from: [number, number], to: [number, number], fingers = 1) => {
  const onSelect = jest.fn()
  render(<SwipeTabs values={['甲', '乙', '丙']} selected={selected} onSelect={onSelect} />)
  const { props } = screen.getByTestId('swipe-tabs')
  // Claiming the touch at its start would take presses away from the content.
  expect(props.onStartShouldSetResponderCapture(touch(...from))).toBe(false)
  const taken = props.onMoveShouldSetResponderCapture(touch(...to, fingers))
  if (taken) {
    // Only this answer keeps a list inside from taking the touch back.
    expect(props.onResponderGrant(touch(...to))).toBe(true)
    // The release carries no touches, as the last finger has been lifted.
    fireEvent(screen.getByTestId('swipe-tabs'), 'responderRelease', touch(...to, 0))
  }
  // Flattens the calls to their arguments: one selection gives ['丙'], none gives an empty list.
  return onSelect.mock.calls.flat()
}

// Each row holds the title, the selected tab, the start, the end, the fingers during the move and
// the expected selection. The first and third rows stand on both sides of the shortest swipe: 300
// to 252 is 48 and counts, 300 to 253 is 47 and doesn't. In the fourth, 60 across with 40 down is
// too steep.
test.each<[string, string, [number, number], [number, number], number, string[]]>([
  ['to the left opens the next tab', '乙', [300, 100], [252, 100], 1, ['丙']],
  ['to the right opens the previous one', '乙', [300, 100], [348, 120], 1, ['甲']],
  ['that is too short stays', '乙', [300, 100], [253, 100], 1, []],
  ['that is too steep is a scroll', '乙', [300, 100], [240, 140], 1, []],
  ['beyond the last tab stays', '丙', [300, 100], [200, 100], 1, []],
  ['from the left edge is the system’s', '乙', [23, 100], [123, 100], 1, []],
  ['from the right edge is the system’s', '乙', [width - 23, 100], [width - 123, 100], 1, []],
  ['of two fingers is no swipe', '乙', [300, 100], [200, 100], 2, []],
  ['from an unknown tab leads nowhere', '丁', [300, 100], [200, 100], 1, []],
])('a swipe %s', (_name, selected, from, to, fingers, chosen) => {
  expect(swipe(selected, from, to, fingers)).toEqual(chosen)
})

test('a drag that began as a scroll stays one', () => {
  render(<SwipeTabs values={['甲', '乙']} selected="甲" onSelect={jest.fn()} />)
  const { props } = screen.getByTestId('swipe-tabs')
  props.onStartShouldSetResponderCapture(touch(300, 100))
  expect(props.onMoveShouldSetResponderCapture(touch(298, 120))).toBe(false)
  // By now the finger is 100 across and only 20 down, enough for a swipe by itself. It is declined
  // because the move before, 2 across and 20 down, had already made it a scroll.
  expect(props.onMoveShouldSetResponderCapture(touch(200, 120))).toBe(false)
})

test('a pager stops at both ends and while a page loads', () => {
  const onChange = jest.fn()
  // 45 rows in pages of 20 make three pages, which begin at 0, 20 and 40.
  const pager = (offset: number, busy = false) => (
    <OffsetPager page={{ offset, limit: 20, total: 45 }} onChange={onChange} busy={busy} />
  )
  const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }))
  render(pager(0))
  press('上一页')
  press('下一页')
  screen.rerender(pager(40))
  press('下一页')
  press('上一页')
  screen.rerender(pager(20, true))
  press('上一页')
  // Two of the five presses get through: next from 0 and previous from 40, both leading to 20.
  // Previous at 0 and next at 40, where 60 would pass the total, are disabled, and so is the
  // button pressed while busy.
  expect(onChange.mock.calls).toEqual([[20], [20]])
})
