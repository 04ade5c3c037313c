/*
 * Takes uploaded pictures for the avatar and the feedback form, both through the same check of
 * size, format and dimensions. An avatar is kept by the world and its address written to the user;
 * feedback is checked and answered with a ticket number.
 */
import { family, refuse, type UploadedFile } from '../../kit'
import { pictureSize } from './pictureSize'

const PROBLEM_TYPES = ['功能问题', '订单问题', '意见建议'] as const
const MOST_IMAGES = 3
/**
 * 5 × 1024 × 1024 bytes; a file of exactly this size passes.
 */
const MOST_BYTES = 5_242_880
const MOST_PIXELS = 20_000_000

const checkPicture = ({ bytes }: UploadedFile) => {
  if (bytes.length > MOST_BYTES) refuse('INVALID_ARGUMENT', '图片不能超过 5MB')
  const size = pictureSize(bytes) ?? refuse('INVALID_ARGUMENT', '请选择 JPG 或 PNG 图片')
  // Limits the area, not the sides: 5000 × 4000 just passes, 5000 × 4001 doesn't. A small file can
  // still declare huge dimensions.
  if (size.width * size.height > MOST_PIXELS) refuse('INVALID_ARGUMENT', '图片尺寸过大，请重新选择')
  return size.type
}

/** The avatar and the feedback form. */
export const uploads = family('uploads', world => ({
  routes: {
    'POST /api/v1/user/avatar': ({ user, files }) => {
      const owner = user()
      const file = files.find(({ field }) => field === 'file') ?? refuse('INVALID_ARGUMENT', '请选择图片')
      // checkPicture runs before keepPicture, as its argument, so a refused file is never stored
      // and the old avatar stays.
      owner.avatarUrl = world.keepPicture(file.bytes, checkPicture(file))
      owner.updatedAt = world.clock.now()
      return { avatarUrl: owner.avatarUrl }
    },

    'POST /api/v1/feedback': ({ user, input, files }) => {
      user()
      // This and the next call matter for their checks; the values aren't used further.
      input.oneOf('problemType', PROBLEM_TYPES)
      input.text('problemText', { max: 170 })
      const images = files.filter(({ field }) => field === 'images')
      if (images.length > MOST_IMAGES) refuse('INVALID_ARGUMENT', `最多上传${MOST_IMAGES}张图片`)
      images.forEach(checkPicture)
      return { ticketNo: `FB${world.newId()}` }
    },
  },
}))
