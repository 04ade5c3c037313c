import { fireEvent, screen } from '@testing-library/react-native'

import { BackendError } from '#/core/backend/errors'
import { button, press } from '#/core/session/testing/screenSteps'
import { openAccountPage } from '#/ui/account/testing/openAccountPage'

import { SettingsPage } from './SettingsPage'

beforeEach(() => jest.useFakeTimers())

test('a nickname whose fate is unknown is read before another is saved', async () => {
  const updateNickname = jest.fn().mockRejectedValue(new BackendError('未确认', 'RESULT_UNKNOWN'))
  const refreshUserProfile = jest.fn().mockResolvedValue({ user: { id: 3, nickname: '鹿鸣' } })
  await openAccountPage(SettingsPage, {}, {}, { updateNickname, refreshUserProfile })
  await press('修改昵称')
  fireEvent.changeText(screen.getByLabelText('账号昵称'), '鹿\n')
  await press('保存昵称')
  expect(updateNickname).not.toHaveBeenCalled()
  fireEvent.changeText(screen.getByLabelText('账号昵称'), ' 鹿鸣 ')
  await press('保存昵称')
  expect(updateNickname).toHaveBeenCalledWith('鹿鸣')
  expect(screen.queryByRole('button', { name: '保存昵称' })).toBeNull()
  await press('读取最新昵称')
  expect(button('保存昵称')).toBeEnabled()
  expect(screen.getByDisplayValue('鹿鸣')).toBeTruthy()
})
