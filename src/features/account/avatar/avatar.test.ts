import type { PickedPicture, PhotoPicker } from '#/platform/photos/PhotoPicker'
import { held } from '#/platform/testing/held'
import { settle } from '#/platform/testing/ManualClock'
import { avatarFile } from './avatarFile'
import { AvatarUpload } from './AvatarUpload'

test.each<[PickedPicture, string, string]>([
  [{ uri: 'file:///a', mimeType: 'IMAGE/JPG', fileSize: 5_242_880, width: 5000, height: 4000 }, 'avatar.jpg', 'jpeg'],
  [{ uri: 'file:///a.PNG', fileName: '  ' }, 'avatar.png', 'png'],
  [{ uri: 'file:///a.png?v=2', fileName: ' 我.png ' }, '我.png', 'png'],
  [{ uri: 'file:///a.webp' }, 'avatar.jpg', 'jpeg'],
])('%j goes up as %s', (picture, name, type) =>
  expect(avatarFile(picture)).toEqual({ uri: picture.uri, name, type: `image/${type}` }),
)

test.each<[PickedPicture, string]>([
  [{ mimeType: 'image/webp', fileSize: 10_000_000 }, '请选择 JPG 或 PNG 图片'],
  [{ fileSize: 5_242_881 }, '头像图片不能超过 5MB'],
  [{ width: 5000, height: 4001 }, '头像图片分辨率过高'],
])('%j is refused', (picture, message) => expect(() => avatarFile(picture)).toThrow(message))

const PICTURE = { uri: 'file:///a.jpg', width: 600, height: 600 }

const setUp = (change: Partial<PhotoPicker> = {}) => {
  const picker: PhotoPicker = {
    requestAccess: async () => 'granted',
    openSettings: jest.fn(),
    pickSquare: async () => PICTURE,
    takePending: async () => null,
    ...change,
  }
  const uploadAvatar = jest.fn(async () => undefined)
  const showToast = jest.fn()
  return { uploadAvatar, showToast, upload: new AvatarUpload({ picker, uploadAvatar, showToast }) }
}

test('one picture goes up at a time', async () => {
  const { upload, uploadAvatar, showToast } = setUp()
  await Promise.all([upload.choose(), upload.choose()])
  expect(uploadAvatar).toHaveBeenCalledTimes(1)
  expect(showToast.mock.calls).toEqual([['头像已更新']])
  expect(upload.getSnapshot().phase).toBe('idle')
})

test('closed photos are explained, and a change of mind needs no words', async () => {
  const closed = setUp({ requestAccess: async () => 'blocked' })
  await closed.upload.choose()
  expect(closed.upload.getSnapshot()).toEqual({ phase: 'idle', refusal: 'blocked' })
  const cancelled = setUp({ pickSquare: async () => null })
  await cancelled.upload.choose()
  expect(cancelled.showToast).not.toHaveBeenCalled()
})

test('a pick that outlived the app goes up by itself, another page’s does not', async () => {
  const cropped = setUp({ takePending: async () => PICTURE })
  cropped.upload.open()
  await settle()
  expect(cropped.uploadAvatar).toHaveBeenCalledTimes(1)
  const screenshot = setUp({ takePending: async () => ({ ...PICTURE, height: 1200 }) })
  screenshot.upload.open()
  await settle()
  expect(screenshot.uploadAvatar).not.toHaveBeenCalled()
})

test('a pick that comes after the page was closed is left alone', async () => {
  const pending = held<PickedPicture>()
  const { upload, uploadAvatar } = setUp({ takePending: () => pending.promise })
  upload.open()()
  pending.resolve(PICTURE)
  await settle()
  expect(uploadAvatar).not.toHaveBeenCalled()
})
