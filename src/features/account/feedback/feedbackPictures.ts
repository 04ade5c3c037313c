/*
 * Decides whether chosen pictures may join those already held for a feedback, and shapes a picture
 * for upload. addPictures checks the total count first and then the chosen pictures with
 * pictureFault; the held ones are not checked again. A refusal comes back as a message beside the
 * unchanged list.
 */
import type { ImagePickerAsset } from 'expo-image-picker'

import type { UploadFile } from '#/platform/fetch'

export type FeedbackPicture = Pick<
  ImagePickerAsset,
  'uri' | 'fileName' | 'mimeType' | 'fileSize' | 'width' | 'height' | 'file'
>

export const MOST_PICTURES = 3
const MOST_BYTES = 5_242_880
const MOST_PIXELS = 20_000_000

const TYPES = ['image/jpeg', 'image/png']
const PICTURE_NAME = /\.(?:jpe?g|png)(?:[?#].*)?$/i

/** What keeps a picture from being sent. */
const pictureFault = ({ uri, fileName, mimeType, fileSize, width, height, file }: FeedbackPicture) => {
  const type = mimeType || file?.type
  // A stated type outranks the name, so image/heic is refused even when the name ends in .jpg; the
  // name, or else the uri, is asked when no type is known.
  const isPicture = type ? TYPES.includes(type.toLowerCase()) : PICTURE_NAME.test(fileName || uri)
  const bytes = fileSize ?? file?.size
  if (!isPicture) return '只支持 JPG 或 PNG 图片，请重新选择。'
  if (bytes === undefined) return '无法读取图片大小，请换一张图片。'
  if (bytes > MOST_BYTES) return '每张图片不能超过 5 MB，请选择较小的图片。'
  if (width * height > MOST_PIXELS) return '图片不能超过 2000 万像素，请选择较小的图片。'
  return undefined
}

/** Adds all chosen pictures, or none and says why. */
export const addPictures = (
  held: readonly FeedbackPicture[],
  chosen: readonly FeedbackPicture[],
): { pictures: readonly FeedbackPicture[]; fault?: string } => {
  const pictures = [...held, ...chosen]
  // The count goes before the faults of single pictures, and of those the first in chosen order is
  // reported.
  const fault =
    pictures.length > MOST_PICTURES
      ? `最多添加 ${MOST_PICTURES} 张图片，请减少选择数量。`
      : chosen.map(pictureFault).find(Boolean)
  return fault ? { pictures: held, fault } : { pictures }
}

export const pictureFile = ({ uri, fileName, mimeType }: FeedbackPicture, place: number): UploadFile => ({
  uri,
  name: fileName || `feedback-${place}.${mimeType === 'image/png' ? 'png' : 'jpg'}`,
  type: mimeType || (/\.png(?:\?.*)?$/i.test(uri) ? 'image/png' : 'image/jpeg'),
})
