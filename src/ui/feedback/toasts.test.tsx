/*
 * Tests toasts through the real provider, from the call of showToast to the text on screen. A
 * small component hands its feedback object out to the tests, which then show messages and move
 * fake timers on by hand. The waits are chosen around two moments: the hide at the end of the
 * duration, and the removal of the text 190 ms later.
 */
import { act, render, screen } from '@testing-library/react-native'
import { AccessibilityInfo, Text } from 'react-native'

import { DialogCard } from '../dialog/DialogCard'
import { asName } from '../text/ownText'
import { type AppFeedback, AppFeedbackProvider, useAppFeedback } from './AppFeedbackProvider'

let feedback: AppFeedback
const Screen = () => {
  const own = useAppFeedback()
  // The ref callback runs on commit and puts the feedback where code outside the component can
  // call it; void keeps it from returning a value, which React could take for a cleanup.
  return <Text ref={() => void (feedback = own)}>页面</Text>
}

const open = async () => {
  render(
    <AppFeedbackProvider>
      <Screen />
    </AppFeedbackProvider>,
  )
  // Lets promises begun on mount settle inside act, so that an answer about reduced motion is in
  // place before the first toast.
  await act(async () => undefined)
}
const show = (message: string, durationMs?: number) => act(() => feedback.showToast(message, durationMs))
const wait = (delayMs: number) => act(() => jest.advanceTimersByTime(delayMs))

beforeEach(() => jest.useFakeTimers())
afterEach(() => jest.useRealTimers())

test('a toast shows its candy amounts with two decimals, leaves names alone, and goes by itself', async () => {
  await open()
  show(`用 12.3456 糖果购买了${asName('100糖果礼盒')}`)
  expect(screen.getByText('用 12.34 糖果购买了100糖果礼盒')).toBeOnTheScreen()
  wait(1499)
  expect(screen.getByText(/购买了/)).toBeOnTheScreen()
  // Now at 1699 ms, past the hide at 1500 and the removal at 1690.
  wait(200)
  expect(screen.queryByText(/购买了/)).toBeNull()
})

test('a repeated message does not prolong its toast, another one replaces it at once', async () => {
  await open()
  show('已保存')
  wait(1000)
  show('已保存')
  // Now at 1700 ms. The repeat at 1000 was dropped, so the text went at 1690; a prolonged toast
  // would have stayed until 2690.
  wait(700)
  expect(screen.queryByText('已保存')).toBeNull()

  show('第一')
  wait(500)
  show('第二')
  expect(screen.queryByText('第一')).toBeNull()
  // The first toast's timers would have removed the text 1190 ms into this wait, so finding it
  // shows that they were cancelled.
  wait(1400)
  expect(screen.getByText('第二')).toBeOnTheScreen()
})

test('a message shows again after the clock was set back', async () => {
  await open()
  show('已保存')
  wait(2000)
  // Only the wall clock jumps back. Measured by it, the time since the first message would be
  // negative, below any duration, and the second would be dropped as a repeat.
  jest.setSystemTime(0)
  show('已保存')
  expect(screen.getByText('已保存')).toBeOnTheScreen()
})

test('a repeat is measured by its own duration, not by that of the toast it repeats', async () => {
  await open()
  show('请稍候', 3000)
  wait(2000)
  show('请稍候')
  // Now at 3400 ms. The repeat at 2000 was accepted because 2000 is not below its own 1500, and it
  // hides at 3500; the first toast would have been gone by 3190.
  wait(1400)
  expect(screen.getByText('请稍候')).toBeOnTheScreen()
  wait(300)
  expect(screen.queryByText('请稍候')).toBeNull()
})

test('with reduced motion the text goes in the moment it hides', async () => {
  jest.spyOn(AccessibilityInfo, 'isReduceMotionEnabled').mockResolvedValueOnce(true)
  await open()
  show('完成')
  // Exactly the duration, without the further 190 ms that a fade needs.
  wait(1500)
  expect(screen.queryByText('完成')).toBeNull()
})

test('a toast stands in front of an open dialog, once', async () => {
  render(
    <AppFeedbackProvider>
      <Screen />
      <DialogCard visible title="规则" onClose={jest.fn()} />
    </AppFeedbackProvider>,
  )
  await act(async () => undefined)
  show('密码错误')
  // If the screen's box drew as well as the dialog's, there would be two matches.
  expect(screen.getAllByText('密码错误')).toHaveLength(1)
})

test('outside its provider the feedback says what is missing', () => {
  // React also logs an error thrown while rendering; this keeps the expected one out of the test
  // output.
  jest.spyOn(console, 'error').mockImplementation(() => undefined)
  expect(() => render(<Screen />)).toThrow('useAppFeedback must be used inside AppFeedbackProvider')
})
