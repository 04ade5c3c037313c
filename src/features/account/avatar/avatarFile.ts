import { BackendError } from '#/core/backend/errors'
import type { UploadFile } from '#/platform/fetch'
import type { PickedPicture } from '#/platform/photos/PhotoPicker'

const TYPES = ['image/jpeg', 'image/jpg', 'image/png']
const MOST_BYTES = 5_242_880
const MOST_PIXELS = 20_000_000

const refuse = (message: string) => new BackendError(message, 'INVALID_ARGUMENT')

/** The picked picture as it is uploaded; fails for one that the service would not take. */
export const avatarFile = ({ uri = '', mimeType, fileSize, width, height, fileName }: PickedPicture): UploadFile => {
  const type = mimeType?.toLowerCase()
  if (type && !TYPES.includes(type)) throw refuse('请选择 JPG 或 PNG 图片')
  if ((fileSize ?? 0) > MOST_BYTES) throw refuse('头像图片不能超过 5MB')
  if ((width ?? 0) * (height ?? 0) > MOST_PIXELS) throw refuse('头像图片分辨率过高')
  const isPng = type ? type === 'image/png' : /\.png(?:[?#].*)?$/i.test(uri)
  const name = fileName?.trim() || (isPng ? 'avatar.png' : 'avatar.jpg')
  return { uri, name, type: isPng ? 'image/png' : 'image/jpeg' }
}
