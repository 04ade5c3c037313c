import { fireEvent, screen } from '@testing-library/react-native'
import { BackHandler, DeviceEventEmitter } from 'react-native'

import { BackendError } from '#/core/backend/errors'
import { button, pass, press } from '#/core/session/testing/screenSteps'
import { held } from '#/platform/testing/held'
import { openAccountPage } from '#/ui/account/testing/openAccountPage'

import { FeedbackPage } from './FeedbackPage'

beforeEach(() => jest.useFakeTimers())

test('feedback without an answer keeps its words and is not sent again', async () => {
  const submitFeedback = jest.fn().mockRejectedValue(new BackendError('网络连接失败'))
  await openAccountPage(FeedbackPage, {}, {}, { submitFeedback })
  await press('提交反馈')
  expect(screen.getByText('请先填写问题描述。')).toBeTruthy()
  fireEvent.changeText(screen.getByLabelText('问题描述'), ' 看不到步数 ')
  await press('提交反馈')
  expect(submitFeedback).toHaveBeenCalledWith('功能问题', '看不到步数', [])
  expect(button('反馈结果待确认')).toBeDisabled()
  expect(screen.getByDisplayValue(' 看不到步数 ')).toBeTruthy()
})

test('a refusal is told once, above the button', async () => {
  const submitFeedback = jest.fn().mockRejectedValue(new BackendError('今日反馈已达上限', 'RATE_LIMITED'))
  await openAccountPage(FeedbackPage, {}, {}, { submitFeedback })
  fireEvent.changeText(screen.getByLabelText('问题描述'), '看不到步数')
  await press('提交反馈')
  expect(screen.getAllByText('今日反馈已达上限')).toHaveLength(1)
  expect(button('提交反馈')).toBeEnabled()
})

test("the phone's back button does not leave feedback that is on its way", async () => {
  const leave = jest.fn(() => true)
  BackHandler.addEventListener('hardwareBackPress', leave)
  const reply = held<{ ticketNo: string }>()
  await openAccountPage(FeedbackPage, {}, {}, { submitFeedback: () => reply.promise })
  fireEvent.changeText(screen.getByLabelText('问题描述'), '看不到步数')
  await press('提交反馈')
  DeviceEventEmitter.emit('hardwareBackPress')
  expect(leave).not.toHaveBeenCalled()

  reply.resolve({ ticketNo: 'F1' })
  await pass()
  DeviceEventEmitter.emit('hardwareBackPress')
  expect(leave).toHaveBeenCalled()
})
