/*
 * Holds the picture rules to their exact limits and to all-or-nothing adding, and checks what is
 * sent for a picture that lacks a name and type.
 */
import { addPictures, type FeedbackPicture, pictureFile } from './feedbackPictures'

/**
 * Sits exactly on both limits: 5,242,880 bytes, and 5000 × 4000 = 20,000,000 pixels.
 */
const picture = (change: Partial<FeedbackPicture> = {}): FeedbackPicture => ({
  uri: 'file:///photos/1.JPG?v=2',
  mimeType: 'image/jpeg',
  fileSize: 5_242_880,
  width: 5000,
  height: 4000,
  ...change,
})

test.each<[string, Partial<FeedbackPicture>, string | undefined]>([
  ['at every limit', {}, undefined],
  ['known by its name alone', { mimeType: undefined }, undefined],
  ['of another type, whatever its name', { mimeType: 'image/heic' }, '只支持 JPG 或 PNG 图片，请重新选择。'],
  ['of unknown size', { fileSize: undefined }, '无法读取图片大小，请换一张图片。'],
  ['one byte too long', { fileSize: 5_242_881 }, '每张图片不能超过 5 MB，请选择较小的图片。'],
  ['one line too high', { height: 4001 }, '图片不能超过 2000 万像素，请选择较小的图片。'],
])('a picture %s', (_name, change, fault) => {
  // The first chosen picture is good, so a length of 1 after a fault shows that it was turned away
  // along with the bad one; without a fault, 1 held + 2 chosen = 3.
  const held = [picture()]
  const added = addPictures(held, [picture(), picture(change)])
  expect(added.fault).toBe(fault)
  expect(added.pictures).toHaveLength(fault ? 1 : 3)
})

test('more pictures than fit are refused together', () => {
  expect(addPictures([picture(), picture()], [picture(), picture()])).toMatchObject({
    pictures: { length: 2 },
    fault: '最多添加 3 张图片，请减少选择数量。',
  })
})

test('a picture without a name or type is sent under both', () => {
  const unnamed = picture({ uri: 'content://media/7.PNG', mimeType: undefined })
  expect(pictureFile(unnamed, 1)).toEqual({ uri: unnamed.uri, name: 'feedback-1.jpg', type: 'image/png' })
})
