import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { Image } from 'react-native'

import { FakeLifestyle, FakeLifestyleProvider } from '#/core/session/testing/FakeLifestyle'
import { ScriptedSession } from '#/core/session/testing/ScriptedSession'
import { pass } from '#/core/session/testing/screenSteps'
import type { PhotoAlbum } from '#/platform/photos/PhotoAlbum'
import { photoLibrary } from '#/platform/photos/photoLibrary'
import { AppFeedbackProvider } from '#/ui/feedback/AppFeedbackProvider'

import { InviteFriendsScreen } from './InviteFriendsScreen'
import { LiveInviteFriends } from './LiveInviteFriends'

jest.mock('#/platform/photos/photoLibrary', () => ({
  photoLibrary: { title: '相册', isAvailable: jest.fn(), mayAdd: jest.fn(), addDrawing: jest.fn() },
}))
const library = photoLibrary as jest.Mocked<PhotoAlbum>

beforeEach(() => {
  jest.useFakeTimers()
  jest.clearAllMocks()
  library.isAvailable.mockResolvedValue(true)
  library.mayAdd.mockResolvedValue(true)
  library.addDrawing.mockResolvedValue(undefined)
})

const show = (inviteUrl = 'https://muhe.example/r?code=PW1') =>
  render(
    <AppFeedbackProvider>
      <InviteFriendsScreen
        inviteCode="PW1"
        inviteUrl={inviteUrl}
        loading={false}
        onRefresh={jest.fn()}
        onBack={jest.fn()}
      />
    </AppFeedbackProvider>,
  )
const save = () => screen.getByRole('button', { name: '保存海报' })
const loadPictures = () =>
  screen.UNSAFE_getAllByType(Image).forEach(picture => {
    if (picture.props.onLoad) fireEvent(picture, 'load')
  })

test('the poster is saved once it is complete, and once for two quick taps', async () => {
  show()
  expect(save()).toBeDisabled()
  loadPictures()
  await act(async () => {
    fireEvent.press(save())
    fireEvent.press(save())
  })
  expect(library.addDrawing).toHaveBeenCalledTimes(1)
  expect(library.addDrawing.mock.calls[0]?.[1]).toMatchObject({ width: 1080, height: 1485 })
  expect(screen.getByText('分享海报已保存到相册')).toBeTruthy()
  expect(save()).toBeEnabled()
})

test.each<[string, () => void, string]>([
  ['without the permission', () => library.mayAdd.mockResolvedValue(false), '请在系统设置中允许保存照片后重试'],
  ['without a library', () => library.isAvailable.mockResolvedValue(false), '当前设备不支持保存到相册'],
  ['when the capture fails', () => library.addDrawing.mockRejectedValue(new Error('EIO')), '海报保存失败，请重试'],
])('%s the user is told why, and may try again', async (_name, prepare, message) => {
  prepare()
  show()
  loadPictures()
  await act(async () => void fireEvent.press(save()))
  expect(screen.getByText(message)).toBeTruthy()
  expect(save()).toBeEnabled()
})

test('without a link there is no poster to share', () => {
  show('')
  expect(screen.getByText('邀请链接暂不可用，请稍后重试。')).toBeTruthy()
  expect(save()).toBeDisabled()
  expect(screen.getByRole('button', { name: '复制分享链接' })).toBeDisabled()
})

test('a profile that changes while it is read takes no poster away', async () => {
  const session = new ScriptedSession({
    inviteShare: { inviteCode: 'PW1', inviteLinkPrefix: '', inviteUrl: 'https://muhe.example/r?code=PW1' },
    refreshUserProfile: jest.fn().mockResolvedValue({ user: { id: 1 } }),
  })
  render(
    <AppFeedbackProvider>
      <FakeLifestyleProvider lifestyle={new FakeLifestyle({})}>
        <LiveInviteFriends onBack={jest.fn()} />
      </FakeLifestyleProvider>
    </AppFeedbackProvider>,
    { wrapper: session.wrapper },
  )
  await pass()
  expect(screen.getByLabelText('沐禾邀请海报，邀请码PW1')).toBeTruthy()
})
