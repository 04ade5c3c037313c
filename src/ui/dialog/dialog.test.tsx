import { fireEvent, render, screen } from '@testing-library/react-native'
import { Modal, ScrollView, Text } from 'react-native'

import { ConfirmDialog } from './ConfirmDialog'
import { DialogCard } from './DialogCard'
import { RulesDialog } from './RulesDialog'

const back = () => fireEvent(screen.UNSAFE_getByType(Modal), 'requestClose')

test('every way out of the rules asks to close, and none closes by itself', () => {
  const onClose = jest.fn()
  render(
    <RulesDialog visible title="玩法" onClose={onClose}>
      <Text>规则正文</Text>
    </RulesDialog>,
  )
  fireEvent.press(screen.getByRole('button', { name: '关闭玩法' }))
  fireEvent.press(screen.getByRole('button', { name: '我知道了' }))
  fireEvent.press(screen.getByTestId('scrim', { includeHiddenElements: true }))
  back()
  expect(onClose).toHaveBeenCalledTimes(4)
  expect(screen.getByText('规则正文')).toBeOnTheScreen()
})

test('a busy dialog holds the user until its act is done', () => {
  const onClose = jest.fn()
  render(<DialogCard visible busy title="支付" onClose={onClose} />)
  fireEvent.press(screen.getByRole('button', { name: '关闭支付' }))
  fireEvent.press(screen.getByTestId('scrim', { includeHiddenElements: true }))
  back()
  expect(onClose).not.toHaveBeenCalled()
})

test('another content begins at its top, the same one stays where the reader left it', () => {
  const dialog = (notice: string, text: string) => (
    <DialogCard visible title="公告" contentKey={notice} onClose={jest.fn()}>
      <Text>{text}</Text>
    </DialogCard>
  )
  const scroller = () => screen.UNSAFE_getByType(ScrollView).instance as unknown
  render(dialog('1', '甲'))
  const first = scroller()
  screen.rerender(dialog('1', '甲，已确认'))
  expect(scroller()).toBe(first)
  screen.rerender(dialog('2', '乙'))
  expect(scroller()).not.toBe(first)
})

test.each([false, true])('a confirmation runs once at a time (danger: %p)', danger => {
  const onConfirm = jest.fn()
  const onCancel = jest.fn()
  const dialog = (busy: boolean) => (
    <ConfirmDialog
      visible
      title="兑换"
      message="使用 5 糖果"
      confirmLabel="兑换"
      danger={danger}
      busy={busy}
      onConfirm={onConfirm}
      onCancel={onCancel}
    />
  )
  render(dialog(false))
  fireEvent.press(screen.getByRole('button', { name: '兑换' }))
  expect(onConfirm).toHaveBeenCalledTimes(1)

  screen.rerender(dialog(true))
  fireEvent.press(screen.getByRole('button', { name: '兑换', busy: true }))
  fireEvent.press(screen.getByRole('button', { name: '取消' }))
  expect(onConfirm).toHaveBeenCalledTimes(1)
  expect(onCancel).not.toHaveBeenCalled()
})
